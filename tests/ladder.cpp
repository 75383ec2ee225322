/*
 * Plays the ladder through client and server together: taps go to the client's scenes, serve lets
 * the server answer, and the tests compare points, counters and lists on both sides. The fixture
 * opens the ladder under a simulated clock and a fixed seed, and its helpers take a fight from the
 * list over the ready window to its end. Scenes and data of the client are global, so windows are
 * closed after each test, and the last test checks that a logout empties the ladder's data.
 */
#include <algorithm>
#include <map>
#include <set>

#include "client/awards/awardData.h"
#include "client/battle/battleScene.h"
#include "client/common/alert.h"
#include "client/common/smallLoading.h"
#include "client/common/timesCDConfigData.h"
#include "client/ladder/fengshenbangData.h"
#include "client/ladder/fengshenbangScene.h"
#include "client/ladder/fsbReadyScene.h"
#include "client/ladder/fsbToolWindow.h"
#include "client/ladder/fsbWeekEnemyWindow.h"
#include "client/loading/loadingWindow.h"
#include "client/mail/mailData.h"
#include "client/player/playerInfoData.h"
#include "client/text/gameString.h"
#include "engine/clock.h"
#include "engine/director.h"
#include "engine/lookUp.h"
#include "engine/mainThread.h"
#include "engine/random.h"
#include "model/duelRules.h"
#include "model/lineUpText.h"
#include "model/roleRules.h"
#include "server/partner.h"
#include "server/times.h"
#include "tests/playing.h"
#include "tests/wholeClient.h"

using namespace TimesCDType;

namespace {

// On the ladder, at noon.
struct LadderTest : Playing {
    LadderTest() {
        // A clock of its own keeps the tests apart from the real time of day. Noon leaves nine
        // hours until the payment at 21:00 that a later test waits for.
        engine::clock::simulate(midnight(gameDay() + 1) + 12 * 3600);
        // The same seed draws the same rivals and fights in each run.
        engine::chance.seed(1);
        train(account, 100);
        sceneManage.gotoScene(SceneID::FengshenbangSceneID);
        pause();
    }
    // The windows are global and would otherwise still be open when the next test begins.
    ~LadderTest() override { refreshWindowProtocol.dispatchEvent({.name = RWPType::CloseWindows}); }

    // Whom he meets there is of about level 15. At 1 they beat him, at 100 he beats them.
    static void train(Account& account, std::uint16_t level) {
        // Sets the player's own level to 15 on each call, whatever the partners get. A test that
        // wants another one has to set it after train.
        account.of<Player>().info.playerLv = 15;
        for (OwnedPartner& partner : partnersOf(account)) partner.level = level;
        pushPlayer(account);
    }
    std::uint32_t points(int kind) { return pointOf(account, kind); }
    static const Challenger& rival() {
        // Looks up the first medium rival anew each time. The reference points into the client's
        // list, so keep a copy of the PlayerID before anything brings a new list.
        return *lookUp(fengshenbangData.ChallengerList(), ChallengerStrength::medium, &Challenger::strengthType);
    }
    // Scenes and windows open, and nothing is waited for any more.
    void pause() {
        // The answers have to arrive before the frame, so that the scene it draws already knows
        // them.
        serve();
        engine::clock::advance(1);
        director.frame(1);
    }
    // Both taps come before serve, so the second one finds the first still unanswered. That is the
    // moment at which a quick player could pay twice.
    void tapTwice(const Screen& screen, const char* button) {
        tap(screen, button);
        tap(screen, button);
        serve();
    }
    void challenge() {
        tap(fengshenbangScene, "btnPlayer");
        pause();
        tapTwice(fsbReadyScene, "btnTiaoZhan");
    }
    // The fight, and the windows after it.
    void watch() {
        // Remembers the last button pressed, so that it isn't pressed again in the next frame
        // while it is still there. The reference is weak because the button may go away with its
        // window.
        Weak<MenuItem> tapped;
        // At 0.1 seconds a frame this allows 300 seconds. A fight that hangs then fails at the
        // check below instead of running forever.
        for (int frame = 0; frame < 3000 && battleScene.isOpen(); ++frame) {
            // The inner loop works off what was posted and waits for the loading window with
            // frames of length 0, so that loading uses up none of the fight's frames.
            engine::clock::advance(0.1);
            while (runPosted() || loadingWindow.isOpen()) director.frame(0);
            serve();
            director.frame(0.1f);
            // Whichever of these the running scene shows is pressed, but only if a player could
            // press it too: on screen and enabled.
            for (const char* const name : {"btnSkip", "btnComplete", "btnConfirm"})
                if (auto* const button = director.runningScene()->find<MenuItem>(name);
                    button && button != tapped.get() && button->visibleOnScreen() && button->enabled()) {
                    tapped = button;
                    button->activate();
                }
        }
        EXPECT_FALSE(battleScene.isOpen());
    }
};

class LadderLogOut : public WholeClient {};

}  // namespace

