/*
 * Plays the wheel, the lots, the money tree, the quiz, the shops and the recharge awards through
 * their windows or client data, and compares with the server's account. The point is that each
 * game is paid and counted once, however the player taps, waits or leaves. GamesOfChance fixes the
 * date and gives ingots; its tests send with tap(), let the answers through with serve() and let
 * animations run with pass(). BrokenLinkAtPlay starts the whole client instead and steers it by
 * script lines, among them some that cut the connection.
 */
#include "client/activities/activityPanel.h"
#include "client/common/alert.h"
#include "client/common/smallLoading.h"
#include "client/festival/daTiWindow.h"
#include "client/festival/daZhuangPanWindow.h"
#include "client/festival/festivalData.h"
#include "client/festival/xianShiShenJiangWindow.h"
#include "client/festival/yaoQianShuWindow.h"
#include "client/festival/zheKouWindow.h"
#include "client/festival/zhongQiuDuiHuanWindow.h"
#include "client/inn/getPartnerNotice.h"
#include "client/menu/wayIn.h"
#include "client/recharge/rechargeData.h"
#include "client/shops/chouQianWindow.h"
#include "client/text/gameString.h"
#include "engine/clock.h"
#include "engine/director.h"
#include "model/festivalRules.h"
#include "model/packets/partner.h"
#include "model/packets/player.h"
#include "server/bag.h"
#include "server/recharge.h"
#include "server/times.h"
#include "tests/playing.h"
#include "tests/wholeClient.h"

using namespace PlayerPoint;
using namespace TimesCDType;

namespace {

// On a Friday in September, when nearly all of them run.
struct GamesOfChance : Playing {
    GamesOfChance() {
        engine::clock::simulate(engine::clock::fromLocalDate({2026, 9, 11, 12}));
        givePoint(account, PT_YuanBao, 5000, false);
        serve();
    }
    // The windows are global and outlive the test. One left open would carry its state into the
    // next test.
    ~GamesOfChance() override { refreshWindowProtocol.dispatchEvent({.name = RWPType::CloseWindows}); }

    std::uint32_t ingots() { return pointOf(account, PT_YuanBao); }
    // Clock and frames move together in steps of 0.05 seconds, since some waits follow the clock
    // and others the frames. The server is served once, after the last step, so its answers arrive
    // at the end of the wait.
    void pass(float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.05f) {
            engine::clock::advance(0.05);
            director.frame(0.05f);
        }
        serve();
    }
};

class BrokenLinkAtPlay : public WholeClient {};

}  // namespace

TEST_F(GamesOfChance, TheWheelWaitsForWhoLooksAtAPartnerAndOwesNothingToWhoLeaves) {
    // With the free spin gone, the ten spins below all cost ingots, 200 together.
    useTimes(account, TCDT_ZhuanPan);  // the free one
    serve();
    openOver(director.runningScene(), daZhuangPanWindow);
    director.frame(0);
    const std::uint32_t before = ingots();
    tap(daZhuangPanWindow, "btnUseTenTime");  // before the first winners have come
    // Hands the window a chosen result instead of a random one, so that the test knows that a
    // partner and 288 ingots are among the ten prizes.
    festivalData.receiveZhuangPanBegin({{{16, 9, 13, 1, 1, 1, 1, 1, 1, 1}}});
    serve();
    EXPECT_FALSE(daZhuangPanWindow.layout().get<MenuItem>("btnUseTenTime")->enabled());
    pass(10);
    ASSERT_TRUE(getPartnerNotice.isShow());
    // While the partner is on show the wheel stands still: the price is off the displayed balance,
    // but the 288 won after him aren't on it yet. They follow once his window is closed.
    EXPECT_EQ(daZhuangPanWindow.balances().yuanBao, before - 200);
    getPartnerNotice.popWindow();
    pass(3);
    EXPECT_EQ(daZhuangPanWindow.balances().yuanBao, before - 200 + 288);

    daZhuangPanWindow.popWindow();
    EXPECT_EQ(timesUsed(account, TCDT_ZhuanPan), 11);
    // Closing the window in the middle of the prizes must not leave the balance at an intermediate
    // state. It has to equal the server's at once.
    EXPECT_EQ(daZhuangPanWindow.balances().yuanBao, ingots());
    pass(10);
    openOver(director.runningScene(), daZhuangPanWindow);
    EXPECT_TRUE(daZhuangPanWindow.layout().get<MenuItem>("btnUseTenTime")->enabled());
}

