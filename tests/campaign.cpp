/*
 * Checks what the server counts, pays and sells in the campaign, and what the client then knows
 * and shows. CampaignTest reports victories without fighting them: win() sends the report, serve()
 * lets the two sides exchange their packets, and the tests compare the account on the server with
 * playerInfo and instanceData on the client. WholeCampaign runs the complete client by scripts
 * given to play(), with taps, waits, cut links and real fights. Where a test sets a field of the
 * account directly and the client has to know it, it must push the account and let time pass or
 * serve.
 */
#include "client/bag/diaoluoWindow.h"
#include "client/bag/itemListWindow.h"
#include "client/battle/instanceSettlementWindow.h"
#include "client/campaign/huoDongFuBenWindow.h"
#include "client/campaign/instanceData.h"
#include "client/campaign/instanceScene.h"
#include "client/campaign/jingYinFuBenWindow.h"
#include "client/campaign/subInstanceInfoWindow.h"
#include "client/campaign/subInstanceWindow.h"
#include "client/common/alert.h"
#include "client/common/needs.h"
#include "client/common/smallLoading.h"
#include "client/common/timesCDConfigData.h"
#include "client/guide/guideWindow.h"
#include "client/home/homeScene.h"
#include "client/player/playerInfoData.h"
#include "client/quests/questData.h"
#include "client/snatching/duobaoData.h"
#include "engine/clock.h"
#include "engine/dataList.h"
#include "engine/director.h"
#include "engine/random.h"
#include "engine/textLabel.h"
#include "model/shopRules.h"
#include "server/bag.h"
#include "server/partner.h"
#include "server/snatching.h"
#include "server/times.h"
#include "tests/playing.h"
#include "tests/wholeClient.h"

namespace {

using Gains = InstanceDataModule::Gains;

struct CampaignTest : Playing {
    // What the server gives for it; nothing if it doesn't count.
    std::optional<Gains> win(std::uint16_t stage, std::uint8_t difficulty = 1) {
        std::optional<Gains> won;
        // The callback fills won only if the server settles the victory, so an empty result means
        // that it was refused. It refers to a local variable, and after a refusal a lost fight
        // without a callback is reported before that variable goes.
        instanceData.sendPlayInstance({stage, difficulty, BattleResult::Win}, [&](const Gains& gains) { won = gains; });
        serve();
        if (!won) instanceData.sendPlayInstance({stage, difficulty, BattleResult::Lose}, nullptr);
        return won;
    }
    void winUpTo(std::uint16_t last) {
        // Goes upwards from 1 because a stage opens only with the victory before it. A failed
        // assertion leaves this helper, not the test that called it.
        for (std::uint16_t stage = 1; stage <= last; ++stage) ASSERT_TRUE(win(stage)) << stage;
    }
    void setLevel(std::uint16_t level) {
        // Sets the level alone and leaves the experience as it is. The push and serve() bring it
        // to the client.
        account.of<Player>().info.playerLv = level;
        pushPlayer(account);
        serve();
    }
    // The number must be that of a known stage, since the result is dereferenced unchecked.
    static const Stage& stage(int id) { return *instanceData.getInstanceSubItemInfo(id); }
};

// The whole client: links that break come back, and fights are fought.
struct WholeCampaign : WholeClient {
    // The partners of whoever plays become as good as that.
    void setStrength(std::uint32_t points) {
        // Looks up whoever is logged in, so comeIn() has to come first.
        Account& account = *server.findPlayer(playerInfo.getPlayerID());
        for (OwnedPartner& partner : partnersOf(account)) partner.HP = partner.Attack = points;
        sendPartners(account);
        // Gives the new values time to arrive, as the client fights with its own copy of the
        // partners.
        play("wait 0.2");
    }
    // From the hub into a stage of a land.
    static std::string into(const std::string& land, const std::string& part, const std::string& stage) {
        // The middle script is inserted as it stands and must be empty or end with a line break.
        // With \"3\", \"\" and \"stage2\" the script taps the land instance_sceneID_3_1, waits for
        // stage2, taps it and begins with btnBattle1.
        return "wait 1\ntap btnXiTianQuJing\nuntil btnTianShangRenJian\nwait 1\ntap instance_sceneID_" + land + "_1\n" +
               part + "until " + stage + "\nwait 1\ntap " + stage + "\nuntil btnBattle1\nwait 1\ntap btnBattle1\n";
    }
};

}  // namespace

