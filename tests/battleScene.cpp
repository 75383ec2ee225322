/*
 * Plays whole fights in the battle scene and checks how they end, what they report and what they
 * leave behind. A test hands over a source and the callback from tells(), and then either enters
 * the scene with waves of its own through begin() or lets the server fight and delivers the result
 * with serve(). From there watch() moves the clock, the server and the frames on together until
 * the callback has set ended. The scene, the director and the windows are shared by the whole
 * program, so a test that runs several fights must reset ended between them.
 */
#include "client/battle/battleScene.h"

#include "client/battle/battlePlayer.h"
#include "client/battle/instanceSettlementWindow.h"
#include "client/battle/pveBattleSceneData.h"
#include "client/battle/xianMengBattleScene.h"
#include "client/common/alert.h"
#include "client/common/refreshWindowProtocol.h"
#include "client/common/sceneManage.h"
#include "client/common/smallLoading.h"
#include "client/loading/loadingWindow.h"
#include "client/player/playerInfo.h"
#include "engine/audio.h"
#include "engine/clock.h"
#include "engine/digital.h"
#include "engine/director.h"
#include "engine/mainThread.h"
#include "engine/script.h"
#include "model/battle/fighters.h"
#include "server/battle.h"
#include "server/player.h"
#include "tests/playing.h"

namespace {

struct BattleSceneTest : Playing {
    // Until the fight is over, or for some minutes. Returns how long the fight went on.
    double watch(double seconds = 300) {
        // Returns 0 at once if ended is already set, so a forgotten reset would leave the next
        // fight unwatched.
        double time = 0;
        for (; time < seconds && !ended; time += 0.1) {
            // The clock and the frame below move by the same 0.1 seconds. The frames run while
            // pictures load have no length, so loading adds nothing to the time returned.
            engine::clock::advance(0.1);
            // Pictures are loaded by other threads, which take real time.
            while (runPosted() || loadingWindow.isOpen()) director.frame(0);
            serve();
            director.frame(0.1f);
            // The windows afterwards are left once each.
            for (const char* const name : {"btnComplete", "btnConfirm"})
                if (auto* const button = director.runningScene()->find<MenuItem>(name);
                    button && button != tapped_.get() && button->visibleOnScreen() && button->enabled()) {
                    // Remembered before it is activated, as the button may still be on the screen
                    // in the next steps and would be tapped again.
                    tapped_ = button;
                    button->activate();
                }
        }
        return time;
    }
    BattleScene::Ended tells() {
        // Checks two rules for each fight that uses it: the result is told once, and the scene is
        // already closed by then.
        return [this](BattleResult::Value result, bool) {
            EXPECT_FALSE(ended) << "told twice";
            EXPECT_FALSE(battleScene.isOpen());
            ended = result;
        };
    }
    void begin(BattleSource::Value source, BattlePlan plan) {
        // The source, callback and plan have to be in place before the scene is entered.
        battleScene.setBattleSource(source, tells(), "", std::move(plan));
        sceneManage.gotoScene(SceneID::BattleSceneID);
    }
    // Stays empty while a fight goes on, and also when a log-out breaks it off.
    std::optional<BattleResult::Value> ended;

private:
    Weak<MenuItem> tapped_;
};

}  // namespace

TEST_F(BattleSceneTest, ACampaignFightGoesThroughItsWavesAndWaitsForItsSettlement) {
    std::vector<BattleResult::Value> reports;
    begin(BattleSource::Instance, {.waves = {{"battleData1"}, {"battleData2"}},
                                   .report = [&](auto result, auto) { reports.push_back(result); }});
    for (int part = 0; part < 60 && reports.empty(); ++part) watch(5);
    // Five more seconds, in which neither a second report nor an end may come: the victory waits
    // for endInstance().
    watch(5);
    EXPECT_EQ(reports, (std::vector{BattleResult::Win}));
    EXPECT_EQ(battleScene.getCurrBattleScene(), 2);
    EXPECT_FALSE(ended) << "the server hasn't settled it yet";
    battleScene.endInstance({});
    // A repeated settlement must change nothing; a second end would fail in tells().
    battleScene.endInstance({});
    watch(10);
    EXPECT_EQ(ended, BattleResult::Win);
    // The time scale holds for the whole client, so a fight has to leave it at 1.
    EXPECT_EQ(director.timeScale(), 1);
}

