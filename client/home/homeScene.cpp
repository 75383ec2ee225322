/*
 * Builds the hub, fills it with the player's current state and opens what lies behind its
 * buildings and buttons. build() reads the layout first, because the wheel, the buttons and the
 * scenery all look up their nodes in it. showData() then sets what can change: figures, champion,
 * award buttons and locks. Buildings and buttons that open a window over the hub end in visit(),
 * which may hide the hub meanwhile.
 */
#include "client/home/homeScene.h"

#include "client/common/sceneManage.h"
#include "client/common/smallLoading.h"
#include "client/guide/guideWindow.h"
#include "client/home/homeScenery.h"
#include "client/home/playerPanel.h"
#include "client/lib/commonLib.h"
#include "client/lib/fadeIn.h"
#include "client/login/monitor.h"
#include "client/player/playerInfo.h"
#include "client/social/chatWindow.h"
#include "client/version/announcement.h"
#include "engine/actions.h"
#include "engine/director.h"
#include "model/enumerations.h"

HomeScene homeScene;

std::vector<std::string> HomeScene::getPreLoadImages() {
    return {"common/text2.png",
            "home/homeScene.png",
            "home/home.png",
            "common/Quality.png",
            "home/info.png",
            "common/common_item.png",
            "common/number.png",
            "loading/xiaoLoading.png",
            "social/social.png",
            "home/homeScene_bg_1.png",
            "home/homeScene_bg_2.png",
            "home/homeScene_bg_3.png",
            "home/homeScene_bg1_1.png",
            "home/homeScene_bg1_2.png",
            "home/homeScene_bg2_1.png",
            "home/homeScene_bg2_2.png"};
}

void HomeScene::build() {
    smallLoading.timeOut = 15;

    readLayout("homeScene", *layer(1));
    // The groups at the sides go to the window's edges.
    offsetNodeByDirection(*get<Node>("leftMenu"), 1);
    offsetNodeByDirection(*get<Node>("rightMenu"), 2);
    buildWheel();
    buildButtons();
    addHomeScenery(layout());
    playerInfo.setIsLogined();
    chatWindow.showOver(layer(1));
    monitor(MonitorPoint::StartGame);
    // Once a run, and not over the tutorial; later its building shows it.
    if (!std::exchange(announced_, true) && !guideWindow.getIsGuide()) visit({.door = opens(announcement)});
    removeUnusedTextures();
    sceneManage.JugdePlayBgMusic();
}

void HomeScene::showData() {
    showPlayerPanel(layout());
    showFSBChampion();
    createRightMenu();
    refreshSystems();
}

void HomeScene::visit(const WayIn::Told& wayIn) {
    // By the time the window closes the hub may be gone, so there is no layout to bring back. If
    // it was never hidden, it must not fade in again.
    const auto closed = [this] {
        if (!getScene() || layout().visible()) return;
        layout().setVisible(true);
        fadeIn(layout());
    };
    // go() has to run first: the hub hides only if the door opened, and getScene() is asked
    // afterwards because opening may have led away from the hub.
    if (go(wayIn.door, {.parent = lowerLayer(), .closed = closed}) && wayIn.hidesHub && getScene())
        layout().setVisible(false);
}