TEST(CampaignDrops, OfATrialDontLieInTheStageOfItsNumber) {
    // The table of stage 1 may hold common drops only, even if a trial has the same number.
    for (const DropInfo* const drop : campaign->stages.at(1).dropTable)
        EXPECT_EQ(drop->instanceType, InstanceType::common) << drop->id;
}

TEST_F(CampaignTest, OnlyWhatIsOpenCounts) {
    EXPECT_FALSE(win(2));
    EXPECT_FALSE(win(1, 2)) << "one difficulty after the other";
    EXPECT_FALSE(win(1001)) << "its land hasn't been won";
    // Read after the three refusals, so the sums below belong to the one victory that counts.
    const std::uint32_t copper = playerInfo.getGold(), stamina = playerInfo.getTiLi();
    EXPECT_TRUE(win(1));
    EXPECT_EQ(playerInfo.getGold(), copper + 400);
    EXPECT_EQ(playerInfo.getTiLi(), stamina - 5);
    EXPECT_EQ(playerInfo.getPlayerLv(), 2) << "the notice after a new player's first fight says so";
    EXPECT_TRUE(win(1, 2));
    EXPECT_EQ(instanceData.getStars(stage(1)), 2);
    // Both difficulties draw on the same ten tries: two victories leave eight.
    EXPECT_EQ(instanceData.getRemainTimes(stage(1)), 8);
    EXPECT_TRUE(instanceData.instanceIsOpen(2));
    EXPECT_FALSE(instanceData.instanceIsOpen(3));
}

TEST_F(CampaignTest, NothingIsLostForWantOfRoom) {
    while (firstEmptyPos(account) != BagSlotCount) give(account, {GetGameItemType::Item, 1, 1});
    // Enough for the longest run of the loop below: 60 fights at 5 stamina are 300.
    give(account, {GetGameItemType::Point, PlayerPoint::PT_TiLi, 300});
    serve();
    // A bag without an empty slot doesn't yet count as having no room. That changes only once
    // victories have brought more kinds of items.
    EXPECT_TRUE(hasRoomForGains());
    std::map<std::uint16_t, std::uint32_t> expected;
    for (std::uint16_t fight = 0; expected.size() < 3 && fight < 60; ++fight) {
        // Goes round the stages 1 to 6; the first round takes them in order and so opens them.
        // Sixty fights are ten for each stage, as many as it has tries.
        const auto gains = win(fight % 6 + 1);
        ASSERT_TRUE(gains);
        for (const auto& [type, id, number] : gains->rewards)
            if (type == GetGameItemType::Item && !isTreasureShard(id)) expected[id] += number;
    }
    for (const auto& [id, number] : expected) {
        EXPECT_EQ(countItem(account, id), number) << id;
        // The same number must be in the server's bag and in the client's, although no slot was
        // empty.
        EXPECT_EQ(playerInfo.getBag().getPlayerItemNumByItemTemplateID(id), static_cast<int>(number)) << id;
    }
    EXPECT_FALSE(hasRoomForGains());
    take(account, {GetGameItemType::Item, 1, 10});
    serve();
    EXPECT_TRUE(hasRoomForGains());
}

TEST_F(CampaignTest, ChestsAndResetsArePaidOnce) {
    winUpTo(6);
    const std::uint32_t copper = playerInfo.getGold();
    // Both requests leave before any answer comes, like a quick double tap. Only one chest of 1000
    // copper may be paid.
    for (int tap = 0; tap < 2; ++tap) instanceData.sendReceiveStarAward(3, 1, 1);
    // Six stages won at one difficulty give six stars, so this chest must stay shut and add
    // nothing to the copper.
    instanceData.sendReceiveStarAward(3, 1, 2);  // for twelve stars
    serve();
    EXPECT_EQ(playerInfo.getGold(), copper + 1000);
    EXPECT_TRUE(instanceData.chestIsClaimed(3, 1, 1));

    // Wins until the server refuses, which uses up the tries of the stage.
    while (win(1)) {
    }
    EXPECT_EQ(instanceData.getRemainTimes(stage(1)), 0);
    const std::uint32_t ingots = playerInfo.getYuanBao();
    // Two requests again before an answer: one reset is paid with 20 ingots, and the tries stand
    // at 10, not 20.
    for (int tap = 0; tap < 2; ++tap) instanceData.sendResetBattleTimes(1);
    serve();
    EXPECT_EQ(playerInfo.getYuanBao(), ingots - 20);
    EXPECT_EQ(instanceData.getRemainTimes(stage(1)), 10);
    EXPECT_EQ(instanceData.getBuyTimes(stage(1)), 1);
}

