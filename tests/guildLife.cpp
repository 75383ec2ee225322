// What members of a guild do together, and each by himself.
#include <algorithm>

#include "client/battle/xianMengBattleScene.h"
#include "client/guild/guildDungeonData.h"
#include "client/guild/xianMengData.h"
#include "client/guild/xianMengFuBenMainWin.h"
#include "client/guild/xianMengFuBenTeamWin.h"
#include "client/guild/xianMengNvWaDianWindow.h"
#include "client/shops/xianMengShopData.h"
#include "client/text/gameString.h"
#include "engine/clock.h"
#include "engine/director.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"
#include "model/packets/login.h"
#include "model/packets/player.h"
#include "model/packets/xianMengBattle.h"
#include "server/guild.h"
#include "server/partner.h"
#include "server/times.h"
#include "tests/playing.h"

using namespace TimesCDType;

namespace {

constexpr int gate = 1;  // the dungeon that is open from the first

// Both are in the guild that the other one leads.
struct GuildLife : Playing {
    GuildLife() : other(comeIn("阿紫")) {
        found(other, "紫竹林");
        // The guild has to exist first, as guildOf is dereferenced here; the request in turn has
        // to be served before the leader can accept it.
        xianMengData.sendApplyJoin(guildOf(*other.account)->info.guildID);
        serve();
        ask(packet::CheckPass{account.playerID});
        guildDungeonData.sendXMFuBenInfo();
        // Asking for a gate also tells the server that he is looking at its teams, until he asks
        // with 0. Whether a seat is kept for him depends on it.
        guildDungeonData.sendXMFuBenTeamInfo(gate);
        serve();
    }
    ~GuildLife() override { refreshWindowProtocol.dispatchEvent({.name = RWPType::CloseWindows}); }

    void found(Other& founder, const std::string& name) {
        givePoint(*founder.account, PlayerPoint::PT_GameToken, foundingPrice);
        founder.link.send(packet::CreateGuild{name, ""});
        serve();
    }
    template <class Packet>
    void ask(const Packet& packet) {
        // Sent and served in one go, so the next line of a test can already look at the answer or
        // at what has reached our client. The sender leads the guild, so whatever needs a leader's
        // rights goes this way.
        other.link.send(packet);
        serve();
    }
    // Until windows have opened, and the busy indicator lets touches through again.
    void joinOther() {
        // A team is known by the player id of its leader.
        guildDungeonData.sendJionToXMFuBenTeamInfo(other.account->playerID);
        serve();
    }
    // So far that no guard of the first gate stands before him.
    void growStrong() {
        // The levels are written straight into the server's records, so the partners have to be
        // refreshed before the change counts.
        for (OwnedPartner& partner : partnersOf(account)) partner.level = 500;
        refreshPartners(account);
    }
    // Three steps of 30 seconds, so really a minute and a half. Our client sends a heartbeat at
    // each step, as it would if the time had gone by in play; the other player stays silent.
    void minutePasses() {
        for (int beat = 0; beat < 3; ++beat) {
            engine::clock::advance(30);
            clientNet.send(packet::Heartbeat{});
            serve();
        }
    }

    Other& other;
};

}  // namespace

TEST_F(GuildLife, AGuildThatLetsSomebodyInMayStillInviteOthers) {
    // Enough time for somebody whom the server plays to ask to be let in, which the assertion
    // below relies on.
    engine::clock::advance(30);
    ask(packet::Heartbeat{});
    ASSERT_EQ(guildOf(account)->applicants.size(), 1u);
    const std::uint64_t comer = guildOf(account)->applicants.front();
    ask(packet::CheckPass{comer});
    ask(packet::CreateXMFuBenTeam{gate});
    ask(packet::RequestXMFuBenCandidates{gate});
    const auto candidates = other.last<packet::XMFuBenCandidates>().candidates;
    // The guild has just two members besides the leader, so most of the twelve come from
    // elsewhere. The newcomer stands among the first, with the mates.
    ASSERT_EQ(candidates.size(), 12u);
    EXPECT_EQ(candidates[1].playerId, comer);
}

