/*
 * Plays the calendar of activities, awards, quests and recharges with server and client in one
 * process. A test moves the simulated clock, changes the server's account or lets the client's
 * data objects and windows send requests; serve() then lets what was sent take effect. After that
 * the server's state (account, pointOf, countItem) or what the client shows is checked. Requests
 * are often sent twice before serve(), to prove that the second one gives nothing. The last two
 * tests use the whole client instead, drive it with typed commands and cut the connection in the
 * middle of a request.
 */
#include "server/activities.h"

#include <cstdlib>

#include "client/activities/activityData.h"
#include "client/activities/activityScene.h"
#include "client/awards/awardData.h"
#include "client/awards/dengJiJiangLiWindow.h"
#include "client/awards/qianDaoWindow.h"
#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/common/smallLoading.h"
#include "client/common/timesCDConfigData.h"
#include "client/festival/caiShenWindow.h"
#include "client/festival/daZhuangPanWindow.h"
#include "client/festival/festivalData.h"
#include "client/festival/xuYuanChiWindow.h"
#include "client/furnace/baGuaLuWindow.h"
#include "client/guide/guideSteps.h"
#include "client/guide/guideWindow.h"
#include "client/home/homeScene.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfoData.h"
#include "client/quests/zhuXianWindow.h"
#include "client/recharge/rechargeData.h"
#include "engine/clientNet.h"
#include "engine/clock.h"
#include "engine/dataList.h"
#include "engine/digital.h"
#include "engine/director.h"
#include "engine/random.h"
#include "model/awards.h"
#include "model/campaign.h"
#include "model/festivalRules.h"
#include "model/packets/partner.h"
#include "model/packets/role.h"
#include "model/quests.h"
#include "model/rechargeAwards.h"
#include "server/bag.h"
#include "server/festival.h"
#include "server/giftBox.h"
#include "server/partner.h"
#include "server/quests.h"
#include "server/recharge.h"
#include "server/times.h"
#include "tests/playing.h"
#include "tests/wholeClient.h"

using namespace PlayerPoint;
using namespace TimesCDType;

namespace {

struct Activities : Playing {
    // A fixed seed makes the draws the same in each run.
    Activities() { engine::chance.seed(1); }
    // The windows are global, so one left open would still be open in the next test.
    ~Activities() override { refreshWindowProtocol.dispatchEvent({.name = RWPType::CloseWindows}); }

    // A Monday at noon, and so many days later.
    void goTo(int day) {
        // The day may run past the month's end: goTo(192) is 10 September. It counts from 2 March
        // and not from the current day, so a smaller number goes back in time.
        engine::clock::skipTo(engine::clock::fromLocalDate({2026, 3, 2 + day, 12}));
        serve();
    }
    void fillBag() {
        // firstEmptyPos gives 0 when nothing is free, which ends the loop.
        for (int pos = firstEmptyPos(account); pos; pos = firstEmptyPos(account)) addItem(account, 1, 1, false);
    }
    std::uint32_t ingots() { return pointOf(account, PT_YuanBao); }
};

class FairOverABrokenLink : public WholeClient {};

struct SummerTime {
    // Central European time: summer time begins on the last Sunday of March and ends on the last
    // Sunday of October at 3. tzset makes the C library read the changed zone.
    SummerTime() { setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1), tzset(); }
    ~SummerTime() { unsetenv("TZ"), tzset(); }
};

}  // namespace

TEST_F(Activities, RunByTheCalendarAndNotAtTheirVeryBorders) {
    // One character a day, x where the activity runs: CaiShen from Monday to Thursday,
    // LimitDiscounts from Friday to Sunday. The rows of dots are activities that must stay shut
    // for both weeks.
    struct {
        int activity;
        const char* days;  // from Monday on, for two weeks
    } const cases[] = {
        {ActivityID::CaiShen, "xxxx...xxxx..."},       {ActivityID::LimitDiscounts, "....xxx....xxx"},
        {ActivityID::ZhaiFan, "xxxxxxxxxxxxxx"},       {ActivityID::AID_ZhongQiuSongLi, ".............."},
        {ActivityID::RechargeAward, ".............."},
    };
    for (int day = 0; day < 14; ++day) {
        goTo(day);
        for (const auto& [activity, days] : cases) {
            EXPECT_EQ(activityRuns(activity), days[day] == 'x') << activity << " on day " << day;
            EXPECT_EQ(activityData.checkActivityOpening(static_cast<std::uint8_t>(activity)), days[day] == 'x');
        }
    }
    // One of the two weeks is the wishing pool's, the other its refund's.
    goTo(0);
    // Which of the two comes first is left open here; what counts is that they change places after
    // a week.
    const bool pool = activityRuns(ActivityID::XuYuanChi);
    EXPECT_EQ(activityRuns(ActivityID::AID_LeiChong), !pool);
    goTo(7);
    EXPECT_EQ(activityRuns(ActivityID::XuYuanChi), !pool);

    // Stamina is free for an hour each evening from Friday to Sunday.
    for (int day = 7; day < 14; ++day)
        for (const int hour : {18, 19, 20}) {
            // At half past, 19:30 lies inside the free hour and 18:30 and 20:30 outside. Day 11 is
            // the second Friday.
            engine::clock::skipTo(engine::clock::fromLocalDate({2026, 3, 2 + day, hour, 30}));
            serve();
            const bool runs = day >= 11 && hour == 19;
            EXPECT_EQ(activityRuns(ActivityID::AID_ActivityInstanceFree), runs) << day << ' ' << hour;
            EXPECT_EQ(activityData.checkActivityOpening(ActivityID::AID_ActivityInstanceFree), runs);
        }
}