TEST(LadderRules, ToolsRaiseWhatAFightBrings) {
    using namespace FSBToolIndex;
    // The first and last cases show the tools at work on the same weak rival. All four raise the
    // gains of a victory from 8 to 10 and the yuPai of a defeat from 4 to 8, and they cut the loss
    // of lingQi from 8 to 6.
    const struct {
        int strength;
        std::vector<int> tools;
        int winYuPai, winLingQi, failYuPai, failLingQi;
    } cases[] = {
        {ChallengerStrength::weak, {}, 8, 8, 4, -8},
        {ChallengerStrength::strong, {FSBTool_LongFan}, 12, 12, 12, -4},
        {ChallengerStrength::medium, {FSBTool_YunFan}, 10, 10, 5, -4},
        {ChallengerStrength::weak, {FSBTool_TongGu, FSBTool_ZhanGu, FSBTool_YunFan, FSBTool_LongFan}, 10, 10, 8, -6}};
    for (const auto& [strength, tools, winYuPai, winLingQi, failYuPai, failLingQi] : cases) {
        // The rule asks for tools through a function, so it can be tested with a plain list and
        // needs no account.
        const RankedGains gains =
            rankedGains(strength, [&tools = tools](int tool) { return std::ranges::count(tools, tool) > 0; });
        EXPECT_EQ(std::vector({gains.winYuPai, gains.winLingQi, gains.failYuPai, gains.failLingQi}),
                  std::vector({winYuPai, winLingQi, failYuPai, failLingQi}));
    }
}

TEST(LineUpText, WhatIsNoNumberIsNobody) {
    // The part that can't be read is left out, not turned into a partner 0.
    EXPECT_EQ(lineUpOf("12,x,15"), (std::vector<std::uint16_t>{12, 15}));
    EXPECT_TRUE(lineUpOf("").empty());
}

TEST_F(LadderTest, AFightCostsAndPaysWhatIsNamedBeforeIt) {
    for (const int strength : {ChallengerStrength::weak, ChallengerStrength::medium, ChallengerStrength::strong})
        EXPECT_EQ(std::ranges::count(fengshenbangData.ChallengerList(), strength, &Challenger::strengthType), 5);
    // Both fights are against a medium rival and start from 100 lingQi. A victory adds 10 and a
    // defeat takes 6, hence 110 and 94.
    const struct {
        std::uint16_t level;
        std::uint32_t energy, yuPai, lingQi;
    } fights[] = {{100, energyOfDuel, 10, 110}, {1, 0, 5, 94}};  // a victory, and a defeat, which gives energy back
    for (const auto& [level, energy, yuPai, lingQi] : fights) {
        train(account, level);
        // Set back for each fight, or the second would start from the 110 of the first.
        account.of<Player>().info.lingQi = 100;
        // The free list has a waiting time, which is over after 601 seconds. A new list also
        // brings rivals who aren't beaten yet.
        engine::clock::advance(601);
        fengshenbangData.sendFSB_ChallengerList();
        pause();
        const std::uint32_t energyBefore = points(PlayerPoint::PT_NaiLi), yuPaiBefore = points(PlayerPoint::PT_YuPai);
        const int tries = timesLeft(account, TCDT_FSBChallenge);
        challenge();
        watch();
        EXPECT_FALSE(fsbReadyScene.isOpen());
        EXPECT_EQ(timesLeft(account, TCDT_FSBChallenge), tries - 1) << "two quick taps are one challenge";
        EXPECT_EQ(points(PlayerPoint::PT_NaiLi), energyBefore - energy);
        EXPECT_EQ(points(PlayerPoint::PT_YuPai), yuPaiBefore + yuPai);
        EXPECT_EQ(points(PlayerPoint::PT_LingQi), lingQi);
        // A defeat must leave the rival unmarked.
        EXPECT_EQ(rival().isBeated, level == 100);
    }
}

