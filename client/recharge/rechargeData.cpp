/*
 * Keeps what the server has told about recharge awards for the current login, and sends the
 * queries and claims. Sending gives no result by itself: answers arrive through the Receives
 * objects, each tying a packet to one method of rechargeData, and the windows read the stored
 * state through the getters.
 */
#include "client/recharge/rechargeData.h"

#include "client/common/alert.h"
#include "client/common/timesCDConfigData.h"
#include "client/menu/wayIn.h"
#include "client/net/netEventListeners.h"
#include "client/text/gameString.h"
#include "engine/clientNet.h"

// Must stay above the Receives objects, which are given it: globals of one file are built in the
// order written.
RechargeDataModule rechargeData;

// One recharge and no claim gives true; once the claim is used up it is false again.
bool RechargeDataModule::hadDailyWelfare() const {
    return timesCDConfigData.getUseTimes(TimesCDType::TCDT_MeiRiFuLiChongZhi) > 0 &&
           timesCDConfigData.canUse(TimesCDType::TCDT_MeiRiFuLiLingQu);
}

void RechargeDataModule::sendFirstRechargeAward() { clientNet.send(packet::ClaimFirstRecharge{}); }
void RechargeDataModule::sendRechargeMoneyBack(int tier) {
    clientNet.send(packet::ClaimMoneyBack{static_cast<std::uint8_t>(tier)});
}
void RechargeDataModule::sendLingQuLeiJi(std::uint32_t sum) { clientNet.send(packet::ClaimRechargeTotal{sum}); }
void RechargeDataModule::sendMeiRiFuLi(std::function<void(const packet::Reward&)> answered) {
    // Stored before the query goes out, so the answer finds its receiver.
    player_->welfare = std::move(answered);
    clientNet.send(packet::QueryDailyWelfare{});
}
void RechargeDataModule::sendMeiRiFuLiLingQu() { clientNet.send(packet::ClaimDailyWelfare{}); }
void RechargeDataModule::sendMonthCardInfo() { clientNet.send(packet::QueryMonthCard{}); }
void RechargeDataModule::sendReceiveMonthAward(int awardType) {
    clientNet.send(packet::ClaimMonthAward{static_cast<std::uint8_t>(awardType)});
}

const Receives<&RechargeDataModule::receiveFirstRechargeAward> receivesFirstRecharge{rechargeData};
void RechargeDataModule::receiveFirstRechargeAward(const packet::FirstRechargeClaimed&) {
    alert.show(GameString::Activity_FirstRecharge);
}
// The record may come later.
const Receives<&RechargeDataModule::receiveRechargeMoneyBack> receivesMoneyBack{rechargeData};
void RechargeDataModule::receiveRechargeMoneyBack(const packet::MoneyBackClaimed& answer) {
    // Tier 3 sets bit 3, where isMoneyBackClaimed looks for it. The marks of the cumulative total
    // sit one lower, tier 3 at bit 2. Shifting 32 bits by 32 or more is undefined, hence the
    // limit.
    if (answer.tier < 32) player_->moneyBack |= 1u << answer.tier;
}
const Receives<&RechargeDataModule::receiveRechargeMoneyBackRecord> receivesMoneyBackRecord{rechargeData};
const Receives<&RechargeDataModule::receiveChaXunLeiJi> receivesTotal{rechargeData};
const Receives<&RechargeDataModule::receiveMeiRiFuLi> receivesWelfare{rechargeData};
const Receives<&RechargeDataModule::receiveMonthCardInfo> receivesMonthCard{rechargeData};

void showRecharge(Node* over) { go(WayIn::to("btnChongZhi").door, {.parent = over}); }
