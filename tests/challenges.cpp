// The valley, the world's boss and the havoc in heaven, as the server plays them.
#include <set>

#include "client/awards/awardData.h"
#include "client/battle/battleScene.h"
#include "client/battle/loseHelpWindow.h"
#include "client/boss/worldBossData.h"
#include "client/boss/worldBossWindow.h"
#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/common/smallLoading.h"
#include "client/common/timesCDConfigData.h"
#include "client/cultivation/xiuXianData.h"
#include "client/cultivation/xiuXianScene.h"
#include "client/havoc/daNaoTianGongData.h"
#include "client/havoc/daNaoTianGongWindow.h"
#include "client/havoc/lingXiaoBaoDianWindow.h"
#include "client/havoc/yuMaJianWindow.h"
#include "client/lineup/formationData.h"
#include "client/lineup/formationWindow.h"
#include "client/text/gameString.h"
#include "client/trials/shiLianBattleWindow.h"
#include "client/trials/shiLianData.h"
#include "engine/clock.h"
#include "engine/director.h"
#include "engine/format.h"
#include "model/bossRules.h"
#include "model/duelRules.h"
#include "model/enumerations.h"
#include "model/packets/battle.h"
#include "model/packets/boss.h"
#include "model/packets/cultivation.h"
#include "model/packets/havoc.h"
#include "model/tables/havocTables.h"
#include "server/bag.h"
#include "server/giftBox.h"
#include "server/partner.h"
#include "server/times.h"
#include "tests/playing.h"
#include "tests/wholeClient.h"

using namespace PlayerPoint;

namespace {

// Players who come in act through links of their own, and the clock moves only when a test says
// so. The pass declared here hides the one of Playing, so a test that wants the other has to write
// Playing::pass.
struct Challenges : Playing {
    // Level, ingots and partner levels are written straight into the server's account, so the
    // player can pay and fight from his first packet. Partners of level 250 are there to win; a
    // test that needs a loser passes 1 or lowers them later.
    Other& strong(const std::string& name, std::uint16_t level = 250) {
        Other& player = comeIn(name);
        player.account->of<Player>().info.playerLv = 60;
        givePoint(*player.account, PT_YuanBao, 10000);
        for (OwnedPartner& partner : partnersOf(*player.account)) partner.level = level;
        return player;
    }
    // The copies all go out before serve runs once, so no answer is handled between them; that is
    // how double taps are played. The count must not be negative, because the loop stops only at
    // zero.
    template <class Packet>
    void send(Other& player, const Packet& packet, int times = 1) {
        for (; times; --times) player.link.send(packet);
        serve();
    }
    // The clock jumps in one step and serve runs once after it, so whatever fell due on the way is
    // settled together.
    void pass(int seconds) {
        engine::clock::advance(seconds);
        serve();
    }
};

// Empty, because googletest names a suite after its fixture class: this only gives the test a
// suite of its own on the whole client.
class BrokenLinkAtTrial : public WholeClient {};

class LastBlow : public WholeClient {};

}  // namespace

