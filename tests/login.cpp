/*
 * Plays the login against a server in the same process: scripts tap and type in the client, while
 * the tests change the server's accounts, cut links or put a transport of their own in its place.
 * An account is found by its name and game server, as in "test@@lanhe#4", and its session is 0
 * while nobody is connected to it. Most tests go through logIn() to the choice of a game server
 * and then enter with btnLoginSDK, whose outcome depends on what the server knows of the account
 * by then.
 */
#include "client/common/alert.h"
#include "client/common/smallLoading.h"
#include "client/createRole/createNameWindow.h"
#include "client/guide/guideWindow.h"
#include "client/login/logOut.h"
#include "client/login/loginData.h"
#include "client/login/loginScene.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "engine/events.h"
#include "engine/keyboard.h"
#include "engine/scheduler.h"
#include "engine/storage.h"
#include "model/packets/role.h"
#include "tests/wholeClient.h"

namespace {
// Takes the place of the scenes that follow the login.
class StandIn : public SceneModule {
public:
    explicit StandIn(SceneID::Value id) : SceneModule(id, {.layers = 1}) {}

private:
    // The name for which the scripts wait with "until standIn", whichever of the two scenes it is;
    // currentScene() tells them apart.
    void build() override { scene()->setName("standIn"); }
};

// Of a server that only lets others connect.
Transport::Handlers silent(std::function<void(Transport::Session)> connected) {
    return {.connected = std::move(connected),
            .received = [](auto, const auto&) {},
            .closed = [](auto) {},
            .file = [](auto) { return std::nullopt; }};
}

// With the scenes that really follow.
class WholeLogin : public WholeClient {
protected:
    // To the choice of a game server, which is the fourth unless told.
    void logIn(const std::string& account) {
        // Stops before a game server is entered: the caller still has to tap btnLoginSDK, and may
        // change the server's mind before that.
        play("until btnLogin\ntap btnReset\ntap account\ntype " + account +
             "\ntap password\ntype secret\ntap btnLogin\nuntil btnLoginSDK\nexpect labServerName 不周风雪");
    }
};

class LoginTest : public WholeLogin {
protected:
    // Static, so the two modules are made once, with the first of these tests, and serve the later
    // ones too.
    LoginTest() { static StandIn opening{SceneID::CreateActionSceneID}, hub{SceneID::HomeSceneID}; }
};
}  // namespace

TEST_F(LoginTest, ANewPlayerComesToTheStoryAndAReturningOneToTheHub) {
    start();
    logIn("lanhe");
    play("tap btnLoginSDK\nuntil standIn");
    EXPECT_EQ(sceneManage.currentScene(), SceneID::CreateActionSceneID);
    EXPECT_FALSE(loginScene.isOpen());
    Account* account = server.findAccount("test@@lanhe#4");
    ASSERT_NE(account, nullptr);
    // A new link doesn't know who has no name yet: he enters again.
    play("server cut\nwait 3");
    EXPECT_NE(account->session, 0u);
    EXPECT_EQ(sceneManage.currentScene(), SceneID::CreateActionSceneID);
    // Gives him a role behind the client's back. That alone doesn't lead to the hub, as the next
    // login shows.
    account->playerID = server.newPlayerID();

    loginOut();
    EXPECT_EQ(loginData.accountName, "");
    logIn("lanhe");
    play("tap btnLoginSDK\nuntil standIn");
    EXPECT_EQ(sceneManage.currentScene(), SceneID::CreateActionSceneID) << "he hasn't seen the story yet";
    loginOut();
    play("server role test@@caihe 青山客");
    logIn("caihe");
    play("tap btnLoginSDK\nuntil standIn");
    EXPECT_EQ(sceneManage.currentScene(), SceneID::HomeSceneID);
    // Each game server has its own players.
    loginOut();
    logIn("lanhe");
    play("tap nodeServerName\nwait 0.5\ntap 1/labServerName\nwait 0.5");
    loginScene.chooseServer(1);
    play("tap btnLoginSDK\nuntil standIn");
    EXPECT_EQ(sceneManage.currentScene(), SceneID::CreateActionSceneID);
}