TEST_F(GuildLife, WhoIsInvitedComesGoesAndComesAgainUntilBothFight) {
    ask(packet::CreateXMFuBenTeam{gate});
    ask(packet::RequestXMFuBenCandidates{gate});
    const auto candidates = other.last<packet::XMFuBenCandidates>().candidates;
    ASSERT_EQ(candidates.size(), 12u);
    EXPECT_EQ(candidates.front().playerId, account.playerID) << "his only mate, and the weakest";
    ask(packet::InviteToXMFuBenTeam{account.playerID});
    EXPECT_TRUE(guildDungeonData.getIsBeiInvite());
    // Fetching the list puts out the sign that somebody has invited him, but the invitation itself
    // stays and can still be accepted.
    guildDungeonData.sendJionTeamListXMFuBenTeamInfo();
    serve();
    EXPECT_FALSE(guildDungeonData.getIsBeiInvite());
    ASSERT_EQ(guildDungeonData.beiInviteList().size(), 1u);
    bool joined = false;
    guildDungeonData.acceptInvitation(guildDungeonData.beiInviteList().front(), [&] { joined = true; });
    serve();
    EXPECT_TRUE(joined);
    EXPECT_EQ(guildDungeonData.getMySteats(), XMFBMySteats::JionTeam);
    EXPECT_EQ(other.last<packet::XMFuBenTeamJoined>().members.size(), 2u);

    // Kicking out empties the seat and doesn't end the team, so it has to appear again, exactly
    // once, among those he can join.
    ask(packet::KickOutXMFuBenTeam{});
    EXPECT_EQ(guildDungeonData.getMySteats(), XMFBMySteats::NoTeam);
    EXPECT_EQ(toast(), GameString::XMFB_KickedOut);
    const auto& waiting = guildDungeonData.getXMFuBenCurrTeamAry();
    EXPECT_EQ(std::ranges::count(waiting, other.account->playerID, &packet::XMFuBenTeams::Team::teamId), 1);
    joinOther();
    EXPECT_EQ(guildDungeonData.getMyTeamInfo().size(), 2u);

    // The leader pays with an attack and his mate with a help, so both counts are followed
    // separately.
    const int attacks = timesLeft(*other.account, TCDT_GuildDungeonAtk);
    const int helps = timesLeft(account, TCDT_GuildDungeonHelp);
    // The partners are still weak, so this first fight is lost. It is shown all the same, but
    // takes nothing from either count.
    ask(packet::StartXMBattle{});
    EXPECT_TRUE(xianMengBattleScene.isOpen());
    EXPECT_FALSE(other.last<packet::XianMengBattle>().huiHeInfoAry.empty());
    EXPECT_EQ(timesLeft(*other.account, TCDT_GuildDungeonAtk), attacks) << "a defeat costs nothing";
    EXPECT_EQ(timesLeft(account, TCDT_GuildDungeonHelp), helps);
    EXPECT_EQ(guildDungeonData.getMyTeamInfo().size(), 2u) << "they may go on";

    // The leader goes again while his mate still watches.
    growStrong();
    ask(packet::StartXMBattle{});
    EXPECT_EQ(timesLeft(*other.account, TCDT_GuildDungeonAtk), attacks - 1);
    EXPECT_EQ(timesLeft(account, TCDT_GuildDungeonHelp), helps - 1);
    // Two fights were started without closing the first, so two scenes lie on each other. Leaving
    // one shows the other, and leaving that one leaves none.
    for (const bool another : {true, false}) {
        xianMengBattleScene.popScene();
        serve();
        EXPECT_EQ(xianMengBattleScene.isOpen(), another);
    }
}

