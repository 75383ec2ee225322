// Games of chance, offers and festivals.
#include "server/festival.h"

#include <algorithm>
#include <array>
#include <numeric>

#include "engine/clock.h"
#include "engine/gameTable.h"
#include "engine/random.h"
#include "model/festivalRules.h"
#include "model/packets/festival.h"
#include "model/packets/player.h"
#include "model/tables/festivalTables.h"
#include "model/tables/partnerTables.h"
#include "server/activities.h"
#include "server/bag.h"
#include "server/drawByWeight.h"
#include "server/gameServer.h"
#include "server/giftBox.h"
#include "server/player.h"
#include "server/times.h"

using namespace packet;
using namespace TimesCDType;
using PlayerPoint::PT_YuanBao;

namespace {

// Those who were lucky last, the newest first.
template <class Row>
void remember(std::vector<Row>& lucky, Row row) {
    // The new row goes in before the cut, so the twenty-first, the oldest, drops out. The minimum
    // keeps resize from filling a short list with empty rows.
    lucky.insert(lucky.begin(), std::move(row));
    lucky.resize(std::min<std::size_t>(lucky.size(), 20));
}

// ---- The god of wealth

const engine::GameTable<&MoneyFeedbackRow::id> bets{"xml/moneyfeedback.xml"};

void feedBack(Account& account, const MoneyFeedback& request) {
    const MoneyFeedbackRow* const bet = bets.find(request.bet);
    std::uint32_t won = 0;
    // The bets have to be made in order: after two uses only bet 3 is accepted. useTimes stands
    // last because it takes the stake.
    if (bet && activityRuns(ActivityID::CaiShen) && request.bet == timesUsed(account, TCDT_MoneyFeedBack) + 1 &&
        useTimes(account, TCDT_MoneyFeedBack, points(PT_YuanBao, bet->betMoney))) {
        won = static_cast<std::uint32_t>(engine::chance.between(bet->winMinMoney, bet->winMaxMoney));
        givePoint(account, PT_YuanBao, won);
    }
    // Sent in any case; 0 means that no bet was made.
    account.send(MoneyFedBack{won});
}
const Serves<feedBack> servesGodOfWealth;

// ---- The prize wheel

const engine::GameList<WheelSlot> wheel{"xml/zhuanpan.xml"};

// Kept with the server and not with an account, so all players see the same winners.
struct WheelLuck {
    std::vector<WheelWinners::Row> winners;
};

void spin(Account& account, const SpinWheel& request) {
    WheelSpun answer;
    const int spins = request.kind == 2 ? 10 : 1;
    const bool runs = activityRuns(ActivityID::AID_DaZhuangPan);
    // Ends early when the uses run out, so ten spins may bring fewer slots. If the activity
    // doesn't run, the answer is empty.
    for (int i = 0; runs && i < spins && useTimes(account, TCDT_ZhuanPan); ++i) {
        // With weights 10, 30 and 60 and a lot of 35, the first leaves 25 and the second brings it
        // below zero, so the second slot wins. The wheel must not be empty.
        const WheelSlot& slot = (*wheel)[drawByWeight(*wheel, &WheelSlot::weights)];
        // The client tells of it when the light gets there.
        grant(account, {{slot.type, slot.itemId, slot.number}}, "幸运转盘", false);
        answer.slots.push_back(slot.id);
        remember(GameServer::running().of<WheelLuck>().winners, {account.playerName, slot.id});
    }
    account.send(answer);
}
const Serves<spin> servesWheel;

void tellWinners(Account& account, const QueryWheelWinners&) {
    WheelWinners answer;
    for (const auto& winner : GameServer::running().of<WheelLuck>().winners) answer.winners.push_back(winner);
    account.send(answer);
}
const Serves<tellWinners> servesWinners;

// ---- The quiz

struct RightAnswer {
    std::uint16_t id = 0;
    std::uint8_t answer = 0;
};
const engine::GameTable<&RightAnswer::id> answers{"server/answers.xml"};
const engine::GameTable<&QuestionAward::correctCount> questionAwards{"xml/velmortestaward.xml"};

void judge(Account& account, const AnswerQuestion& request) {
    const RightAnswer* const right = answers.find(request.questionID);
    // An unknown question costs no use. A known one does, right or wrong.
    const bool counts = right && useTimes(account, TCDT_AnswerVelMorTest);
    const bool isRight = counts && right->answer == request.answer;
    if (isRight) {
        // Counted before it is read, so correct includes this answer.
        countUse(account, TCDT_CorrectAnswer);
        const auto correct = static_cast<std::uint32_t>(timesUsed(account, TCDT_CorrectAnswer));
        // Not every right answer needs to bring something: there is an award only where the table
        // has a row for exactly this number.
        if (const QuestionAward* const award = questionAwards.find(correct)) {
            givePoint(account, PT_YuanBao, award->yuanbao);
            givePoint(account, PlayerPoint::PT_GameToken, award->tongbi);
            givePoint(account, PlayerPoint::PT_TiLi, award->tili);
        }
    }
    // Also false if the question is unknown or no use is left.
    account.send(QuestionAnswered{isRight});
}
const Serves<judge> servesQuiz;

// ---- The money tree

void shake(Account& account, const ShakeMoneyTree&) {
    // A refusal sends the counters again, so that the client shows the true number.
    if (!useTimes(account, TCDT_YaoQianShu)) return sendTimes(account);
    givePoint(account, PlayerPoint::PT_GameToken, moneyTreeGold(account.of<Player>().info.playerLv));
}
const Serves<shake> servesMoneyTree;

// ---- The wishing pool

struct Wishes {
    std::int64_t since = 0;  // when the pool began
    // Ingots spent in each stretch of 24 hours since the pool began, which is what countSpending
    // divides by.
    std::array<std::uint32_t, 7> days{};
    bool counted = false;  // its time has passed, and what it gives back can be claimed
};

std::uint32_t spentOn(const Wishes& wishes) { return std::accumulate(wishes.days.begin(), wishes.days.end(), 0u); }

// Takes the wishes from one round to the next as well as telling them. While the pool runs, an old
// round is settled and a new one begins; once it is over, the refund is released for claiming.
// Login and midnight call it, and countSpending does if a new round has begun unnoticed.
void tellWishes(Account& account) {
    Wishes& wishes = account.of<Wishes>();
    const ActivityPeriod period = activityPeriod(ActivityID::XuYuanChi);
    const bool runs = activityRuns(ActivityID::XuYuanChi);
    // Either the last round was closed, or the player was away during the whole break and the
    // stored start is an old one.
    if (runs && (wishes.counted || !isSamePeriod(wishes.since, period.start))) {
        const int unclaimed = timesLeft(account, TCDT_ReceiveXuYuanAward);
        const std::uint32_t refund = wishesRefund(spentOn(wishes));
        // What he is still owed goes to the gift box: a refund he never claimed, or one that was
        // never released because he missed the break. If it was released and no claim is left, he
        // has had it.
        if (refund && (unclaimed || !wishes.counted))
            putIntoGiftBox(account, {points(PT_YuanBao, refund)}, "许愿池返还");
        wishes = {.since = period.start};
        // Takes back the old claim, which would otherwise be good for the new round's refund.
        addTimes(account, TCDT_ReceiveXuYuanAward, -unclaimed);
    }
    // The exchange marks the round as closed at the first call after its end, so later calls add
    // no second claim. It isn't reached while the pool runs.
    if (!runs && !std::exchange(wishes.counted, true) && wishesRefund(spentOn(wishes)))
        addTimes(account, TCDT_ReceiveXuYuanAward, 1);
    WishingPool pool;
    for (std::size_t day = 0; day < wishes.days.size(); ++day)
        pool.days.push_back({static_cast<std::uint8_t>(day + 1), wishes.days[day]});
    account.send(pool);
}
const AtLogin tellsWishes{tellWishes};
const AtNewDay tellsWishesAtMidnight{tellWishes};

void refundWishes(Account& account, const ClaimWishes&) {
    // Can be claimed between two rounds only. The days are kept until the next one begins, so the
    // amount can still be worked out here.
    if (activityRuns(ActivityID::XuYuanChi) || !useTimes(account, TCDT_ReceiveXuYuanAward)) return sendTimes(account);
    givePoint(account, PT_YuanBao, wishesRefund(spentOn(account.of<Wishes>())));
}
const Serves<refundWishes> servesWishes;

// ---- The featured partner

struct Featured {
    // The start of the period to which draws belongs.
    std::int64_t since = 0;
    std::uint16_t draws = 0;
};
const engine::GameList<PartnerTemplateRow> templates{"xml/partnertemplate.xml"};

// Another one each time, and three more on the way.
FeaturedStages stagesOf(std::int64_t start) {
    std::vector<std::uint16_t> gold, silver;
    for (const PartnerTemplateRow& row : *templates) {
        // Higher steps of a partner are rows of their own, so only those with jinjie 0 are
        // candidates.
        if (row.jinjie == 0 && row.quality == PartnerQuality::gold) gold.push_back(row.itemID);
        if (row.jinjie == 0 && row.quality == PartnerQuality::silver) silver.push_back(row.itemID);
    }
    FeaturedStages stages;
    if (gold.empty() || silver.empty()) return stages;
    // The choice depends on the start alone, so it needn't be stored, and every player gets the
    // same stages. Periods that begin a week apart move on by one partner.
    const auto week = static_cast<std::size_t>(start / (7 * 24 * 3600));
    for (std::uint8_t stage = 1; stage <= 4; ++stage) {
        // Stages 1 and 4 are gold, 2 and 3 silver.
        const auto& from = stage % 3 == 1 ? gold : silver;
        // They are due at 10, 20, 30 and 40 draws. In week 2800 with nine gold partners, stage 1
        // takes index 2800 % 9 = 1 and stage 4 takes 2803 % 9 = 4.
        stages.stages.push_back(
            {stage, static_cast<std::uint16_t>(10 * stage), from[(week + stage - 1) % from.size()]});
    }
    return stages;
}

Featured& featuredOf(Account& account) {
    Featured& featured = account.of<Featured>();
    const std::int64_t start = activityPeriod(ActivityID::AID_XianShiShenJiang).start;
    // A new period begins without draws. The reset happens on access, so the draws must be read
    // through this function and not straight from the account.
    if (!isSamePeriod(featured.since, start)) featured = {.since = start};
    return featured;
}

void tellFeatured(Account& account) {
    const Featured& featured = featuredOf(account);
    account.send(stagesOf(featured.since));
    account.send(FeaturedDraws{featured.draws});
}
const AtLogin tellsFeatured{tellFeatured};
const AtNewDay tellsNextFeatured{tellFeatured};

// ---- Gift bags

const engine::GameTable<&VipGiftBag::id> bags{"xml/vipgiftbag.xml"};
// One bit for each bag: number 3 is bit 2, value 4. The ids therefore have to lie between 1 and
// 32.
struct BoughtBags {
    std::uint32_t bought = 0;
};
void tellBags(Account& account) { account.send(VipGiftsBought{account.of<BoughtBags>().bought}); }
const AtLogin tellsBags{tellBags};

void buyBag(Account& account, const BuyVipGift& request) {
    std::uint32_t& bought = account.of<BoughtBags>().bought;
    const VipGiftBag* const bag = bags.find(request.bagID);
    if (!bag || account.of<Player>().info.vipLevel < bag->vipLevel) return tellBags(account);
    const std::uint32_t bit = 1u << (bag->id - 1);
    // Whoever has the bag already pays nothing and gets nothing more, but the same answer as a
    // buyer.
    if (!(bought & bit)) {
        if (!take(account, PT_YuanBao, bag->price)) return tellBags(account);
        // Set only after the price was taken, so a player short of ingots can try again.
        bought |= bit;
        grant(account, {{GetGameItemType::Item, bag->itemId, 1}}, "贵宾礼包");
    }
    account.send(VipGiftBought{bag->id, bought});
}
const Serves<buyBag> servesBags;

// ---- Discounts

const engine::GameTable<&LimitDiscount::id> discounts{"xml/limitdiscounts.xml"};

void buyDiscount(Account& account, const BuyDiscount& request) {
    const LimitDiscount* const goods = discounts.find(request.slot);
    // Each offer names its own counter. useTimes comes last, since it also takes the price.
    if (!goods || !activityRuns(ActivityID::LimitDiscounts) ||
        !useTimes(account, goods->timesID, points(PT_YuanBao, goods->yuanBao)))
        return sendTimes(account);
    grant(account, {{GetGameItemType::Item, goods->itemID, 1}}, "限时折扣");
    account.send(DiscountBought{goods->id});
}
const Serves<buyDiscount> servesDiscounts;

// ---- Meals

struct Meals {
    std::uint32_t eaten = 0, told = 0;  // the last one
};
// They are served at midnight and every six hours from then on.
std::uint32_t lastServed() {
    // Cuts off what has passed since the last serving. At 14:30 that is 52200 seconds after
    // midnight; the remainder by six hours is 9000, which leads back to 12:00.
    const std::int64_t now = engine::clock::now();
    return static_cast<std::uint32_t>(now - (now - midnight(gameDay())) % mealPeriod);
}
// Remembers which serving the client knows of, so that the heartbeat speaks up once for each new
// one.
void tellMeal(Account& account) {
    Meals& meals = account.of<Meals>();
    meals.told = lastServed();
    if (meals.eaten > engine::clock::now()) meals.eaten = 0;  // the clock was ahead
    account.send(Meal{meals.told, meals.eaten});
}
const AtLogin tellsMeal{tellMeal};
const AtNewDay tellsMealAtMidnight{tellMeal};
const AtHeartbeat tellsNextMeal{[](Account& account) {
    if (account.of<Meals>().told != lastServed()) tellMeal(account);
}};
void answerMeal(Account& account, const QueryMeal&) { tellMeal(account); }
const Serves<answerMeal> servesMealQuery;

void eat(Account& account, const EatMeal&) {
    constexpr std::uint32_t stamina = 50;
    const auto now = static_cast<std::uint32_t>(engine::clock::now());
    std::uint32_t& eaten = account.of<Meals>().eaten;
    // Open for mealLasts after the serving, and once for each: eating sets eaten to now, which is
    // no longer before the serving. Outside that time the player just hears how things stand.
    if (now <= lastServed() + mealLasts && eaten < lastServed()) {
        eaten = now;
        givePoint(account, PlayerPoint::PT_TiLi, stamina);
    }
    tellMeal(account);
}
const Serves<eat> servesMeal;

// ---- The moon festival

// The lantern of which he has fewest: four evenings bring a set, whichever they are, also without a recharge.
struct MoonEvening {
    int day = 0;
    std::uint16_t lantern = 0;
};
Reward moonGift(Account& account) {
    MoonEvening& today = account.of<MoonEvening>();
    // Chosen at the day's first call and kept, so that what tellMoonGift announced is what
    // claimMoonGift gives, even if the bag changes in between. If several lanterns are equally
    // few, the first in the list is taken.
    if (std::exchange(today.day, gameDay()) != gameDay())
        today.lantern =
            *std::ranges::min_element(lanterns, {}, [&](std::uint16_t each) { return countItem(account, each); });
    return items(today.lantern, 1);
}

void tellMoonGift(Account& account, const QueryMoonGift&) {
    const Reward gift = moonGift(account);
    account.send(MoonGift{gift.type, gift.itemID});
}
const Serves<tellMoonGift> servesMoonGift;
void claimMoonGift(Account& account, const ClaimMoonGift&) {
    if (!activityRuns(ActivityID::AID_ZhongQiuSongLi) || !useTimes(account, TCDT_ZhongQiuSongLi))
        return sendTimes(account);
    grant(account, {moonGift(account)}, "中秋送礼");
}
const Serves<claimMoonGift> servesMoonGiftClaims;

struct MoonLuck {
    std::vector<Exchanges::Row> exchanges;
};
// Four days' lanterns for one of them: none is worth less than some 50 ingots.
const std::vector<Reward> moonPrizes{points(PT_YuanBao, 50),
                                     points(PT_YuanBao, 188),
                                     points(PlayerPoint::PT_GameToken, 300000),
                                     points(PlayerPoint::PT_DaoHun, 5000),
                                     items(445, 4),
                                     items(116, 1)};

void exchange(Account& account, const ExchangeLanterns& request) {
    // Any number but 10 counts as one set.
    const std::uint32_t sets = request.sets == 10 ? 10 : 1;
    // All kinds are checked before the first is taken, so an incomplete set costs nothing.
    const bool complete =
        activityRuns(ActivityID::AID_ZhongQiuDuiHuan) && std::ranges::all_of(lanterns, [&](std::uint16_t lantern) {
            return has(account, {GetGameItemType::Item, lantern, sets});
        });
    for (const std::uint16_t lantern : lanterns)
        if (complete) take(account, {GetGameItemType::Item, lantern, sets});
    // One draw for each set, so ten sets can bring ten different entries in the shared list.
    for (std::uint32_t i = 0; complete && i < sets; ++i) {
        const Reward prize = engine::chance.pick(moonPrizes);
        grant(account, {prize}, "中秋兑换");
        remember(GameServer::running().of<MoonLuck>().exchanges,
                 {account.playerName, prize.type, prize.itemID, prize.number});
    }
    account.send(LanternsExchanged{});
}
const Serves<exchange> servesExchange;

void tellExchanges(Account& account, const QueryExchanges&) {
    Exchanges answer;
    for (const auto& row : GameServer::running().of<MoonLuck>().exchanges) answer.exchanges.push_back(row);
    account.send(answer);
}
const Serves<tellExchanges> servesExchanges;

}  // namespace

