/*
 * Tries guild life from both ends of the wire. The fixture's player acts through client windows
 * and xianMengData, while other players send raw packets over links of their own. What is sent
 * takes effect once serve() or pass() has let it travel; after that the tests compare what the
 * client shows with the server's own Guild and account records. Some tests also write to those
 * records directly, to reach a state that would take long to play. The last test does without the
 * fixture and opens one world file twice, to see what is kept.
 */
#include "server/guild.h"

#include <algorithm>
#include <functional>
#include <vector>

#include "client/common/sceneManage.h"
#include "client/guild/xianMengCreateWindow.h"
#include "client/guild/xianMengData.h"
#include "client/guild/xianMengListWindow.h"
#include "client/guild/xianMengMemberListWindow.h"
#include "client/guild/xianMengRequestWindow.h"
#include "client/guild/xianMengScene.h"
#include "client/mail/mailData.h"
#include "client/social/chatData.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/director.h"
#include "engine/textField.h"
#include "engine/textLabel.h"
#include "server/others.h"
#include "tests/ownFolder.h"
#include "tests/playing.h"

using namespace PlayerPoint;

namespace {

struct GuildTest : Playing {
    GuildTest() {
        // Enough for two guilds, so a second founding by the same player can't fail merely for
        // want of tokens. The double tap test depends on this.
        givePoint(account, PT_GameToken, 2 * foundingPrice);
        pass();
    }
    // The windows and scenes are global objects that outlast a test, so whatever one test leaves
    // open is closed before the next.
    ~GuildTest() override { refreshWindowProtocol.dispatchEvent({.name = RWPType::CloseWindows}); }

    // Until the busy indicator lets touches through again.
    void enter() {
        sceneManage.gotoScene(SceneID::XianMengSceneID);
        pass();
    }
    // Goes the way of the client and returns the server's record, so a test can inspect it and
    // also change it. The result is dereferenced unchecked: our player must be free to found a
    // guild under this name.
    Guild& found(const std::string& name) {
        xianMengData.sendCreateGuild(name, "", [] {});
        pass();
        return *guildOf(account);
    }
    // Somebody else, who asks to be let in.
    Other& applicant(const std::string& name) {
        // The request goes to whatever guild our player is in at this moment, so he must already
        // have one.
        Other& other = comeIn(name);
        other.link.send(packet::ApplyJoin{guildOf(account)->info.guildID});
        pass();
        return other;
    }
    // Our player accepts the request through his own client, so he has to hold a post that may let
    // people in.
    Other& member(const std::string& name) {
        Other& other = applicant(name);
        xianMengData.sendCheckPass(other.account->playerID);
        pass();
        return other;
    }
    static std::string textOf(const Screen& screen, const char* label) {
        return screen.layout().get<TextLabel>(label)->text();
    }
    // Rows count from 0 in the order shown. The button is searched for inside its row, because
    // rows share the names of their buttons.
    static void choose(const Screen& screen, std::size_t place, const char* button) {
        screen.layout().get<KXDataList>("partnerList_scrollview")->item(place)->find<MenuItem>(button)->activate();
    }
};

// Keeps the client's order and any repetition, so comparing two results also shows guilds that
// have moved or doubled.
std::vector<std::uint32_t> listed() {
    std::vector<std::uint32_t> ids;
    for (const GuildListItem* guild : xianMengData.guildInfoAry()) ids.push_back(guild->guildID);
    return ids;
}

}  // namespace

