// Victory and defeat, and what follows them.
#include <fmt/format.h>

#include <algorithm>

#include "client/battle/battleMap.h"
#include "client/battle/battleScene.h"
#include "client/battle/heroes.h"
#include "client/battle/levelUpWindow.h"
#include "client/common/alert.h"
#include "client/common/timesCDConfigData.h"
#include "client/guide/guideWindow.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "engine/director.h"
#include "engine/textLabel.h"
#include "model/battle/fight.h"
#include "model/snatchingRules.h"

// Decides what follows a wave. A win with waves left leads to the next one; the final win of a PVE
// instance is reported and then waits for endInstance; other final wins settle at once, and any
// other result goes to lose. The world boss skips all this and finishes directly.
void BattleScene::endBattlePlay() {
    const BattleResult::Value result = this->result();
    const BattlePlan& plan = armed_->plan;
    if (armed_->source == BattleSource::WorldBoss) return finish(result);
    // With three waves, a win in wave 2 goes on to wave 3; a win in wave 3 fails this test and
    // ends the fight.
    if (result == BattleResult::Win && static_cast<std::size_t>(now_->wave) < plan.waves.size())
        return showResult("battleWin_1", 0, [this] {
            ++now_->wave;
            prepareWave();
            goBattleScene();
        });
    showControls(false);
    const bool waits = result == BattleResult::Win && armed_->source == BattleSource::Instance && getIsPVE();
    // Set before report is called, so that an endInstance coming from within it finds the flag.
    now_->unsettled = waits;
    if (plan.report) plan.report(result, record().totalHurtValueOfSelf);
    if (waits) return;
    if (result != BattleResult::Win) return lose(result);
    Settlement settlement = plan.settlement.value_or(settlementOf(armed_->source, armed_->level));
    if (!settlement.rewards) settlement.rewards = [this] { return armed_->drops; };
    settle(settlement);
}

BattleResult::Value BattleScene::result() const {
    // A fight that is left undecided has a battleResult of 0 and counts as lost.
    return record().battleResult ? BattleResult::Value{record().battleResult} : BattleResult::Lose;
}

// The foremost of those who fought stands in the middle.
std::vector<std::uint16_t> BattleScene::heroes() const {
    std::vector<std::uint16_t> images;
    for (const std::size_t pos : {2, 1, 3, 5, 4, 6})
        if (const auto& fighter = record().mobilesInfoAry[pos])
            if (const auto* const partner = partnerInfoData.getPartnerItemInfo(fighter->MobileItemID))
                images.push_back(partner->image);
    return images;
}

void BattleScene::showResult(const std::string& animation, float y, std::function<void()> then) {
    const auto shown = Layout::read(animation);
    shown->setName(animation);
    centre(*shown);
    shown->setPosition(shown->position() + Point{0, y});
    showHeroes(*shown, heroes());
    // The callback gets a plain pointer: the layout keeps the callback, and a shared pointer in it
    // would keep the layout alive in turn.
    shown->onTimelineEnd([shown = shown.get(), then = std::move(then)](const std::string&) {
        shown->removeFromParent();
        then();
    });
    layer(1)->addChild(shown, titleDepth);
    now_->result = shown;
    showDrop();
}

void BattleScene::showDrop() {
    // showResult sets now_->result just before it calls this. Without a result, a nodeDrop or any
    // drops nothing is shown.
    Node* const drop = now_->result ? now_->result->find("nodeDrop") : nullptr;
    if (!drop || armed_->drops.empty()) return;
    drop->setVisible(true);
    const Reward& first = armed_->drops.front();
    showReward(drop->get("drop"), first, nullptr);
    drop->get<TextLabel>("labCount1")->setText(fmt::format("*{}", first.number));
}

void BattleScene::endInstance(const Settlement& settlement) {
    // exchange clears the flag as it reads it, so a second call for the same win returns here and
    // nothing is settled twice.
    if (!isOpen() || !std::exchange(now_->unsettled, false)) return;
    guideWindow.battleEnded();
    settle(settlement);
}

void BattleScene::settle(Settlement settlement) {
    settlement.heroes = heroes();
    settlement.lotsFollow = armed_->plan.lots.has_value();
    // Only lots that carry a raid function change the title.
    if (settlement.lotsFollow && armed_->plan.lots->raid)
        settlement.title = armed_->plan.lots->raid().won ? "抢到灵件了" : "没抢到灵件";
    // The windows form a chain: settlement, then lots if the plan has them, then finish. Each end
    // function is set before its window opens.
    instanceSettlementWindow.setEndFun([this] { drawLots(); });
    openOver(getScene(), instanceSettlementWindow, settlement);
}

void BattleScene::drawLots() {
    if (!armed_->plan.lots || !isOpen()) return finish(BattleResult::Win);
    instanceChouQianWindow.setEndFun([this](bool again) { finish(BattleResult::Win, again); });
    openOver(getScene(), instanceChouQianWindow, *armed_->plan.lots);
}

void BattleScene::lose(BattleResult::Value result) {
    // His side may still stand there.
    const bool anyStands = std::ranges::any_of(record().mobilesInfoAry, [](const auto& fighter) {
        return fighter && isLeft(fighter->Pos) && (fighter->CurHP > 0 || fighter->LastHP > 0);
    });
    // The hint is for a fight that ran to the limit of rounds with someone of the left side
    // standing; if all have fallen, the reason is plain.
    if (anyStands && record().battleRoundAry.size() == BattleRoundLimit)
        alert.show(fmt::format("{}回合内没能取胜", BattleRoundLimit));
    const bool campaign = armed_->source == BattleSource::Instance;
    showResult(campaign ? "battleDie_1" : "battleLose_1", campaign ? -150 : 0, [this, result] {
        Defeat defeat{.heroes = heroes(),
                      .stage = armed_->plan.stage,
                      .opponent = armed_->rightName,
                      .leftPower = record().leftBattlePower,
                      .rightPower = record().rightBattlePower};
        if (armed_->source != BattleSource::DTT) defeat.consolation = duelGains(armed_->level, false);
        // consolation is filled here, because Duobao isn't DTT and so passed the line above.
        if (armed_->source == BattleSource::Duobao &&
            timesCDConfigData.getUseTimes(TimesCDType::TCDT_Snatch) > consoledSnatches)
            defeat.consolation->energy = 0;
        loseHelpWindow.setEndFun([this, result] { finish(result); });
        openOver(getScene(), loseHelpWindow, defeat);
    });
}

void BattleScene::finish(BattleResult::Value result, bool again) {
    // Taken out first, so that it is called at most once even if finish runs again.
    const auto ended = std::exchange(armed_->ended, nullptr);
    popScene();
    // A fight that the server starts by itself brings its own.
    armed_->plan = {};
    armed_->level = 0;
    armed_->drops.clear();
    // Called after the plan, level and drops are cleared, so that a new fight armed from within it
    // isn't wiped.
    if (ended) ended(result, again);
    tellLevelUp();
}

void BattleScene::leave() {
    if (isOpen()) finish(result());
}