// Two blessings of 10 percent raise the pay to 120 percent, the robbery takes 20 and the curse 5.
// What is left is 95 percent of 5000, which is 4750 coins. The robber's 1000 coins are the same 20
// percent seen from his side.
TEST_F(Challenges, CultivationPaysByItsBlessingLessWhatWasRobbed) {
    Other &player = strong("清风", 1), &robber = strong("明月");
    send(player, packet::ZhuFu{}, 2);
    send(player, packet::StartXiuXian{}, 2);  // two quick taps
    const auto own = player.last<packet::UpdateXiuXianPlayer>();
    EXPECT_EQ(own.EndTime, engine::clock::now() + 60 * 60);

    const std::uint32_t robbersCoins = pointOf(*robber.account, PT_YuPai);
    send(robber, packet::DaJie{player.account->playerID});
    EXPECT_EQ(robber.last<packet::DaJieAnswer>().result, packet::DaJieAnswer::fights);
    EXPECT_EQ(pointOf(*robber.account, PT_YuPai), robbersCoins + 20);
    const auto told = robber.last<packet::PVPDropInfo>();
    // Only the sum of both drops is compared, so it doesn't matter which of them carries the jade.
    EXPECT_EQ(told.drop.number + told.second.number, 20 + 1000) << "jade and coins";
    send(robber, packet::ZuZhou{player.account->playerID});

    const std::uint32_t coins = pointOf(*player.account, PT_GameToken);
    pass(60 * 60 + 1);
    send(player, packet::CompleteXiuXian{}, 2);
    claimFromGiftBox(*player.account, 0, PT_GameToken);
    EXPECT_EQ(pointOf(*player.account, PT_GameToken), coins + 5000 * (120 - 20 - 5) / 100);
    // CompleteXiuXian went out twice above. A second gift for the same hour would be claimed here
    // and raise the coins once more.
    claimFromGiftBox(*player.account, 0, PT_GameToken);
    EXPECT_EQ(pointOf(*player.account, PT_GameToken), coins + 5000 * (120 - 20 - 5) / 100);
}

TEST_F(Challenges, ACultivationIsPaidAtOnceToAClientThatIsASecondAhead) {
    Other& player = strong("清风");
    send(player, packet::StartXiuXian{});
    // The server stands at 3599 of 3600 seconds, which is what it sees when a client whose clock
    // is one second ahead reports the end.
    pass(60 * 60 - 1);
    send(player, packet::CompleteXiuXian{});
    EXPECT_FALSE(player.last<packet::PlayerAwardList>().awards.empty());
}

// The hour is over when the blessing is bought, so the blessing belongs to the next cultivation.
// Completing the old one afterwards must clear only what the old one used, and the player is still
// told 10 percent.
TEST_F(Challenges, WhatIsBoughtForTheNextCultivationOutlastsTheLastOne) {
    Other& player = strong("清风");
    send(player, packet::StartXiuXian{});
    pass(60 * 60);
    send(player, packet::ZhuFu{});
    send(player, packet::CompleteXiuXian{});  // it comes late
    EXPECT_EQ(player.last<packet::Blessing>().percent, 10);
}

TEST_F(Challenges, WhoLooksForOthersInTheValleyFindsOthers) {
    Other& player = strong("清风");
    // It collects the players of all four searches. An insert that fails means that somebody was
    // offered a second time, within one list or across two.
    std::set<std::uint64_t> seen;
    for (int search = 0; search < 4; ++search) {
        send(player, packet::QueryXiuXianPlayers{packet::QueryXiuXianPlayers::others});
        for (const auto& other : player.last<packet::XiuXianPlayers>().players)
            EXPECT_TRUE(seen.insert(other.PlayerID).second) << other.Name;
    }
    const std::uint64_t last = player.last<packet::XiuXianPlayers>().players.back().PlayerID;
    // Without the argument the query asks for the present list and searches for nobody new, so the
    // same player must still stand at its end and can be robbed.
    send(player, packet::QueryXiuXianPlayers{});
    EXPECT_EQ(player.last<packet::XiuXianPlayers>().players.back().PlayerID, last) << "they stay until he looks again";
    send(player, packet::DaJie{last});
    EXPECT_EQ(player.last<packet::DaJieAnswer>().result, packet::DaJieAnswer::fights);
}