// Mopped up for nothing as well, the campaign would be over in an evening.
TEST_F(CampaignTest, WhereFightsTakeNoStaminaMoppingUpDoes) {
    // Puts the clock into an hour in which fights cost no stamina; the unchanged 12 after the
    // victory below confirms it.
    engine::clock::simulate(engine::clock::fromLocalDate({2026, 12, 25, 19, 30}));
    setLevel(mopUpLevel);
    // Takes all but 12, whatever the new player has.
    take(account, PlayerPoint::PT_TiLi, pointOf(account, PlayerPoint::PT_TiLi) - 12);
    ASSERT_TRUE(win(1));
    EXPECT_EQ(pointOf(account, PlayerPoint::PT_TiLi), 12u);
    std::size_t runs = 0;
    // Asks for nine runs. At 5 stamina each, 12 are enough for two, which leaves 2.
    instanceData.sendInstanceMopUp({1, 1, 9}, [&](const auto& gains) { runs = gains.size(); });
    serve();
    EXPECT_EQ(runs, 2u);
    EXPECT_EQ(pointOf(account, PlayerPoint::PT_TiLi), 2u);
}

// Else the tutorial of snatching would have nothing to teach.
TEST_F(CampaignTest, TheFirstSnatchedShardDropsOnlyFromItsLevelOn) {
    constexpr std::uint16_t mirrorFace = 241, stageOfIt = 8;
    // A fixed seed makes the drops the same in each run of the test, so forty fights either always
    // bring the shard or never do.
    engine::chance.seed(1);
    winUpTo(stageOfIt);
    for (const std::uint16_t level : {5, 10}) {
        setLevel(level);
        for (int fight = 0; fight < 40; ++fight) {
            // The reset isn't served by itself: it leaves before the report of the victory, and
            // the serve() in win() handles both.
            if (instanceData.getRemainTimes(stage(stageOfIt)) == 0) instanceData.sendResetBattleTimes(stageOfIt);
            give(account, {{GetGameItemType::Point, PlayerPoint::PT_TiLi, 20},
                           {GetGameItemType::Point, PlayerPoint::PT_YuanBao, 100}});
            ASSERT_TRUE(win(stageOfIt));
            // Victories can raise the level. Without setting it back, the round at level 5 could
            // climb to where the shard drops.
            account.of<Player>().info.playerLv = level;
        }
        EXPECT_EQ(duobaoData.getTreasureShredCount(mirrorFace) > 0, level == 10);
    }
}

TEST_F(CampaignTest, EliteStagesHaveTriesOfTheirOwn) {
    using namespace TimesCDType;
    // The first six stages are the land that has to be won before 1001 opens.
    winUpTo(6);
    // Compared again at the end: elite victories use up tries of their own and leave the stamina
    // alone.
    const std::uint32_t stamina = playerInfo.getTiLi();
    const int tries = timesCDConfigData.getRemainTimes(TCDT_EliteInstanceBattleTimes);
    for (int fight = 0; fight < tries; ++fight) EXPECT_TRUE(win(1001)) << fight;
    EXPECT_FALSE(win(1001));
    // The window stays open from here on, so its hint has to follow the purchase and the last
    // victory by itself.
    openOver(director.runningScene(), jingYinFuBenAwardWindow, stage(1001));
    const auto* const hint = jingYinFuBenAwardWindow.layout().get<TextLabel>("labNoTries");
    EXPECT_EQ(hint->text(), "次数已经用完，回到路上可以购买");
    playerInfoData.sendBuyTimes(TCDT_BuyEliteInstanceBattleTimes);
    serve();
    EXPECT_EQ(timesCDConfigData.getRemainTimes(TCDT_EliteInstanceBattleTimes), 1);
    EXPECT_TRUE(win(1001));
    EXPECT_EQ(hint->text(), GameString::errorTip_noTimes) << "no more are sold today";
    EXPECT_EQ(playerInfo.getTiLi(), stamina);
}

