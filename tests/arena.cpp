/*
 * Fights in the arena against the server and checks ranks, prizes, energy and what the window
 * shows. The fixture makes the player strong in the server's account before the window opens, and
 * fight() then goes the player's own way through taps. Where two must compete, a second player
 * comes in over his own link and sends his packets directly. A smaller rank is a better one, and
 * newcomers start at 2001. serve() has to run between a request and the check of its result.
 */
#include "server/arena.h"

#include "client/arena/areaData.h"
#include "client/arena/areaWindow.h"
#include "client/awards/awardData.h"
#include "client/battle/battleScene.h"
#include "client/common/smallLoading.h"
#include "client/lineup/formationData.h"
#include "client/mail/mailData.h"
#include "client/text/gameString.h"
#include "engine/clock.h"
#include "engine/director.h"
#include "engine/random.h"
#include "engine/textLabel.h"
#include "model/duelRules.h"
#include "model/packets/login.h"
#include "server/others.h"
#include "server/partner.h"
#include "server/times.h"
#include "tests/playing.h"

namespace {

struct ArenaTest : Playing {
    ArenaTest() {
        // Fights draw on the global chance, so each test starts it from the same seed.
        engine::chance.seed(1);
        account.of<Player>().info.playerLv = 50;  // no fight brings a level, and energy with it
        train(account, 250);
        openOver(director.runningScene(), areaWindow);
        serve();
    }
    // areaWindow is global and outlives the fixture; left open, it would still be there for the
    // next test.
    ~ArenaTest() override { refreshWindowProtocol.dispatchEvent({.name = RWPType::CloseWindows}); }

    // Up to 250: with these he beats whoever newcomers meet.
    static void train(Account& account, std::uint16_t level) {
        // Sets the levels in the server's records and sends nothing; the server decides a fight by
        // these.
        for (OwnedPartner& partner : partnersOf(account)) partner.level = level;
    }
    // With the best who is offered.
    void fight() {
        tap(areaWindow, "btnBattle");
        // The second tap comes before any answer and must not become a second challenge; the test
        // of five victories checks that one fight takes the energy of one.
        tap(areaWindow, "btnBattle");
        serve();
        battleScene.popScene();
        // Moves the clock on so that the wait after a challenge doesn't hold up the next fight().
        engine::clock::advance(121);
        director.frame(1);  // the busy indicator goes
        serve();
    }
    std::uint32_t points(int kind) { return pointOf(account, kind); }
};

}  // namespace

TEST(ArenaAwards, MeetWhereTheirBandsDo) {
    struct {
        std::uint32_t rank, tongqian, yuPai;
    } const cases[] = {{0, 0, 0},          {1, 30000, 3000},   {5, 21000, 2000}, {100, 18150, 1050},
                       {102, 18140, 1049}, {1001, 13648, 600}, {7000, 1650, 1},  {100000, 1650, 1}};
    for (const auto& [rank, tongqian, yuPai] : cases) {
        EXPECT_EQ(areaData.getAwardDataByRank(rank).tongqian, tongqian) << rank;
        EXPECT_EQ(areaData.getAwardDataByRank(rank).yuPai, yuPai) << rank;
    }
}