TEST_F(Challenges, TheBossFallsAndComesBackStrongerForFightersWhoBeginAnew) {
    Other& player = strong("清风");
    send(player, packet::RequestWB{});
    const int level = player.last<packet::WBInfo>().bossLv;
    send(player, packet::EnterWB{});
    send(player, packet::KillWB{}, 2);  // the second one comes too early
    const auto struck = player.last<packet::WBStruck>();
    // This is the answer to the second blow, which did no harm. That the first one counted shows
    // in the boss's remaining life, and in the single attack told on entering again.
    EXPECT_EQ(struck.hurt, 0u);
    EXPECT_LT(struck.remainHP, player.last<packet::WBInfo>().maxHP);
    send(player, packet::EnterWB{});
    EXPECT_EQ(player.last<packet::WBEntered>().attackTimes, 1);

    pass(29 * 60);  // the others go on
    send(player, packet::KillWB{});
    EXPECT_NE(player.last<packet::EndWB>().killer, "");
    // Ranks count from the top, so a player who has been overtaken gets a greater number.
    EXPECT_GT(player.last<packet::WBEntered>().rank, struck.rank) << "he hears that they have overtaken him";
    const std::uint32_t coins = pointOf(*player.account, PT_GameToken);
    claimFromGiftBox(*player.account, AwardType::AwardType_WB, PT_GameToken);
    EXPECT_EQ(pointOf(*player.account, PT_GameToken), coins + coinsForBoss);

    send(player, packet::RequestWB{});
    // The visits start eight hours apart and 29 minutes of the first have gone: 28800 - 1740
    // leaves 27060 seconds.
    EXPECT_EQ(player.last<packet::WBInfo>().untilStart, 8 * 3600 - 29 * 60) << "he comes again in the evening";
    send(player, packet::RequestHurtRank{});
    EXPECT_FALSE(player.last<packet::HurtRank>().rows.empty()) << "until then the last ranking is told";

    // This stops one second before the new visit. The server must already show the stronger boss
    // and let the player in with his attacks and his hurt back at zero.
    pass(8 * 3600 - 29 * 60 - 1);  // his clock may be a second ahead
    send(player, packet::RequestWB{});
    EXPECT_EQ(player.last<packet::WBInfo>().bossLv, level + 2);
    send(player, packet::EnterWB{});
    EXPECT_EQ(player.last<packet::WBEntered>().attackTimes, 0);
    EXPECT_EQ(player.last<packet::WBEntered>().totalHurt, 0u);
    send(player, packet::KillWB{});
    // The next blow comes after 59 seconds and has to count, with the same second of tolerance for
    // the client's clock.
    pass(60 - 1);
    send(player, packet::KillWB{});
    EXPECT_GT(player.last<packet::WBStruck>().hurt, 0u);
}

TEST_F(Challenges, WhoLeavesBeforeTheBossDoesFindsHisShareWhenHeComesBack) {
    worldBossData.sendEnterWB();
    worldBossData.sendKillWB();
    serve();
    // With session 0 the server takes the account for absent while the client object lives on. The
    // old number must be back before pushPlayer, which stands for the player's return and brings
    // the two gifts he missed.
    const auto session = std::exchange(account.session, 0);
    pass(10);
    pass(bossStays);
    account.session = session;
    EXPECT_TRUE(awardData.getGifts().empty());
    pushPlayer(account);
    serve();
    EXPECT_EQ(awardData.getGifts().size(), 2u);
}

TEST_F(LastBlow, BringsWhoeverFellsTheBossAnAwardOfItsOwn) {
    start();
    comeIn("lanhe", "青山客");
    openOver(sceneManage.getCurrScene(), worldBossWindow);
    // The boss is prepared by the server command before the attack, so that a single blow brings
    // him down and the player's own name appears as the killer's.
    play("wait 0.5\nserver boss 1\ntap btnAttack\nuntil btnSkip\ntap btnSkip\nuntil labKillPlayerName");
    EXPECT_EQ(worldBossData.killer(), "青山客");
    // Other awards may lie in the list as well, so it is searched for the one with both the right
    // type and the right number of ingots.
    EXPECT_TRUE(std::ranges::any_of(awardData.getGifts(), [](const auto& entry) {
        return entry.second.awardType == AwardType::AwardType_KillWB && entry.second.reward.number == ingotsForKill;
    }));
}

