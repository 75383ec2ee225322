// What those get who recharged.
#include "server/rechargeAwards.h"

#include <utility>

#include "engine/lookUp.h"
#include "model/festivalRules.h"
#include "model/packets/festival.h"
#include "model/packets/rechargeAwards.h"
#include "model/rechargeAwards.h"
#include "server/activities.h"
#include "server/gameServer.h"
#include "server/giftBox.h"
#include "server/player.h"
#include "server/times.h"

using namespace packet;
using namespace TimesCDType;

namespace {

// ---- The first one

constexpr const char* firstTitle = "首充礼包";

// The ingots among the gifts are twice all that was bought so far: with a PT_RechargeAmount of 300
// the gift holds 600. The number from firstRechargeAwards() is overwritten, so this has to run
// while the amount is still the one that shall count.
std::vector<Reward> firstGifts(Account& account) {
    auto gifts = firstRechargeAwards();
    for (Reward& gift : gifts)
        if (gift.type == GetGameItemType::Point && gift.itemID == PlayerPoint::PT_YuanBao)
            gift.number = 2 * pointOf(account, PlayerPoint::PT_RechargeAmount);
    return gifts;
}

// Who never recharged gets no answer. Who asks again gets the answer but no second gift, because
// useTimes() fails.
void claimFirst(Account& account, const ClaimFirstRecharge&) {
    if (!pointOf(account, PlayerPoint::PT_RechargeAmount)) return;
    if (useTimes(account, TCDT_FirstRecharge)) grant(account, firstGifts(account), firstTitle);
    account.send(FirstRechargeClaimed{});
}
const Serves<claimFirst> servesFirstRecharge;

// ---- Feedback on all that was bought

struct MoneyBack {
    // One bit for each tier, at the place of its ID: tier 3 is bit 3, which is 8. An ID has to
    // stay below 32.
    std::uint32_t claimed = 0;
};
void tellMoneyBack(Account& account) { account.send(MoneyBackRecord{account.of<MoneyBack>().claimed}); }
const AtLogin tellsMoneyBack{tellMoneyBack};

// What counts here is the ingots bought, not the yuan paid. An unknown tier or too small a sum
// brings only the record. A tier that was already taken is confirmed once more, but nothing is
// granted.
void claimMoneyBack(Account& account, const ClaimMoneyBack& request) {
    std::uint32_t& claimed = account.of<MoneyBack>().claimed;
    const MoneyBackTier* const tier = engine::lookUp(getMoneyBack(), request.tier, &MoneyBackTier::ID);
    if (!tier || pointOf(account, PlayerPoint::PT_RechargeAmount) < tier->yuanbao) return tellMoneyBack(account);
    if (!(claimed >> tier->ID & 1)) {
        claimed |= 1u << tier->ID;
        grant(account, {items(tier->itemID, 1)}, "充值回馈");
    }
    tellMoneyBack(account);
    account.send(MoneyBackClaimed{tier->ID});
}
const Serves<claimMoneyBack> servesMoneyBack;

// ---- Sums of the yuan paid for an activity

constexpr std::array<Reward, 8> bowl{
    {points(PlayerPoint::PT_YuanBao, 100), items(402, 3), points(PlayerPoint::PT_YuanBao, 200), items(403, 3),
     points(PlayerPoint::PT_YuanBao, 400), items(404, 5), points(PlayerPoint::PT_YuanBao, 1000), items(405, 10)}};

// What was paid in one period of an activity. It is reached through inPeriod(), which empties it
// when the period has changed.
struct Paid {
    std::int64_t since = 0;  // when the activity began
    std::uint32_t yuan = 0;
    // Bit n stands for the tier at index n of the activity's list, so the order of the tiers must
    // hold during a period, and there is room for 16.
    std::uint16_t claimed = 0;
};
struct PaidInActivities {
    Paid total, moonBowl;
};
struct Tier {
    std::uint32_t yuan;
    std::vector<Reward> rewards;
};
std::vector<Tier> totalTiers() {
    std::vector<Tier> tiers;
    for (const auto& tier : getLeiChongAry()) tiers.push_back({tier.yuanBao, tier.rewards});
    return tiers;
}
// Two things for each.
std::vector<Tier> bowlTiers() {
    // Tier 0 gets bowl[0] and bowl[1], tier 3 gets bowl[6] and bowl[7]. A tier more in
    // moonBowlTiers needs two more rewards in the bowl.
    std::vector<Tier> tiers;
    for (std::size_t index = 0; index < moonBowlTiers.size(); ++index)
        tiers.push_back({moonBowlTiers[index], {bowl[2 * index], bowl[2 * index + 1]}});
    return tiers;
}

// Another period begins with nothing. What was paid for in the last one and not taken waits in the gift box.
Paid& inPeriod(Account& account, Paid& paid, int activityID, std::vector<Tier> (*tiersOf)(), const char* title) {
    // The result refers to the account's own record, so callers may add to it or set its bits.
    const std::int64_t start = activityPeriod(activityID).start;
    if (isSamePeriod(paid.since, start)) return paid;
    // The record starts anew before the old one is looked through. With bit 0 set and enough yuan
    // for the tiers 0 to 2, the rewards of 1 and 2 go to the gift box. The index is raised in the
    // first operand of the condition, so it moves on for tiers that are skipped too.
    const Paid last = std::exchange(paid, {.since = start});
    for (int index = 0; const Tier& tier : tiersOf())
        if (!(last.claimed >> index++ & 1) && last.yuan >= tier.yuan) putIntoGiftBox(account, tier.rewards, title);
    return paid;
}
constexpr const char *totalTitle = "累计充值", *bowlTitle = "中秋聚宝";
// Whoever reads or changes the total comes through here, so that an old period is settled before
// anything is added to the new one.
Paid& totalOf(Account& account) {
    return inPeriod(account, account.of<PaidInActivities>().total, ActivityID::AID_LeiChong, totalTiers, totalTitle);
}
Paid& bowlOf(Account& account) {
    return inPeriod(account, account.of<PaidInActivities>().moonBowl, ActivityID::AID_ZhongQiuJuBaoPeng, bowlTiers,
                    bowlTitle);
}

void tellTotal(Account& account) {
    const Paid& total = totalOf(account);
    account.send(RechargeTotal{total.yuan, total.claimed});
}
const AtLogin tellsTotal{tellTotal};
// A player who stays online past the end of a period gets what he left behind now, and not only at
// his next login.
const AtNewDay tellsTotalAtMidnight{tellTotal};

// The client names the tier by its sum, not by its index. Whatever comes of it, the new state and
// the answer are sent.
void claimTotal(Account& account, const ClaimRechargeTotal& request) {
    Paid& total = totalOf(account);
    const std::vector<Tier> tiers = totalTiers();
    for (std::size_t index = 0; index < tiers.size(); ++index) {
        if (tiers[index].yuan != request.sum || total.yuan < request.sum || total.claimed >> index & 1) continue;
        // The shift yields an int, which is cast back to the 16 bits of the record.
        total.claimed |= static_cast<std::uint16_t>(1 << index);
        grant(account, tiers[index].rewards, totalTitle);
    }
    tellTotal(account);
    account.send(RechargeTotalClaimed{});
}
const Serves<claimTotal> servesTotal;

void tellBowlRecord(Account& account) {
    const Paid& paid = bowlOf(account);
    // The packet has only 16 bits for the yuan, so more than 65535 is shown as 65535. The record
    // itself keeps the full sum.
    account.send(MoonBowlRecord{static_cast<std::uint16_t>(std::min(paid.yuan, 65535u)), paid.claimed});
}
const AtLogin tellsBowl{tellBowlRecord};
const AtNewDay tellsBowlAtMidnight{tellBowlRecord};

void tellBowl(Account& account, const QueryMoonBowl&) {
    MoonBowl answer;
    for (std::uint32_t index = 0; index < bowl.size(); ++index) {
        const Reward& gift = bowl[index];
        // Numbers and tiers count from 1 for the client: index 5 is sent as number 6 of tier 3,
        // with the price moonBowlTiers[2].
        answer.rewards.push_back(
            {index + 1, index / 2 + 1, moonBowlTiers[index / 2], gift.type, gift.itemID, gift.number});
    }
    account.send(answer);
}
const Serves<tellBowl> servesBowl;

void claimBowl(Account& account, const ClaimMoonBowl& request) {
    Paid& paid = bowlOf(account);
    // The client counts tiers from 1. A tier of 0 wraps around to the largest size_t and fails the
    // comparison with the size below.
    const std::size_t index = std::size_t{request.tier} - 1;
    if (index < moonBowlTiers.size() && activityRuns(ActivityID::AID_ZhongQiuJuBaoPeng) &&
        paid.yuan >= moonBowlTiers[index] && !(paid.claimed >> index & 1)) {
        paid.claimed |= static_cast<std::uint16_t>(1 << index);
        grant(account, bowlTiers()[index].rewards, bowlTitle);
    }
    tellBowlRecord(account);
}
const Serves<claimBowl> servesBowlClaims;

// ---- Daily welfare

// What it is, changes with the day.
Reward welfareOf(int day) {
    constexpr Reward welfare[] = {items(445, 1), points(PlayerPoint::PT_GameToken, 50000), items(117, 5),
                                  points(PlayerPoint::PT_XiLianShi, 10), points(PlayerPoint::PT_TiLi, 50)};
    // The five gifts take turns: day 7 gives index 2, five of item 117.
    return welfare[day % std::size(welfare)];
}

void tellWelfare(Account& account, const QueryDailyWelfare&) { account.send(DailyWelfare{welfareOf(gameDay())}); }
const Serves<tellWelfare> servesWelfare;

constexpr const char* welfareTitle = "每日福利";
struct Welfare {
    // The number of the day, as gameDay() gives it; 0 if nothing waits.
    int earned = 0;  // on that day, and not taken yet
};

// There must have been a recharge, which awardRecharge() counts, and the gift must not be taken
// yet. The order matters: useTimes() is reached only if the recharge is there, so a refused claim
// uses nothing up.
void claimWelfare(Account& account, const ClaimDailyWelfare&) {
    if (!timesUsed(account, TCDT_MeiRiFuLiChongZhi) || !useTimes(account, TCDT_MeiRiFuLiLingQu))
        return sendTimes(account);
    // Otherwise keepWelfare() would put the same gift into the gift box on a later day.
    account.of<Welfare>().earned = 0;
    grant(account, {welfareOf(gameDay())}, welfareTitle);
}
const Serves<claimWelfare> servesWelfareClaims;

void keepWelfare(Account& account) {
    int& earned = account.of<Welfare>().earned;
    // The gift is that of the day when it was earned, not today's: earned on day 12 and kept on
    // day 13, it is welfareOf(12). The exchange clears the day at once, so that the gift is kept
    // only once.
    if (earned && earned < gameDay()) putIntoGiftBox(account, {welfareOf(std::exchange(earned, 0))}, welfareTitle);
}
const AtLogin keepsWelfare{keepWelfare};
const AtNewDay keepsWelfareAtMidnight{keepWelfare};

// ---- Month card

constexpr int cardDays = 30;
constexpr std::uint32_t cardFrom = 30;  // yuan
enum CardAward : std::uint8_t { everyDay = 1, pack = 2 };
const std::vector<Reward> dailyAwards{points(PlayerPoint::PT_YuanBao, 100), points(PlayerPoint::PT_TiLi, 60),
                                      points(PlayerPoint::PT_GameToken, 50000), items(117, 2),
                                      points(PlayerPoint::PT_XiLianShi, 5)};
constexpr const char* packTitle = "月卡大礼包";
const std::vector<Reward> packAwards{points(PlayerPoint::PT_YuanBao, 300), items(445, 3),
                                     points(PlayerPoint::PT_GameToken, 200000), items(117, 10),
                                     points(PlayerPoint::PT_DaoHun, 3000)};

void tellCard(Account& account) {
    // The times left of TCDT_YueKa are the days that the card still has.
    MonthCard card{static_cast<std::uint16_t>(timesLeft(account, TCDT_YueKa)),
                   timesLeft(account, TCDT_ReceiveMonthPack) > 0};
    for (const Reward& award : dailyAwards) card.awards.push_back({everyDay, award});
    for (const Reward& award : packAwards) card.awards.push_back({pack, award});
    account.send(card);
}
void answerCard(Account& account, const QueryMonthCard&) { tellCard(account); }
const Serves<answerCard> servesCard;

// An award of another type, or one with no times left, changes nothing. The state of the card is
// sent in any case.
void claimCard(Account& account, const ClaimMonthAward& request) {
    if (request.awardType == pack && useTimes(account, TCDT_ReceiveMonthPack))
        grant(account, packAwards, packTitle);
    else if (request.awardType == everyDay && useTimes(account, TCDT_YueKa))
        grant(account, dailyAwards, "月卡");
    tellCard(account);
}
const Serves<claimCard> servesCardClaims;

}  // namespace

