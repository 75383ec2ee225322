/*
 * Plays the tower with client and server code together: taps and requests go out, serve and pass
 * let answers and time through, and the tests compare the scene, the client's standing and the
 * account's points. Each test starts in the tower scene with partners at level 100 and a fixed
 * random seed, so the fights are repeatable. standing() is what the client knows and points() what
 * the account holds, so a change made by the server shows in the first only after its answer has
 * arrived.
 */
#include <algorithm>
#include <fstream>

#include "client/battle/battleScene.h"
#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/common/smallLoading.h"
#include "client/ranking/areaPaiHangBanWindow.h"
#include "client/text/gameString.h"
#include "client/tower/dengTianTaData.h"
#include "client/tower/dengTianTaSaoDangWindow.h"
#include "client/tower/dengTianTaScene.h"
#include "engine/clock.h"
#include "engine/digital.h"
#include "engine/director.h"
#include "engine/format.h"
#include "engine/random.h"
#include "engine/script.h"
#include "engine/textLabel.h"
#include "model/towerRules.h"
#include "server/bag.h"
#include "server/partner.h"
#include "server/times.h"
#include "tests/ownFolder.h"
#include "tests/playing.h"

using namespace PlayerPoint;

namespace {

struct Tower : Playing {
    Tower() {
        engine::chance.seed(1);
        train(100);
        sceneManage.gotoScene(SceneID::DengTianTaSceneID);
        pass();
    }
    // The windows are globals that outlive the test, so they are told to close while the base
    // fixture still stands.
    ~Tower() override { refreshWindowProtocol.dispatchEvent({.name = RWPType::CloseWindows}); }

    void train(std::uint16_t level) { train(level, account); }
    // Writes the level straight into the partners owned by the account. At 100 they win the layers
    // climbed here; at 1 they bring about a defeat.
    static void train(std::uint16_t level, Account& player) {
        for (OwnedPartner& partner : partnersOf(player)) partner.level = level;
    }
    // Two quick taps on whoever waits there.
    void fight() {
        for (int taps = 0; taps < 2; ++taps) tap(dengTianTaScene, "btnChallage");
        serve();
        battleScene.popScene();
        pass();
    }
    // The standing is the layer to be fought next, so reaching 8 means seven victories. Running
    // out of tries ends the loop, or a player who keeps losing would never leave it. The assertion
    // then ends only this helper; the calling test goes on.
    void winUpTo(int layer) {
        while (standing() < layer && timesLeft(account, TimesCDType::TCDT_ChallengeCountDTT)) fight();
        ASSERT_EQ(standing(), layer);
    }
    static int standing() { return dengTianTaData.getplayerDTTinfo().currLayer; }
    static std::uint32_t shown(const char* label) {
        return static_cast<std::uint32_t>(std::stoul(dengTianTaScene.layout().get<TextLabel>(label)->text()));
    }
    std::uint32_t points(int kind) { return pointOf(account, kind); }
};

}  // namespace

TEST_F(Tower, AVictoryBringsWhatTheSceneNamesAndOnlyADefeatUsesUpATry) {
    for (int layer = 1; layer <= 10; ++layer) {
        const std::uint32_t coins = points(PT_GameToken), yuPai = points(PT_YuPai), daoHun = points(PT_DaoHun);
        // Read before the fight, because afterwards the scene names the rewards of the next layer.
        const std::uint32_t namedCoins = shown("lab_count_1"), namedYuPai = shown("lab_count_2");
        const bool hasAwards = dengTianTaScene.layout().get("btnAward")->visible();
        fight();
        ASSERT_EQ(standing(), layer + 1) << "two quick taps are one fight";
        EXPECT_EQ(points(PT_GameToken), coins + namedCoins) << layer;
        EXPECT_EQ(points(PT_YuPai), yuPai + namedYuPai) << layer;
        EXPECT_EQ(points(PT_DaoHun) > daoHun, hasAwards) << layer;
    }
    const int tries = timesLeft(account, TimesCDType::TCDT_ChallengeCountDTT);
    // Partners this weak lose: the standing stays at 11 and one try is gone.
    train(1);
    fight();
    EXPECT_EQ(standing(), 11);
    EXPECT_EQ(timesLeft(account, TimesCDType::TCDT_ChallengeCountDTT), tries - 1);
}