TEST_F(Challenges, WhoHasSeenTheBossFallMeetsHimAgain) {
    const auto look = [&] {
        openOver(director.runningScene(), worldBossWindow);
        // Two answers are served, each followed by a frame of no length, so the window can show
        // them without any time passing.
        for (int answers = 0; answers < 2; ++answers) {
            serve();
            director.frame(0);
        }
    };
    const auto shows = [](const char* part) { return worldBossWindow.layout().get(part)->visible(); };
    look();
    EXPECT_TRUE(shows("fight")) << "who comes late is in it at once";
    tap(worldBossWindow, "btnAttack");
    serve();
    battleScene.popScene();
    EXPECT_EQ(worldBossData.getWBSelfInfo().attackTimes, 1);
    pass(29 * 60);  // the others go on
    EXPECT_TRUE(worldBossData.killer());
    // After 31 minutes the client must still know who felled the boss, although the player never
    // left the window.
    pass(2 * 60);
    EXPECT_TRUE(worldBossData.killer()) << "whoever fights until his time is up is told, too";
    worldBossWindow.popWindow();
    look();
    EXPECT_TRUE(shows("waiting"));
    EXPECT_FALSE(shows("fight"));
    EXPECT_EQ(worldBossData.getWBSelfInfo().attackTimes, 0) << "this time he hasn't earned anything yet";
    worldBossWindow.popWindow();
    // 29 and 2 minutes have passed, so this lands exactly eight hours after the first visit began.
    pass(8 * 3600 - 31 * 60);
    look();
    EXPECT_TRUE(shows("fight"));
    worldBossWindow.popWindow();
}

// The client is given two more reasons to refuse, a running wait and an empty purse. Neither may
// be named, because full encouragement has to be checked before both.
TEST_F(Challenges, WhoIsFullyEncouragedNeitherWaitsNorLooksForIngots) {
    openOver(director.runningScene(), worldBossWindow);
    serve();
    startWait(account, TimesCDType::TCDT_WBGuWu);
    serve();
    playerInfo.setPlayerPoint(PT_YuanBao, 0);
    worldBossData.receiveWBGuWu({mostGuWu});
    for (const char* const button : {"btnTongQian", "btnYuanBao"}) {
        alert.closeHandler();
        // Nothing is served between the tap and the toast, so the refusal comes from the client
        // alone.
        worldBossWindow.layout().get<MenuItem>(button)->activate();
        EXPECT_EQ(toast(), GameString::WorldBossGuWu7) << button;
    }
    alert.closeHandler();
    worldBossWindow.popWindow();
}

TEST_F(Challenges, ABlowAtTheBossCostsIngotsOnlyForWhoWouldHaveToWait) {
    givePoint(account, PT_YuanBao, 100);
    for (OwnedPartner& partner : partnersOf(account)) partner.level = 100;  // a beginner may do no harm
    // The order matters: the blow of the first round starts the wait that the second round pays to
    // skip.
    for (const bool waits : {false, true}) {
        openOver(director.runningScene(), worldBossWindow);
        for (int answers = 0; answers < 3; ++answers) Playing::pass();
        EXPECT_EQ(timesCDConfigData.coolDownIsOver(TimesCDType::TCDT_KillWB), !waits);
        const std::uint32_t ingots = pointOf(account, PT_YuanBao);
        // Without a wait the paid button is only asked for its explanation. The toast is closed
        // before the real attack.
        if (!waits) {
            tap(worldBossWindow, "btnFuHuo");
            EXPECT_NE(toast(), "") << "it says why it is grey";
            alert.closeHandler();
        }
        tap(worldBossWindow, waits ? "btnFuHuo" : "btnAttack");
        serve();
        EXPECT_GT(worldBossData.lastHurt(), 0u);
        // Ingots must have gone down in the round with the wait and in no other.
        EXPECT_EQ(pointOf(account, PT_YuanBao) < ingots, waits);
        battleScene.popScene();
        worldBossWindow.popWindow();
    }
}