TEST_F(LoginTest, RefusalsAreToldAndThePlayerMayTryAgain) {
    start();
    const std::pair<const char*, const char*> refusals[] = {{"closing", "服务器正在维护，请稍后再来"},
                                                            {"full", "服务器人数已满，请稍后再试或选择其他服务器"},
                                                            {"forbidden", "该账号已被禁止登录，如有疑问请联系客服"}};
    logIn("lanhe");
    // The rounds share one login: once the notice is tapped away, btnLoginSDK must work again
    // without the password.
    for (const auto& [refusal, text] : refusals)
        play(std::string("server login ") + refusal + "\ntap btnLoginSDK\nuntil btnqueding\nexpect labText \"" + text +
             "\"\ntap btnqueding");
    // On another game server, too: the link moves there without a second choice.
    play("server login open\ntap nodeServerName\nwait 0.5\ntap 1/btnServer\nwait 0.5\ntap btnLoginSDK\nuntil standIn");
    EXPECT_NE(server.findAccount("test@@lanhe#1"), nullptr);
}

TEST_F(LoginTest, EnterBehindThePasswordLetsInWhateverTheName) {
    start();
    // Words that stand for refusals in the server's commands must mean nothing as account names.
    // Enter in the password's field replaces the tap on btnLogin, which is why logIn() isn't used
    // here.
    for (const std::string name : {"forbidden", "full@"}) {
        play("until btnLogin\ntap btnReset\ntap account\ntype " + name + "\ntap password\ntype secret");
        keyboard.press(Key::enter);
        play("until btnLoginSDK\ntap btnLoginSDK\nuntil standIn");
        loginOut();
    }
}

// After each cut the script waits for the link to return and taps the same button again. The tap
// after the cut at 98 gets past the choice and is cut at 100, so the third one enters.
TEST_F(LoginTest, ACutLinkAtAnyStepCostsOneMoreTap) {
    start();
    // 99 asks for the servers, 98 chooses one, 100 enters it.
    play(
        "until btnLogin\ntap account\ntype lanhe\ntap password\ntype secret\nserver cut 99\ntap btnLogin\nwait 2\n"
        "tap btnLogin\nuntil btnLoginSDK\nserver cut\nwait 2\nserver cut 98\ntap btnLoginSDK\nwait 2\n"
        "server cut 100\ntap btnLoginSDK\nwait 2\ntap btnLoginSDK\nuntil standIn");
}

TEST_F(LoginTest, AFailedConnectAsksUntilTheServerIsBack) {
    // Before the start, so that the very first connect fails. The first tap on the notice finds
    // the server still down and brings the notice back.
    play("server down");
    start();
    play(
        "until btnqueding\nexpect labText 网络连接异常,请重试\ntap btnqueding\nwait 2\nuntil btnqueding\nserver up\n"
        "tap btnqueding\nwait 2");
    logIn("lanhe");
}

TEST(NetEventListeners, WhatNobodyReceivesIsNothingForThePlayersLog) {
    netEventListeners.regHandlers();
    testing::internal::CaptureStderr();
    // False says that no handler took the packet; the caller learns it from that and not from the
    // log.
    EXPECT_FALSE(netEventListeners.dispatchNetPacket(60001, "?"));
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
}

TEST_F(LoginTest, AServerThatIsNoUseIsTriedFiveTimes) {
    int links = 0;
    // The lambda names the transport that is still being built, which works because it runs only
    // once a client connects.
    Transport useless{silent([&](Transport::Session session) {
        // One half closes at once, the others send what is no packet, or one that nobody knows.
        if (++links % 2) return useless.close(session);
        // Links 2, 6 and 10 get text that is no frame and stay open, so the client itself has to
        // give them up. Links 4 and 8 get a well-formed frame with an unknown number and are then
        // closed.
        useless.sendBytes(session, links % 4 ? "HTTP/1.1 400" : makeFrame(60001, "?"));
        if (links % 4 == 0) useless.close(session);
    })};
    scheduler.eachFrame([&](float) { useless.poll(); });
    // Has to come before start(), so that the client is led to this port from its first link on.
    play("server configuration serverPort " + std::to_string(useless.port()));
    start();
    // Five links make a round, and then the notice comes. The three seconds after it show that no
    // sixth is tried until the player taps, which begins the next five.
    for (const int tried : {5, 10}) {
        play("until btnqueding\nexpect labText 网络连接异常,请重试\nwait 3");
        EXPECT_EQ(links, tried);
        play("tap btnqueding\nwait 1");
    }
}