TEST_F(Tower, AClimbByItselfPaysOnceAndTheSceneFollowsIt) {
    winUpTo(8);
    // A defeat uses up a try first, so that the three tries after the reset show that it gave one
    // back.
    train(1);
    fight();
    dengTianTaData.sendDTTResetInfo();
    pass();
    EXPECT_EQ(standing(), 1);
    EXPECT_EQ(timesLeft(account, TimesCDType::TCDT_ChallengeCountDTT), 3);

    const std::uint32_t coins = points(PT_GameToken);
    dengTianTaData.sendDTTWipeOutInfo(8);  // where nobody has won yet
    pass();
    EXPECT_EQ(dengTianTaData.getplayerDTTinfo().nTrageLayer, 0);
    dengTianTaData.sendDTTWipeOutInfo(4);
    pass();
    // Neither a fight nor a reset is allowed during a climb, so the target stays at 4.
    dengTianTaData.sendDTT_Challenge(1);
    dengTianTaData.sendDTTResetInfo();
    pass();
    EXPECT_EQ(dengTianTaData.getplayerDTTinfo().nTrageLayer, 4);
    EXPECT_FALSE(smallLoading.isLoading()) << "what is refused is answered too";
    // The climb takes 30 seconds a layer, from 1 to 4. The coins stay the same at each step and
    // come all at once at the end, 200 for each of the three layers.
    for (const int layer : {2, 3, 4}) {
        EXPECT_EQ(standing(), layer - 1);
        EXPECT_EQ(points(PT_GameToken), coins);
        pass(30);
        EXPECT_EQ(shown("labCurrLayer"), layer);
    }
    pass(5);
    EXPECT_EQ(points(PT_GameToken), coins + 3 * 200);
    EXPECT_TRUE(dengTianTaScene.layout().get<MenuItem>("btnChallage")->enabled());
}

TEST_F(Tower, WhenItEndsIsAllThatAnswersAClimb) {
    dengTianTaData.sendDTTWipeOutInfo(4);
    EXPECT_TRUE(smallLoading.isLoading());
    // An answer that holds nothing but the end time has to be enough to take the loading sign
    // away.
    dengTianTaData.receiveDTTWipeOutInfoList({static_cast<std::uint32_t>(engine::clock::now() + 60)});
    EXPECT_FALSE(smallLoading.isLoading());
}

TEST_F(Tower, WhoComesBackAfterAClimbSeesWhatItHasBrought) {
    winUpTo(8);
    // Both requests go out before either is answered. The climb is accepted only if the server
    // takes the reset first, as the player would otherwise stand above the target.
    dengTianTaData.sendDTTResetInfo();
    dengTianTaData.sendDTTWipeOutInfo(4);
    pass();
    const std::uint32_t coins = points(PT_GameToken);
    sceneManage.gotoScene(SceneID::HomeSceneID);
    // Without a session the account counts as absent. The hour is far longer than the 90 seconds
    // the climb needs, so it ends while he is away; putting the session back stands for his
    // return.
    const Transport::Session session = std::exchange(account.session, 0);
    pass(3600);
    account.session = session;
    pushPlayer(account);
    serve();
    EXPECT_EQ(playerInfo.getGold(), coins) << "he isn't there yet";
    pass(10);
    EXPECT_EQ(points(PT_GameToken), coins + 3 * 200);
    EXPECT_EQ(toast(), "铜钱 +600");
}