TEST_F(Activities, AnOnlineAwardThatLiesReadyDoesSoAfterMidnightToo) {
    engine::clock::simulate(engine::clock::fromLocalDate({2026, 3, 2, 23}));
    serve();
    for (const int minutes : {40, 80}) {
        // From 23:00 a wait of 40 minutes ends before midnight, one of 80 at 0:20. One second
        // after midnight the first must still be ready and the second not yet.
        waitFor(account, TCDT_ZaiXianActivity, minutes * 60);
        engine::clock::skipTo(midnight(gameDay() + 1) + 1);
        serve();
        EXPECT_EQ(timesCDConfigData.canUse(TCDT_ZaiXianActivity), minutes < 60);
        // Back to 23:00 on the new day, so that the second wait starts from the same hour as the
        // first.
        engine::clock::skipTo(atHour(gameDay(), 23));
    }
}

TEST_F(Activities, AnAwardWithoutRoomWaitsInTheGiftBoxAndIsTakenOnce) {
    goTo(1);  // the wait of this day has to begin before it can be over
    engine::clock::advance(5 * 60);
    takeItem(account, 117, countItem(account, 117));  // what he has already would take more of the same
    fillBag();
    // Two requests before the server sees either, like a double tap; only one award may come of
    // them.
    awardData.sendZaiXianActivity();
    awardData.sendZaiXianActivity();
    serve();
    const auto& rewards = awardOf(onlineAwards(), 1);
    ASSERT_GT(rewards.size(), 1u);
    // The award has several parts, but only the item lands in the box: points go straight to the
    // purse, even with a full bag.
    ASSERT_EQ(awardData.getGifts().size(), 1u) << "the points need no room";
    const auto [gift, reward] =
        std::pair(awardData.getGifts().begin()->first, awardData.getGifts().begin()->second.reward);
    const std::uint32_t before = countItem(account, reward.itemID);
    playerInfoData.sendReceiveAward(gift);
    serve();
    EXPECT_FALSE(awardData.getGifts().at(gift).yiLingQu) << "there is no room yet";

    // Frees a place by taking some of the filler that fillBag put in.
    takeItem(account, 1, 5);
    EXPECT_GT(firstEmptyPos(account), 0);
    // Asked for twice again. The count below may grow by one reward only.
    playerInfoData.sendReceiveAward(gift);
    playerInfoData.sendReceiveAward(gift);
    serve();
    EXPECT_TRUE(awardData.getGifts().at(gift).yiLingQu);
    EXPECT_EQ(countItem(account, reward.itemID) - before, reward.number);
}

TEST_F(Activities, AnAwardThatThePurseCannotHoldWaitsInTheGiftBoxUntilItCan) {
    givePoint(account, PT_YuPai, 65000, false);
    // 65000 and 947 make 65947, more than the 65535 the purse can hold. The award must go into the
    // box whole and not fill the purse up to its limit.
    grant(account, {packet::points(PT_YuPai, 947)}, "登天塔扫荡");
    serve();
    ASSERT_EQ(awardData.getGifts().size(), 1u);
    const std::uint32_t gift = awardData.getGifts().begin()->first;
    playerInfoData.sendReceiveAward(gift);
    serve();
    EXPECT_FALSE(awardData.getGifts().at(gift).yiLingQu);
    EXPECT_EQ(pointOf(account, PT_YuPai), 65000u);

    // Now 64500 and 947 fit and make 65447.
    take(account, PT_YuPai, 500);
    playerInfoData.sendReceiveAward(gift);
    serve();
    EXPECT_TRUE(awardData.getGifts().at(gift).yiLingQu);
    EXPECT_EQ(pointOf(account, PT_YuPai), 65447u);
}

TEST_F(Activities, AWeekOfEveningsIsTakenFromTheGiftBoxWithFewTaps) {
    struct {
        int point;
        std::uint32_t anEvening;
        std::size_t gifts;
        const char* title;
        int awardType;
    } const cases[] = {{PT_GameToken, 15000, 1, "", AwardType::AwardType_Area},
                       {PT_YuPai, 20000, 3, "修仙所得", 0}};  // no purse holds more than 65535 jade plates
    std::size_t gifts = 0;
    for (const auto& [point, anEvening, more, title, awardType] : cases) {
        // Seven evenings bring 105000 coins, which are joined into one gift. The 140000 jade
        // plates need three, as no gift may be larger than the purse that takes it.
        for (int evening = 0; evening < 7; ++evening)
            putIntoGiftBox(account, {packet::points(point, anEvening)}, title, awardType);
        serve();
        // gifts adds up over the cases, since the first gift is still in the box when the second
        // case is counted: 1, then 4.
        EXPECT_EQ(awardData.getGifts().size(), gifts += more);
    }
    EXPECT_EQ(awardData.getGifts().begin()->second.reward.number, 7 * 15000u);
}