TEST_F(ArenaTest, VictoriesLeadUpAndTheRankIsPaidAsTheWindowSays) {
    EXPECT_EQ(playerInfo.getAreaRank(), 2001u);
    for (int victory = 0; victory < 5; ++victory) {
        // Read before the fight, since the list is replaced after it. The first of the list has
        // the best rank on offer, and the winner takes exactly that rank.
        const std::uint32_t rank = areaData.battlePlayerListAry().front().rank;
        const std::uint32_t energy = points(PlayerPoint::PT_NaiLi);
        fight();
        EXPECT_EQ(playerInfo.getAreaRank(), rank);
        EXPECT_LT(areaData.battlePlayerListAry().front().rank, rank);
        EXPECT_EQ(points(PlayerPoint::PT_NaiLi), energy - energyOfDuel) << "two quick taps are one challenge";
    }

    // Read before the clock moves to the evening, so the gifts are measured by what the window
    // promised at that time.
    const ArenaAward named = areaData.getAwardDataByRank(playerInfo.getAreaRank());
    engine::clock::skipTo(engine::clock::fromLocalDate({2026, 3, 2, 21}));
    serve();
    std::map<int, std::uint32_t> gifts;
    // Adds up by kind, so a prize split into several gifts still counts as one sum; gifts from
    // elsewhere are left out.
    for (const auto& [id, gift] : awardData.getGifts())
        if (gift.awardType == AwardType::AwardType_Area) gifts[gift.reward.itemID] += gift.reward.number;
    // Uses the rank kept for the award, which is asked for separately from the current one.
    const std::uint32_t lingQi = areaData.getLingQiAward(playerInfo.getAreaRankForAward());
    EXPECT_EQ(gifts, (std::map<int, std::uint32_t>{{PlayerPoint::PT_GameToken, named.tongqian},
                                                   {PlayerPoint::PT_YuPai, named.yuPai},
                                                   {PlayerPoint::PT_LingQi, lingQi}}));
    const std::uint32_t before = points(PlayerPoint::PT_LingQi);
    areaData.sendReceiveAreaAward();
    // Asking twice before any answer must pay once, as the sum below checks.
    areaData.sendReceiveAreaAward();
    serve();
    EXPECT_EQ(points(PlayerPoint::PT_LingQi), before + lingQi);
}

TEST_F(ArenaTest, TheLastLuckyRankIsOfferedOnTheWayUp) {
    areaData.sendAreaLuckRankInfo();
    serve();
    const std::uint32_t lucky = areaData.getLuckyRanks().ranks.back().rank;
    bool offered = false;
    while (playerInfo.getAreaRank() > lucky) {
        // Asked before each fight, because a victory brings a new list. One appearance on the way
        // is enough, so the results are gathered with |=.
        offered |= areaData.getBattlePlayer(otherOn(4, static_cast<int>(lucky)).playerID) != nullptr;
        fight();
    }
    EXPECT_TRUE(offered) << lucky;
}

TEST_F(ArenaTest, OneOfTheRivalsIsWeakerAndLeavesThePlayerWhereHeStands) {
    // At 2001 even the fourth rival ranks better than the player. After one victory there are
    // people below him, and the last of the list is one of them.
    EXPECT_GT(playerInfo.getAreaRank(), areaData.battlePlayerListAry()[3].rank) << "nobody is below newcomers";
    fight();
    const std::uint32_t rank = playerInfo.getAreaRank();
    const auto& weaker = areaData.battlePlayerListAry().back();
    ASSERT_GT(weaker.rank, rank);
    // A victory over somebody lower must not pull the winner down to that rank.
    areaData.sendStartBattle(weaker.playerID, [] {});
    serve();
    EXPECT_EQ(playerInfo.getAreaRank(), rank);
}

TEST_F(ArenaTest, NobodyWaitsForAChallengeThatHeHasNoMoreToday) {
    // Uses up the challenges until one is left and clears the wait after each, so the tap below
    // spends the last. The loop also ends if a use is refused.
    while (timesLeft(account, TimesCDType::TCDT_ArenaChallenge) > 1 &&
           useTimes(account, TimesCDType::TCDT_ArenaChallenge))
        waitFor(account, TimesCDType::TCDT_ArenaChallenge, 0);
    tap(areaWindow, "btnBattle");
    serve();
    battleScene.popScene();
    director.frame(0);
    ASSERT_EQ(timesLeft(account, TimesCDType::TCDT_ArenaChallenge), 0);
    EXPECT_FALSE(areaWindow.layout().get("nextTry")->visible());
    EXPECT_TRUE(areaWindow.layout().get("ccmenu_btnReset")->visible());
}

