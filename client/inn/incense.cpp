/*
 * Plays the burn timeline behind a shield; when it ends, the shield goes first and then the
 * caller's function runs. The handler is set before the timeline starts.
 */
#include "client/inn/incense.h"

#include "client/common/sceneManage.h"
#include "client/lib/commonLib.h"
#include "engine/layout.h"

void burn(Layout& incense, Node& window, std::function<void()> burnt) {
    sceneManage.playSkillEffect("incense");
    const Weak<Node> shield = addMaskLayer(window, false);
    incense.onTimelineEnd([&incense, shield, burnt = std::move(burnt)](const std::string&) {
        shield->removeFromParent();
        incense.run("Default Timeline");
        burnt();
    });
    incense.run("burn");
}