TEST_F(Activities, EachDayBringsOneAwardForLoggingIn) {
    for (int day = 1; day <= 3; ++day) {
        goTo(day - 1);
        ASSERT_TRUE(awardData.hadLoginAward());
        const std::uint32_t before = ingots();
        awardData.sendLoginAward(day, nullptr);
        // The second request of the day must neither pay nor count: use times stay equal to the
        // day's number.
        awardData.sendLoginAward(day, nullptr);
        serve();
        EXPECT_FALSE(awardData.hadLoginAward());
        EXPECT_EQ(timesCDConfigData.getUseTimes(TCDT_LoginAward), day);
        EXPECT_EQ(ingots() - before, awardOf(loginAwards(), day).front().number);
    }
}

TEST_F(Activities, WhoIsQuickerThanTheTutorialWithHisLevelAwardIsLedOn) {
    // The level is set on the server's record directly, so pushPlayer has to tell the client
    // before the window opens.
    account.of<Player>().info.playerLv = static_cast<std::uint16_t>(levelAwards().front().number);
    pushPlayer(account);
    serve();
    guideWindow.initStep(MainStepType::DengJiLiBao);
    openOver(director.runningScene(), dengJiJiangLiWindow);
    serve();
    EXPECT_TRUE(guideWindow.isAt(MainStepType::DengJiLiBao, 1));
    // Sent without the tap that step 1 waits for. The guide has to notice the award itself and go
    // from 1 to 3, or it would point at a button that has done its work.
    awardData.sendLevelAward(levelAwards().front().number);
    serve();
    EXPECT_TRUE(guideWindow.isAt(MainStepType::DengJiLiBao, 3)) << "only the popup is left to close";
    EXPECT_EQ(firstSubStep(MainStepType::DengJiLiBao), 0);
    // guideWindow is global too; the guide must not go on in the next test.
    guideWindow.setIsGuide(false);
}

TEST_F(Activities, OneCheckInADayServesBothScreensAndAMissedDayIsMadeUp) {
    awardData.sendCheckin();
    // Both screens ask on the same day, and the second request must not count as another day.
    awardData.sendKaiFuQianDao(2, nullptr);
    serve();
    EXPECT_EQ(timesCDConfigData.getUseTimes(TCDT_Checkin), 1);
    EXPECT_FALSE(awardData.hadCheckin());

    // From the first day to the third; the second is the missed one.
    goTo(2);
    awardData.sendKaiFuQianDao(2, nullptr);
    serve();
    EXPECT_EQ(timesCDConfigData.getUseTimes(TCDT_Checkin), 2);
    const auto marks = [] {
        return std::array{awardData.isCheckedIn(1), awardData.isCheckedIn(2), awardData.isCheckedIn(3)};
    };
    EXPECT_EQ(marks(), (std::array{true, false, true}));
    const auto coins = playerInfo.getGold();
    awardData.sendMakeUpCheckin();
    serve();
    EXPECT_GT(playerInfo.getGold(), coins) << "what that day would have brought";
    // A refusal has to be answered as well, or the loading sign would stay.
    awardData.sendMakeUpCheckin();  // nothing is missed any more
    serve();
    EXPECT_FALSE(smallLoading.isLoading());
    EXPECT_EQ(marks(), (std::array{true, true, true}));
    EXPECT_EQ(timesCDConfigData.getUseTimes(TCDT_MakeUpCheckin), 1);

    const std::uint32_t before = countItem(account, 145);
    // The first chest is asked for twice and the second before it is earned: one item 145 in all.
    awardData.sendReceiveCheckinAward(1);
    awardData.sendReceiveCheckinAward(1);
    awardData.sendReceiveCheckinAward(2);
    serve();
    EXPECT_TRUE(awardData.isCheckinAwardClaimed(1));
    EXPECT_FALSE(awardData.isCheckinAwardClaimed(2));
    EXPECT_EQ(countItem(account, 145) - before, 1u);

    goTo(5);
    awardData.sendCheckin();
    openOver(director.runningScene(), qianDaoWindow);
    serve();
    // Days 1 and 3, the made-up day 2 and today's day 6 make four. Days 4 and 5 are still missing.
    EXPECT_EQ(qianDaoWindow.layout().get<Digital>("digital_qianDao")->text(), "4");
    const auto mayMakeUp = [] { return qianDaoWindow.layout().get<MenuItem>("btnBuQian")->enabled(); };
    EXPECT_TRUE(mayMakeUp()) << "two more were missed";

    awardData.sendMakeUpCheckin();
    awardData.sendMakeUpCheckin();
    serve();
    addTimes(account, TCDT_MakeUpCheckin, 1);
    serve();
    EXPECT_FALSE(mayMakeUp());
    goTo(31);
    EXPECT_FALSE(awardData.isCheckedIn(30));
    awardData.sendCheckin();
    serve();
    EXPECT_TRUE(awardData.isCheckedIn(30)) << "after the calendar's end, too, a check-in leaves its mark";
    EXPECT_TRUE(mayMakeUp()) << "the calendar's last days were missed";
}