TEST_F(ArenaTest, ThePlayersFigureShowsWhomHeHasJustPutIntoHisLineUp) {
    pushPlayer(account);  // his level opens places
    serve();
    formationData.sendChangeFormation(0, 1, yaksha);
    serve();
    director.frame(0);
    areaWindow.layout().get("player5")->get<MenuItem>("btnPlayer")->activate();
    // The row has a node for every place, filled or not, so the visible ones are counted: the one
    // who fought before and the yaksha.
    const auto& heads = areaWindow.getWindow()->find("heads")->children();
    EXPECT_EQ(std::ranges::count_if(heads, [](const auto& head) { return head->visible(); }), 2);
}

TEST_F(ArenaTest, WhatIsRefusedEndsTheWait) {
    const std::uint32_t energy = points(PlayerPoint::PT_NaiLi);
    // Started by hand, because the request below goes past the window. The refusal has to end it,
    // or the player would sit before a busy indicator.
    smallLoading.startLoading();
    areaData.sendStartBattle(otherOn(4, 1).playerID);  // far above him
    serve();
    EXPECT_FALSE(smallLoading.isLoading());
    EXPECT_EQ(points(PlayerPoint::PT_NaiLi), energy);
    EXPECT_EQ(playerInfo.getAreaRank(), 2001u);
}

TEST_F(ArenaTest, WhoIsBeatenByAnotherPlayerChangesPlacesWithHim) {
    // Wins a rank worth losing first. Then the levels are turned round, 250 against 1, so the
    // newcomer wins and the two swap: he gets the rank, the player his 2001.
    fight();
    const std::uint32_t rank = arenaRankOf(account);
    Other& other = comeIn("阿牛");
    train(*other.account, 250);
    train(account, 1);
    // Asks for his rivals before he challenges one, as a client does when it opens the window.
    other.link.send(packet::QueryBattlePlayers{});
    serve();
    other.link.send(packet::StartBattle{account.playerID});
    serve();
    EXPECT_EQ(arenaRankOf(*other.account), rank);
    EXPECT_EQ(arenaRankOf(account), 2001u);
    EXPECT_EQ(playerInfo.getAreaRank(), 2001u) << "he sees it";
    EXPECT_EQ(std::ranges::count(mailData.getPlayerMails(), MailType::area, &MailData::mailType), 2) << "he reads it";
}

TEST_F(ArenaTest, OfTwoWhoWantOneRankTheSecondIsToldAndPaysNothing) {
    Other& other = comeIn("阿牛");
    train(*other.account, 250);
    other.link.send(packet::QueryBattlePlayers{});
    serve();
    // A copy, since the list it comes from is replaced later. Both players have been offered this
    // rival; the other one beats him first, so the player's list is out of date when he taps.
    const ArenaRival wanted = areaData.battlePlayerListAry().front();
    other.link.send(packet::StartBattle{wanted.playerID});
    serve();
    ASSERT_EQ(arenaRankOf(*other.account), wanted.rank);
    const std::uint32_t energy = points(PlayerPoint::PT_NaiLi);
    tap(areaWindow, "btnBattle");
    serve();
    EXPECT_EQ(toast(), GameString::areaWindow_rankChanged);
    EXPECT_EQ(points(PlayerPoint::PT_NaiLi), energy);
    // The refusal also brings a fresh list, in which the other player now holds the wanted place.
    EXPECT_EQ(areaData.battlePlayerListAry().front().playerID, other.account->playerID);
}

TEST_F(ArenaTest, AVictoryThatGotLostWithItsLinkIsNoRefusal) {
    const std::uint32_t rank = areaData.battlePlayerListAry().front().rank;
    // Cuts the link at the challenge but after the server has dealt with it: the victory counts
    // there, and the client doesn't hear of it.
    server.cutAt(packet::StartBattle::packetID, true);
    tap(areaWindow, "btnBattle");
    serve();
    // Comes back in this order: a new link, then who he is, then the list. With the answers the
    // client learns the rank it won, and no message may call the challenge refused.
    clientNet.ConnectServer("127.0.0.1", server.port());
    clientNet.send(packet::Reconnect{account.playerID});
    areaData.sendBattlePlayerList();
    serve();
    ASSERT_EQ(playerInfo.getAreaRank(), rank);
    EXPECT_EQ(toast(), "");
}