void awardRecharge(Account& account, std::uint32_t yuan, std::uint32_t ingots) {
    // The next one doesn't raise the gift for the first: what wasn't taken waits in the gift box.
    if (pointOf(account, PlayerPoint::PT_RechargeAmount) && useTimes(account, TCDT_FirstRecharge))
        putIntoGiftBox(account, firstGifts(account), firstTitle);
    givePoint(account, PlayerPoint::PT_RechargeAmount, ingots, false);
    countUse(account, TCDT_MeiRiFuLiChongZhi);
    // Only a recharge before the day's gift was taken earns it. A later one on that day must not,
    // or keepWelfare() would give the gift twice.
    if (timesLeft(account, TCDT_MeiRiFuLiLingQu)) account.of<Welfare>().earned = gameDay();
    totalOf(account).yuan += yuan;  // between two periods it counts for the next one
    if (activityRuns(ActivityID::AID_ZhongQiuJuBaoPeng)) bowlOf(account).yuan += yuan;
    tellTotal(account);
    tellBowlRecord(account);
    if (yuan >= cardFrom) {
        // The card is filled up to 30 days, not prolonged by 30: with 12 days left, 18 are added.
        addTimes(account, TCDT_YueKa, cardDays - timesLeft(account, TCDT_YueKa));
        // Each card brings a pack, also before that of the last one was taken.
        if (useTimes(account, TCDT_ReceiveMonthPack)) putIntoGiftBox(account, packAwards, packTitle);
        addTimes(account, TCDT_ReceiveMonthPack, 1);
    }
    tellCard(account);
}