TEST_F(Activities, FourEveningsUnderTheMoonBringFourLanterns) {
    constexpr int september = 192;  // its tenth day
    // 10, 12, 14 and 16 September, one claim each. Every lantern is expected exactly once, so an
    // evening that repeats one fails, since another is then missing.
    for (int evening = 0; evening < 4; ++evening) {
        goTo(september + 2 * evening);
        festivalData.sendZhongQiuSLLingQu();
        serve();
    }
    for (const std::uint16_t lantern : lanterns) EXPECT_EQ(countItem(account, lantern), 1u) << lantern;
}

TEST_F(Activities, TheCalendarLeavesTheFairOnceItsLastChestIsHad) {
    for (int day = 0; day < checkinDays; ++day) {
        goTo(day);
        awardData.sendCheckin();
        serve();
    }
    for (int chest = 1; chest <= static_cast<int>(checkinChests.size()); ++chest) {
        // Thirty days apart and well after the last check-in, so that only the waiting chest can
        // keep the calendar in the fair.
        goTo(30 + 30 * chest);
        EXPECT_TRUE(activityData.checkActivityOpening(ActivityID::Checkin)) << "chest " << chest << " waits";
        awardData.sendReceiveCheckinAward(chest);
        serve();
    }
    goTo(240);
    EXPECT_FALSE(activityData.checkActivityOpening(ActivityID::Checkin));
}

TEST_F(Activities, ADayThatATravellerHasTwiceCountsTwiceInTheCalendar) {
    // The clock goes forward, back to the first date and forward again. Of the four check-ins
    // three count, so the third mark is set although only two different dates were seen.
    for (const int day : {0, 1, 0, 1}) {
        goTo(day);
        pushPlayer(account);
        serve();
        awardData.sendCheckin();
        serve();
    }
    EXPECT_EQ(timesCDConfigData.getUseTimes(TCDT_Checkin), 3);
    EXPECT_TRUE(awardData.isCheckedIn(3));
}

TEST_F(Activities, AQuestCountsWhatWasDoneBeforeItsTurnAndPaysOnce) {
    EXPECT_EQ(playerInfo.getCurTaskID(), 1);
    // No battle is fought here, so the won stage and the count of the deed are both entered by
    // hand.
    account.of<Player>().info.completeInstanceID = 1;
    count(account, Deed::wonStage, 1);
    serve();
    EXPECT_EQ(playerInfo.getCurTaskValue(), getMainTask(1)->number);
    const std::uint32_t before = pointOf(account, PT_GameToken);
    playerInfoData.sendPlayerZhuXianAward();
    // The quest has moved on when this one is dealt with; it must not pay again or skip quest 2.
    playerInfoData.sendPlayerZhuXianAward();
    serve();
    EXPECT_EQ(playerInfo.getCurTaskID(), 2);
    EXPECT_EQ(pointOf(account, PT_GameToken) - before, getMainTask(1)->awardAry.front().number);
}

TEST_F(Activities, WhoHasDoneItAllBeforeWaitsForNoQuest) {
    account.of<Player>().info.completeInstanceID = 270;
    account.of<Player>().info.completeEliteInstanceID = 1050;
    // Goes up to wonRaceTrial; a Deed added after it needs this loop to go further.
    for (int deed = 0; deed <= static_cast<int>(Deed::wonRaceTrial); ++deed) count(account, static_cast<Deed>(deed), 5);
    int quests = 0;
    while (getMainTask(quests + 1)) ++quests;
    // Each claim is served before the next, so that it meets the quest that the last one led to.
    for (int quest = 0; quest < quests; ++quest) playerInfoData.sendPlayerZhuXianAward(), serve();
    EXPECT_EQ(playerInfo.getCurTaskID(), quests + 1);
}

TEST_F(Activities, EachQuestForAStageLeadsToAPartThatIsOpenByThen) {
    int won = 0;
    for (int quest = 1; const MainTask* const task = getMainTask(quest); ++quest) {
        if (task->condition != TaskConditionType::TCT_CompleteInstance) continue;
        const Stage& stage = campaign->stages.at(static_cast<std::uint16_t>(task->value));
        // won is the stage that the quest before asked for. After a quest for stage 5 the next
        // part may begin at stage 6 at the latest, or the player would be sent to a locked one.
        EXPECT_LE(campaign->chapters.at(stage.sceneID).part(stage.childId)->first().instanceID, won + 1) << quest;
        won = stage.instanceID;
    }
}