TEST_F(GuildTest, TwoQuickTapsFoundOneGuildWhoseNameStaysAsTyped) {
    // A markup tag and a printf placeholder: the name would come out changed if it were parsed as
    // rich text or used as a format string anywhere on its way.
    const std::string name = "<u>%s";
    enter();
    tap(xianMengListWindow, "btnCreate");
    pass();
    xianMengCreateWindow.layout().get<TextField>("txtName")->setText(name);
    // Nothing is passed between the taps, so the second comes while the first request is still
    // unanswered.
    tap(xianMengCreateWindow, "btnCreate"), tap(xianMengCreateWindow, "btnCreate");
    pass();
    EXPECT_EQ(pointOf(account, PT_GameToken), playerInfo.getGold());
    // He had at least twice the price, so after one payment at least foundingPrice must be left.
    EXPECT_GE(playerInfo.getGold(), foundingPrice);
    EXPECT_FALSE(xianMengListWindow.isOpen());
    EXPECT_EQ(textOf(xianMengScene, "labGuildName"), name);
    EXPECT_EQ(textOf(xianMengScene, "labGuildNum"), "1/15");

    Other& other = comeIn("阿紫");
    givePoint(*other.account, PT_GameToken, foundingPrice);
    // Read after the gift, so that the last line of the test can show that none of the four failed
    // attempts cost anything.
    const std::uint32_t held = pointOf(*other.account, PT_GameToken);
    const auto answerTo = [&](const std::string& wanted) {
        other.link.send(packet::CreateGuild{wanted, ""});
        serve();
        return other.last<packet::GuildCreated>().result;
    };
    EXPECT_EQ(answerTo(name), packet::GuildCreated::nameTaken);
    // The third name is as long as 不周山, under which other tests found guilds, so it can't be
    // refused for its length.
    for (const char* wanted : {"", "一二三四五六", "卖元宝"})
        EXPECT_EQ(answerTo(wanted), packet::GuildCreated::refused) << wanted;
    EXPECT_EQ(pointOf(*other.account, PT_GameToken), held);
}

TEST_F(GuildTest, EachPageAddsItsGuildsOnce) {
    // Page 2 is asked for twice. With six guilds to a page the three pages bring 6 + 6 + 2 = 14;
    // adding the second one again would make 20.
    for (const int page : {1, 2, 2, 3}) xianMengData.sendQueryGuildList(page), serve();
    const auto all = listed();
    EXPECT_EQ(all.size(), 14u);
    // 0 says that no further page is left.
    EXPECT_EQ(xianMengData.nextPage(), 0);
    std::uint32_t found = 0;
    // A part of the name is enough to find a guild. The callback receives its id, with which
    // getGuildeInfo looks it up.
    xianMengData.sendSearchGuild("花果", [&](std::uint32_t guildID) { found = guildID; });
    serve();
    EXPECT_EQ(xianMengData.getGuildeInfo(found)->guildName, "花果山");
    EXPECT_EQ(listed(), all) << "what a search finds isn't listed";
    // The first page starts the list anew instead of adding to it, so only its six guilds remain.
    xianMengData.sendQueryGuildList(1), serve();
    EXPECT_EQ(listed(), std::vector(all.begin(), all.begin() + 6));
    // Without serve() the answer hasn't come. nextPage() therefore has to move on when a page
    // arrives, not when it is requested.
    xianMengData.sendQueryGuildList(2);
    EXPECT_EQ(xianMengData.nextPage(), 2) << "a page that gets lost is asked for again";
}

TEST_F(GuildTest, WhoIsLetInSomewhereHasNoOtherRequestsLeft) {
    const Guild& first = *guildsOn(4).at(11);
    const Guild& second = *guildsOn(4).at(13);
    enter();
    // The test accepts neither of the two requests itself, so it is the server that has to answer
    // for the first guild's leader by the end of pass(7).
    xianMengData.sendApplyJoin(first.info.guildID);
    pass(4);
    xianMengData.sendApplyJoin(second.info.guildID);
    pass(7);
    EXPECT_EQ(textOf(xianMengScene, "labGuildName"), first.info.guildName);
    EXPECT_FALSE(xianMengListWindow.isOpen());
    EXPECT_TRUE(second.applicants.empty());
    // Time in which the second guild might answer too. A request left over there could still pull
    // him out of the guild he has joined.
    pass(10);
    EXPECT_EQ(guildOf(account), &first);
}