TEST_F(Tower, IngotsFinishAClimbOnce) {
    winUpTo(8);
    dengTianTaData.sendDTTResetInfo();
    pass();
    dengTianTaData.sendDTTWipeOutInfo(4);
    pass(31);
    const std::uint32_t ingots = points(PT_YuanBao);
    // Costs one ingot for each layer still to climb: after 31 seconds layer 2 is reached, so 3 and
    // 4 cost two.
    dengTianTaData.sendDTTQuickWipeOutInfo();
    pass();
    EXPECT_EQ(standing(), 4);
    EXPECT_EQ(points(PT_YuanBao), ingots - 2) << "one layer was climbed by then";
    // With no climb running, the first request goes from 4 straight to 7 for three ingots. The
    // second finds nothing left to climb and must cost nothing, which makes five in all.
    for (int times = 0; times < 2; ++times) dengTianTaData.sendDTTQuickWipeOutInfo();
    pass(100);
    EXPECT_EQ(standing(), 7);
    EXPECT_EQ(points(PT_YuanBao), ingots - 5);
}

TEST_F(Tower, WhoAgreesToFinishAClimbThatHasEndedMeanwhilePaysNothing) {
    winUpTo(8);
    dengTianTaData.sendDTTResetInfo();
    pass();
    dengTianTaData.sendDTTWipeOutInfo(2);
    pass();
    const std::uint32_t ingots = points(PT_YuanBao);
    // The question is asked while the climb still runs. It needs 30 seconds for its one layer, so
    // by the time he agrees it is over.
    tap(dengTianTaScene, "btnFinish");
    ASSERT_TRUE(alert.isShow());
    pass(31);
    director.runningScene()->get<MenuItem>("btnqueding")->activate();
    pass();
    EXPECT_EQ(standing(), 2);
    EXPECT_EQ(points(PT_YuanBao), ingots);
}

TEST_F(Tower, AClimbIsNoLongerIfTheClockWasAhead) {
    winUpTo(8);
    dengTianTaData.sendDTTResetInfo();
    dengTianTaData.sendDTTWipeOutInfo(4);
    pass();
    // With the clock set back three hours, the stored end lies three hours and 90 seconds ahead.
    // The climb still has to finish within the 180 seconds that follow, instead of waiting for the
    // old end.
    engine::clock::skipTo(engine::clock::now() - 3 * 3600);
    dengTianTaData.sendDTTInfo();
    pass();
    EXPECT_EQ(standing(), 1);
    pass(90);
    pass(90);
    EXPECT_EQ(standing(), 4);
}

// Saved games can be edited.
TEST_F(Tower, AClimbLeavesOutLayersThatDontExist) {
    const std::string folder = ownFolder(), path = folder + "edited.script";
    std::ofstream(path) << "server tower 0 200";
    // Puts a layer beyond the highest one into the saved tower state, which play can't do. The
    // climb must be cut to topLayer - 1.
    engine::Script(path, folder).step(0);
    dengTianTaData.sendDTTQuickWipeOutInfo();
    pass();
    EXPECT_EQ(standing(), topLayer - 1);
}

TEST_F(Tower, AClimbEndsBelowTheHighestLayer) {
    // The highest layer is 40 and he stands on 12, so a climb may lead to 39 at most.
    dengTianTaData.receiveDTTInfo({40, 12});
    openOver(director.runningScene(), dengTianTaSaoDangWindow);
    // A change in points reaches the client as an update, and that must not close the window he is
    // using.
    givePoint(account, PT_TiLi, 1);
    serve();
    ASSERT_TRUE(dengTianTaSaoDangWindow.isOpen()) << "stamina grows while he chooses";
    // The window opens on 39, so adding one changes nothing and gives the reason. Steps of ten
    // lead to 29 and 19, and then stop at 12, where he stands, instead of going to 9. From there,
    // going lower or starting the climb is refused, while adding one gives 13.
    const struct {
        const char* button;
        const char* layer;
        const char* toast;
    } taps[] = {{"btnJiaYi", "39", GameString::dttSaoDangMax},
                {"btnJianShi", "29", ""},
                {"btnJianShi", "19", ""},
                {"btnJianShi", "12", ""},
                {"btnJianYi", "12", GameString::dttSaoDangMin},
                {"btnGouMai", "12", GameString::dttSaoDangHere},
                {"btnJiaYi", "13", ""}};
    for (const auto& [button, layer, reason] : taps) {
        dengTianTaSaoDangWindow.layout().get<MenuItem>(button)->activate();
        director.frame(0);
        EXPECT_EQ(dengTianTaSaoDangWindow.layout().get<TextLabel>("labNum")->text(), layer) << button;
        EXPECT_EQ(toast(), reason) << button;
        // Clears the message, so that the next round can't read an old one.
        alert.closeHandler();
    }
}