TEST_F(Activities, ADoubleClickOnAnAwardDoesntLeadToTheNextQuest) {
    sceneManage.gotoScene(SceneID::HomeSceneID);
    account.of<Player>().info.completeInstanceID = 1;
    count(account, Deed::wonStage, 1);
    serve();
    openOver(director.runningScene(), zhuXianWindow);
    // The same button first takes the award and then, for the next quest, leads away and closes
    // the window.
    const auto tapButton = [this] {
        zhuXianWindow.layout().get<MenuItem>("btnLingQu")->activate();
        serve();
    };
    tapButton();
    EXPECT_EQ(playerInfo.getCurTaskID(), 2);
    // 0.1 s after the claim a tap is taken for the second half of a double click and ignored;
    // after another second it counts.
    director.frame(0.1f);
    tapButton();
    EXPECT_TRUE(zhuXianWindow.isOpen());
    director.frame(1);
    tapButton();
    EXPECT_FALSE(zhuXianWindow.isOpen());
}

TEST_F(Activities, AQuestLeadsToItsFurnaceAndTheLastOneTakesPopupAndBarAway) {
    sceneManage.gotoScene(SceneID::HomeSceneID);
    int gems = 1, last = 1;
    while (getMainTask(gems)->condition != TaskConditionType::TCT_HeChengBaoShi) ++gems;
    while (getMainTask(last + 1)) ++last;
    const auto openQuest = [this](int taskID) {
        // The server's message alone makes the client believe in this quest, which saves playing
        // through those before it.
        account.send(packet::PlayerZhuXian{static_cast<std::uint16_t>(taskID), 0});
        serve();
        openOver(director.runningScene(), zhuXianWindow);
        serve();
    };
    openQuest(gems);
    zhuXianWindow.layout().get<MenuItem>("btnLingQu")->activate();
    EXPECT_FALSE(zhuXianWindow.isOpen());
    ASSERT_TRUE(baGuaLuWindow.isOpen());
    EXPECT_TRUE(baGuaLuWindow.layout().get("nodeHeCheng")->visible());

    openQuest(last);
    EXPECT_TRUE(zhuXianWindow.isOpen());
    EXPECT_TRUE(homeScene.layout().get("mainQuest")->visible());
    // One past the last quest means that there is none left.
    account.send(packet::PlayerZhuXian{static_cast<std::uint16_t>(last + 1), 0});
    serve();
    // One second of frames, to let the popup go.
    for (int frame = 0; frame < 20; ++frame) director.frame(0.05f);
    EXPECT_FALSE(zhuXianWindow.isOpen());
    EXPECT_FALSE(homeScene.layout().get("mainQuest")->visible());
}

TEST_F(Activities, TheWheelShowsItsPrizesWhenTheLightGetsThere) {
    engine::clock::simulate(engine::clock::fromLocalDate({2026, 3, 6, 12}));
    serve();
    openOver(director.runningScene(), daZhuangPanWindow);
    serve();
    givePoint(account, PT_YuanBao, 1000);
    daZhuangPanWindow.layout().get<MenuItem>("btnUseFree")->activate();
    serve();
    // Lets the light run for so many seconds in small steps, then serves what was sent meanwhile.
    const auto pass = [this](float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.05f) director.frame(0.05f);
        serve();
    };
    pass(8);
    // Once the free turn has been shown to its end, the window and the server agree on the ingots.
    const std::uint32_t before = daZhuangPanWindow.balances().yuanBao;
    EXPECT_EQ(before, ingots());
    daZhuangPanWindow.layout().get<MenuItem>("btnUseTenTime")->activate();
    serve();
    // The window takes off the price of 200 at once but holds the prizes back until the light has
    // reached them. Showing the server's balance here would give them away.
    EXPECT_EQ(daZhuangPanWindow.balances().yuanBao, before - 200) << "the prizes have come, but nobody has seen them";
    pass(60);
    EXPECT_EQ(daZhuangPanWindow.balances().yuanBao, ingots());
    EXPECT_TRUE(daZhuangPanWindow.layout().get<MenuItem>("btnUseTenTime")->enabled());
}

TEST_F(Activities, WishesGiveBackMoreToWhoSpendsMore) {
    // The pairs lie on the borders of the rates. 1000 brings 5 percent, but one ingot more raises
    // the whole sum to 10 percent: 1001 gives 100, with the fraction dropped. 5000 brings 15
    // percent, 5001 20.
    for (const auto& [spent, refund] :
         {std::pair{0u, 0u}, {1000u, 50u}, {1001u, 100u}, {3000u, 300u}, {5000u, 750u}, {5001u, 1000u}})
        EXPECT_EQ(wishesRefund(spent), refund) << spent;
}

TEST_F(Activities, TheWishingPoolEndsBeforeThePlayersEyesAndPaysBackOnce) {
    // Sunday night, the last hour of the pool's week; goTo(7) is the Monday on which the refund
    // begins.
    engine::clock::simulate(engine::clock::fromLocalDate({2026, 3, 8, 23}));
    serve();
    openOver(director.runningScene(), xuYuanChiWindow);
    auto* const claim = xuYuanChiWindow.layout().get<MenuItem>("btnXuYuan");
    take(account, PT_YuanBao, 400);
    serve();
    EXPECT_FALSE(claim->enabled());

    goTo(7);
    // The window was open all the time, so the button has to wake up without being opened anew.
    EXPECT_TRUE(claim->enabled());
    const std::uint32_t before = ingots();
    claim->activate();
    // The second tap must not pay again.
    claim->activate();
    serve();
    EXPECT_EQ(ingots() - before, wishesRefund(400));
    EXPECT_FALSE(claim->enabled());
}