TEST_F(LadderTest, OthersComeAlsoWhereFewHaveHisLevel) {
    // Asks for a new list at level 45 and returns who is in it.
    const auto rivals = [this] {
        account.of<Player>().info.playerLv = 45;
        engine::clock::advance(601);
        fengshenbangData.sendFSB_ChallengerList();
        pause();
        std::set<std::uint64_t> playerIDs;
        for (const Challenger& rival : fengshenbangData.ChallengerList()) playerIDs.insert(rival.PlayerID);
        return playerIDs;
    };
    // The two are drawn in this order, so the client's list that the levels below are read from is
    // the one in next.
    const auto first = rivals(), next = rivals();
    EXPECT_LE(std::ranges::count_if(next, [&](std::uint64_t playerID) { return first.contains(playerID); }), 4)
        << "of fifteen";

    std::map<int, std::vector<int>> levels;  // by strength
    for (const Challenger& rival : fengshenbangData.ChallengerList()) levels[rival.strengthType].push_back(rival.lv);
    // Equal levels are allowed where two strengths meet, but no weak rival may stand above a
    // medium one.
    EXPECT_LE(std::ranges::max(levels[ChallengerStrength::weak]), std::ranges::min(levels[ChallengerStrength::medium]));
    EXPECT_LE(std::ranges::max(levels[ChallengerStrength::medium]),
              std::ranges::min(levels[ChallengerStrength::strong]));
}

TEST_F(LadderTest, ANewListDuringTheFightDoesntChangeWhoIsBeaten) {
    // Copied now, because the list that rival() searches is about to be replaced.
    const std::uint64_t rivalID = rival().PlayerID;
    challenge();
    ASSERT_TRUE(battleScene.isOpen());
    // Holds the same rivals in reverse order, as each is inserted at the front. A client that
    // remembered the place in the list instead of the PlayerID would mark the wrong one.
    packet::Challengers list;
    for (const Challenger& each : fengshenbangData.ChallengerList())
        list.challengers.insert(
            list.challengers.begin(),
            {.PlayerID = each.PlayerID, .headImg = each.headImg, .strengthType = each.strengthType});
    // Only sent here; it arrives with the first serve in watch, while the fight is still going on.
    account.send(list);
    watch();
    for (const Challenger& each : fengshenbangData.ChallengerList()) EXPECT_EQ(each.isBeated, each.PlayerID == rivalID);
}

TEST_F(LadderTest, TwoQuickTapsBuyAToolOnce) {
    givePoint(account, PlayerPoint::PT_YuanBao, 1000);
    pause();
    openOver(fengshenbangScene.getScene(), fsbToolWindow);
    pause();
    const std::uint32_t ingots = points(PlayerPoint::PT_YuanBao);
    tapTwice(fsbToolWindow, "btnBuy2");
    EXPECT_EQ(points(PlayerPoint::PT_YuanBao), ingots - priceOfTool(2).number);
}