TEST_F(Tower, OneLayerBelowTheHighestThereIsNothingToClimb) {
    // A climb would end at 39, where he already stands, so the scene shows 0 and both buttons
    // refuse with the same message.
    dengTianTaData.receiveDTTInfo({40, 39});
    director.frame(0);
    EXPECT_EQ(dengTianTaScene.layout().get<Digital>("playerYuBao")->text(), "0");
    for (const char* const button : {"btnSaoDang", "btnFinish"}) {
        alert.closeHandler();
        tap(dengTianTaScene, button);
        EXPECT_EQ(toast(), GameString::dttSaoDangMax) << button;
    }
}

TEST_F(Tower, AResetIsOnlySpentWhereItBringsSomething) {
    tap(dengTianTaScene, "btnReSet");
    EXPECT_EQ(toast(), GameString::DTT_RetNothing);
    alert.closeHandler();
    // With one try used there is something to win back, so the next tap asks instead of refusing.
    // Agreeing fills the tries up to three and uses the only reset.
    useTimes(account, TimesCDType::TCDT_ChallengeCountDTT);
    pass();
    tap(dengTianTaScene, "btnReSet");
    director.runningScene()->get<MenuItem>("btnqueding")->activate();
    pass();
    EXPECT_EQ(timesLeft(account, TimesCDType::TCDT_ChallengeCountDTT), 3);
    EXPECT_EQ(timesLeft(account, TimesCDType::TCDT_ResetCountDTT), 0);
}

TEST_F(Tower, AResetTellsOfTheLastFloorThatNoClimbByItselfPays) {
    // He stands one floor below his highest, and a climb never pays for that last one: 90 - 89
    // gives the 1 in the message.
    dengTianTaData.receiveDTTInfo({90, 89});
    tap(dengTianTaScene, "btnReSet");
    EXPECT_TRUE(toast().starts_with(format(GameString::DTT_RetUnpaid, 1)));
    EXPECT_TRUE(toast().ends_with("铜钱和层数奖励")) << "and of what it brings";
    alert.closeHandler();
    // Here 60 - 39 = 21 floors are unpaid, and the message stops there without naming what the
    // reset brings.
    dengTianTaData.receiveDTTInfo({60, 39});
    tap(dengTianTaScene, "btnReSet");
    EXPECT_EQ(toast(), format(GameString::DTT_RetUnpaid, 21)) << "he should climb first";
}

TEST_F(Tower, TheRankingCountsTheHighestLayerOfAll) {
    winUpTo(3);
    // Puts him back on layer 1, so the 3 in the ranking can only come from the highest layer
    // reached.
    dengTianTaData.sendDTTResetInfo();
    pass();
    Other& other = comeIn("阿牛");
    train(100, *other.account);
    // One victory brings the other player to layer 2, right behind the 3 reached here, hence the
    // rank one greater.
    other.link.send(packet::ChallengeDTT{1});
    serve();
    tap(dengTianTaScene, "btnPaiHangBan");
    serve();
    pass();
    EXPECT_EQ(areaPaiHangBanWindow.layout().get("own")->get<TextLabel>("score")->text(), "3层");
    const std::vector<RankingRow>& best = dengTianTaData.getDTTRankList();
    // An assertion, because front() on an empty list is undefined.
    ASSERT_FALSE(best.empty());
    EXPECT_NE(best.front().guideName, "") << "nobody has looked for guilds yet";
    EXPECT_TRUE(std::ranges::is_sorted(best, std::greater{}, [](const RankingRow& row) { return *row.layer; }));
    other.link.send(packet::RequestDTTRanking{});
    serve();
    EXPECT_EQ(other.last<packet::DTTRanking>().rank, dengTianTaData.getplayerDTTinfo().rank + 1);
}