TEST_F(GuildLife, ASeatIsKeptForRealMembersWhoSeeIt) {
    // True when the other player's team is in our client's list exactly once.
    const auto isSeen = [&] {
        const auto& waiting = guildDungeonData.getXMFuBenCurrTeamAry();
        return std::ranges::count(waiting, other.account->playerID, &packet::XMFuBenTeams::Team::teamId) == 1;
    };
    ask(packet::CreateXMFuBenTeam{gate});
    EXPECT_TRUE(isSeen());
    ask(packet::DissolveXMFuBenTeam{});
    EXPECT_FALSE(isSeen());
    ask(packet::CreateXMFuBenTeam{gate});
    // 45 seconds in steps of 9. All that time our player looks at this gate, so the server doesn't
    // fill the seat with somebody it plays.
    for (int wait = 0; wait < 5; ++wait) engine::clock::advance(9), serve();
    EXPECT_FALSE(other.heard.contains(packet::XMFuBenTeamJoined::packetID));
    guildDungeonData.sendXMFuBenTeamInfo(0);  // he closes the window, and plays something else
    serve();
    // Once he has turned away, a single step of 9 is enough for the seat to be taken.
    engine::clock::advance(9), serve();
    EXPECT_EQ(other.last<packet::XMFuBenTeamJoined>().members.size(), 2u);
}

TEST_F(GuildLife, NoSeatIsKeptForeverForWhoLeavesAnInvitationUnanswered) {
    // He isn't looking at the teams, so nothing but the invitation can keep the seat for him.
    guildDungeonData.sendXMFuBenTeamInfo(0);
    serve();
    ask(packet::CreateXMFuBenTeam{gate});
    ask(packet::InviteToXMFuBenTeam{account.playerID});
    // After 3 * 9 = 27 seconds the seat is still kept. After the next three steps, 54 in all, it
    // must have gone to somebody else, so the invitation lapses somewhere in between.
    for (int wait = 0; wait < 3; ++wait) engine::clock::advance(9), serve();
    EXPECT_FALSE(other.heard.contains(packet::XMFuBenTeamJoined::packetID));
    for (int wait = 0; wait < 3; ++wait) engine::clock::advance(9), serve();
    EXPECT_EQ(other.last<packet::XMFuBenTeamJoined>().members.size(), 2u);
}

TEST_F(GuildLife, NoSeatIsKeptForALeaderWhoHasTurnedAway) {
    openOver(director.runningScene(), xianMengFuBenTeamWin, gate);
    guildDungeonData.sendCreateXMFuBenTeamInfo();
    pass();
    // Closing the window has to give up the team he leads and also tell the server that he no
    // longer looks at this gate. Otherwise he would count as a possible mate below.
    tap(xianMengFuBenTeamWin, "btnClose2");
    pass(3);
    EXPECT_EQ(guildDungeonData.currentFuBen(), 0);
    ask(packet::CreateXMFuBenTeam{gate});
    for (int wait = 0; wait < 6; ++wait) engine::clock::advance(9), serve();
    EXPECT_EQ(other.last<packet::XMFuBenTeamJoined>().members.size(), 2u);
}

TEST_F(GuildLife, TwoLeadersDontWaitForEachOther) {
    ask(packet::CreateXMFuBenTeam{gate});
    guildDungeonData.sendCreateXMFuBenTeamInfo();
    serve();
    ask(packet::InviteToXMFuBenTeam{account.playerID});
    // Player id 0 in the answer means that nobody was invited: someone who leads a team himself
    // can't be called to another.
    EXPECT_EQ(other.last<packet::InvitedToXMFuBenTeam>().member.playerId, 0u);
    // One step is enough, as no seat is kept for a member who is busy with his own team.
    engine::clock::advance(9), serve();
    EXPECT_EQ(other.last<packet::XMFuBenTeamJoined>().members.size(), 2u);
}

TEST_F(GuildLife, ASeatIsKeptForWhoIsInvitedThoughSomebodyElseWouldComeMeanwhile) {
    // Without a link our player can't claim the seat, which leaves it to those whom the server
    // plays.
    server.transport().close(account.session);
    serve();
    ask(packet::CreateXMFuBenTeam{gate});
    ask(packet::RequestXMFuBenCandidates{gate});
    // The last candidate, so that it would hardly be by chance if he were the one who came.
    const std::uint64_t guest = other.last<packet::XMFuBenCandidates>().candidates.back().playerId;
    // In the tests above a free seat is taken within 9 seconds. The invitation goes out after 7,
    // and the two steps of 1.5 below lead to 10: past the moment when somebody else would have
    // come.
    engine::clock::advance(7), serve();
    ask(packet::InviteToXMFuBenTeam{guest});
    for (int wait = 0; wait < 2; ++wait) engine::clock::advance(1.5), serve();
    EXPECT_EQ(other.last<packet::XMFuBenTeamJoined>().members.back().playerId, guest);
}