TEST_F(LoginTest, NobodyAsksAgainBeforeANewLinkHasTold) {
    int links = 0;
    Transport slow{silent([&](Transport::Session session) {
        // The first link closes and the second stays open without a word. That is no failure yet,
        // so the client goes on waiting and makes no third.
        if (++links == 1) slow.close(session);
    })};
    scheduler.eachFrame([&](float) { slow.poll(); });
    play("server configuration serverPort " + std::to_string(slow.port()));
    start();
    play("wait 3");
    EXPECT_EQ(links, 2);
    EXPECT_TRUE(smallLoading.isLoading());
}

TEST_F(LoginTest, AServerTellsItsTimeAtOnce) {
    const auto itsTime = [] { return static_cast<std::uint32_t>(clock::now() + 3600); };
    Transport ahead{{.connected = [](auto) {},
                     .received =
                         [&](Transport::Session session, const Frame& frame) {
                             // Nothing else is answered, so the time can have come only from a
                             // heartbeat that the client sent by itself.
                             if (frame.packetID == packet::Heartbeat::packetID)
                                 ahead.send(session, packet::HeartbeatAnswer{.serverTime = itsTime()});
                         },
                     .closed = [](auto) {},
                     .file = [](auto) { return std::nullopt; }}};
    scheduler.eachFrame([&](float) { ahead.poll(); });
    play("server configuration serverPort " + std::to_string(ahead.port()));
    start();
    play("until btnLogin");
    loginOut();
    play("wait 1");
    // An hour ahead of the local clock; the 2 seconds allow for the way and for rounding.
    EXPECT_NEAR(playerInfo.getNowForServerTime(), itsTime(), 2);
}

TEST_F(WholeLogin, ARoleWhoseAnswerGotLostStillGetsItsStory) {
    start();
    logIn("lanhe");
    // The server makes the role itself and the link is cut, so the client, still at the choice of
    // a name, learns of it only by connecting again.
    play("tap btnLoginSDK\nuntil btnCheck\nserver role test@@lanhe 青山客\nserver cut\nwait 3");
    EXPECT_EQ(sceneManage.currentScene(), SceneID::CreateActionSceneID);
    EXPECT_FALSE(createNameWindow.isOpen());
    EXPECT_TRUE(guideWindow.isAt(MainStepType::FuBen1Battle));
}

TEST_F(LoginTest, WhoIsDisplacedStaysOut) {
    start();
    logIn("lanhe");
    // Session 0 makes the account without a link, and the role lets the client pass for a
    // returning player.
    server.logIn(0, "test@@lanhe#4").playerID = server.newPlayerID();
    play("tap btnLoginSDK\nuntil standIn\nwait 1");
    // The same player on another device.
    ClientNet other;
    int lost = 0;
    other.registerDisconnectionHandler([&] { ++lost; });
    other.ConnectServer("127.0.0.1", server.port());
    other.send(packet::Login{.serverID = 4, .accountName = "test@@lanhe"});
    // The second client gets no frames of its own from the game, so it is polled along with them.
    scheduler.eachFrame([&](float) { other.poll(); });
    // The cut comes after the notice and hits both clients; five seconds would be enough for one
    // of them to return.
    play("until btnqueding\nexpect labText 您的账号在别处登录了，或服务器已重启，请重新进入游戏\nserver cut\nwait 5");
    EXPECT_EQ(lost, 1) << "by the cut, not by the other client";
    EXPECT_EQ(server.findAccount("test@@lanhe#4")->session, 0u) << "neither comes back by itself";
}

TEST_F(LoginTest, WhoMovesToAnotherDevicePlaysOnThoughSomebodyElseTakesTheFirst) {
    const Account& moved = server.logIn(107, "甲#4");
    server.logIn(108, "甲#4");
    // Link 107 leaves the first account for another one. As that account belongs to 108 by now,
    // the leaving must not clear its session.
    server.logIn(107, "乙#4");
    EXPECT_EQ(moved.session, 108u);
}

