/*
 * Sends the festival requests and stores what the server answers. Answers that a window waits for
 * go to the callback stored with the request; the rest is kept in player_ and read through the
 * getters. Requests sent by sendAndWait start the loading display, and the matching receive method
 * has to end it. A Receives object binds each receive method to the one festivalData.
 */
#include "client/festival/festivalData.h"

#include <algorithm>

#include "client/awards/awardData.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/alert.h"
#include "client/common/getItemNotice.h"
#include "client/common/rewardSlot.h"
#include "client/common/smallLoading.h"
#include "client/common/timesCDConfigData.h"
#include "client/net/netEventListeners.h"
#include "client/text/gameString.h"
#include "engine/clientNet.h"
#include "engine/format.h"
#include "engine/lookUp.h"
#include "model/enumerations.h"

FestivalDataModule festivalData;

namespace {

// What is paid for waits for its answer: a second tap would pay again.
template <class Packet>
void sendAndWait(const Packet& packet) {
    // Each packet sent this way needs a receive method that calls endLoading, or the display would
    // stay.
    smallLoading.startLoading();
    clientNet.send(packet);
}

// Keeps the low eight bits: 256 would go out as 0, so numbers must lie between 0 and 255.
std::uint8_t small(int number) { return static_cast<std::uint8_t>(number); }

}  // namespace

// ---- God of wealth

void FestivalDataModule::sendMoneyFeedback(int bet, std::function<void(std::uint32_t)> answered) {
    // Stored before the packet leaves, since the receive method calls what it finds here. The
    // other requests with a callback keep the same order.
    player_->fedBack = std::move(answered);
    sendAndWait(packet::MoneyFeedback{small(bet)});
}
const Receives<&FestivalDataModule::receiveMondyFeedback> receivesFeedback{festivalData};
void FestivalDataModule::receiveMondyFeedback(const packet::MoneyFedBack& answer) {
    smallLoading.endLoading();
    // The loading ends first, so the callback already finds the game free for input. An amount of
    // 0 is passed on too; the window takes it for a refusal.
    player_->fedBack(answer.yuanBao);
}

// ---- Prize wheel

void FestivalDataModule::sendZhuangPanBegin(bool ten, std::function<void(Slots)> answered) {
    player_->spun = std::move(answered);
    // The packet tells the kind of spin, not the count: 2 for ten, 1 for one.
    sendAndWait(packet::SpinWheel{small(ten ? 2 : 1)});
}
const Receives<&FestivalDataModule::receiveZhuangPanBegin> receivesSpin{festivalData};
void FestivalDataModule::receiveZhuangPanBegin(const packet::WheelSpun& answer) {
    smallLoading.endLoading();
    player_->spun(answer.slots);
}

// Costs nothing, so it doesn't start the loading display, and its receive method must not end one.
void FestivalDataModule::sendZhuangPanAward(std::function<void(Winners)> answered) {
    player_->winners = std::move(answered);
    clientNet.send(packet::QueryWheelWinners{});
}
const Receives<&FestivalDataModule::receiveZhuangPanAward> receivesWinners{festivalData};
void FestivalDataModule::receiveZhuangPanAward(const packet::WheelWinners& answer) { player_->winners(answer.winners); }

// ---- Quiz

void FestivalDataModule::sendAnswerVelMorTest(int questionID, int answer, std::function<void(bool)> answered) {
    player_->answered = std::move(answered);
    sendAndWait(packet::AnswerQuestion{static_cast<std::uint16_t>(questionID), small(answer)});
}
const Receives<&FestivalDataModule::receiveAnswerVelMorTest> receivesAnswer{festivalData};
void FestivalDataModule::receiveAnswerVelMorTest(const packet::QuestionAnswered& answer) {
    smallLoading.endLoading();
    // The packet has a number; whatever isn't 0 counts as right.
    player_->answered(answer.right != 0);
}

// ---- Wishing pool

std::uint32_t FestivalDataModule::getXuYuanChiXiaoFei(int day) const {
    // A day the server hasn't told of counts as nothing spent.
    const std::uint32_t* const spent = lookUp(player_->wishes, day);
    return spent ? *spent : 0;
}
void FestivalDataModule::sendReceiveXuYuanAward() { clientNet.send(packet::ClaimWishes{}); }
const Receives<&FestivalDataModule::receiveXuYuanChiInfo> receivesWishes{festivalData};
void FestivalDataModule::receiveXuYuanChiInfo(const packet::WishingPool& pool) {
    // Days are overwritten one by one; those the packet leaves out keep their amounts.
    for (const auto& day : pool.days) player_->wishes[day.day] = day.yuanBao;
}

// ---- Featured partner

std::optional<bool> FestivalDataModule::haveGetShenJiang() const {
    // Needs both packets, which come separately. The check for empty stages also guards back(),
    // which must not be called on an empty list.
    if (player_->stages.empty() || !player_->draws) return {};
    return *player_->draws > player_->stages.back().cishu;
}
const Receives<&FestivalDataModule::receiveXianShiInfo> receivesStages{festivalData};
void FestivalDataModule::receiveXianShiInfo(const packet::FeaturedStages& stages) { player_->stages = stages.stages; }
// He may have found no room among the partners.
static void tellStageGift(const Reward& gift) {
    // Looks in the gift box for an entry of the same type and ID that isn't marked yiLingQu. If
    // there is one, the partner is waiting there and an alert says so; otherwise the usual notice
    // appears.
    const bool waits = std::ranges::any_of(awardData.getGifts(), [&](const auto& each) {
        const auto& waiting = each.second.reward;
        return !each.second.yiLingQu && waiting.type == gift.type && waiting.itemID == gift.itemID;
    });
    waits ? alert.show("伙伴满了，" + rewardName(gift) + "在礼物盒里等您") : getItemNotice.addNotice(gift);
}
const Receives<&FestivalDataModule::receiveXianShiTime> receivesDraws{festivalData};
void FestivalDataModule::receiveXianShiTime(const packet::FeaturedDraws& draws) {
    // On the first packet the count is compared with itself, so stages reached earlier aren't told
    // again. Later, going from 9 to 19 draws tells the stage at 10 but not the one at 20. The old
    // count must be read before the new one is stored.
    const int before = player_->draws.value_or(draws.draws);
    player_->draws = draws.draws;
    // A stage's partner comes without a popup: that belongs to whoever was drawn.
    for (const auto& stage : player_->stages)
        if (before < stage.cishu && stage.cishu <= draws.draws)
            tellStageGift({GetGameItemType::Partner, stage.partner, 1});
}