TEST_F(GuildLife, NoFightBeginsBeforeAMateWithoutALinkIsBack) {
    ask(packet::CreateXMFuBenTeam{gate});
    joinOther();
    // With strong partners the fight is won, so the help spent at the end shows that it really
    // took place.
    growStrong();
    const int helps = timesLeft(account, TCDT_GuildDungeonHelp);
    server.transport().close(account.session);
    serve();
    ask(packet::StartXMBattle{});
    EXPECT_EQ(other.last<packet::XMFuBenTeamJoined>().kind, packet::XMFuBenTeamJoined::notReady);
    // The wish to start by itself is remembered while the mate is away. Nothing is spent until he
    // can fight.
    ask(packet::AutoStartXMBattle{1});
    EXPECT_EQ(timesLeft(account, TCDT_GuildDungeonHelp), helps);
    clientNet.ConnectServer("127.0.0.1", server.port());
    // Coming back is all it takes: the leader sends nothing more, and the fight begins at once.
    clientNet.send(packet::Reconnect{account.playerID});
    serve();
    EXPECT_TRUE(xianMengBattleScene.isOpen());
    EXPECT_EQ(timesLeft(account, TCDT_GuildDungeonHelp), helps - 1);
}

TEST_F(GuildLife, AMateWhoLeavesTheTeamTakesHisFigureAlong) {
    guildDungeonData.sendCreateXMFuBenTeamInfo();
    serve();
    openOver(director.runningScene(), xianMengFuBenTeamWin, gate);
    serve();
    // Found once and looked at twice, so the window has to stay open in between. The sprite itself
    // remains and shows nobody when it has no frame.
    const auto* const figure = xianMengFuBenTeamWin.getWindow()->find<Sprite>("mate2");
    // The roles are turned round here: the leader of the guild joins a team that our player leads.
    ask(packet::JoinXMFuBenTeam{account.playerID, gate});
    ASSERT_TRUE(figure->frame());
    ask(packet::LeaveXMFuBenTeam{});
    EXPECT_FALSE(figure->frame());
}

TEST_F(GuildLife, WhoIsExpelledLosesHisTeamAndWhoeverWaitsForHim) {
    guildDungeonData.sendCreateXMFuBenTeamInfo();
    serve();
    // Sent from the server's side without a real invitation, just to light the sign that the
    // expulsion has to put out.
    account.send(packet::XMFuBenInvitations{});
    openOver(director.runningScene(), xianMengFuBenTeamWin);
    serve();
    EXPECT_TRUE(xianMengFuBenTeamWin.isOpen());
    ask(packet::FireMember{account.playerID});
    EXPECT_FALSE(xianMengFuBenTeamWin.isOpen());
    EXPECT_FALSE(guildDungeonData.getIsBeiInvite());
    EXPECT_EQ(guildDungeonData.getMySteats(), XMFBMySteats::NoTeam);

    givePoint(account, PlayerPoint::PT_GameToken, foundingPrice);
    xianMengData.sendCreateGuild("不周山", "", [] {});
    // The dungeon belongs to a guild, so after changing guilds he asks for everything again, as
    // the fixture did for the first one.
    guildDungeonData.sendXMFuBenInfo();
    guildDungeonData.sendXMFuBenTeamInfo(gate);
    serve();
    guildDungeonData.sendCreateXMFuBenTeamInfo();
    serve();
    ASSERT_EQ(guildDungeonData.getMyTeamInfo().size(), 1u);
    // The team has to carry the name of the new guild and not one remembered from the old.
    EXPECT_EQ(guildDungeonData.getMyTeamInfo().front().XMName, "不周山");
}

