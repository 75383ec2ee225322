/*
 * Shows the special stages as one way and lets the player fight them from a second window.
 * showData of the first gathers the stages, finds the newest open one and builds an item for each;
 * a tap on an open stage leads to the award window, and its button to fightStage. Both windows
 * read the same count of remaining tries from timesCDConfigData, so a stage has no count of its
 * own here.
 */
#include "client/campaign/jingYinFuBenWindow.h"

#include <fmt/format.h>

#include <utility>

#include "client/campaign/instanceData.h"
#include "client/campaign/stageBattle.h"
#include "client/campaign/stageItem.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/needs.h"
#include "client/common/rewardSlot.h"
#include "client/common/timesCDConfigData.h"
#include "client/lib/centreItems.h"
#include "client/lineup/formationWindow.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfoData.h"
#include "client/text/gameString.h"
#include "engine/digital.h"
#include "engine/sprite.h"

using namespace TimesCDType;

JingYinFuBenWindow jingYinFuBenWindow;
JingYinFuBenAwardWindow jingYinFuBenAwardWindow;

static std::vector<const Stage*> eliteStages() {
    std::vector<const Stage*> stages;
    for (const auto& [id, stage] : campaign->stages)
        if (stage.instanceType == InstanceType::special) stages.push_back(&stage);
    return stages;
}

// The last one that is open, or the first of all.
static std::size_t newestOf(const std::vector<const Stage*>& stages) {
    // Later open stages overwrite earlier ones, so gaps don't matter: with 0, 1 and 3 open the
    // result is 3. With none open it stays 0, which is a valid place only if the list isn't empty;
    // showData checks that first.
    std::size_t newest = 0;
    for (std::size_t i = 0; i < stages.size(); ++i)
        if (instanceData.instanceIsOpen(stages[i]->instanceID)) newest = i;
    return newest;
}

void JingYinFuBenWindow::pushWindow() {
    if (!open("jingyingfubenwin")) return;
    onTap("btnClose2", [this] { popWindow(); });
    onTap("btnFormation", [this] { openOver(getWindow(), formationWindow); });
    onTap("btnBuyNum",
          [] { buyTries(TCDT_EliteInstanceBattleTimes, TCDT_BuyEliteInstanceBattleTimes, "当前次数还有剩余"); });
    showData();
}

void JingYinFuBenWindow::showData() {
    get<Digital>("digital_battleNum")->SetNumber(timesCDConfigData.getRemainTimes(TCDT_EliteInstanceBattleTimes));
    const std::vector<const Stage*> stages = eliteStages();
    if (stages.empty()) return;
    const std::size_t place = newestOf(stages);
    const Stage* const newest = stages[place];
    std::vector<StageItem> items;
    for (const Stage* const stage : stages) {
        // The newest stage gets its text from conditionAfter, the others from conditionOf. If that
        // is empty, the stage before it is named as the one to beat; the first has none before it
        // and stays without text.
        std::string condition = stage == newest ? conditionAfter(*stage) : conditionOf(*stage);
        if (condition.empty() && !items.empty())
            condition = fmt::format("先打败\n{}", items.back().stage->instanceName);
        items.push_back({stage, instanceData.instanceIsOpen(stage->instanceID), 0, condition});
    }
    auto* const way = get<KXDataList>("chainList");
    showWay(*way, items, newest, [this](const Stage& stage) { tapped(stage); });
    // Scrolls only when the newest stage has changed, so a refresh, say after tries were bought,
    // leaves the list where the player moved it.
    if (std::exchange(*newest_, newest) != newest) scrollTo(*way, place);
}

void JingYinFuBenWindow::tapped(const Stage& stage) {
    if (!instanceData.instanceIsOpen(stage.instanceID)) return alert.show(GameString::subInstanceWindow_instanceLock);
    openOver(getWindow(), jingYinFuBenAwardWindow, stage);
}

void JingYinFuBenAwardWindow::pushWindow(const Stage& stage) {
    if (!open("jingyingfubenwin2")) return;
    setText("labInstanceName", stage.instanceName);
    get<Sprite>("imgFoe")->setFrame(actionManage.createAvatarFrame(foeOf(stage)));
    std::vector<Reward> drops;
    for (const DropInfo* const drop : stage.dropTable) drops.push_back(drop->reward());
    showRewards(get("drops"), drops);
    // The first difficulty is shown because battle fights number 1. The stage must have at least
    // one.
    setText("labInstance_exp1", fmt::to_string(stage.difficulties.front().daohun));
    setText("labInstance_gold1", fmt::to_string(stage.difficulties.front().warMoney));
    onTap("btnBattle1", [this, &stage] { battle(stage); });
}

void JingYinFuBenAwardWindow::showData() {
    const bool anyLeft = timesCDConfigData.getRemainTimes(TCDT_EliteInstanceBattleTimes) > 0;
    get<MenuItem>("btnBattle1")->setEnabled(anyLeft && !*fights_);
    get("labNoTries")->setVisible(!anyLeft);
    // With no tries left but purchases remaining, the text sends the player back to the way, where
    // btnBuyNum is; with neither, it says that there are no more.
    const bool sold = timesCDConfigData.getRemainTimes(TCDT_BuyEliteInstanceBattleTimes) > 0;
    setText("labNoTries", sold ? "次数已经用完，回到路上可以购买" : GameString::errorTip_noTimes);
}

void JingYinFuBenAwardWindow::battle(const Stage& stage) {
    if (!hasRoomForGains()) return;
    *fights_ = true;
    fightStage(stage, 1, [this](BattleResult::Value) {
        popWindow();
        // The map tells of a new level only while nothing covers it, so the way has to close as
        // well.
        if (playerInfoData.isLevelUp()) jingYinFuBenWindow.popWindow();  // its notice follows
    });
}

// Works by being constructed at start-up, with the same id that the map's button passes to
// WayIn::to. It stands below the window it opens, so that the window is constructed first.
static const WayIn jingYinFuBenWayIn({.system = SysytemID::JingYinFuBen, .door = opens(jingYinFuBenWindow)});