TEST_F(CampaignTest, TheWayOfTheEliteGoesOnWithWhoeverWins) {
    give(account, {GetGameItemType::Point, PlayerPoint::PT_TiLi, 1000});
    winUpTo(90);
    // Seven bosses in a row need more tries than the day gives.
    addTimes(account, TimesCDType::TCDT_EliteInstanceBattleTimes, 2);
    // Opened before the victories, because the list has to move along while it is on the screen.
    openOver(director.runningScene(), jingYinFuBenWindow);
    for (std::uint16_t boss = 1001; boss <= 1007; ++boss) ASSERT_TRUE(win(boss)) << boss;
    const auto& way = *jingYinFuBenWindow.layout().get<KXDataList>("chainList");
    // Counted from 0, so this is the eighth boss, the one after the seven just beaten.
    const Node& next = *way.item(7);
    // The offset moves the items within the visible part. An item at 900 with a width of 150 ends
    // at 650 under an offset of -400, which a list 700 wide still shows.
    EXPECT_LE(next.position().x + next.size().width + way.getContentOffset().x, way.size().width);
}

// Midnight has given him new ones while he thought about the price.
TEST_F(CampaignTest, WhoAgreesToMoreTriesThatHeDoesntNeedAnyMorePaysNothing) {
    using namespace TimesCDType;
    winUpTo(1);
    const auto expectNothing = [&](const char* button) {
        const std::uint32_t ingots = playerInfo.getYuanBao();
        ASSERT_TRUE(alert.isShow()) << button;
        // The order matters: the question about the price is already open when the day changes,
        // and only then does he agree. The ingots were read before that.
        engine::clock::skipTo(midnight(gameDay() + 1));
        pass();
        director.runningScene()->get<MenuItem>("btnqueding")->activate();
        serve();
        EXPECT_FALSE(smallLoading.isLoading()) << button;
        EXPECT_EQ(toast(), GameString::HuoDongFuBenBuyTip) << button;
        EXPECT_EQ(playerInfo.getYuanBao(), ingots) << button;
        // Lets the message go, so that the next call reads one of its own.
        pass(3);
    };
    // Uses up the day's tries on the server, so that the button has to ask about buying more.
    while (useTimes(account, TCDT_YaoQianShuBattleTimes)) {
    }
    openOver(director.runningScene(), huoDongFuBenWindow);
    pass();
    tap(huoDongFuBenWindow, "btnBuyYaoQianShu");
    expectNothing("btnBuyYaoQianShu");
    huoDongFuBenWindow.popWindow();

    while (instanceData.getRemainTimes(stage(1)) > 0) ASSERT_TRUE(win(1));
    // The same question for an ordinary stage, whose tries have just been used up by victories.
    openOver(director.runningScene(), subInstanceInfoWindow, stage(1));
    pass();
    tap(subInstanceInfoWindow, "btnBattle1");
    expectNothing("btnBattle1");
}

TEST_F(CampaignTest, WhoHasNoStaminaIsNotSoldNewTriesToMopUp) {
    winUpTo(1);
    setLevel(30);
    while (instanceData.getRemainTimes(stage(1)) > 0) ASSERT_TRUE(win(1));
    // Now both are missing, the tries and the stamina.
    take(account, PlayerPoint::PT_TiLi, pointOf(account, PlayerPoint::PT_TiLi));
    pushPlayer(account);
    serve();
    openOver(director.runningScene(), subInstanceInfoWindow, stage(1));
    pass();
    tap(subInstanceInfoWindow, "btnSaoDang1");
    director.runningScene()->get<MenuItem>("btnqueding")->activate();
    serve();
    // What he agreed to was stamina. The tries are still at 0, so he wasn't charged for tries that
    // he couldn't have used.
    EXPECT_EQ(playerInfo.getTiLi(), boughtStamina);
    EXPECT_EQ(instanceData.getRemainTimes(stage(1)), 0);
}

TEST_F(CampaignTest, GinsengIsRipeOnSomeDaysFromTen) {
    setLevel(35);
    const struct {
        int day, hour, minute;
        bool open;
    } cases[] = {{23, 12, 0, false}, {24, 9, 59, false}, {24, 10, 0, true}, {25, 10, 0, false}, {27, 23, 0, true}};
    for (const auto& [day, hour, minute, open] : cases) {
        engine::clock::skipTo(engine::clock::fromLocalDate({2026, 12, day, hour, minute}));
        // Opened anew for each moment, after the clock has been moved.
        openOver(director.runningScene(), huoDongFuBenWindow);
        const Layout& window = huoDongFuBenWindow.layout();
        window.get<MenuItem>("btnRenShenGuo")->activate();
        serve();
        EXPECT_EQ(window.get<MenuItem>("btnBattle")->enabled(), open) << day << " " << hour << ":" << minute;
        huoDongFuBenWindow.popWindow();
    }
}