TEST_F(GuildLife, WhoFightsBesideOneOfTheOthersIsFreeAgainWithoutAWord) {
    // No player of this test has a team yet, so the first in the list is led by somebody whom the
    // server plays.
    guildDungeonData.sendJionToXMFuBenTeamInfo(guildDungeonData.getXMFuBenCurrTeamAry().front().teamId);
    serve();
    EXPECT_EQ(guildDungeonData.getMySteats(), XMFBMySteats::JionTeam);
    // Such a leader starts the fight himself within these 6 seconds. The team ends with it, and no
    // message may claim that it was dissolved or that he was kicked out.
    engine::clock::advance(6);
    serve();
    EXPECT_TRUE(xianMengBattleScene.isOpen());
    EXPECT_EQ(guildDungeonData.getMySteats(), XMFBMySteats::NoTeam);
    EXPECT_EQ(toast(), "");
}

TEST_F(GuildLife, WhoHasHelpedOneSeesThatAnotherStillWaits) {
    // Read before the other player makes his team, so that this can't be his.
    const std::uint64_t first = guildDungeonData.getXMFuBenCurrTeamAry().front().teamId;
    ask(packet::CreateXMFuBenTeam{gate});
    ask(packet::InviteToXMFuBenTeam{account.playerID});
    guildDungeonData.sendJionTeamListXMFuBenTeamInfo();
    guildDungeonData.sendJionToXMFuBenTeamInfo(first);
    serve();
    ASSERT_EQ(guildDungeonData.getMySteats(), XMFBMySteats::JionTeam);
    // Being in a team hides the sign although the invitation is still open. It has to come back
    // after the fight, when he is free to accept.
    EXPECT_FALSE(guildDungeonData.getIsBeiInvite());
    engine::clock::advance(6);
    serve();
    EXPECT_TRUE(guildDungeonData.getIsBeiInvite());
}

TEST_F(GuildLife, AnInvitationGoesWithWhoHasGivenItUp) {
    // Waits at most 60 rounds of 90 seconds, an hour and a half of play, and tells whether the
    // sign has reached the wanted state.
    const auto waitUntil = [&](bool invited) {
        for (int minute = 0; minute < 60 && guildDungeonData.getIsBeiInvite() != invited; ++minute) minutePasses();
        return guildDungeonData.getIsBeiInvite() == invited;
    };
    ASSERT_TRUE(waitUntil(true));
    // Adding the negative of what is left brings both counts to 0. With either of them he could
    // still fight, and the invitation would stay.
    for (const int tries : {TCDT_GuildDungeonAtk, TCDT_GuildDungeonHelp})
        addTimes(account, tries, -timesLeft(account, tries));
    EXPECT_TRUE(waitUntil(false)) << "he has no try left today";
}

TEST_F(GuildLife, WhoLosesHisGuildWithHisTeamIsNoLongerCalledToAnother) {
    ask(packet::CreateXMFuBenTeam{gate});
    ask(packet::InviteToXMFuBenTeam{account.playerID});
    // His own team hides the invitation, as in the test of who has helped one. When the expulsion
    // ends that team, the sign must not come back, for he has lost the guild too.
    guildDungeonData.sendCreateXMFuBenTeamInfo();
    serve();
    ASSERT_EQ(guildDungeonData.getMyTeamInfo().size(), 1u);
    ask(packet::FireMember{account.playerID});
    EXPECT_FALSE(guildDungeonData.getIsBeiInvite());
}

TEST_F(GuildLife, NobodyIsCalledToATeamThatHasGoneOrFoundSomebodyElse) {
    // The dissolved team goes first, as it leaves nothing behind. The full one still stands at the
    // end and would be in the way of another round.
    for (const bool full : {false, true}) {
        ask(packet::CreateXMFuBenTeam{gate});
        ask(packet::InviteToXMFuBenTeam{account.playerID});
        ASSERT_TRUE(guildDungeonData.getIsBeiInvite());
        if (full) {
            Other& third = comeIn("清风");
            third.link.send(packet::ApplyJoin{guildOf(account)->info.guildID});
            serve();
            ask(packet::CheckPass{third.account->playerID});
            // The third player takes the seat uninvited while the invitation to our player is
            // still open.
            third.link.send(packet::JoinXMFuBenTeam{other.account->playerID, gate});
            serve();
            ASSERT_EQ(other.last<packet::XMFuBenTeamJoined>().members.size(), 2u);
        } else {
            ask(packet::DissolveXMFuBenTeam{});
        }
        EXPECT_FALSE(guildDungeonData.getIsBeiInvite());
        EXPECT_TRUE(guildDungeonData.beiInviteList().empty());
    }
}

