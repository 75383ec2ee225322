#include "client/common/alert.h"
#include "client/login/logOut.h"
#include "client/login/loginData.h"
#include "client/login/loginScene.h"
#include "engine/events.h"
#include "engine/storage.h"
#include "tests/wholeClient.h"

namespace {
// Takes the place of the scenes that follow the login.
class StandIn : public SceneModule {
public:
    explicit StandIn(SceneID::Value id) : SceneModule(id, {.layers = 1}) {}

private:
    void build() override { scene()->setName("standIn"); }
};

class LoginTest : public WholeClient {
protected:
    LoginTest() { static StandIn opening{SceneID::CreateActionSceneID}, hub{SceneID::HomeSceneID}; }

    // To the choice of a game server, which is the fourth unless told.
    void logIn(const std::string& account) {
        play("until btnLogin\ntap btnReset\ntap account\ntype " + account +
             "\ntap password\ntype secret\ntap btnLogin\nuntil btnLoginSDK\nexpect labServerName 不周风雪");
    }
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
    account->playerID = server.newPlayerID();

    loginOut();
    EXPECT_EQ(loginData.accountName, "");
    logIn("lanhe");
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
    for (const auto& [refusal, text] : refusals)
        play(std::string("server login ") + refusal + "\ntap btnLoginSDK\nuntil btnqueding\nexpect labText \"" + text +
             "\"\ntap btnqueding");
    // On another game server, too: the link moves there without a second choice.
    play("server login open\ntap nodeServerName\nwait 0.5\ntap 1/btnServer\nwait 0.5\ntap btnLoginSDK\nuntil standIn");
    EXPECT_NE(server.findAccount("test@@lanhe#1"), nullptr);
}

TEST_F(LoginTest, ACutLinkAtAnyStepCostsOneMoreTap) {
    start();
    // 99 asks for the servers, 98 chooses one, 100 enters it.
    play(
        "until btnLogin\ntap account\ntype lanhe\ntap password\ntype secret\nserver cut 99\ntap btnLogin\nwait 2\n"
        "tap btnLogin\nuntil btnLoginSDK\nserver cut\nwait 2\nserver cut 98\ntap btnLoginSDK\nwait 2\n"
        "server cut 100\ntap btnLoginSDK\nwait 2\ntap btnLoginSDK\nuntil standIn");
}

TEST_F(LoginTest, AFailedConnectAsksUntilTheServerIsBack) {
    play("server down");
    start();
    play(
        "until btnqueding\nexpect labText 网络连接异常,请重试\ntap btnqueding\nwait 2\nuntil btnqueding\nserver up\n"
        "tap btnqueding\nwait 2");
    logIn("lanhe");
}

TEST_F(LoginTest, AWrongPasswordIsToldAndAServerThatHasGoneGivesWay) {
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
    server.findAccount("test@@lanhe#4")->playerID = server.newPlayerID();
    play("server cut\nuntil btnqueding\nexpect labText 您与服务器的连接已断开，请重新进入游戏\ntap btnqueding");
    EXPECT_FALSE(events.pump());
}
