/*
 * Runs two windows on one card record: a panel that gives the pack or the daily award, and a
 * window for the pack alone. Both take their rewards from awardsOf() and send through claim(). In
 * the panel, next() picks the kind for label, rewards and tap alike, so these agree. Until the
 * server has sent the record, no rewards show and both claim buttons are disabled.
 */
#include "client/recharge/monthCard.h"

#include <fmt/format.h>

#include "client/activities/activityData.h"
#include "client/activities/activityPanel.h"
#include "client/common/needs.h"
#include "client/common/rewardSlot.h"
#include "client/common/sceneManage.h"
#include "client/common/timesCDConfigData.h"
#include "client/lib/askFor.h"
#include "client/lib/hyperLabel.h"
#include "client/recharge/rechargeData.h"

using namespace TimesCDType;

MonthCardPanel monthCard;
MonthCardPack monthCardPack;

namespace {

// These numbers are matched against awardType in the card record and sent back in claims, so they
// must stay as the server knows them.
enum AwardKind { daily = 1, pack = 2 };

// Empty without a card, so callers need not check for one.
std::vector<Reward> awardsOf(int kind) {
    std::vector<Reward> rewards;
    if (const auto& card = rechargeData.getMonthCardInfo())
        for (const auto& award : card->awards)
            if (award.awardType == kind) rewards.push_back(award.reward);
    return rewards;
}

bool packWaits() { return timesCDConfigData.getRemainTimes(TCDT_ReceiveMonthPack) > 0; }

// What the panel shows and gives: the pack comes first.
AwardKind next() { return packWaits() ? pack : daily; }

void claim(AwardKind kind) {
    if (hasRoomForItem()) rechargeData.sendReceiveMonthAward(kind);
}

}  // namespace

void MonthCardPanel::pushWindow() {
    if (!open("monthCard", Mask::none)) return;
    // A record already held is not asked for again.
    if (!rechargeData.getMonthCardInfo()) askFor(layout(), [] { rechargeData.sendMonthCardInfo(); });
    onTap("btnMonthPack", [] { openOver(sceneManage.getCurrScene(), monthCardPack); });
    onTap("btnLingQu", [] { claim(next()); });
}

void MonthCardPanel::showData() {
    activityTimeCount(layout(), ActivityID::AID_MonthCardPack);
    const auto& card = rechargeData.getMonthCardInfo();
    get("nodeAward")->setVisible(card.has_value());
    setText("labAward", next() == pack ? "月卡大礼包" : "每日可领");
    showRewards(get("nodeAward")->get("rewards"), awardsOf(next()));
    get("nodePack")
        ->setVisible(activityData.checkActivityOpening(ActivityID::AID_MonthCardPack) &&
                     timesCDConfigData.getUseTimes(TCDT_ReceiveMonthPack) == 0);
    // While the pack waits the days come from the record, otherwise from the counter; 12 left
    // reads 12/30.
    const int days = packWaits() && card ? card->remainDays : timesCDConfigData.getRemainTimes(TCDT_YueKa);
    get<HyperLabel>("htmlLabelRemainDays")->setFontContent(fmt::format("{}/30", days));
    // A waiting pack enables the button even when the daily award cannot be taken.
    get<MenuItem>("btnLingQu")->setEnabled(card && (packWaits() || timesCDConfigData.canUse(TCDT_YueKa)));
}

void MonthCardPack::pushWindow() {
    if (open("monthCardPack")) onTap("btnLingQu", [] { claim(pack); });
}

void MonthCardPack::showData() {
    showRewards(get("rewards"), awardsOf(pack));
    const auto& card = rechargeData.getMonthCardInfo();
    get<MenuItem>("btnLingQu")->setEnabled(card && card->hadPackAward && packWaits());
}

static const ActivityPanel monthCardPanel(ActivityID::AID_MonthCard, monthCard);