// Seven hours in, the next visit is an hour away and the door is closed. A minute after its start
// the door is open, and after the length of a whole visit it is closed again, all in one window
// that is never reopened.
TEST_F(Challenges, WhoWaitsForTheBossUntilHeHasGoneWaitsForHisNextVisit) {
    pass(7 * 3600);
    openOver(director.runningScene(), worldBossWindow);
    const auto mayEnter = [&] {
        serve();
        director.frame(0);
        return worldBossWindow.layout().get("btnEnter")->visible();
    };
    EXPECT_FALSE(mayEnter());
    Playing::pass(3600 + 60);
    EXPECT_TRUE(mayEnter());
    Playing::pass(bossStays);
    EXPECT_FALSE(mayEnter());
    worldBossWindow.popWindow();
}

TEST_F(Challenges, PeachesOfATurnThatIsCutOffArePaidTheNextDayToo) {
    Other& player = strong("清风");
    send(player, packet::ReleaseHorse{}, horses);
    send(player, packet::BeginPeaches{});
    // No EndPeaches follows, so the two peaches are still unpaid when the day changes.
    send(player, packet::PickPeach{}, 2);
    const std::uint32_t coins = pointOf(*player.account, PT_GameToken);
    pass(86400);
    // The first request on the new day settles the old turn with 2 * 600 = 1200 coins. The second
    // one must find nothing left to pay.
    send(player, packet::RequestHavoc{}, 2);
    EXPECT_EQ(pointOf(*player.account, PT_GameToken), coins + 2 * 600);
}

TEST_F(Challenges, WhatFallsIntoThePoolAroundMidnightIsPaid) {
    Other& player = strong("清风");
    send(player, packet::ReleaseHorse{}, horses);
    // One BeginPeaches more than there are turns: none of them is ended, each one cuts off the
    // turn before, and the extra one closes the last. Only then does the pool open.
    for (int turn = 0; turn <= peachTurns; ++turn) send(player, packet::BeginPeaches{});
    send(player, packet::BeginPool{});
    const std::uint32_t coins = pointOf(*player.account, PT_GameToken);
    // Twelve hours carry the open game past midnight. Its 10 pieces at 200 coins are still paid,
    // and only the next request shows the fresh day.
    pass(12 * 3600);
    send(player, packet::EndPool{{{1, 10}}});
    EXPECT_EQ(pointOf(*player.account, PT_GameToken), coins + 10 * 200);
    send(player, packet::RequestHavoc{});
    EXPECT_EQ(player.last<packet::HavocState>().finishTimes, 0) << "of the new day's first game";
}

