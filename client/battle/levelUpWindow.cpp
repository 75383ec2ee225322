#include "client/battle/levelUpWindow.h"

#include <fmt/format.h>

#include <algorithm>
#include <vector>

#include "client/common/getItemNotice.h"
#include "client/common/sceneManage.h"
#include "client/guide/guideWindow.h"
#include "client/home/homeScene.h"
#include "client/lib/commonLib.h"
#include "client/lineup/formationData.h"
#include "client/login/logOut.h"
#include "client/menu/menuData.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "engine/figure.h"
#include "model/roleRules.h"

LevelUpWindow levelUpWindow;
static const TellsGains tellsGains{levelUpWindow, TellsGains::wait};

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
    const std::uint32_t gained =
        playerInfoData.isLevelUp() ? level - static_cast<std::uint32_t>(playerInfoData.levelBefore()) : 1;
    setText("hLabelLv1", before(level, gained));
    setText("hLabelLv2", fmt::to_string(level));
    setText("hLabelYQS1", before(playerInfo.getYuanBao(), gained * ingotsForLevel));
    setText("hLabelYQS2", fmt::to_string(playerInfo.getYuanBao()));
    setText("hLabelTiLi1", before(playerInfo.getNaiLi(), gained * energyForLevel));
    setText("hLabelTiLi2", fmt::to_string(playerInfo.getNaiLi()));
    showNewSystems();
}

void LevelUpWindow::showNewSystems() {
    std::vector<std::string> names;
    for (const int system : menuData.newOpenSystems()) {
        if (const auto* const opening = menuData.getOpenSystemInfo(system)) names.push_back(opening->des);
        if (system == SysytemID::BaGuaLu) names.push_back("炼化炉");  // the building's other half
    }
    constexpr std::size_t inRow = 4, most = 2 * inRow;
    names.resize(std::min(names.size(), most));
    for (std::size_t place = 0; place < names.size(); ++place) {
        setText(fmt::format("hLabelSystem{}", place + 1), names[place]);
        onTap(fmt::format("btnSystem{}", place + 1), [this] { close(); });  // the way on leads there
    }
    shareHeight(*get("systems"), names.size() > inRow ? 2 : 1);
    showFirst(*get("systems1"), std::min(names.size(), inRow));
    showFirst(*get("systems2"), names.size() - std::min(names.size(), inRow));
    get("nodeOpenSystem")->setVisible(!names.empty());
    const bool freePlace = formationData.getNewUpFormation();
    get("labFreePlace")->setVisible(freePlace);
    if (names.empty()) get("gains")->setPosition(get("gains")->position() - Point{0, freePlace ? 35.f : 57.f});
}

void showLevelUp(std::function<void()> ended) {
    if (loggingOut()) return;
    guideWindow.keepLesson();
    levelUpWindow.setEndFun([ended = std::move(ended)] {
        playerInfoData.levelBefore() = 0;
        ended();
    });
    openOver(sceneManage.getCurrScene(), levelUpWindow);
}

void tellLevelUp() {
    if (playerInfoData.isLevelUp() && !levelUpWindow.isOpen()) showLevelUp(goOnAfterLevelUp);
}

void goOnAfterLevelUp() {
    if (loggingOut()) return;
    const bool tutorial = guideWindow.judgeLevelGuide();
    // Those of other levels begin on the map.
    const bool inHub = tutorial ? playerInfo.getPlayerLv() == 8 : HomeScene::newBuilding() != 0;
    if (!inHub && !tutorial) guideWindow.judgeIsGuide();  // an entry of the ring menu, which both hubs have
    SceneModule* const map = SceneModule::find(SceneID::InstanceSceneID);
    if (!inHub || !map || sceneManage.getCurrScene() != map->getScene()) return;
    map->popScene();
    sceneManage.gotoScene(SceneID::HomeSceneID, true);
}
