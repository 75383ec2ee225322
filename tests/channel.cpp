/*
 * Turns what a login channel answers into a player, first on bare answers and then in a whole
 * running client. The table test feeds one answer after another to readChannelUser, while the
 * client tests put a phone in place whose player they change in the middle of play. The phone and
 * Config are global, so both are set before the code that reads them runs. The last test catches a
 * report on a local listener and compares its whole address line.
 */
#include "client/login/channel.h"

#include "client/login/logOut.h"
#include "client/login/loginData.h"
#include "client/login/loginScene.h"
#include "client/login/monitor.h"
#include "client/player/playerInfo.h"
#include "tests/wholeClient.h"

TEST(Channel, SaysWhoLoggedIn) {
    using Fields = std::map<std::string, std::string>;
    // An answer is either a map of fields or a string, which may be plain text or JSON. The same
    // value can mean different things: user 0 is a logout on TongBu and a user like any other on
    // AppStore. Text without its colon and damaged JSON give empty names and must not throw.
    const struct {
        int phone;
        Platform::Value channel;
        PhoneAnswer answer;
        const char *userID, *token;
        bool loggedOut = false, maySwitch = false;
    } cases[] = {
        {4, Platform::IOS_91, Fields{{"loginuin", "7"}, {"sessionid", "s"}}, "7", "s", false, true},
        {4, Platform::IOS_91, Fields{{"loginuin", ""}, {"sessionid", ""}}, "", "", true, true},
        {4, Platform::PP, Fields{{"token", "t"}}, "", "t"},
        {4, Platform::IOS_HM, Fields{{"username", "仙"}}, "仙", ""},
        {4, Platform::TongBu, Fields{{"userid", "0"}, {"sessionid", ""}}, "0", "", true},
        {5, Platform::AppStore, Fields{{"userid", "0"}, {"sessionid", "s"}}, "0", "s"},
        {3, Platform::EasouAndroid, std::string("t:7"), "7", "t", false, true},
        {3, Platform::EasouAndroid, std::string("t"), "", ""},
        {3, Platform::Android_mi, std::string(R"({"uin": 7, "sessionId": "s"})"), "7", "s"},
        {3, Platform::Android_Ppw, std::string(R"({"uin": "7", "sessionId": "s", "time": "9"})"), "7", "s|9"},
        {3, Platform::Android_DangLe, std::string(R"({"uin": "0"})"), "0", "", true, true},
        {3, Platform::Android_DangLe, std::string("{ damaged"), "", "", false, true},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(int(each.channel));
        // readChannelUser gets only the answer, so the phone and the platform have to be in place
        // before it is called.
        phone = std::make_unique<DesktopPhone>(each.phone);
        Config.PLATFORM_ID = each.channel;
        const ChannelUser user = readChannelUser(each.answer);
        EXPECT_EQ(user.userID, each.userID);
        EXPECT_EQ(user.token, each.token);
        EXPECT_EQ(user.loggedOut, each.loggedOut);
        EXPECT_EQ(user.maySwitch, each.maySwitch);
    }
}

namespace {
// A channel whose player changes as the test says.
struct ChangingPhone : DesktopPhone {
    ChangingPhone() : DesktopPhone(3) {}
    void callStatic(const std::string&, const std::string& method, std::vector<PhoneValue> arguments) override {
        if (method != "doLogin") return;
        // The callback is kept, so a test can later report a switch or a logout that nobody asked
        // for.
        callback = std::get<PhoneCallback>(arguments.at(3));
        ++logins;
        // The answer is built in the next frame, from the player named at that time, not at the
        // login.
        if (answers) nextFrame([this] { callback(answer()); });
    }
    // The name goes into the JSON as it is, so it must not hold quotes or backslashes.
    PhoneAnswer answer() const {
        return user.empty() ? PhoneAnswer() : PhoneAnswer(R"({"uin": ")" + user + R"(", "sessionId": "s"})");
    }
    std::string user;
    PhoneCallback callback;
    int logins = 0;
    // If false, logins are counted but stay open until the test calls the callback.
    bool answers = true;
};
}  // namespace