TEST_F(GuildLife, NobodyWaitsForLongForSomebodyWhoHasGone) {
    ask(packet::CreateXMFuBenTeam{gate});
    joinOther();
    // Asking anew, as after a lost link, doesn't end a team.
    ask(packet::QueryPlayerInfo{});
    EXPECT_EQ(other.last<packet::XMFuBenTeamJoined>().members.size(), 2u);
    server.transport().close(other.account->session);
    serve();
    // A broken link doesn't end the team at once: its leader may come back. After another 90
    // seconds without him it has to be gone.
    EXPECT_EQ(guildDungeonData.getMyTeamInfo().size(), 2u);
    minutePasses();
    EXPECT_EQ(guildDungeonData.getMySteats(), XMFBMySteats::NoTeam);
    EXPECT_EQ(toast(), GameString::XMFB_Dissolved);

    pass(3);
    // Asks for the team that has just been dissolved, so the server has to refuse and the player
    // has to read why.
    joinOther();
    EXPECT_EQ(toast(), GameString::XMFBTeam_Gone) << "what is refused isn't passed over in silence";
}

TEST_F(GuildLife, NobodyFightsForNothing) {
    // useTimes takes one attack and tells whether there was one. The loop stops with one left,
    // which is spent only after the team has come together.
    while (useTimes(*other.account, TCDT_GuildDungeonAtk) && timesLeft(*other.account, TCDT_GuildDungeonAtk) > 1) {
    }
    ask(packet::CreateXMFuBenTeam{gate});
    joinOther();
    useTimes(*other.account, TCDT_GuildDungeonAtk);
    // Both ways of starting are tried without an attack, and neither may lead to a fight.
    ask(packet::StartXMBattle{});
    ask(packet::AutoStartXMBattle{1});
    EXPECT_FALSE(xianMengBattleScene.isOpen());
    addTimes(*other.account, TCDT_GuildDungeonAtk, 1);
    ask(packet::AutoStartXMBattle{1});
    EXPECT_TRUE(xianMengBattleScene.isOpen());
}

TEST_F(GuildLife, TheListOfMembersCountsWhatTheDungeonBrings) {
    growStrong();
    ask(packet::CreateXMFuBenTeam{gate});
    joinOther();
    // A fight need not bring contribution, so the loop goes on until one has. Both players get
    // another try in each round, so it can't run dry.
    while (!pointOf(account, PlayerPoint::PT_GongXian)) {
        addTimes(*other.account, TCDT_GuildDungeonAtk, 1);
        addTimes(account, TCDT_GuildDungeonHelp, 1);
        ask(packet::StartXMBattle{});
    }
    const auto& members = xianMengData.getMyGuildInfo()->memberInfoAry;
    // All his contribution was earned in this guild, so the number in the client's list of members
    // has to equal the points that the server holds for him.
    EXPECT_EQ(std::ranges::find(members, account.playerID, &GuildMember::playerID)->contribution,
              pointOf(account, PlayerPoint::PT_GongXian));
}

TEST_F(GuildLife, AnAttackIsBoughtOnceNoneIsLeft) {
    openOver(director.runningScene(), xianMengFuBenMainWin);
    pass();
    const auto attacks = [] { return xianMengFuBenMainWin.layout().get<TextLabel>("labAtkCount")->text(); };
    EXPECT_EQ(attacks(), "15/15");
    // With attacks left nothing may be bought: the tap leads to a message and not to a question
    // about the price.
    tap(xianMengFuBenMainWin, "btnBuyTimes");
    EXPECT_EQ(toast(), GameString::DTT_BuyTimesNoFinshing);
    // Uses up all the attacks on the server. The window, which is open all the while, has to
    // follow to 0/15.
    while (useTimes(account, TCDT_GuildDungeonAtk)) {
    }
    givePoint(account, PlayerPoint::PT_YuanBao, 50);
    pass(3);
    EXPECT_EQ(attacks(), "0/15");
    tap(xianMengFuBenMainWin, "btnBuyTimes");
    director.runningScene()->find<MenuItem>("btnqueding")->activate();
    pass();
    EXPECT_EQ(attacks(), "1/15");
}

