// What scripted runs open of the bag.
#include "client/bag/itemDetailedWindow.h"
#include "client/common/sceneManage.h"
#include "client/player/playerInfo.h"
#include "engine/script.h"

// Items of the bag, by template: `open item87`.
static const bool known = [] {
    for (const std::uint16_t id : {1, 69, 87, 126, 459})
        SampleWindow("item" + std::to_string(id), [id] {
            openOver(sceneManage.getCurrScene(), itemDetailedWindow, playerInfo.getBag().getPlayerItemByTemplateID(id),
                     ItemDetailedWindow::InBag);
        });
    return true;
}();