TEST_F(GuildTest, ThePanelBelongsToAPlayerAndNotToARow) {
    const Guild& guild = found("不周山");
    Other& weak = member("阿紫");
    pass(30);  // somebody whom the server plays has heard of the guild
    ASSERT_FALSE(xianMengData.applicationAry()->empty());
    const std::uint64_t strong = xianMengData.applicationAry()->front().playerID;
    // His power has to place him above 阿紫 in the list. If he came in below her, no row would move
    // and the test would show nothing.
    ASSERT_GT(findOther(strong)->power, 0u);

    openOver(director.runningScene(), xianMengMemberListWindow);
    pass();
    // Row 0 is the leader, row 1 the weak member.
    choose(xianMengMemberListWindow, 1, "btnBg");
    const Node* const panel = xianMengMemberListWindow.layout().get("operations");
    EXPECT_TRUE(panel->visible());
    xianMengData.sendCheckPass(strong);
    pass();
    EXPECT_TRUE(panel->visible());
    // The newcomer now stands in row 1 and the weak member in row 2. A panel that remembered its
    // row would send the wrong one away.
    tap(xianMengMemberListWindow, "btnFireMember");
    pass();
    EXPECT_TRUE(guild.members.contains(weak.account->playerID)) << "he is asked first";
    director.runningScene()->get<MenuItem>("btnqueding")->activate();
    pass();
    EXPECT_TRUE(guild.members.contains(strong));
    EXPECT_FALSE(guild.members.contains(weak.account->playerID));
    EXPECT_EQ(weak.last<packet::RemoveGuildMember>().playerID, weak.account->playerID);
    // A guildID of 0 means that he is in no guild.
    EXPECT_EQ(weak.account->of<Player>().info.guildID, 0u);

    Other& leaving = member("阿福");
    // The rows are now leader, newcomer and 阿福. This time the chosen player goes by himself, and
    // the panel has to close with him.
    choose(xianMengMemberListWindow, 2, "btnBg");
    EXPECT_TRUE(panel->visible());
    leaving.link.send(packet::QuitGuild{});
    pass();
    EXPECT_FALSE(panel->visible());
    EXPECT_EQ(guild.members.size(), 2u);
}

TEST_F(GuildTest, AFullGuildKeepsTheRequest) {
    Guild& guild = found("不周山");
    const std::uint64_t waiting = applicant("阿紫").account->playerID;
    // Writes members straight into the server's map. A player who is already in it adds nothing,
    // so the loop watches the size instead of counting its rounds.
    for (int number = 1; guild.members.size() < 15; ++number) guild.members[otherOn(4, number).playerID];
    // Writing to the map doesn't tell the client, which has to ask before it can know that the
    // guild is full.
    xianMengData.sendGuildInfoForMySelf();
    openOver(director.runningScene(), xianMengRequestWindow);
    pass();
    const auto accept = [&] {
        choose(xianMengRequestWindow, 0, "btnPartner");
        tap(xianMengRequestWindow, "btnAgree");
        pass(0.5);
    };
    accept();
    EXPECT_EQ(toast(), GameString::XianMengListWindow_btnRequestHandler);
    xianMengData.sendCheckPass(waiting);  // as somebody would whose client doesn't look
    pass();
    EXPECT_FALSE(guild.members.contains(waiting));
    // The refusal leaves the request open, which is why the same person can be accepted once there
    // is room.
    EXPECT_EQ(xianMengData.applicationAry()->size(), 1u);
    addConstruction(guild, 600);  // now there is room for three more
    pass();
    accept();
    EXPECT_TRUE(guild.members.contains(waiting));
    EXPECT_TRUE(xianMengData.applicationAry()->empty());
}

TEST_F(GuildTest, WhoLetsInSomebodyWhoHasJustWithdrawnIsToldSo) {
    const Guild& guild = found("不周山");
    Other& other = applicant("阿紫");
    other.link.send(packet::CancelJoinRequest{guild.info.guildID});
    // The server deals with the withdrawal before the acceptance is sent, so the acceptance names
    // a request that no longer exists.
    serve();
    xianMengData.sendCheckPass(other.account->playerID);  // he was in the list a moment ago
    serve();
    EXPECT_EQ(toast(), "对方已撤回申请，或者仙盟满员了");
    EXPECT_EQ(guild.members.size(), 1u);
}