TEST_F(GuildLife, WhatAMateBuildsAndBuysShowsAtOnce) {
    // Asks for the hall and the shop once, before the other player acts. What he does has to reach
    // our client without being asked for again.
    xianMengData.sendDaTingJianShe();
    xianMengShopData.sendXianMengShopInfo(XMShopType::ZhenPin);
    serve();
    // A copy, because the entry in the client changes with the purchase and is compared with this
    // one at the end.
    const XMShopGoods treasure = *xianMengShopData.getXMShopDataByType(XMShopType::ZhenPin).at(0);
    // Raises the shop to the level that the treasure demands; otherwise the purchase would fail
    // for another reason.
    guildOf(account)->info.shangDianLv = treasure.XMLeve;
    givePoint(*other.account, PlayerPoint::PT_GongXian, treasure.price);
    givePoint(*other.account, PlayerPoint::PT_GameToken, 10000);
    ask(packet::JianShe{1});
    ask(packet::BuyXMShopItem{treasure.id, 1});
    ASSERT_EQ(xianMengData.buildersOfToday().size(), 1u);
    EXPECT_EQ(xianMengData.buildersOfToday()[0].name, "阿紫");
    EXPECT_EQ(remainingOf(*xianMengShopData.getXMShopDataById(treasure.id)), remainingOf(treasure) - 1);
}

TEST_F(GuildLife, WhoIsTooLateForTheLastTreasureReadsIt) {
    xianMengShopData.sendXianMengShopInfo(XMShopType::ZhenPin);
    serve();
    const XMShopGoods treasure = *xianMengShopData.getXMShopDataByType(XMShopType::ZhenPin).at(0);
    Guild& guild = *guildOf(account);
    guild.info.shangDianLv = treasure.XMLeve;
    // Leaves exactly one: with a limit of 3, for example, 2 would count as sold.
    guild.treasuresSold[treasure.id] = treasure.xianGouCount - 1;
    givePoint(*other.account, PlayerPoint::PT_GongXian, treasure.price);
    givePoint(account, PlayerPoint::PT_GongXian, treasure.price);
    ask(packet::BuyXMShopItem{treasure.id, 1});
    // That a mate has taken the last one is no reason for a message until our player tries to buy
    // it himself.
    EXPECT_EQ(toast(), "");
    xianMengShopData.sendXMShopBuyInfo(treasure.id, 1);  // tapped before he saw it
    serve();
    EXPECT_EQ(toast(), "最后一件被同盟抢先换走了");
    // The refused purchase costs nothing: he still has the whole price.
    EXPECT_EQ(pointOf(account, PlayerPoint::PT_GongXian), treasure.price);
}

TEST_F(GuildLife, WhoComesBackTheSameDayHasBuiltAlready) {
    givePoint(account, PlayerPoint::PT_GameToken, 20000);
    // Gives his contribution after the attempt and not what it added, so two equal results mean
    // that the second attempt brought nothing.
    const auto contributionAfterBuilding = [this] {
        xianMengData.sendXianMengJianShe(1);
        serve();
        return pointOf(account, PlayerPoint::PT_GongXian);
    };
    const std::uint32_t earned = contributionAfterBuilding();
    ASSERT_GT(earned, 0u);
    // Expelled and let in again on the same day. Neither the contribution nor the mark of having
    // built may be lost, or he could build twice a day by leaving.
    ask(packet::FireMember{account.playerID});
    xianMengData.sendApplyJoin(guildOf(*other.account)->info.guildID);
    serve();
    ask(packet::CheckPass{account.playerID});
    EXPECT_EQ(xianMengData.getMyGuildInfo()->mySelfInfo()->jianSheType, 1);
    EXPECT_EQ(contributionAfterBuilding(), earned);
}