TEST_F(BattleSceneTest, ALostOneLeadsOutThroughItsWindow) {
    begin(BattleSource::Instance, {.waves = {{"<0,911><1,913><2,912>"}, {"<0,911>"}}});
    // Nobody calls endInstance() here: a lost fight waits for no settlement, and watch() leaves
    // through its window.
    watch();
    EXPECT_EQ(ended, BattleResult::Lose);
}

// Its windows lead to the bag, and from there to where things are won.
TEST_F(BattleSceneTest, AnotherFightCanBeginFromTheWindowsAfterALostOne) {
    begin(BattleSource::Instance, {.waves = {{"<0,911><1,913><2,912>"}}});
    const auto window = [] { return director.runningScene()->find("losehelpwin"); };
    // One step of 0.1 seconds at a time, for at most 600 seconds, so that the loop stops as soon
    // as the window is there.
    for (int part = 0; part < 6000 && !window(); ++part) watch(0.1);
    ASSERT_TRUE(window());
    // Starts over the window of the first fight, which must have told its loss by then and take
    // its window along.
    begin(BattleSource::Instance, {.waves = {{"battleData1"}}});
    EXPECT_EQ(ended, BattleResult::Lose);
    EXPECT_TRUE(battleScene.isOpen());
    EXPECT_FALSE(window());
}

TEST_F(BattleSceneTest, AServerFightShowsAllOfItOrItsEnd) {
    for (const bool skips : {false, true}) {
        ended.reset();
        battleScene.setBattleSource(BattleSource::DTT, tells(), "山魈");
        // The server has decided the fight before the client shows it, so the scene must tell this
        // same result whether it is watched or skipped. The source is set first because serve()
        // already opens the scene.
        const auto result = fightMonsters(account, "<0,311>", {GetGameItemType::Item, 126, 2});
        serve();
        ASSERT_TRUE(battleScene.isOpen());
        if (skips) {
            while (!battleScene.getBattleMap() || !battleScene.layout().get("btnSkip")->visible()) watch(0.1);
            battleScene.layout().get<MenuItem>("btnSkip")->activate();
        }
        watch();
        EXPECT_EQ(ended, result);
    }
}

// Both end with the same window.
TEST_F(BattleSceneTest, AGuildsFightWaitsForTheEndOfAnotherOne) {
    battleScene.setBattleSource(BattleSource::DTT, tells(), "山魈");
    fightMonsters(account, "<0,311>", {});
    serve();
    // Comes while the other fight is open, so it has to be kept until that one is over.
    xianMengBattleScene.receiveXianMengBattle({BattleResult::Lose, {}});
    watch();
    EXPECT_TRUE(ended);
    watch(0.1);
    director.frame(0.1f);
    EXPECT_TRUE(xianMengBattleScene.isOpen());
    xianMengBattleScene.popScene();
}