TEST_F(WholeCampaign, AVictoryIsPaidOnceWheneverTheLinkBreaks) {
    start();
    comeIn("lanhe", "青山客");
    // Counts the settlements that reach the client. Four victories must give exactly four, however
    // often a report had to be sent again.
    int settled = 0;
    // The copper that it brings. A fight of the story has no damage by which the server could tell two of them apart.
    const auto win = [&](const std::string& cut) {
        const std::uint32_t before = playerInfo.getGold();
        // Prepares the break before the report is sent, so that it strikes this very exchange.
        play(cut);
        instanceData.sendPlayInstance({1, 1, BattleResult::Win}, [&](const Gains&) { ++settled; });
        // Time for the link to come back and for whatever was lost to be repeated.
        play("wait 4");
        EXPECT_FALSE(smallLoading.isLoading()) << cut;
        return playerInfo.getGold() - before;
    };
    EXPECT_EQ(win("server cut 501"), 400u) << "the report was lost";
    // The hardest case: the server has already paid, so the repeated report must bring the
    // settlement without another 400.
    EXPECT_EQ(win("server cut 501 served"), 400u) << "the settlement was lost";
    EXPECT_EQ(win("server cut"), 400u) << "the report hadn't left yet";
    EXPECT_EQ(win("wait 0"), 400u);
    EXPECT_EQ(settled, 4);
}

TEST_F(WholeCampaign, TheNextPlayerSeesNothingOfTheLastOne) {
    start();
    comeIn("lanhe", "青山客");
    play("tap btnClose\nwait 0.5\ntap btnClose\nwait 0.5\nserver stage 18 3\nwait 0.5");
    instanceData.sendReceiveStarAward(3, 1, 1);
    play("tap btnXiTianQuJing\nuntil btnTianShangRenJian\nwait 0.5");
    EXPECT_TRUE(instanceData.chestIsClaimed(3, 1, 1));
    play("logout");
    EXPECT_FALSE(instanceScene.isOpen());
    comeIn("caihe", "采荷");
    // instanceData outlives the log-out. The second player has won nothing, so stars, chests and
    // open stages of the first must be gone.
    EXPECT_LT(instanceData.getStars(*instanceData.getInstanceSubItemInfo(1)), 1);
    EXPECT_FALSE(instanceData.chestIsClaimed(3, 1, 1));
    EXPECT_FALSE(instanceData.instanceIsOpen(2));
}

TEST_F(WholeCampaign, TheTutorialPointsOnceMoreAtAStageThatWasLost) {
    start();
    comeIn("lanhe", "青山客");
    play("tap btnClose\nwait 0.5\ntap btnClose\nwait 0.5\nserver stage 1\nwait 0.5");
    // Too weak to win, so that the tutorial's fight is lost for certain before it is won below.
    setStrength(1);
    guideWindow.initStep(MainStepType::FuBen2Battle);
    play(into("3", "", "stage2") + "until losehelpwin\nwait 1\ntap btnComplete\nwait 1");
    // After the loss the guide must stand at the button for the fight again instead of having gone
    // on.
    EXPECT_TRUE(guideWindow.isAt(MainStepType::FuBen2Battle, 4));
    EXPECT_TRUE(guideWindow.pointsAt("btnBattle1"));
    setStrength(100000);
    play("tap btnBattle1\nuntil jiesuanwin\nwait 3\ntap btnComplete\nuntil LevelUp\nwait 1\ntap btnConfirm\nwait 1");
    // Only the victory takes the guide past this step.
    EXPECT_FALSE(guideWindow.isAt(MainStepType::FuBen2Battle, 4));
    EXPECT_EQ(playerInfo.getCompleteInstanceID(), 2);
}

