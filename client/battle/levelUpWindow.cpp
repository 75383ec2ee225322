/*
 * Tells of a new level and decides where the player goes next. tellLevelUp() opens the window
 * through showLevelUp(), with goOnAfterLevelUp() as what follows its closing. The level before the
 * rise is shared through playerInfoData: pushWindow() computes the old values from it, and it's
 * reset when the window closes.
 */
#include "client/battle/levelUpWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/common/getItemNotice.h"
#include "client/common/sceneManage.h"
#include "client/guide/guideWindow.h"
#include "client/home/homeScene.h"
#include "client/login/logOut.h"
#include "client/menu/menuData.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "engine/figure.h"
#include "model/roleRules.h"

LevelUpWindow levelUpWindow;
static const TellsGains tellsGains{levelUpWindow, TellsGains::wait};

// The smaller of both is taken off, because unsigned numbers would wrap below zero: 30 now with 50
// gained gives 0.
static std::string before(std::uint32_t now, std::uint32_t gained) {
    return fmt::to_string(now - std::min(now, gained));
}

void LevelUpWindow::pushWindow() {
    if (!open("LevelUp")) return;
    sceneManage.playSkillEffect("levelUp");
    onTap("btnConfirm", [this] { close(); });
    if (const auto* const head = partnerInfoData.getPartnerItemInfo(playerInfo.getPlayerHeadImg()))
        get<Figure>("hero")->setFigure(fmt::to_string(head->image));

    const auto level = static_cast<std::uint32_t>(playerInfo.getPlayerLv());
    // From level 10 to 12 it's 2, and the ingots and energy of both levels are taken off. Where no
    // rise is on record, one level is assumed.
    const std::uint32_t gained =
        playerInfoData.isLevelUp() ? level - static_cast<std::uint32_t>(playerInfoData.levelBefore()) : 1;
    setText("hLabelLv1", before(level, gained));
    setText("hLabelLv2", fmt::to_string(level));
    // The old amounts are worked back from the present ones, which must therefore already include
    // the gifts.
    setText("hLabelYQS1", before(playerInfo.getYuanBao(), gained * ingotsForLevel));
    setText("hLabelYQS2", fmt::to_string(playerInfo.getYuanBao()));
    setText("hLabelTiLi1", before(playerInfo.getNaiLi(), gained * energyForLevel));
    setText("hLabelTiLi2", fmt::to_string(playerInfo.getNaiLi()));
    showNewSystems();
}

// The first two of them.
void LevelUpWindow::showNewSystems() {
    // Counts the filled labels; systems without an entry in the menu data take up no place.
    int shown = 0;
    for (const int system : menuData.newOpenSystems())
        if (const auto* const opening = menuData.getOpenSystemInfo(system); opening && shown < 2)
            setText(fmt::format("hLabelSystem{}", ++shown), opening->des);
    // Its building in the hub has a name of its own.
    if (shown == 1 && menuData.newOpenSystems().contains(SysytemID::BaGuaLu))
        setText(fmt::format("hLabelSystem{}", ++shown), "炼化炉");
    get("nodeOpenSystem")->setVisible(shown > 0);
    if (shown == 0) get("gains")->setPosition(get("gains")->position() - Point{0, 57});
    get("systemPanel2")->setVisible(shown > 1);
    // A single panel moves to the middle of the space for two.
    if (shown == 1) get("systemPanel1")->setPosition(get("systemPanel1")->position() + Point{70, 0});
}

void showLevelUp(std::function<void()> ended) {
    // During a logout nothing opens, and `ended` isn't called either.
    if (loggingOut()) return;
    guideWindow.keepLesson();
    levelUpWindow.setEndFun([ended = std::move(ended)] {
        // Reset at the closing, since pushWindow() still reads it, and before `ended`, which may
        // look for untold levels itself.
        playerInfoData.levelBefore() = 0;
        ended();
    });
    openOver(sceneManage.getCurrScene(), levelUpWindow);
}

void tellLevelUp() {
    // The level counts as untold until the window closes, so an open window must not be opened
    // again.
    if (playerInfoData.isLevelUp() && !levelUpWindow.isOpen()) showLevelUp(goOnAfterLevelUp);
}

void goOnAfterLevelUp() {
    if (loggingOut()) return;
    const bool tutorial = guideWindow.judgeLevelGuide();
    // Those of other levels begin on the map.
    const bool inHub = tutorial ? playerInfo.getPlayerLv() == 8 : HomeScene::newBuilding() != 0;
    if (!inHub && !tutorial) guideWindow.judgeIsGuide();  // an entry of the ring menu, which both hubs have
    SceneModule* const map = SceneModule::find(SceneID::InstanceSceneID);
    // Goes home just from the map itself: if another scene is in front, the player stays there.
    // The map is popped before the change of scene.
    if (!inHub || !map || sceneManage.getCurrScene() != map->getScene()) return;
    map->popScene();
    sceneManage.gotoScene(SceneID::HomeSceneID, true);
}