TEST_F(GamesOfChance, ALotWaitsForASlowAnswer) {
    givePoint(account, PT_LingQi, 100, false);
    serve();
    openOver(director.runningScene(), chouQianWindow);
    pass(1);
    tap(chouQianWindow, "btnChouQian");
    // Five seconds of frames pass without serve(), so the request stays unanswered and the client
    // has to keep waiting.
    for (int frame = 0; frame < 100; ++frame) director.frame(0.05f);
    EXPECT_TRUE(smallLoading.isLoading()) << "the tube has been shaken, and a second lot would cost again";
    EXPECT_FALSE(alert.isShow());
    serve();
    EXPECT_TRUE(alert.isShow());
}

TEST_F(GamesOfChance, ALotIsDrawnWithAFullBag) {
    givePoint(account, PT_LingQi, 100, false);
    // Walks over a copy of the bag, because takeItem() changes the original. Afterwards the bag is
    // filled with one kind of item until give() refuses.
    for (const auto& [pos, row] : std::map(bagItems(account))) takeItem(account, row.item.templateID, row.item.count);
    while (give(account, {GetGameItemType::Item, 22, 1}, false)) continue;
    serve();
    openOver(director.runningScene(), chouQianWindow);
    pass(1);
    tap(chouQianWindow, "btnChouQian");
    serve();
    pass(5);
    EXPECT_FALSE(smallLoading.isLoading());
    EXPECT_EQ(timesUsed(account, TCDT_LingQiChouQian), 1);
}

TEST_F(GamesOfChance, TheWheelSpinsAsOftenAsTheDayAllowsAndSaysWhenItIsOver) {
    useTimes(account, TCDT_ZhuanPan);  // the free one
    // Leaves exactly three spins, whatever the day allows: with nine left, for example, 3 - 9 = -6
    // are added.
    addTimes(account, TCDT_ZhuanPan, 3 - timesLeft(account, TCDT_ZhuanPan));
    serve();
    openOver(director.runningScene(), daZhuangPanWindow);
    director.frame(0);
    const std::uint32_t before = ingots();
    tap(daZhuangPanWindow, "btnUseTenTime");
    // The button for ten plays only the three that are left, at 20 each. The window takes off the
    // 60 before the server has answered.
    EXPECT_EQ(daZhuangPanWindow.balances().yuanBao, before - 60);
    serve();
    EXPECT_EQ(timesLeft(account, TCDT_ZhuanPan), 0);

    daZhuangPanWindow.popWindow();
    pass(0.5);
    openOver(director.runningScene(), daZhuangPanWindow);
    pass(0.5);
    tap(daZhuangPanWindow, "btnUseOneTime");
    EXPECT_EQ(toast(), GameString::errorTip_noTimes);
}

TEST_F(GamesOfChance, TwoQuickTapsPlayOnce) {
    // Two of each lantern would pay for two exchanges, so a second one wouldn't fail for want of
    // lanterns but would show in the count.
    for (const std::uint16_t lantern : lanterns) give(account, {GetGameItemType::Item, lantern, 2}, false);
    serve();
    const auto tapTwice = [&](auto& window, const char* button, const std::function<std::uint32_t()>& left) {
        openOver(director.runningScene(), window);
        serve();
        const std::uint32_t before = left();
        // Both taps happen before the server is served, so the second must be stopped while the
        // first is still unanswered.
        tap(window, button);
        tap(window, button);
        serve();
        EXPECT_EQ(before - left(), 1u) << button;
        window.popWindow();
        pass(0.5);
    };
    const auto usesOf = [&](int key) {
        // The key is captured by value, because the returned function is called after usesOf() has
        // ended and its parameter is gone.
        return [&, key] { return static_cast<std::uint32_t>(timesLeft(account, key)); };
    };
    tapTwice(yaoQianShuWindow, "btnCheck", usesOf(TCDT_YaoQianShu));
    tapTwice(daTiWindow, "btnAnswer1", usesOf(TCDT_AnswerVelMorTest));
    tapTwice(zheKouWindow, "btnBuy", usesOf(festivalData.limitDiscounts.find(1)->timesID));
    tapTwice(zhongQiuDuiHuanWindow, "btnYiCi", [&] { return countItem(account, lanterns.front()); });
}

TEST_F(GamesOfChance, ADoubleClickAnswersNoQuestionUnreadAndBuysOneThing) {
    const auto doubleClickAndOnceMore = [&](auto& window, const char* button, int counter) {
        openOver(director.runningScene(), window);
        serve();
        const int before = timesLeft(account, counter);
        // Here every tap is answered before the next. The taps fall at about 0, 0.4 and 1 second:
        // the second comes too soon after the first and is ignored, the third counts, which makes
        // two uses.
        for (const float pause : {0.4f, 0.6f, 0.f}) {
            tap(window, button);
            serve();
            pass(pause);
        }
        EXPECT_EQ(before - timesLeft(account, counter), 2) << button;
        window.popWindow();
        pass(0.5);
    };
    doubleClickAndOnceMore(daTiWindow, "btnAnswer1", TCDT_AnswerVelMorTest);
    doubleClickAndOnceMore(yaoQianShuWindow, "btnCheck", TCDT_YaoQianShu);
    doubleClickAndOnceMore(zheKouWindow, "btnBuy", festivalData.limitDiscounts.find(1)->timesID);
}