TEST_F(LoginTest, NobodyEntersAsSomebodyWhosePasswordHeHasntShown) {
    const std::string name = "test@@@lan";
    Account& account = server.logIn(0, name + "#4");
    account.playerID = server.newPlayerID();
    account.hasPlayed = false;  // but long ago
    ClientNet stranger;
    std::vector<std::string> answers;
    stranger.registerScriptHandler([&](const engine::Frame& answer) { answers.push_back(answer.fields); });
    stranger.ConnectServer("127.0.0.1", server.port());
    // Platform and user are joined by "@@", so "test@" with "lan" gives the same name as "test"
    // with "@lan". The request is refused, and the three after it, which use that name or its
    // player, are refused as well.
    stranger.send(packet::RequestServers{.userID = "lan", .platformName = "test@"});
    stranger.send(packet::Login{.serverID = 4, .accountName = name});
    stranger.send(packet::CreateRole{.serverID = 4, .accountName = name, .roleName = "青山客"});
    stranger.send(packet::Reconnect{account.playerID});
    while (answers.size() < 4) stranger.poll(), server.poll();
    // Built with a length, because a literal "\0" would become an empty string. Each answer is a
    // single byte, in the order of the requests.
    const std::string no(1, '\0'), wrongAccount(1, packet::LoginResult::wrongAccount);
    EXPECT_EQ(answers, (std::vector{no, wrongAccount, wrongAccount, no}));
    EXPECT_EQ(account.session, 0u);
}

TEST_F(LoginTest, AWrongPasswordIsToldAndAServerThatHasGoneGivesWay) {
    // A choice kept from before that is no longer in the list; logIn() below expects the fourth
    // server's name nevertheless.
    storage.setInteger("curServerID", 77);
    start();
    play("until btnLogin\ntap account\ntype lanhe\ntap btnLogin\nuntil btnqueding\ntap btnqueding");
    logIn("lanhe");
    loginOut();
    play(
        "until btnLogin\ntap password\ntype other\ntap btnLogin\nuntil btnqueding\n"
        "expect labText 邀请码或密码不正确\ntap btnqueding");
    logIn("caihe");
}

TEST_F(LoginTest, WhomTheServerHasForgottenShowsHisPasswordAgain) {
    start();
    logIn("lanhe");
    // Forgets who has shown a password. The tap on btnLoginSDK then leads back to the login,
    // without a notice.
    server.letIn.clear();  // it began anew while he chose
    play("tap btnLoginSDK\nuntil btnLogin\ntap password\ntype secret\ntap btnLogin\nuntil btnLoginSDK");
    play("tap btnLoginSDK\nuntil standIn");
}

TEST_F(LoginTest, WhoHasNoNameYetLearnsThatTheServerBeganAnew) {
    start();
    logIn("lanhe");
    play("tap btnLoginSDK\nuntil standIn");
    server.letIn.clear();
    // Past the choice of a server there is no quiet way back to the password, so the same loss
    // ends in a notice.
    play("server cut\nuntil btnqueding\nexpect labText 您的账号在别处登录了，或服务器已重启，请重新进入游戏");
}

TEST_F(LoginTest, ALostPlayerEndsTheGameAndAKnownOneGoesOn) {
    start();
    logIn("lanhe");
    play("tap btnLoginSDK\nuntil standIn");
    server.findAccount("test@@lanhe#4")->playerID = server.newPlayerID();
    loginOut();
    logIn("lanhe");
    play("tap btnLoginSDK\nuntil standIn\nwait 1\nserver cut\nwait 3");
    EXPECT_FALSE(alert.isShow());
    EXPECT_NE(server.findAccount("test@@lanhe#4")->session, 0u);
    // The client comes back with the number it was given at the login, which now belongs to
    // nobody.
    server.findAccount("test@@lanhe#4")->playerID = server.newPlayerID();
    play(
        "server cut\nuntil btnqueding\nexpect labText 您的账号在别处登录了，或服务器已重启，请重新进入游戏\ntap "
        "btnqueding");
    // Tapping the notice away ends the game, which pump() reports with false.
    EXPECT_FALSE(events.pump());
}