TEST_F(LadderTest, TwoQuickTapsAreOneRevengeAndOnePaidRefresh) {
    openOver(fengshenbangScene.getScene(), fsbWeekEnemyWindow);
    pause();
    ASSERT_EQ(fengshenbangData.getWeekEnemyInfo().size(), 1u);
    const std::uint32_t energy = points(PlayerPoint::PT_NaiLi);
    tapTwice(fsbWeekEnemyWindow, "btn_fuChou");
    watch();
    // A revenge takes neither energy nor one of the 20 challenges, and it removes the enemy from
    // the list, so it can't be repeated.
    EXPECT_EQ(points(PlayerPoint::PT_NaiLi), energy);
    EXPECT_EQ(points(PlayerPoint::PT_LingQi), 10u);
    EXPECT_EQ(timesLeft(account, TCDT_FSBChallenge), 20);
    EXPECT_TRUE(fengshenbangData.getWeekEnemyInfo().empty());
    fsbWeekEnemyWindow.popWindow();

    // Uses up the free lists of the day, waiting before each one until the next may be taken. Only
    // then does the button ask for ingots.
    while (timesLeft(account, TCDT_FSB_ChallengerListForFree)) {
        engine::clock::advance(601);
        EXPECT_TRUE(useTimes(account, TCDT_FSB_ChallengerListForFree));
    }
    pause();  // nobody waits for a free one that doesn't come today
    const std::uint32_t ingots = points(PlayerPoint::PT_YuanBao);
    const std::uint64_t rivalID = rival().PlayerID;
    tapTwice(fengshenbangScene, "btnRefresh");
    // Two taps, but 10 ingots paid only once.
    EXPECT_EQ(points(PlayerPoint::PT_YuanBao), ingots - 10);
    EXPECT_NE(rival().PlayerID, rivalID);

    const int challenges = timesLeft(account, TCDT_FSBChallenge);
    // With no challenges left, a new list would be of no use, so the button must not take ingots
    // for it. They are given back below for the steps that follow.
    addTimes(account, TCDT_FSBChallenge, -challenges);
    pause();
    tap(fengshenbangScene, "btnRefresh");
    EXPECT_EQ(points(PlayerPoint::PT_YuanBao), ingots - 10) << "he couldn't fight those who would come";
    addTimes(account, TCDT_FSBChallenge, challenges);
    alert.closeHandler();

    // Takes everything he has, so the next tap has to fail for want of ingots and say so.
    take(account, PlayerPoint::PT_YuanBao, points(PlayerPoint::PT_YuanBao));
    pause();
    tap(fengshenbangScene, "btnRefresh");
    EXPECT_EQ(toast(), GameString::errorTip_PriceType[PlayerPoint::PT_YuanBao]);

    // Uses up the paid lists as well. After the next line he has neither times nor ingots, and the
    // message has to name the times.
    givePoint(account, PlayerPoint::PT_YuanBao, 1000);
    while (useTimes(account, TCDT_FSB_ChallengerListForYuanBao)) continue;
    take(account, PlayerPoint::PT_YuanBao, points(PlayerPoint::PT_YuanBao));  // more would buy him nothing
    alert.closeHandler();
    pause();
    tap(fengshenbangScene, "btnRefresh");
    EXPECT_EQ(toast(), GameString::errorTip_noTimes);
}

TEST_F(LadderTest, ARevengeOfLastWeekIsRefusedAloud) {
    openOver(fengshenbangScene.getScene(), fsbWeekEnemyWindow);
    pause();
    // Sends the client an enemy whom the server doesn't count as one, as if its list were out of
    // date.
    account.send(packet::WeekEnemies{{{.PlayerID = 1, .name = "上周的人"}}});
    pause();
    tap(fsbWeekEnemyWindow, "btn_fuChou");
    pause();
    EXPECT_EQ(toast(), GameString::FSB_EnemyGone);
    // The refusal has to end the waiting as well, or the sign would stay on the screen.
    EXPECT_FALSE(smallLoading.isLoading());
    EXPECT_NE(fengshenbangData.getWeekEnemyInfo().at(0).PlayerID, 1u) << "the list is told anew";
}