TEST_F(GamesOfChance, ARechargeLightsUpWhatItOpensAndEachIsPaidOnce) {
    const auto lights = [] {
        return std::array{WayIn::to("btnMeiRiFuLi").waits(), ActivityPanel::waitsAt(ActivityID::AID_ZhongQiuJuBaoPeng)};
    };
    EXPECT_EQ(lights(), (std::array{false, false}));
    EXPECT_TRUE(recharge(account, 30));
    serve();
    EXPECT_EQ(lights(), (std::array{true, true}));

    // Sends the same claim twice before the server sees either, and returns what both have
    // brought. The expected sums below are those of a single payment.
    const auto claimTwice = [&](const std::function<void()>& claim) {
        const std::uint32_t before = ingots();
        claim();
        claim();
        serve();
        return ingots() - before;
    };
    EXPECT_EQ(claimTwice([] { rechargeData.sendFirstRechargeAward(); }), 600u) << "twice what was bought";
    EXPECT_EQ(claimTwice([] { rechargeData.sendLingQuLeiJi(30); }), 60u);
    EXPECT_EQ(claimTwice([] { rechargeData.sendLingQuLeiJi(98); }), 0u) << "not reached";
    EXPECT_EQ(claimTwice([] { festivalData.sendZhongQiuJBPLingQu(1); }), 100u);
    EXPECT_EQ(claimTwice([] { rechargeData.sendReceiveMonthAward(2); }), 300u) << "the month card's pack";
    const auto claimCard = [] { rechargeData.sendReceiveMonthAward(1); };
    EXPECT_EQ(claimTwice(claimCard), 100u);
    // The amount doesn't matter here. The award is claimed because the light of the daily gifts
    // would otherwise stay on.
    claimTwice([] { rechargeData.sendMeiRiFuLiLingQu(); });
    EXPECT_EQ(lights(), (std::array{false, false}));

    // On the next day the card pays again, while the other awards aren't asked for. After two
    // daily claims 28 days remain.
    engine::clock::skipTo(engine::clock::fromLocalDate({2026, 9, 12, 12}));
    serve();
    EXPECT_EQ(claimTwice(claimCard), 100u);
    EXPECT_EQ(rechargeData.getMonthCardInfo()->remainDays, 28);
}

TEST_F(BrokenLinkAtPlay, ASpinAShakeAndADrawArePaidOnceAndKeepNobody) {
    start();
    comeIn("lanhe", "青山客");
    play(
        "tap btnClose\nwait 0.5\ntap btnClose\nwait 0.5\nserver activity 35 6000\nserver activity 53 6000\n"
        "server activity 60 6000");
    // The window's figures are compared with this account, which belongs to the server that the
    // whole client is connected to.
    Account& account = *server.findPlayer(playerInfo.getPlayerID());
    givePoint(account, PT_YuanBao, 9000, false);
    useTimes(account, TCDT_ZhuanPan);  // the free one
    const auto playAt = [&](auto& window, const std::string& button, int packet, const std::function<int()>& played) {
        // The link breaks at the same packet in two ways. In the first the game isn't played at
        // all, so the counter stays. With " served" the server has played it and only the answer
        // is lost, so the counter rises by one.
        for (const char* const cut : {"", " served"}) {
            openOver(sceneManage.getCurrScene(), window);
            const int before = played();
            play("wait 0.5\nserver cut " + std::to_string(packet) + cut + "\ntap " + button + "\nwait 3");
            EXPECT_EQ(played() - before, *cut ? 1 : 0) << button << cut;
            EXPECT_FALSE(smallLoading.isLoading());
            window.popWindow();
            // After either cut the balance on display must agree with the server's again, so a
            // lost answer leaves no wrong price or prize behind.
            EXPECT_EQ(daZhuangPanWindow.balances().yuanBao, pointOf(account, PT_YuanBao));
        }
    };
    playAt(daZhuangPanWindow, "btnUseOneTime", netPacketID::ZhuangPanBeginPacketID,
           [&] { return timesUsed(account, TCDT_ZhuanPan); });
    playAt(yaoQianShuWindow, "btnCheck", packet::ShakeMoneyTree::packetID,
           [&] { return timesUsed(account, TCDT_YaoQianShu); });
    playAt(xianShiShenJiangWindow, "btnUseTenTime", packet::GetPartner::packetID,
           [&] { return account.of<Player>().info.tianMuXiang / 10; });
}