// ---- Offers

void FestivalDataModule::sendBuyVipGift(int bagID) { clientNet.send(packet::BuyVipGift{small(bagID)}); }
const Receives<&FestivalDataModule::receiveBuyVipGift> receivesVipGift{festivalData};
// The answer holds the bits of the bags bought so far and replaces the former ones whole.
void FestivalDataModule::receiveBuyVipGift(const packet::VipGiftBought& answer) { player_->vipGifts = answer.bought; }
const Receives<&FestivalDataModule::receiveVipGiftInfo> receivesVipGifts{festivalData};

void FestivalDataModule::sendBuyLimitDiscountsGoods(int slot) {
    // The row is needed for its timesID, so a slot without one sends nothing at all.
    const LimitDiscount* const goods = limitDiscounts.find(static_cast<std::uint32_t>(slot));
    if (!goods) return;
    clientNet.send(packet::BuyDiscount{small(slot)});
    timesCDConfigData.waitFor(goods->timesID);
}
const Receives<&FestivalDataModule::receiveBuyLimitDiscountsGoods> receivesDiscount{festivalData};
void FestivalDataModule::receiveBuyLimitDiscountsGoods(const packet::DiscountBought& answer) {
    const LimitDiscount* const goods = limitDiscounts.find(answer.slot);
    // Both the offer and its item must be known to name the purchase; if either is missing, no
    // message is shown.
    const auto* const item = goods ? itemTemplateData.getItemTemplate(goods->itemID) : nullptr;
    if (item) alert.show(format(GameString::itemData_buyItem, item->itemName));
}

// ---- Meals

void FestivalDataModule::sendZhaiFanInfo() { clientNet.send(packet::QueryMeal{}); }
void FestivalDataModule::sendChiZhai() { clientNet.send(packet::EatMeal{}); }
const Receives<&FestivalDataModule::receiveZhaiFanInfo> receivesMeal{festivalData};

// ---- Moon festival

void FestivalDataModule::sendZhongQiuSongLi() { clientNet.send(packet::QueryMoonGift{}); }
void FestivalDataModule::sendZhongQiuSLLingQu() { clientNet.send(packet::ClaimMoonGift{}); }
const Receives<&FestivalDataModule::receiveZhongQiuSongLi> receivesMoonGift{festivalData};
void FestivalDataModule::receiveZhongQiuSongLi(const packet::MoonGift& gift) {
    // The packet's type and item are kept as a reward of one piece.
    player_->moonGift = {gift.type, gift.itemID, 1};
}

void FestivalDataModule::sendZhongQiuJuBaoPeng() { clientNet.send(packet::QueryMoonBowl{}); }
void FestivalDataModule::sendZhongQiuJBPLingQu(int tier) { clientNet.send(packet::ClaimMoonBowl{small(tier)}); }
const Receives<&FestivalDataModule::receiveZhongQiuJuBaoPeng> receivesMoonBowl{festivalData};
void FestivalDataModule::receiveZhongQiuJuBaoPeng(const packet::MoonBowl& bowl) {
    // The list is built anew, so a second answer doesn't append to the first. The order of the
    // packet is kept.
    player_->moonBowlRewards.clear();
    for (const auto& row : bowl.rewards)
        player_->moonBowlRewards.push_back({std::uint8_t(row.type), std::uint16_t(row.itemID), row.number});
}
const Receives<&FestivalDataModule::receiveZhongQiuJuBaoPengLingQu> receivesMoonBowlRecord{festivalData};
void FestivalDataModule::receiveZhongQiuJuBaoPengLingQu(const packet::MoonBowlRecord& record) {
    player_->moonBowl = record;
    // A new record counts as unseen until setMoonBowlSeen is called.
    player_->moonBowlSeen = false;
}

void FestivalDataModule::sendZhongQiuDuiHuan(int sets) { sendAndWait(packet::ExchangeLanterns{small(sets)}); }
void FestivalDataModule::sendZhongQiuDuiHuanAry() { clientNet.send(packet::QueryExchanges{}); }
const Receives<&FestivalDataModule::receiveZhongQiuDuiHuan> receivesExchange{festivalData};
void FestivalDataModule::receiveZhongQiuDuiHuan(const packet::LanternsExchanged&) {
    // The answer's contents aren't used. The list of exchanges is asked for again instead, so what
    // is shown comes from the server and isn't counted here.
    smallLoading.endLoading();
    sendZhongQiuDuiHuanAry();
}
const Receives<&FestivalDataModule::receiveZhongQiuDuiHuanAry> receivesExchanges{festivalData};
void FestivalDataModule::receiveZhongQiuDuiHuanAry(const packet::Exchanges& exchanges) {
    // Replaces the whole list, unlike the wishes, which are merged by day.
    player_->exchanges = exchanges.exchanges;
}