// Each day runs through all five games in order, with packets that come too early or too often
// mixed in. The stage starts again at 1 the next day, while the souls add up over the five days.
TEST_F(Challenges, TheHavocIsPlayedOnceADayAndItsSoulsStay) {
    Other& player = strong("清风", 400);
    const auto stage = [&] {
        send(player, packet::RequestHavoc{});
        return static_cast<int>(player.last<packet::HavocState>().guanQia);
    };
    for (int day = 1; day <= 5; ++day) {
        SCOPED_TRACE(day);
        EXPECT_EQ(stage(), 1);
        send(player, packet::OpenGourd{});
        EXPECT_EQ(player.last<packet::GourdOpened>().award, 0) << "not yet";
        send(player, packet::ReleaseHorse{}, horses);
        EXPECT_EQ(stage(), 2);

        const std::uint32_t coins = pointOf(*player.account, PT_GameToken);
        send(player, packet::PickPeach{});
        EXPECT_EQ(player.last<packet::PeachPicked>().peaches, 0) << "before the turn";
        // Turn 0 gets two peaches and is cut off by the next begin, turn 1 gets two and is ended
        // twice, later turns stay empty. That makes four peaches, at least 2400 coins. The last
        // count is 2 and not 4, since each turn counts anew.
        for (int turn = 0; turn < peachTurns; ++turn) {
            send(player, packet::BeginPeaches{});
            if (turn < 2) send(player, packet::PickPeach{}, 2);
            if (turn > 0) send(player, packet::EndPeaches{}, 2);  // the first one is cut off
        }
        EXPECT_EQ(player.last<packet::PeachPicked>().peaches, 2);
        EXPECT_GE(pointOf(*player.account, PT_GameToken), coins + 4 * 600);
        EXPECT_EQ(stage(), 3);

        send(player, packet::BeginPool{});
        const std::uint32_t before = pointOf(*player.account, PT_GameToken);
        // The 50000 pieces claimed are counted as 60, which gives 12000 coins. The second copy of
        // the packet pays nothing.
        send(player, packet::EndPool{{{1, 50000}, {2, 1}}}, 2);
        EXPECT_EQ(pointOf(*player.account, PT_GameToken), before + 60 * 200) << "no more falls";
        EXPECT_EQ(stage(), 4);

        send(player, packet::OpenGourd{}, gourdsToOpen);
        EXPECT_EQ(stage(), 5);
        // One fight more than there are bosses: the number beaten stays at its limit, and so do
        // the day's souls.
        send(player, packet::FightBoss{}, havocBosses + 1);
        EXPECT_EQ(player.last<packet::BossFought>().beaten, havocBosses);
        EXPECT_EQ(player.last<packet::BossFought>().zhanHun, day * havocBosses);
        pass(86400);
    }
    send(player, packet::RequestLingXiao{});
    const auto bosses = player.last<packet::LingXiaoState>().bosses;
    const std::size_t partners = partnersOf(*player.account).size();
    send(player, packet::ExchangeBoss{bosses.back()});
    EXPECT_EQ(player.last<packet::BossExchanged>().zhanHun, 35) << "a golden one costs more";
    // The first request takes the remaining 35 souls and the second finds none. Counted from
    // before the golden exchange, the three requests add one partner.
    send(player, packet::ExchangeBoss{bosses.front()}, 2);
    EXPECT_EQ(player.last<packet::BossExchanged>().zhanHun, 0);
    EXPECT_EQ(partnersOf(*player.account).size(), partners + 1);
}

TEST_F(Challenges, AFloorOfHeavenPaysOnceAndADefeatNotAtEveryTap) {
    Other& player = strong("清风");
    // Returns what the given number of taps on one floor earned, read from the server's account.
    const auto coinsFor = [&](int floor, int times) {
        const std::uint32_t before = pointOf(*player.account, PT_GameToken);
        send(player, packet::FightFloor{static_cast<std::uint8_t>(floor)}, times);
        return pointOf(*player.account, PT_GameToken) - before;
    };
    constexpr int first = 1;
    // Three taps bring the 2000 coins of one victory, and the player is told that the floor is
    // already passed. After a refresh the same floor pays again.
    EXPECT_EQ(coinsFor(first, 3), 2000u);
    EXPECT_TRUE(player.last<packet::FloorNotFought>().passed);
    send(player, packet::RefreshFloors{}, 2);  // there is one for nothing
    EXPECT_EQ(coinsFor(first, 1), 2000u);

    // Partners of level 1 are sure to lose on floor 11. The consolation is the one for level 60,
    // which strong gave the player.
    for (OwnedPartner& partner : partnersOf(*player.account)) partner.level = 1;
    const std::uint32_t consolation = duelGains(60, false).coins;
    // The three defeats fall into the same second and are paid once. Ten seconds later the next
    // one is paid again.
    EXPECT_EQ(coinsFor(11, 3), consolation);
    pass(10);
    EXPECT_EQ(coinsFor(11, 1), consolation);
    // The clock goes back an hour, so the last defeat now lies in the future. A wait measured from
    // it must not keep the player unpaid for that hour.
    engine::clock::skipTo(engine::clock::now() - 3600);  // it was ahead
    EXPECT_EQ(coinsFor(11, 1), consolation);
}