TEST_F(Activities, ThePoolAlsoCountsTheHourByWhichItsLastDayIsLonger) {
    const SummerTime summerTime;
    // Summer time ends on this Sunday, which therefore has 25 hours. 23:30 is 24.5 hours after its
    // midnight, so days counted as 24 hours would put the purchase on the next day and lose it for
    // the seventh.
    engine::clock::simulate(engine::clock::fromLocalDate({2027, 10, 31, 23, 30}));
    serve();
    take(account, PT_YuanBao, 400);
    serve();
    EXPECT_EQ(festivalData.getXuYuanChiXiaoFei(7), 400u);
}

TEST_F(Activities, KeepTheirHoursWhereSummerTimeBeginsAndEnds) {
    const SummerTime summerTime;
    for (const auto& [month, day] : {std::pair{3, 28}, std::pair{10, 31}})
        for (const int hour : {18, 19, 20}) {
            // Both are Sundays on which the clock is changed. 19:30 is 18.5 hours after midnight
            // in March and 20.5 in October, so the free hour has to follow the clock on the wall
            // and not the seconds passed.
            engine::clock::simulate(engine::clock::fromLocalDate({2027, month, day, hour, 30}));
            EXPECT_EQ(activityRuns(ActivityID::AID_ActivityInstanceFree), hour == 19) << month << ' ' << hour;
        }
}

TEST_F(Activities, WhoTravelsKeepsHisDrawsAndWishes) {
    countFeaturedDraws(account, 35);
    take(account, PT_YuanBao, 400);
    // Set only now, so that what was counted under one time zone is read under another.
    const SummerTime elsewhere;
    pushPlayer(account);
    serve();
    EXPECT_EQ(festivalData.getFeaturedDraws(), 35);
    EXPECT_EQ(festivalData.getXuYuanChiXiaoFei(1), 400u);
    // The next Monday: the draws are counted by the week and begin again.
    engine::clock::skipTo(engine::clock::fromLocalDate({2026, 3, 9, 12}));
    pushPlayer(account);
    serve();
    EXPECT_EQ(festivalData.getFeaturedDraws(), 0);
}

TEST_F(Activities, AFeaturedGiftWithoutRoomIsSaidToWait) {
    pushPlayer(account);
    countFeaturedDraws(account, 10);
    serve();
    EXPECT_FALSE(alert.isShow());
    // give fails when there is no room for another partner. That failed try leaves no gift behind,
    // so the one counted below comes from the draws.
    while (give(account, {GetGameItemType::Partner, 81, 1}, false)) {
    }
    countFeaturedDraws(account, 10);
    serve();
    EXPECT_TRUE(alert.isShow());
    EXPECT_EQ(awardData.getGifts().size(), 1u);
}

TEST_F(Activities, TheGoldenPartnerOfFeaturedDrawsIsTheOneShown) {
    pushPlayer(account);
    serve();
    account.of<Player>().info.tianMuXiang = 5;
    const std::uint32_t before = ingots();
    const std::uint16_t shown = festivalData.getXianShiShenJiangAry().front().partner;
    EXPECT_FALSE(playerInfo.getPartnerByTemplate(shown));
    // The very first draw has to bring the partner shown.
    clientNet.send(packet::GetPartner{XianGuanHuoBanType::YuanBao288, 1, 1, 0});
    serve();
    EXPECT_TRUE(playerInfo.getPartnerByTemplate(shown));
    EXPECT_EQ(before - ingots(), 288u) << "none of his draws is free";

    EXPECT_FALSE(wantsPartner(account, shown));
    OwnedPartner& partner = *findPartnerByTemplate(account, shown);
    // Makes him a partner of step 3 for a moment. He must be his old self again before the draws,
    // since the count at the end goes by templateID.
    partner.templateID = findPartnerStep(findPartnerTemplate(shown)->fuid, 3)->itemID;
    EXPECT_TRUE(wantsPartner(account, shown)) << "his next advance takes another of his kind";
    partner.templateID = shown;
    givePoint(account, PT_YuanBao, 3 * 2736);
    for (int i = 0; i < 3; ++i) clientNet.send(packet::GetPartner{XianGuanHuoBanType::YuanBao288, 10, 1, 0});
    serve();
    // The single draw and three times ten.
    EXPECT_EQ(festivalData.getFeaturedDraws(), 31);
    EXPECT_LT(std::ranges::count(partnersOf(account), shown, &OwnedPartner::templateID), 4)
        << "one is a stage's gift; by chance another may come";
}