TEST_F(WholeCampaign, WhoWasLedToAStageByHisBagAndLosesThereMayVisitItAndTryAgain) {
    start();
    comeIn("lanhe", "青山客");
    play("tap btnClose\nwait 0.5\ntap btnClose\nwait 0.5\nserver stage 60\nwait 0.5");
    setStrength(1);
    // Leads to the first place where a hero's pieces lie, other than there.
    const auto seek = [this](const Stage* other) {
        for (const auto& [id, drop] : campaign->drops) {
            // Drops of other kinds and those found nowhere are passed over, and with another stage
            // given, so are those whose first place is in the same land.
            const auto places = instanceData.getDropInstances(drop.reward());
            if (drop.itemType != GetGameItemType::PartnerShred || places.empty()) continue;
            if (other && other->sceneID == places[0]->sceneID) continue;
            openOver(itemListWindow.getWindow(), diaoluoWindow, drop.reward());
            const std::string& part = places[0]->sceneName;
            play("wait 1\ntap btnQianWang1\nuntil btnBattle1\nwait 1\nexpect btnTapInstanceItemName " +
                 part.substr(0, part.find("·")));
            return places[0];
        }
        // Fails the test if no drop fits, instead of going on without a stage.
        throw std::runtime_error("nowhere");
    };
    // Loses the fight and follows the first piece of advice in the window, which leads back to the
    // bag.
    const std::string loseAndVisit = "tap btnBattle1\nuntil losehelpwin\nwait 1\ntap btnHelp1\nwait 1\n";
    openOver(director.runningScene(), itemListWindow, ListItemType::PartnerShred);
    const Stage* const first = seek(nullptr);
    // Visits the bag, returns to the stage, loses there a second time and visits the bag again.
    play(loseAndVisit + "tap btnClose\nwait 1\ntap btnComplete\nwait 1\ntap stage" +
         std::to_string(first->instanceNum) + "\nuntil btnBattle1\nwait 1\n" + loseAndVisit);
    // The second visit leaves the item list open, over which the way to another land is now
    // opened.
    seek(first);
}

TEST_F(WholeCampaign, ANewLandOpensOnceTheLevelIsTold) {
    start();
    comeIn("lanhe", "青山客");
    play("tap btnClose\nwait 0.5\ntap btnClose\nwait 0.5\nserver stage 17\nwait 0.5");
    setStrength(100000);
    // The stage lies in the second part of its land, so the script changes to that part first.
    play(into("4", "until btnInstance2\nwait 1\ntap btnInstance2\n", "stage6"));
    // Waits in pieces of 5 seconds, 300 at most, because the length of the fight isn't known.
    for (int part = 0; part < 60 && !instanceSettlementWindow.isOpen(); ++part) play("wait 5");
    play("wait 3\ntap btnComplete\nuntil LevelUp\nwait 3");
    EXPECT_TRUE(subInstanceWindow.isOpen()) << "the notice lies over the land that was won";
    // The new land may appear only after the notice of the level has been confirmed.
    play("tap btnConfirm\nwait 4\nexpect labInstanceName1 长安城·东市");
}

TEST_F(WholeCampaign, WhoComesBackFromAnOlderLandFindsTheMapAsHeLeftIt) {
    start();
    comeIn("lanhe", "青山客");
    play("tap btnClose\nwait 0.5\ntap btnClose\nwait 0.5\nserver stage 100\nwait 0.5");
    play("tap btnXiTianQuJing\nuntil btnTianShangRenJian\nwait 1\ndrag 300 400 900 400 0.3\nwait 1");
    // Read after the drag and a second of rest, so the map no longer moves.
    const float before = instanceScene.getScene()->get("InstanceMap")->position().x;
    play("tap instance_sceneID_7_1\nuntil btnInstance1\nwait 1\ntap btnClose2\nwait 1");
    EXPECT_FALSE(subInstanceWindow.isOpen());
    // Compared exactly: the map must not have been moved at all, not even to centre the older
    // land.
    EXPECT_EQ(instanceScene.getScene()->get("InstanceMap")->position().x, before);
}