TEST_F(Challenges, WhoHasPlayedAGameOfTheHavocFindsTheNextOneOpen) {
    openOver(director.runningScene(), daNaoTianGongWindow);
    serve();
    tap(daNaoTianGongWindow, "btnStables");
    // All the horses are sent off before any answer is served. The client has to reach the peach
    // garden from the answers, without the main window being opened again.
    for (int horse = 0; horse < horses; ++horse) daNaoTianGongData.sendDNTG_YuMa(nullptr);
    serve();
    yuMaJianWindow.popWindow();
    serve();
    EXPECT_EQ(daNaoTianGongData.getCurGuanQia(), HavocGame::PeachGarden);
    daNaoTianGongWindow.popWindow();
}

TEST_F(Challenges, AButtonOverTheThroneHallIsForTheBossWhomThePlayerChose) {
    daNaoTianGongData.sendQueryDNTG_info();
    serve();
    openOver(director.runningScene(), lingXiaoBaoDianWindow);
    serve();
    tap(lingXiaoBaoDianWindow, "avatar6");
    serve();
    tap(lingXiaoBaoDianWindow, "btnDuiHuan");  // it lies over the second one
    // The toast names the price, so it tells which boss the button took: the sixth, whom the
    // player had tapped, and not the second, who lies under it.
    EXPECT_EQ(toast(), format(GameString::DNTG_LingXiaoNotEnoughZhanHun, soulsFor(6)));
}

TEST_F(Challenges, ACultivationEndsWithoutAWordAboutItsCushion) {
    xiuXianData.sendStartXiuXian(1);
    EXPECT_TRUE(smallLoading.isLoading()) << "nobody buys a cushion for what has begun";
    serve();
    EXPECT_FALSE(smallLoading.isLoading());
    ASSERT_TRUE(xiuXianData.getSelfIsXiuXian());
    pass(3600);
    // The packet is sent directly, so the toast could only come from the way the client takes the
    // answer.
    clientNet.send(packet::CompleteXiuXian{});
    serve();
    EXPECT_EQ(toast(), "");
}

TEST_F(Challenges, ThePriceOfTheNextOneIsKnownBeforeTheValleyAsksForIt) {
    givePoint(account, PT_YuanBao, 10000);
    serve();
    // Each purchase changes what the next one costs. The loading sign has to cover the time until
    // the answer, or a player could tap again at a price that no longer holds.
    const std::function<void()> purchases[] = {
        [] { xiuXianData.sendZhuFu(); },
        [] { xiuXianData.sendRefreshZuoDian(0); },
        [] { xiuXianData.sendXiuXianPlayerList(packet::QueryXiuXianPlayers::others); },
    };
    for (const auto& buy : purchases) {
        buy();
        EXPECT_TRUE(smallLoading.isLoading());
        serve();
        EXPECT_FALSE(smallLoading.isLoading());
    }

    // The level is set on the server and reaches the client with pushPlayer; the scene is opened
    // only after that.
    account.of<Player>().info.vipLevel = buddhaVipLevel;
    pushPlayer(account);
    sceneManage.gotoScene(SceneID::XiuXianSceneID);
    serve();
    tap(xiuXianScene, "btnRuLai");
    EXPECT_EQ(toast(), format(GameString::XiuXian_ZhaoHuan1, 1000) + "\n坐金身法座，是3000铜钱和50玉牌");
    alert.closeHandler();
    // The use is counted on the server and served to the client, which then has to refuse before
    // it asks about the price.
    useTimes(account, TimesCDType::TCDT_XiuXianFoZu);
    serve();
    tap(xiuXianScene, "btnRuLai");
    EXPECT_EQ(toast(), GameString::errorTip_noTimes);
}