TEST_F(Activities, DrawsAtTheInnLeadToTheFeaturedPartnerToo) {
    pushPlayer(account);
    serve();
    givePoint(account, PT_YuanBao, 2736);
    // The third field is 0 here and 1 in the test before, yet these draws count towards the
    // featured partner as well.
    clientNet.send(packet::GetPartner{XianGuanHuoBanType::YuanBao288, 10, 0, 0});
    serve();
    EXPECT_EQ(festivalData.getFeaturedDraws(), 10);
    EXPECT_TRUE(playerInfo.getPartnerByTemplate(festivalData.getXianShiShenJiangAry().front().partner));
}

TEST_F(Activities, ThePoolDoesntCallWhoGetsNothingBack) {
    engine::clock::simulate(engine::clock::fromLocalDate({2026, 3, 8, 23}));
    serve();
    // 5 percent of 10 ingots is half an ingot, so nothing is left to claim and no reminder may
    // show.
    take(account, PT_YuanBao, 10);
    goTo(7);
    EXPECT_FALSE(timesCDConfigData.canUse(TCDT_ReceiveXuYuanAward));
}

TEST_F(Activities, WishesThatNobodyClaimsWaitInTheGiftBox) {
    givePoint(account, PT_YuanBao, 1000);
    // In the second round the clock jumps from day 14 to day 28, over the whole week in which the
    // refund could be claimed.
    for (const auto& [pool, refund] : {std::pair{0, 7}, {14, 28}}) {  // the second time nobody plays in that week
        goTo(pool);
        take(account, PT_YuanBao, 400);
        goTo(refund);
        goTo(pool + 14);
        EXPECT_EQ(festivalData.getXuYuanChiXiaoFei(1), 0u);
        EXPECT_FALSE(timesCDConfigData.canUse(TCDT_ReceiveXuYuanAward));
        ASSERT_EQ(awardData.getGifts().size(), 1u);
        // The second refund joins the first in one gift: its number doubles and the box still
        // holds one entry.
        EXPECT_EQ(awardData.getGifts().begin()->second.reward.number, wishesRefund(400) * (pool ? 2 : 1));
    }
}

TEST_F(Activities, WhatARechargeHasEarnedAndNobodyTookWaitsInTheGiftBox) {
    goTo(7);
    EXPECT_TRUE(recharge(account, 98));
    // Taken on the day itself, so that this recharge leaves no daily gift to confuse the counts
    // below.
    rechargeData.sendMeiRiFuLiLingQu();
    const LeiChongTier &taken = getLeiChongAry()[0], &left = getLeiChongAry()[1];
    ASSERT_EQ(left.yuanBao, 98u);
    rechargeData.sendLingQuLeiJi(taken.yuanBao);
    serve();
    // The week ends on day 14. The tier nobody took goes into the box once and must not come again
    // on the next day or a week later.
    for (const int day : {14, 15, 21}) {
        goTo(day);
        ASSERT_EQ(awardData.getGifts().size(), left.rewards.size()) << day;
    }
    EXPECT_EQ(awardData.getGifts().begin()->second.reward.itemID, left.rewards[0].itemID);

    // This time the daily gift is not taken. It has to turn up the day after, and one day later
    // there must still be only one.
    EXPECT_TRUE(recharge(account, 30));
    for (const int day : {22, 23}) {
        goTo(day);
        EXPECT_EQ(awardData.getGifts().rbegin()->second.title, "每日福利");
        EXPECT_EQ(
            std::ranges::count(awardData.getGifts(), "每日福利", [](const auto& gift) { return gift.second.title; }),
            1);
    }
}

TEST_F(Activities, TheGiftOfARechargeBringsAsMuchInAnyWeek) {
    goTo(0);
    ASSERT_FALSE(activityRuns(ActivityID::AID_ShuangBeiFanhuan));
    const std::uint32_t before = ingots();
    clientNet.send(packet::RedeemGiftCode{"GUIBIN648"});
    serve();
    // 648 brings 6480 ingots, and twice that even though the activity that doubles recharges is
    // not running.
    EXPECT_EQ(ingots() - before, 2 * 6480u);
    goTo(7);
    // Claimed a week after the code was redeemed, the tier of 648 still adds its 800.
    rechargeData.sendLingQuLeiJi(648);
    serve();
    EXPECT_EQ(ingots() - before, 2 * 6480u + 800);
}

TEST_F(Activities, TheGiftForTheFirstRechargeDoesNotGrowWithTheNextOne) {
    EXPECT_TRUE(recharge(account, 30));
    EXPECT_TRUE(recharge(account, 648));
    const std::uint32_t before = ingots();
    rechargeData.sendFirstRechargeAward();
    serve();
    // The award goes to the gift box, so the purse must not change until it is claimed from there.
    EXPECT_EQ(ingots(), before);
    claimFromGiftBox(account, 0, PT_YuanBao);
    // The 600 belong to the first recharge of 30; the later 648 must not raise them.
    EXPECT_EQ(ingots() - before, 600u);
}