TEST_F(GuildTest, TwoQuickTapsRaiseABuildingOnce) {
    Guild& guild = found("不周山");
    enter();
    const auto canRaise = [](const char* button) { return xianMengScene.layout().get(button)->visible(); };
    EXPECT_FALSE(canRaise("btnShengJi_1")) << "too few points";
    addConstruction(guild, 5000);
    pass();
    EXPECT_TRUE(canRaise("btnShengJi_1"));
    EXPECT_FALSE(canRaise("btnShengJi_2")) << "the hall is too low";
    tap(xianMengScene, "btnShengJi_1");
    // find gives null when no question is open. The repeated calls need that, since the first may
    // already have closed it.
    const auto confirm = [] {
        if (auto* const button = director.runningScene()->find<MenuItem>("btnqueding")) button->activate();
    };
    // Two confirmations, another tap and a third confirmation all happen before the server is
    // heard. The hall must still rise by one level, from 1 to 2.
    confirm(), confirm();
    tap(xianMengScene, "btnShengJi_1");
    confirm();
    serve();
    EXPECT_EQ(guild.info.daTingLv, 2);
    EXPECT_TRUE(xianMengScene.layout().get("animation_jianzhuShengJi")->visible());
    pass(2);
    EXPECT_FALSE(xianMengScene.layout().get("animation_jianzhuShengJi")->visible());
    // The second building was held back by the hall, not by the points, so its button appears as
    // soon as the hall has reached level 2.
    EXPECT_TRUE(canRaise("btnShengJi_2"));
}

TEST_F(GuildTest, WhomOneOfficerRefusesTheOthersDontSeeAnyMore) {
    Guild& guild = found("不周山");
    Other& officer = member("阿紫");
    // The post is set on the server, which is what decides whether his refusals count.
    guild.members[officer.account->playerID].post = GuildPost::GP_FuMengZhu;
    const std::uint64_t first = applicant("阿福").account->playerID;
    applicant("阿贵"), applicant("阿财");
    // This is our own client's list. It has to shrink although the refusals come from the officer
    // and our client doesn't ask for the list again.
    const auto seen = [&] { return xianMengData.applicationAry()->size(); };
    EXPECT_EQ(seen(), 3u);
    officer.link.send(packet::RefuseApplication{first}), serve();
    EXPECT_EQ(seen(), 2u);
    officer.link.send(packet::RefuseAllApplications{}), serve();
    EXPECT_EQ(seen(), 0u);
}

TEST_F(GuildTest, AMemberCanDoNothingThatIsTheLeaders) {
    Guild& guild = found("不周山");
    addConstruction(guild, 5000);
    Other& other = member("阿紫");
    const std::uint64_t waiting = applicant("阿福").account->playerID;
    const std::uint64_t self = other.account->playerID, leader = account.playerID;
    // Sent straight over his link, past whatever a client would check first, so the server itself
    // has to turn down every one of these.
    other.link.send(packet::Promotion{self});
    other.link.send(packet::ChangeGuildOwner{self});
    other.link.send(packet::Demotion{leader});
    other.link.send(packet::FireMember{leader});
    other.link.send(packet::CheckPass{waiting});
    other.link.send(packet::RefuseAllApplications{});
    other.link.send(packet::UpdateGuildInfo{"我的", "我的"});
    other.link.send(packet::RaiseBuilding{XianMengBuildType::DaTing});
    other.link.send(packet::DisbandGuild{});
    serve();
    // Still the leader and this member: nobody was sent away, the applicant wasn't let in and the
    // guild wasn't disbanded.
    EXPECT_EQ(guild.members.size(), 2u);
    EXPECT_EQ(guild.ownerID(), leader);
    EXPECT_EQ(guild.members.at(self).post, GuildPost::GP_HuiYuan);
    EXPECT_EQ(guild.applicants, std::vector{waiting});
    EXPECT_EQ(guild.info.des, "");
    // The server's last word on the hall names the level it already had.
    EXPECT_EQ(other.last<packet::BuildingRaised>().level, 1);

    xianMengData.sendQuitGuild();
    serve();
    EXPECT_EQ(xianMengData.getMyGuildInfo()->guildName, "不周山") << "a leader can't leave his people";
    xianMengData.sendChangeGuildOwner(self);
    serve();
    EXPECT_EQ(guild.ownerID(), self);
    // The same request that was refused a moment ago succeeds now that somebody else leads, and
    // the guild lives on with one member.
    xianMengData.sendQuitGuild();
    serve();
    EXPECT_FALSE(guildOf(account));
    EXPECT_EQ(guild.members.size(), 1u);
}

