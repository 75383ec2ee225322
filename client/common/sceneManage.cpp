/*
 * Switches between scenes and holds what they share: sounds, music, error texts and the geometry
 * of the window. gotoScene decides whether to switch at all and whether the loading scene goes
 * first; show then builds the scene and puts it on top. Effects pass through playTalkEffect, where
 * the player's setting is asked, and the free functions at the end turn layout places into window
 * places.
 */
#include "client/common/sceneManage.h"

#include <algorithm>

#include "client/common/alert.h"
#include "client/lib/fadeIn.h"
#include "client/login/logOut.h"
#include "client/settings/sheZhiWindow.h"
#include "client/text/gameString.h"
#include "engine/actions.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "engine/display.h"
#include "engine/log.h"
#include "engine/menu.h"
#include "engine/textLabel.h"
#include "model/stopWords.h"

// Initialized at compile time, it can't be constructed after another file's startup code has set
// showLoading, which would reset that pointer to null.
constinit SceneManage sceneManage;  // there before whoever puts himself into it

Node* SceneManage::getCurrScene() const { return director.runningScene(); }

void SceneManage::gotoScene(SceneID::Value scene, bool loading, std::function<void()> shown) {
    SceneModule* module = SceneModule::find(scene);
    if (!module || (scene == current_ && module->getScene()) || loggingOut()) return;
    debugLog("SceneManage.gotoSceneID:%d", scene);
    // Set before the pictures are loaded, so currentScene() names the target while the loading
    // scene still shows.
    current_ = scene;
    // While nobody has set showLoading, the scene is shown directly. `shown` is captured by value
    // because the call may come after gotoScene has returned.
    if (loading && showLoading)
        showLoading(module->getPreLoadImages(), [this, module, shown] { show(*module, shown); });
    else
        show(*module, shown);
}

void SceneManage::show(SceneModule& module, const std::function<void()>& shown) {
    module.pushScene();
    // A scene that already runs is neither pushed nor faded in again, but `shown` is still called.
    if (director.runningScene() != module.getScene()) {
        const bool first = !director.runningScene();
        director.removeScene(module.getScene());  // one that lies below others comes up
        director.pushScene(module.scene());
        if (!first) fadeIn(*module.getScene());  // nobody waits for the game longer than he must
    }
    if (shown) shown();
}

void SceneManage::playSkillEffect(std::string_view name) { playTalkEffect("music/" + std::string(name) + ".mp3"); }

// Every button sounds, whoever connects it, and every effect that names a sound.
static const bool layoutsSound = [] {
    // The variable exists only so that this assignment runs at startup.
    playNamed = [](const std::string& name) { sceneManage.playSkillEffect(name); };
    return true;
}();

void SceneManage::unloadSkillEffect(std::string_view name) {
    audio.unloadEffect("music/" + std::string(name) + ".mp3");
}

void SceneManage::playTalkEffect(std::string_view file, bool loop) {
    if (sheZhiWindow.getPlayEffect()) audio.playEffect(file, loop);
}

// Call it after a change of scenes or of the setting, as it decides by what holds at that moment.
void SceneManage::JugdePlayBgMusic() {
    if (!sheZhiWindow.getPlayBgMusic()) return audio.stopMusic(true);
    const bool fights = sceneOf(SceneID::BattleSceneID) || sceneOf(SceneID::XianMengBattleSceneID);
    const char* const piece = fights ? "music/battle.mp3" : "music/bgsound.mp3";
    // From the hub to the map and back it goes on.
    if (!audio.musicPlaying() || audio.piece() != piece) audio.playMusic(piece, true);
}

bool SceneManage::CheckHaveStopwords(std::string_view text) {
    const bool found = holdsStopWord(text);
    if (found) alert.show(GameString::CheckHaveStopwords_str);
    return found;
}

// Without a parent, the given place is replaced by the middle of the window.
void SceneManage::showLabErrorTip(std::string_view text, Node* parent, Point place) {
    if (!parent) {
        parent = getCurrScene();
        place = {getSceneSize().width / 2, getSceneSize().height / 2};
    }
    auto* label = parent->add(make<TextLabel>(text, "fonts/W12.ttc", 30, Color{200, 30, 20}));
    label->setOutline(3, {255, 240, 214});  // readable on whatever lies behind
    label->setPosition(place);
    // The label rises 40 points in one second and then removes itself, so callers keep nothing.
    label->runAction(sequence(moveBy(1, {0, 40}), callNode([](Node& node) { node.removeFromParent(); })));
}

Size getSceneSize() { return director.size(); }

// A window of 1280 by 800 around 1024 by 768 gives 128 and 16.
Point getSceneDisPos() {
    const Size window = director.size();
    return {(window.width - Display::design.width) / 2, (window.height - Display::design.height) / 2};
}

// Adds to the present position, so a second call moves the node again. In a window narrower than
// the design the margin is 0, which keeps the node from moving inwards.
void offsetNodeByDirection(Node& node, int direction) {
    const float margin = std::max(0.f, getSceneDisPos().x);
    node.setPosition(node.position() + Point{direction == 1 ? -margin : margin, 0});
}