// Where few are of the player's level, too: a revenge is free, so a fight for places would be as well.
TEST_F(LadderTest, NobodyIsAChallengerAndAWeekEnemyAtOnce) {
    account.of<Player>().info.playerLv = 50;
    // A new day brings new lists, so five days give five chances for somebody to stand in both.
    for (int day = 0; day < 5; ++day) {
        engine::clock::advance(86400);
        fengshenbangData.sendFSBInfo();
        fengshenbangData.sendReceiveFSBWeekEnemyInfo();
        serve();
        EXPECT_EQ(fengshenbangData.ChallengerList().size(), 15u);
        for (const WeekEnemy& enemy : fengshenbangData.getWeekEnemyInfo())
            EXPECT_FALSE(fengshenbangData.getChallenger(enemy.PlayerID)) << enemy.name;
    }
}

TEST_F(LadderTest, PlacesArePaidAsThePreviewSays) {
    // The tiers run from the first place downwards. A title names a single place, a range, or, in
    // the last tier, everybody beyond the places that are listed.
    const auto& tiers = fengshenbangData.getFSBAwardDataSet();
    EXPECT_EQ(tiers[0].rankTitel, "第1名");
    EXPECT_EQ(tiers[1].rankTitel, "第2-3名");
    EXPECT_EQ(tiers.back().rankTitel, "第1000名以外");
    // Adds up the honour in all ladder gifts that haven't been taken yet. They pile up over the
    // days, so only the difference between two calls tells what a payment brought.
    const auto waits = [] {
        std::uint32_t honour = 0;
        for (const auto& [id, gift] : awardData.getGifts())
            if (gift.awardType == AwardType::AwardType_FSB && gift.reward.itemID == PlayerPoint::PT_RongYu)
                honour += gift.reward.number;
        return honour;
    };
    // Jumps to 21:00 of the given day and returns what came in on the way.
    const auto honourAt21 = [&](int day) {
        const std::uint32_t before = waits();
        engine::clock::skipTo(midnight(day) + 21 * 3600);
        serve();
        return waits() - before;
    };
    EXPECT_EQ(honourAt21(gameDay()), tiers.back().awardItemSet[0].number);
    // Enough to put him in first place, so the next payment comes from the top tier.
    account.of<Player>().info.lingQi = 1000000;
    EXPECT_EQ(honourAt21(gameDay() + 1), tiers[0].awardItemSet[0].number);
    // The call before left the clock at 21:00 of its day, and gameDay() is asked again here. Three
    // days further on, three payments have fallen due, and each has to be made.
    EXPECT_EQ(honourAt21(gameDay() + 3), tiers[0].awardItemSet[0].number * 3) << "the server was away";
    fengshenbangData.sendFSB_HeroList();
    serve();
    EXPECT_EQ(fengshenbangData.getHeroes()[0].playerName, playerInfo.getPlayerName());
    EXPECT_EQ(fengshenbangData.getRank(), 1u) << "his own row says so too";
}

TEST_F(LadderTest, WhomThePlayerHasPassedStandsLowerAtOnce) {
    const auto ranks = [] {
        std::vector<std::uint32_t> found;
        for (const Challenger& each : fengshenbangData.ChallengerList()) found.push_back(each.Rank);
        return found;
    };
    // A victory over a medium rival brings 10, so he goes from 145 to 155 and passes those with
    // 150.
    account.of<Player>().info.lingQi = 145;  // some of his rivals have 150
    fengshenbangData.sendFSBInfo();
    pause();
    const auto before = ranks();
    challenge();
    watch();
    // No new list was asked for since before was taken, so the client must have learned the
    // changed places from the fight itself.
    EXPECT_NE(ranks(), before);
}