TEST_F(GuildLife, WhoHasBuiltMayDoSoAgainAfterMidnight) {
    givePoint(account, PlayerPoint::PT_GameToken, 20000);
    xianMengData.sendXianMengJianShe(1);
    serve();
    EXPECT_EQ(xianMengData.self()->jianSheType, 1);
    // One minute past midnight. He doesn't ask for his guild again; the heartbeats have to be
    // enough for the client to learn of the new day.
    engine::clock::skipTo(engine::clock::fromLocalDate({2026, 3, 3, 0, 1}));
    minutePasses();
    EXPECT_EQ(xianMengData.self()->jianSheType, 0);
}

TEST_F(GuildLife, WhoHasBuiltTomorrowHasntNeglectedHisGuild) {
    givePoint(account, PlayerPoint::PT_GameToken, 10000);
    xianMengData.sendXianMengJianShe(1);
    serve();
    engine::clock::skipTo(engine::clock::fromLocalDate({2026, 3, 1, 19}));  // as after a flight westward
    xianMengData.sendGuildInfoForMySelf();
    serve();
    const GuildMember& self = *xianMengData.getMyGuildInfo()->mySelfInfo();
    EXPECT_EQ(self.jianSheType, 0);
    // The day he last built lies one ahead of today, so plain subtraction would give -1. He counts
    // as not having built today, and for no longer than one day.
    EXPECT_EQ(self.noJianSheDays, 1);
}

TEST_F(GuildLife, TwoQuickTapsWorshipOnceForContribution) {
    // 60 pays for one worship at 50 and leaves 10. A second one couldn't be paid this way and
    // might fall back on ingots, which is why those are watched too.
    givePoint(account, PlayerPoint::PT_GongXian, 60);
    givePoint(account, PlayerPoint::PT_YuanBao, 1000);
    const std::uint32_t ingots = pointOf(account, PlayerPoint::PT_YuanBao);
    openOver(director.runningScene(), xianMengNvWaDianWindow);
    pass();
    tap(xianMengNvWaDianWindow, "btnCanBai"), tap(xianMengNvWaDianWindow, "btnCanBai");
    pass();
    EXPECT_EQ(pointOf(account, PlayerPoint::PT_GongXian), 10u);
    EXPECT_EQ(pointOf(account, PlayerPoint::PT_YuanBao), ingots);
    EXPECT_EQ(timesUsed(account, TCDT_XianMengNvWaDian), 1);

    // Who waits before the temple until the next day is let in.
    engine::clock::skipTo(engine::clock::fromLocalDate({2026, 3, 3, 12}));
    // 10 + 50 = 60, of which the second visit takes 50 again. The window has stayed open, so it
    // has to notice by itself that a new day allows another worship.
    givePoint(account, PlayerPoint::PT_GongXian, 50);
    pass();
    tap(xianMengNvWaDianWindow, "btnCanBai");
    pass();
    EXPECT_EQ(pointOf(account, PlayerPoint::PT_GongXian), 10u);

    engine::clock::skipTo(engine::clock::fromLocalDate({2026, 3, 3, 23}));
    pass();
    tap(xianMengNvWaDianWindow, "btnCanBai");
    // The message is there without a pass() after the tap, so the client itself knows that the
    // temple is closed at this hour.
    EXPECT_EQ(toast(), GameString::XianMengNvWaDian_errorTime);
}

TEST_F(GuildLife, FullGuildsStayFullWhileTheyGrow) {
    // Starts from page 1 each time, which empties the list first, so a guild isn't counted twice
    // when this is called again.
    const auto full = [&] {
        for (const int page : {1, 2, 3}) xianMengData.sendQueryGuildList(page), serve();
        return std::ranges::count_if(xianMengData.guildInfoAry(), [](const GuildListItem* guild) {
            return guild->memberNum >= xianMengData.capacityOf(*guild);
        });
    };
    EXPECT_EQ(full(), 2);
    // Nine days in which guilds may rise and gain room. Those that were full have to take in
    // members at the same pace to be full still.
    engine::clock::advance(9 * 86400);
    EXPECT_EQ(full(), 2);
}