TEST_F(Activities, EachMonthCardBringsItsPackThoughTheLastOneWasNotTakenYet) {
    EXPECT_TRUE(recharge(account, 30));
    EXPECT_TRUE(recharge(account, 30));
    const std::uint32_t before = ingots();
    // Two taps on one day bring the 300 ingots once. The packs lie in the gift box under their own
    // title.
    for (int tap = 0; tap < 2; ++tap) rechargeData.sendReceiveMonthAward(2);
    serve();
    EXPECT_EQ(ingots() - before, 300u);
    EXPECT_EQ(
        std::ranges::count(awardData.getGifts(), "月卡大礼包", [](const auto& gift) { return gift.second.title; }), 5);
}

TEST_F(Activities, TheFairOffersWhatBeginsAndStaysWithThePanelThatIsOpen) {
    // Two seconds before Friday, so the five passes below cross midnight while the fair is open.
    engine::clock::simulate(engine::clock::fromLocalDate({2026, 3, 5, 23, 59, 58}));
    serve();
    sceneManage.showLoading = nullptr;
    activityScene.setActivityType(ActivityType::ActivityAll);
    sceneManage.gotoScene(SceneID::ActivitySceneID);
    serve();
    const auto* const bar = activityScene.layout().get<KXDataList>("scrollviewMenu");
    const std::size_t before = bar->count();
    for (int second = 0; second < 5; ++second) pass();
    // The god of wealth is over, but his entry stays as long as his panel is open: one entry comes
    // and none goes yet.
    EXPECT_EQ(bar->count(), before + 1) << "the god of wealth goes, cheap goods come";
    ASSERT_TRUE(caiShenWindow.isOpen());
    caiShenWindow.layout().get<MenuItem>("btnCaiShen")->activate();
    EXPECT_EQ(toast(), GameString::Activity_isOver);
    // Choosing another panel closes his, and only then does his entry leave the bar.
    bar->item(1)->get<MenuItem>("bgBtn")->activate();
    serve();
    EXPECT_EQ(bar->count(), before);
    EXPECT_FALSE(caiShenWindow.isOpen());
}

TEST_F(Activities, TheFairCallsOnlyForWhatItOffers) {
    goTo(1);
    // Enough experience for a level award, which then lies ready. What the fair itself offers on
    // this day is used up below, so a reminder could only come from something outside it.
    givePoint(account, PT_Exp, 5000);
    festivalData.sendBuyVipGift(1);
    festivalData.sendChiZhai();
    awardData.sendCheckin();
    while (timesLeft(account, TCDT_AnswerVelMorTest)) useTimes(account, TCDT_AnswerVelMorTest);
    serve();
    EXPECT_TRUE(awardData.hadLevelAward());
    EXPECT_FALSE(activityScene.checkTiShi());
}

TEST_F(FairOverABrokenLink, AShakeIsPaidAndPaysOrNeither) {
    start();
    comeIn("lanhe", "青山客");
    // The server's own record of the player who has just come in, to compare with what the client
    // believes.
    Account& account = *server.findPlayer(playerInfo.getPlayerID());
    // Without "served" the request is lost and nothing may have happened. With it the server has
    // done the work and only the answer is lost, so the shake must count and pay.
    for (const auto& [cut, used] : {std::pair{"server cut 210", 0}, {"server cut 210 served", 1}}) {
        const std::uint32_t before = pointOf(account, PT_GameToken);
        play(cut);
        playerInfoData.sendYaoQianShu();
        // Time for the client to come back and hear how things stand.
        play("wait 3");
        EXPECT_EQ(timesUsed(account, TCDT_YaoQianShu), used);
        EXPECT_EQ(pointOf(account, PT_GameToken) - before, used * moneyTreeGold(1));
        // Whichever way it went, both sides must agree on coins and uses afterwards, and the
        // loading sign must be gone.
        EXPECT_EQ(playerInfo.getGold(), pointOf(account, PT_GameToken));
        EXPECT_EQ(timesCDConfigData.getUseTimes(TCDT_YaoQianShu), used);
        EXPECT_FALSE(smallLoading.isLoading());
    }
}

TEST_F(FairOverABrokenLink, WhoNeverHearsWhatHeHasWonMayPlayAgain) {
    start();
    comeIn("lanhe", "青山客");
    play("server activity 1 6000\nserver activity 53 6000\nserver give 5 2 1000 quietly\nwait 0.5");
    openOver(sceneManage.getCurrScene(), daZhuangPanWindow);
    // The turn is carried out but its result never arrives. A window that went on waiting for it
    // would keep its buttons locked for good.
    play("server cut 1141 served\ntap btnUseFree\nwait 3");
    EXPECT_TRUE(daZhuangPanWindow.layout().get<MenuItem>("btnUseOneTime")->enabled());
    // The wheel has to be off the screen before the next window is opened and tapped.
    daZhuangPanWindow.popWindow();
    openOver(sceneManage.getCurrScene(), caiShenWindow);
    play("server cut 1116 served\ntap btnCaiShen\nwait 3");
    EXPECT_TRUE(caiShenWindow.layout().get<MenuItem>("btnCaiShen")->enabled());
}