TEST_F(LadderTest, TheHubShowsItsChampionAsHeCallsHimselfNow) {
    givePoint(account, PlayerPoint::PT_LingQi, 1'000'000);
    fengshenbangData.sendFSBInfo();
    pause();
    EXPECT_EQ(fengshenbangData.getChampion().name, playerInfo.getPlayerName());
    // The champion's new name has to arrive by itself: only the change of name is sent, and the
    // ladder isn't asked again.
    playerInfoData.sendChangePlayerName("云中客");
    pause();
    EXPECT_EQ(fengshenbangData.getChampion().name, "云中客");
    playerInfoData.sendPlayerHeadID(baseHeads[1]);
    fengshenbangData.sendFSB_HeroList();
    pause();
    EXPECT_EQ(fengshenbangData.getHeroes()[0].headListAry.front(), baseHeads[1]) << "he stands so on the steps, too";
}

TEST_F(LadderTest, WhoIsBeatenByAnotherPlayerMayTakeRevengeOnHim) {
    Other& other = comeIn("阿牛");
    train(*other.account, 100);
    train(account, 1);
    // Has to follow train, which sets the level to 15.
    other.account->of<Player>().info.playerLv = 22;  // friends needn't have played equally long
    // The other player asks for the ladder before the list is drawn that has to contain him.
    other.link.send(packet::QueryFSBInfo{});
    serve();
    fengshenbangData.sendFSB_ChallengerList();
    serve();
    EXPECT_TRUE(fengshenbangData.getChallenger(other.account->playerID));
    // Mails and rank are noted before the attack, in which the player takes no part himself.
    const std::size_t mails = mailData.getPlayerMails().size();
    const std::uint32_t rank = fengshenbangData.getRank();
    other.link.send(packet::ChallengeFSB{account.playerID});
    serve();
    EXPECT_EQ(fengshenbangData.getRank(), rank + 1) << "the winner stands above him now";
    EXPECT_EQ(mailData.getPlayerMails().size(), mails + 1) << "he needn't have been on the ladder";
    EXPECT_FALSE(fengshenbangData.getChallenger(other.account->playerID)) << "he is an enemy now, and no rival";
    fengshenbangData.sendReceiveFSBWeekEnemyInfo();
    serve();
    const WeekEnemy* const winner =
        lookUp(fengshenbangData.getWeekEnemyInfo(), other.account->playerID, &WeekEnemy::PlayerID);
    ASSERT_TRUE(winner);
    EXPECT_EQ(winner->headImgTab.front(), baseHeads[0]) << "the head that he shows everywhere";

    // It ends there: two who let each other win would be paid without end.
    train(*other.account, 1);
    train(account, 100);
    const std::uint32_t lingQi = points(PlayerPoint::PT_LingQi);
    // The roles are turned round, and this time the player wins. He gains lingQi for it, but the
    // loser must not get him as an enemy in return.
    fengshenbangData.sendFSB_Challenge(other.account->playerID);
    other.link.send(packet::QueryWeekEnemies{});
    serve();
    EXPECT_GT(points(PlayerPoint::PT_LingQi), lingQi);
    for (const auto& enemy : other.last<packet::WeekEnemies>().enemies) EXPECT_NE(enemy.PlayerID, account.playerID);
}

TEST_F(LadderLogOut, TheNextPlayerFindsNothingOfTheLastOne) {
    start();
    comeIn("lanhe", "青山客");
    server.findPlayer(playerInfo.getPlayerID())->of<Player>().info.playerLv = 33;
    sceneManage.gotoScene(SceneID::FengshenbangSceneID);
    // Logs out with the ready window still open over the ladder, so both have to be closed and
    // emptied on the way.
    play("until btnPlayer\nwait 1\ntap btnPlayer\nuntil btnTiaoZhan\nlogout");
    EXPECT_FALSE(fengshenbangScene.isOpen() || fsbReadyScene.isOpen());
    comeIn("caihe", "采荷");
    // The client goes on running between the two players, so an empty list and rank 0 show that
    // the data was cleared, not just hidden.
    EXPECT_TRUE(fengshenbangData.ChallengerList().empty());
    EXPECT_EQ(fengshenbangData.getRank(), 0u);
}