void countSpending(Account& account, std::uint32_t yuanBao) {
    if (!activityRuns(ActivityID::XuYuanChi)) return;
    // Otherwise the spending would go into the days of the old round and raise its refund.
    if (!isSamePeriod(account.of<Wishes>().since, activityPeriod(ActivityID::XuYuanChi).start)) tellWishes(account);
    Wishes& wishes = account.of<Wishes>();
    // After two days and five hours this is 2, which the client knows as day 3.
    const auto passed = static_cast<std::size_t>((engine::clock::now() - wishes.since) / (24 * 3600));
    const std::size_t day = std::min(passed, wishes.days.size() - 1);  // a day with the end of summer time is longer
    wishes.days[day] += yuanBao;
    // Carries just the day that changed, while tellWishes sends all seven.
    account.send(WishingPool{{{static_cast<std::uint8_t>(day + 1), wishes.days[day]}}});
}

// The partner of the first stage, so a gold one.
std::uint16_t featuredPartner(Account& account) { return stagesOf(featuredOf(account).since).stages.begin()->partner; }

void countFeaturedDraws(Account& account, int draws) {
    // Grants a stage when the draws pass its number: from 15, ten more reach 25 and bring the
    // stage at 20, but not again the one at 10. A large step may bring several.
    const FeaturedStages stages = stagesOf(featuredOf(account).since);
    for (const auto& stage : stages.stages)
        if (featuredOf(account).draws < stage.cishu && stage.cishu <= featuredOf(account).draws + draws)
            grant(account, {{GetGameItemType::Partner, stage.partner, 1}}, "限时神将", false);
    Featured& featured = featuredOf(account);
    // Raised after the loop, because every stage there is compared with the count before these
    // draws.
    featured.draws = static_cast<std::uint16_t>(featured.draws + draws);
    account.send(FeaturedDraws{featured.draws});
}