TEST_F(BattleSceneTest, AGuildsFightGivesWayToAnotherOneAndIsShownAfterItUnlessItsResultWasSeen) {
    // The moments at which the other fight cuts in: while the guild's fight loads, while it plays
    // and when its result is on the screen.
    enum Moment { loads, plays, showsResult };
    for (const Moment moment : {loads, plays, showsResult}) {
        ended.reset();
        packet::XianMengBattle battle{BattleResult::Win, {}};
        // Two rounds give it something to play. Without rounds it goes straight to its result, as
        // the check of the settlement window below confirms.
        if (moment != showsResult) battle.huiHeInfoAry.resize(2, {.xianMengPlayerAry = {{1, "清风", 50, 13, 0}}});
        xianMengBattleScene.receiveXianMengBattle(battle);
        while (moment != loads && loadingWindow.isOpen()) {
            runPosted();
            director.frame(0);
        }
        if (moment == plays) director.frame(0.1f);
        ASSERT_EQ(instanceSettlementWindow.isOpen(), moment == showsResult);
        battleScene.setBattleSource(BattleSource::DTT, tells(), "山魈");
        const auto result = fightMonsters(account, "<0,311>", {});
        serve();
        watch();
        EXPECT_EQ(result, BattleResult::Win);
        EXPECT_EQ(ended, result) << moment;
        watch(0.1);
        director.frame(0.1f);
        // Broken off while loading or playing, it is shown again afterwards; once its result was
        // on the screen, it isn't.
        EXPECT_EQ(xianMengBattleScene.isOpen(), moment != showsResult) << moment;
        xianMengBattleScene.popScene();
    }
}

TEST_F(BattleSceneTest, NobodyGoesOnStrikingTheBossWhomSomebodyElseHasFelled) {
    const auto secondsUntilItsEnd = [&](bool falls) {
        ended.reset();
        std::uint32_t life = 100;
        // The plan asks for the boss's life through a function that refers to the local variable,
        // so the running fight notices when it is set to 0 below. The variable must live until the
        // fight has ended.
        battleScene.setBattleSource(BattleSource::WorldBoss, tells(), "", {.bossLife = [&] {
                                        return BattlePlan::Life{life, 100};
                                    }});
        fightMonsters(account, "<0,311>", {GetGameItemType::Item, 126, 2});
        serve();
        while (!battleScene.getBattleMap() || !battleScene.layout().get("btnSkip")->visible()) watch(0.1);
        watch(1);
        if (falls) life = 0;
        const double seconds = watch();
        EXPECT_TRUE(ended);
        return seconds;
    };
    // With the boss felled after a second, the rest must take less than half as long as the full
    // fight.
    EXPECT_LT(secondsUntilItsEnd(true), secondsUntilItsEnd(false) / 2);
}

// He reads of it when it has already brought him a new level.
TEST_F(BattleSceneTest, AFightPaysByTheLevelWithWhichThePlayerWentIntoIt) {
    const int level = playerInfo.getPlayerLv();
    battleScene.setBattleSource(BattleSource::Area, tells());
    const Duel duel = fightAgainst(account, monsterFighters("<0,311>"), 0, Lots::none);
    ASSERT_TRUE(duel.won());
    // The experience is given between the duel and its showing, so the client learns the new level
    // no later than the fight. The reward must still follow the level read at the start.
    givePoint(account, PlayerPoint::PT_Exp, 1000, false);
    showDuel(account, duel);
    serve();
    ASSERT_GT(playerInfo.getPlayerLv(), level);
    while (!battleScene.getBattleMap() || !battleScene.layout().get("btnSkip")->visible()) watch(0.1);
    battleScene.layout().get<MenuItem>("btnSkip")->activate();
    // Plain frames instead of watch(), which would tap the settlement window away before its
    // number is read.
    for (int frame = 0; frame < 100; ++frame) director.frame(0.1f);
    ASSERT_TRUE(instanceSettlementWindow.isOpen());
    EXPECT_EQ(instanceSettlementWindow.layout().get<Digital>("digital_tongQiang")->text(),
              std::to_string(duelGains(level, true).coins));
}

TEST_F(BattleSceneTest, ASkippedTrialIsFoughtToItsEnd) {
    begin(BattleSource::ShiLian, {.waves = {{"<0,311>"}}});
    for (const std::uint32_t power :
         {pveBattleSceneData.fight->record().leftBattlePower, pveBattleSceneData.fight->record().rightBattlePower})
        EXPECT_GT(power, 0u) << "who loses compares them";
    while (!battleScene.getBattleMap() || !battleScene.layout().get("btnSkip")->visible()) watch(0.1);
    battleScene.layout().get<MenuItem>("btnSkip")->activate();
    watch(30);
    EXPECT_TRUE(ended);
}