TEST_F(WholeClient, AChannelLogsInAgainUntilItNamesAPlayerAndMaySwitchHim) {
    auto* channel = new ChangingPhone;
    // The phone owns the channel from here on; the raw pointer is good as long as the phone isn't
    // replaced.
    phone.reset(channel);
    play("server configuration PLATFORM_ID 26\nserver configuration PLATFORM adl");
    start();
    play("wait 3");
    // An empty answer names nobody, so the client must have asked again by itself.
    EXPECT_GT(channel->logins, 1);
    EXPECT_EQ(loginData.accountName, "");
    channel->user = "lanhe";
    play("until btnLoginSDK\nuntil labServerName");
    EXPECT_EQ(loginData.accountName, "adl@@lanhe");
    const int logins = channel->logins;
    channel->callback(channel->answer());  // the same player again changes nothing
    play("wait 1");
    EXPECT_EQ(channel->logins, logins);

    channel->user = "caihe";
    channel->callback(channel->answer());
    play("wait 2\nuntil labServerName");
    EXPECT_EQ(loginData.accountName, "adl@@caihe");
    // User 0 is a logout: the account is cleared and the client asks the channel once more.
    channel->user = "0";
    channel->callback(channel->answer());
    play("wait 1");
    EXPECT_EQ(loginData.accountName, "");
    EXPECT_GT(channel->logins, logins);
}

TEST_F(WholeClient, WhoLeavesHisChannelBeforeTheServersCameIsNotAskedForAgain) {
    auto* channel = new ChangingPhone;
    phone.reset(channel);
    // The test itself decides when the answers come: a login while the server is down, then a
    // logout before it is back. The old name must not return with the server.
    channel->answers = false;
    play("server configuration PLATFORM_ID 26\nserver configuration PLATFORM adl");
    start();
    play("until btnLoginSDK\nserver down\nuntil btnqueding");
    channel->callback(PhoneAnswer(R"({"uin": "lanhe", "sessionId": "s"})"));
    play("wait 1");
    EXPECT_EQ(loginData.accountName, "adl@@lanhe");
    channel->callback(PhoneAnswer(R"({"uin": "0"})"));
    play("wait 1\nserver up\nuntil btnqueding\ntap btnqueding\nwait 12");
    EXPECT_EQ(loginData.accountName, "");
}

TEST_F(WholeClient, OnTheChannelOtherAnAccountEntersAtOnce) {
    play("server configuration PLATFORM_ID 6\nserver configuration PLATFORM other");
    start();
    play("until btnLogin\ntap btnLogin\ntap account\ntype 蓝采和\ntap btnLogin\nwait 1");
    // The server keeps the typed name with #0 behind it.
    EXPECT_NE(server.findAccount("蓝采和#0"), nullptr);
}

TEST_F(WholeClient, ReportsAreEncodedAndTheTimeKeepsItsForm) {
    std::string asked;
    Transport listener{{{}, {}, {}, [&](std::string_view path) {
                            asked = path;
                            return std::optional<std::string>("");
                        }}};
    Config.Monitor_URL = "http://127.0.0.1:" + std::to_string(listener.httpPort()) + "/report";
    loginData.accountName = "test@@a&b=仙";
    playerInfo.receivePlayerInfo({.playerID = 1, .serverMark = "s 4"});
    clock::simulate(clock::fromLocalDate({2026, 3, 2, 10, 5, 0}));
    monitor(MonitorPoint::StartGame);
    // Both sides are polled in this one thread until they stay quiet for some rounds. The single
    // bar is needed, as a double one would skip the listener whenever the loader had work.
    for (int idle = 0; idle < 3; ++idle)
        while (httpLoader.poll() | listener.poll()) idle = 0;
    // In the account, & and = are escaped, or they would split the query. The space in the time
    // becomes %20, but its colons stay as they are.
    EXPECT_EQ(asked,
              "/report?platName=other&gameName=zq&origin=other&areaName=s%204&uniqueId=0&mac=0&"
              "account=test%40%40a%26b%3D%E4%BB%99&addTime=2026-03-02%2010:05:00&loadNumber=1&dataType=13");
}