TEST_F(WholeCampaign, WhoWasLedToAStageComesBackToItsWay) {
    start();
    comeIn("lanhe", "青山客");
    play("tap btnClose\nwait 0.5\ntap btnClose\nwait 0.5\nserver stage 17\nwait 0.5");
    Account& account = *server.findPlayer(playerInfo.getPlayerID());
    account.of<Player>().info.playerLv = 7;  // no notice of a new level
    pushPlayer(account);
    setStrength(100000);
    constexpr int led = 14;  // in the second part of its land, which doesn't end there
    gotoStage(*instanceData.getInstanceSubItemInfo(led));
    play("until btnBattle1\nwait 1\ntap btnBattle1\nwait 5");
    for (int part = 0; part < 60 && !instanceSettlementWindow.isOpen(); ++part) play("wait 5");
    // The button stage2 exists in each part under the same name. That it shows the name of stage
    // 14 proves that the way led back to the second part and not to the first.
    play("wait 3\ntap btnComplete\nwait 3\ntap stage2\nuntil btnBattle2\nexpect labInstanceName " +
         instanceData.getInstanceSubItemInfo(led)->instanceName);
}

TEST_F(WholeCampaign, MoreTriesArePaidAndGivenOrNeither) {
    using namespace TimesCDType;
    start();
    comeIn("lanhe", "青山客");
    Account& account = *server.findPlayer(playerInfo.getPlayerID());
    while (useTimes(account, TCDT_EliteInstanceBattleTimes)) {
    }
    const Stage& stage = *instanceData.getInstanceSubItemInfo(1);
    // Ten victories use up the tries of stage 1, so that both purchases begin with nothing left.
    for (int fight = 0; fight < 10; ++fight) {
        instanceData.sendPlayInstance({1, 1, BattleResult::Win}, nullptr);
        play("wait 0.1");
    }
    // For each purchase: the packet at which the link breaks, its price in ingots, the request and
    // the tries left after it.
    const struct {
        int packet;
        std::uint32_t price;
        std::function<void()> buy;
        std::function<int()> left;
    } purchases[] = {
        {netPacketID::BuyTimes, 50, [] { playerInfoData.sendBuyTimes(TCDT_BuyEliteInstanceBattleTimes); },
         [] { return timesCDConfigData.getRemainTimes(TCDT_EliteInstanceBattleTimes); }},
        {netPacketID::ResetBattleTimesPacketID, 20, [] { instanceData.sendResetBattleTimes(1); },
         [&] { return instanceData.getRemainTimes(stage); }},
    };
    for (const auto& [packet, price, buy, left] : purchases) {
        const std::uint32_t ingots = playerInfo.getYuanBao();
        // Returns what has been paid since the ingots were read above, not since the last call.
        // The second call would therefore also show a charge made by the first.
        const auto buyAt = [&](const std::string& cut) {
            play("server cut " + std::to_string(packet) + cut);
            buy();
            play("wait 3");
            EXPECT_FALSE(smallLoading.isLoading());
            // Client and server must agree on the ingots once the link is back.
            EXPECT_EQ(playerInfo.getYuanBao(), pointOf(account, PlayerPoint::PT_YuanBao));
            return ingots - playerInfo.getYuanBao();
        };
        EXPECT_EQ(buyAt(""), 0u) << "the request was lost";
        EXPECT_EQ(left(), 0);
        // The server had already sold them when the answer was lost: the price is paid once, and
        // the tries are there.
        EXPECT_EQ(buyAt(" served"), price) << "the answer was";
        EXPECT_GT(left(), 0);
    }
}

TEST_F(WholeCampaign, TheMoneyTreeCanBeShakenAgainWhenNothingCame) {
    start();
    comeIn("lanhe", "青山客");
    play("tap btnClose\nwait 0.5\ntap btnClose\nwait 0.5");
    Account& account = *server.findPlayer(playerInfo.getPlayerID());
    for (OwnedPartner& partner : partnersOf(account)) partner.level = 500;
    openOver(homeScene.getScene(), yaoQianShuAwardWindow);
    const std::uint32_t copper = playerInfo.getGold();
    // The first start is lost with the link. After 4 seconds the same button must work again and
    // lead to a fight.
    play(
        "wait 1\nserver cut 513\ntap btnStartBattle\nwait 4\ntap btnStartBattle\nuntil btnSkip\ntap btnSkip\nuntil "
        "jiesuanwin");
    EXPECT_GT(instanceData.getHurtAward(), 0u);
    // The damage is paid exactly once.
    EXPECT_EQ(playerInfo.getGold(), copper + instanceData.getHurtAward());
    // The lost start must not have used up a try.
    EXPECT_EQ(timesCDConfigData.getRemainTimes(TimesCDType::TCDT_YaoQianShuBattleTimes), 1);
    EXPECT_GT(questData.getHuoYue(), 0u) << "the day's task asks for one of these stages";
}