TEST_F(GuildTest, WhoIsSentAwayLeavesTheTerraceAndFindsANewGuild) {
    Other& leader = comeIn("阿紫");
    givePoint(*leader.account, PT_GameToken, foundingPrice);
    leader.link.send(packet::CreateGuild{"紫竹林", ""});
    serve();
    // Our player asks through his client and the leader accepts over the raw link. It runs twice,
    // so being expelled must not bar him from coming back.
    const auto join = [&] {
        xianMengData.sendApplyJoin(guildOf(*leader.account)->info.guildID);
        serve();
        leader.link.send(packet::CheckPass{account.playerID});
        pass();
    };
    join();
    enter();
    EXPECT_TRUE(xianMengScene.isOpen());
    leader.link.send(packet::FireMember{account.playerID});
    pass();
    EXPECT_FALSE(xianMengScene.isOpen());
    EXPECT_FALSE(xianMengData.getMyGuildInfo());
    pass();
    EXPECT_NE(toast(), "") << "he is told, wherever he stands now";

    join();
    leader.link.send(packet::DisbandGuild{});
    pass();
    // The leader is told of his own removal as well when he disbands the guild.
    EXPECT_EQ(leader.last<packet::RemoveGuildMember>().playerID, leader.account->playerID);
    EXPECT_EQ(playerInfo.getGuildID(), 0u);
    const auto& mails = mailData.getPlayerMails();
    // Joining, expulsion, joining again and disbanding make four, on top of one guild mail that he
    // has apart from these.
    EXPECT_EQ(std::ranges::count(mails, MailType::guild, &MailData::mailType), 1 + 4) << "at each coming and going";
    // Nothing of the lost membership may linger, or he couldn't found a guild of his own.
    found("不周山");
    EXPECT_EQ(xianMengData.getMyGuildInfo()->guildName, "不周山");
}

TEST_F(GuildTest, WhoIsMadeTheLeaderWhileHeLeavesIsToldSoAndStays) {
    Guild& guild = found("不周山");
    Other& other = member("阿紫");
    // The client fetches the applicants while he still leads. 阿福 asks after the handover, so he is
    // missing from what was fetched here.
    xianMengData.sendApplicationList();
    xianMengData.sendChangeGuildOwner(other.account->playerID);
    enter();
    applicant("阿福");
    // The question is opened while he is an ordinary member and answered below, after the
    // leadership has come back to him.
    tap(xianMengScene, "btnQuit");
    pass();
    const std::size_t mails = mailData.getPlayerMails().size();
    other.link.send(packet::ChangeGuildOwner{account.playerID});
    pass();
    EXPECT_EQ(mailData.getPlayerMails().size(), mails + 1) << "he might have been away";
    director.runningScene()->get<MenuItem>("btnqueding")->activate();
    pass();
    EXPECT_EQ(toast(), GameString::XianMengScene_leaderStays);
    EXPECT_TRUE(xianMengScene.isOpen());
    EXPECT_EQ(guild.ownerID(), account.playerID);
    EXPECT_TRUE(xianMengData.applicantsWait()) << "somebody has come to the other leader";
    EXPECT_EQ(std::ranges::count(mailData.getPlayerMails(), MailType::guild, &MailData::mailType), 1 + 1)
        << "wherever he had been, he would have read it";
}

TEST_F(GuildTest, ANewLeaderWhomTheServerPlaysLetsInWhoHasWaited) {
    Guild& guild = found("不周山");
    const std::uint64_t heir = otherOn(guild.serverID, 50).playerID, waiting = applicant("阿福").account->playerID;
    // Put in directly with default values, which is enough to be made leader.
    guild.members[heir] = {};
    xianMengData.sendChangeGuildOwner(heir);
    pass();
    // Time for the server to act for the new leader. The request was made under the old one and
    // has to survive the change.
    pass(15);
    EXPECT_EQ(guild.ownerID(), heir);
    EXPECT_TRUE(guild.members.contains(waiting));
}