TEST_F(Challenges, ATrialNeedsAFreePlaceInTheBag) {
    const std::int64_t partnerID = playerInfo.getSortPartnerAry().front()->partnerID;
    // The current type decides whose formation is changed. It is shared by the whole client, so it
    // goes back to 0 once a partner stands in the trial; then the full bag is what stops the
    // battle.
    formationData.setCurrShiLianType(ShiLianType::Yao);
    formationData.sendChangeFormation(0, 1, static_cast<std::uint32_t>(partnerID));
    formationData.setCurrShiLianType(0);
    while (firstEmptyPos(account)) addItem(account, 1, 1, false);
    shiLianData.sendShiLianOpen();
    serve();
    openOver(director.runningScene(), shiLianBattleWindow, *shiLianData.getShiLian(ShiLianType::Yao, 1));
    serve();
    tap(shiLianBattleWindow, "btnBattle");
    EXPECT_EQ(toast(), GameString::errorTip_bagIsFull);
}

TEST_F(Challenges, WhoHasLostATrialChangesThoseWhoFoughtThere) {
    formationData.chooseShiLian(ShiLianType::Yao);
    battleScene.setBattleSource(BattleSource::ShiLian, nullptr);
    openOver(director.runningScene(), loseHelpWindow, Defeat{});
    serve();
    tap(loseHelpWindow, "btnHelp3");
    // The help button opens the formation of the trial that was lost. Closing that window must
    // reset the type, or later changes to the ordinary formation would go to the trial.
    EXPECT_EQ(formationData.getCurrShiLianType(), ShiLianType::Yao);
    formationWindow.popWindow();
    EXPECT_EQ(formationData.getCurrShiLianType(), 0);
    loseHelpWindow.popWindow();
}

TEST_F(Challenges, MidnightClosesATrialForWhoeverHasntBegun) {
    shiLianData.sendShiLianOpen();
    serve();
    openOver(director.runningScene(), shiLianBattleWindow, *shiLianData.getShiLian(ShiLianType::Yao, 1));
    account.of<Player>().info.playerLv = 60;
    // One minute past midnight on a window opened the day before: the tap must be refused with the
    // trial's own notice.
    pass(12 * 3600 + 60);
    tap(shiLianBattleWindow, "btnBattle");
    EXPECT_EQ(toast(), GameString::ShiLianWindow_btnShiLianHandler[ShiLianType::Yao]);

    // Reports a won fight past the window and tells by the tries left whether the server accepted
    // it. The tries are read afresh, since midnight may have changed them.
    const auto wins = [&] {
        const int tries = timesLeft(account, TimesCDType::TCDT_ShiLianChallengerTimes);
        shiLianData.sendShiLianChallenge(*shiLianData.getShiLian(ShiLianType::Yao, 1), true);
        serve();
        return timesLeft(account, TimesCDType::TCDT_ShiLianChallengerTimes) < tries;
    };
    const std::uint32_t stamina = pointOf(account, PlayerPoint::PT_TiLi);
    EXPECT_TRUE(wins()) << "a fight that began before it";
    EXPECT_EQ(pointOf(account, PlayerPoint::PT_TiLi), stamina - trialStamina);
    // The grace for fights begun before midnight has an end: an hour later the same report uses no
    // try.
    pass(3600);
    EXPECT_FALSE(wins());
}

TEST_F(BrokenLinkAtTrial, WhoeverStaysAfterItPaysOnce) {
    start();
    comeIn("lanhe", "青山客");
    Account& player = *server.findPlayer(playerInfo.getPlayerID());
    player.of<Player>().info.playerLv = 33;
    formationData.chooseShiLian(ShiLianType::Yao);
    shiLianData.sendShiLianOpen();
    play("wait 0.5");
    openOver(sceneManage.getCurrScene(), shiLianBattleWindow, *shiLianData.getShiLian(ShiLianType::Yao, 1));
    play("wait 0.5\ntap btnBattle\nuntil btnSkip\ntap btnSkip\nuntil losehelpwin");
    // The player stays on the defeat for 700 seconds before his link is cut. The client comes back
    // by itself, and the try it had used must not be counted again.
    pass(700);
    play("server cut\nwait 3");
    EXPECT_EQ(timesUsed(player, TimesCDType::TCDT_ShiLianChallengerTimes), 1);
}