TEST_F(BattleSceneTest, ALogOutEndsItAtAnyMomentAndLeavesNothing) {
    const auto serverFight = [&] {
        battleScene.setBattleSource(BattleSource::Area, tells());
        fightMonsters(account, "<0,311>", {GetGameItemType::Item, 126, 2});
        serve();
    };
    const std::function<void()> fights[] = {
        [&] {
            begin(BattleSource::Instance, {.waves = {{"battleData1"}, {"battleData2"}}});
        },
        [&] {
            begin(BattleSource::ShiLian, {.waves = {{"<0,311>"}, {"<0,311>"}}});
        },
        serverFight};
    for (const auto& fight : fights)
        for (const double seconds : {0., 1.5, 4., 7., 11., 16., 22., 30., 45.}) {
            ended.reset();
            fight();
            ASSERT_TRUE(battleScene.isOpen());
            watch(seconds);
            // Closes the windows as a log-out does. With 0 seconds this hits a fight of which no
            // frame has been watched.
            refreshWindowProtocol.dispatchEvent({.name = RWPType::CloseWindows});
            const bool over = ended.has_value();
            EXPECT_FALSE(battleScene.isOpen()) << seconds;
            // Speed and music volume are shared with the rest of the client, so both must be back
            // at 1 at whatever moment the fight was broken off.
            EXPECT_EQ(director.timeScale(), 1) << seconds;
            EXPECT_EQ(audio.musicVolume(), 1) << seconds;
            director.popToRootScene();
            // Time for a belated callback: a fight broken off without a result must not tell one
            // now.
            watch(5);
            EXPECT_EQ(ended.has_value(), over) << "told after the log-out at " << seconds;
            // A fight that was over by this moment would be over at the later ones too, so the
            // next kind follows.
            if (over) break;
        }
}

TEST_F(BattleSceneTest, AFightThatNobodyArmedIsTheServersOwn) {
    begin(BattleSource::Instance, {.waves = {{"<0,911><1,913><2,912>"}}});
    watch();
    ASSERT_EQ(ended, BattleResult::Lose);
    ended.reset();
    // No setBattleSource() this time: neither the source nor the callback of the first fight may
    // carry over.
    fightMonsters(account, "<0,311>", {});
    serve();
    ASSERT_TRUE(battleScene.isOpen());
    EXPECT_FALSE(battleScene.getIsPVE());
    // Without a callback ended stays empty, so watch() runs for its full 120 seconds, and the
    // closed scene is the sign that the fight is over.
    watch(120);
    EXPECT_FALSE(battleScene.isOpen());
}

TEST_F(BattleSceneTest, WhatCannotBeShownIsRefused) {
    packet::BattleInfo info;
    info.mobilesInfoAry.push_back({.MobileType = 1, .MobileItemID = 1, .Pos = 1, .HP = 10});
    const auto refused = [&] {
        testing::internal::CaptureStderr();
        // Set going as if a request were waiting, because a refusal must also take the loading
        // sign away.
        smallLoading.startLoading();
        battleScene.receiveBattleInfo(info);
        const bool told = testing::internal::GetCapturedStderr().find("can't be shown") != std::string::npos;
        return told && !smallLoading.isLoading() && !battleScene.isOpen();
    };
    EXPECT_TRUE(refused()) << "nobody acts";
    // From here on somebody acts, so the next refusals are due to the fighters alone.
    info.battleRoundAry.push_back({{packet::BattleInfo::Action{}}});
    info.mobilesInfoAry.push_back({.MobileType = 1, .MobileItemID = 65000, .Pos = 2, .HP = 10});
    EXPECT_TRUE(refused()) << "an unknown fighter";
    // Replaces the unknown fighter instead of adding to it, which leaves the place 13 as the only
    // reason.
    info.mobilesInfoAry.back() = {.MobileType = 1, .MobileItemID = 1, .Pos = 13, .HP = 10};
    EXPECT_TRUE(refused()) << "a place beyond the field";
}