TEST_F(GuildTest, WhoIsNotLetInReadsItAndMayAskAgain) {
    Other& leader = comeIn("阿紫");
    givePoint(*leader.account, PT_GameToken, foundingPrice);
    leader.link.send(packet::CreateGuild{"紫竹林", ""});
    serve();
    const std::uint32_t guildID = guildOf(*leader.account)->info.guildID;
    // The search makes the guild known to the client; getGuildeInfo is dereferenced below and
    // needs an entry to find.
    xianMengData.sendSearchGuild("紫竹林", [](std::uint32_t) {});
    serve();
    const auto waits = [&] { return xianMengData.getGuildeInfo(guildID)->isRequest == 1; };
    Guild& guild = *guildOf(*leader.account);
    // A copy, so that the invented members of the next line can be taken out again once a full
    // guild has been tried.
    const auto members = guild.members;
    for (std::uint64_t playerID = 1; guild.members.size() < 15; ++playerID) guild.members[playerID] = {};
    xianMengData.sendApplyJoin(guildID);
    serve();
    EXPECT_FALSE(waits());
    EXPECT_EQ(xianMengData.getGuildeInfo(guildID)->memberNum, 15) << "he sees why";
    guild.members = members;
    // Disbanding has to stay last, because the other two answers need a guild that still exists.
    const std::function<void()> answers[] = {
        [&] { leader.link.send(packet::RefuseApplication{account.playerID}); },
        [&] { leader.link.send(packet::RefuseAllApplications{}); },
        [&] { leader.link.send(packet::DisbandGuild{}); },
    };
    for (const auto& answer : answers) {
        xianMengData.sendApplyJoin(guildID);
        serve();
        EXPECT_TRUE(waits());
        answer();
        serve();
        EXPECT_FALSE(waits());
    }
    xianMengData.sendApplyJoin(guildID);
    serve();
    EXPECT_FALSE(waits()) << "there is nobody who could answer";
    EXPECT_EQ(toast(), GameString::XianMengListWindow_searchGuildNull);
    // Five requests but three mails: those answered by the leader count, while the one to the full
    // guild and the one to the vanished guild bring none.
    EXPECT_EQ(std::ranges::count(mailData.getPlayerMails(), MailType::guild, &MailData::mailType), 1 + 3);
}

TEST_F(GuildTest, ThoseWhomTheServerPlaysAnswerOnlyWhoHasNoRealMates) {
    sceneManage.gotoScene(SceneID::HomeSceneID);
    pass();
    Guild& guild = found("紫竹林");
    // A mate whom the server plays, put in without a request.
    guild.members[otherOn(guild.serverID, 700).playerID] = {.post = GuildPost::GP_HuiYuan};
    // Counts his own line too: 1 means that nobody answered, more than 1 that somebody did. The
    // time passed in between leaves room for a reply.
    const auto linesAfterThanks = [&] {
        const std::size_t before = chatData.getTab(ChatTab::guild).lines.size();
        chatData.sendWorldChat("谢谢你带我", ChatChannel::guild);
        serve();
        pass(9);
        serve();
        return chatData.getTab(ChatTab::guild).lines.size() - before;
    };
    EXPECT_GT(linesAfterThanks(), 1u);
    member("阿紫");
    EXPECT_EQ(linesAfterThanks(), 1u);
}

TEST(SavedGuilds, GoOnWhereTheyWere) {
    const std::string file = ownFolder() + "world.sqlite";
    std::uint64_t member = 0;
    {
        // The inner scope ends this server before the next opens the same file. References into
        // its guilds end with it, so only the member's id is carried out.
        GameServer server(file);
        Guild& guild = *guildsOn(4).back();
        member = guild.members.rbegin()->first;
        guild.info.guildName = "<u>%s";
        guild.info.daTingLv = 7;
        guild.members.at(member) = {GuildPost::GP_YuanLao, 1234};
        // The members are ordered by id and this one is the last, so the next id can't belong to a
        // member of the guild.
        guild.applicants = {member + 1};
    }
    GameServer server(file);
    // The same number as in a new world: loading must not add the saved guilds to freshly made
    // ones.
    ASSERT_EQ(guildsOn(4).size(), 14u);
    const Guild& guild = *findGuildOf(member);
    EXPECT_EQ(guild.info.guildName, "<u>%s");
    EXPECT_EQ(guild.info.daTingLv, 7);
    EXPECT_EQ(guild.members.at(member).post, GuildPost::GP_YuanLao);
    // At least, not exactly, since he may have earned more by the time he is looked at.
    EXPECT_GE(guild.members.at(member).contribution, 1234u);
    EXPECT_EQ(guild.applicants, std::vector{member + 1});
}
