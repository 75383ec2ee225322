/*
 * Replaces the phone by one that writes down each call, so that switches, account centres and
 * reminders can be checked by the exact string of calls they cause. The tests put a new TestPhone
 * into the global phone, act, and read the log with callsSince, which empties it for the next
 * check.
 */
#include <gtest/gtest.h>

#include "client/config/config.h"
#include "client/settings/accountCentre.h"
#include "client/settings/reminders.h"
#include "client/settings/sheZhiWindow.h"
#include "engine/clock.h"
#include "engine/director.h"
#include "engine/files.h"
#include "engine/phone.h"
#include "tests/ownFolder.h"

namespace {
// Writes down what it is asked for.
class TestPhone : public Phone {
public:
    explicit TestPhone(int platform) : platform_(platform) {}
    int platform() const override { return platform_; }
    std::string deviceName() const override { return {}; }
    void callStatic(const std::string&, const std::string& method, std::vector<PhoneValue> arguments) override {
        calls += method;
        for (const auto& argument : arguments) note(argument);
    }
    void callBridge(const std::string& bridgeClass, const std::string& method,
                    std::map<std::string, PhoneValue> record) override {
        calls += bridgeClass + "." + method;
        // A map yields its values in the order of their keys, whatever order the caller filled it
        // in.
        for (const auto& [name, value] : record) note(value);
    }
    // Static, so the log outlives the phone objects that the tests replace.
    static inline std::string calls;

private:
    // Notes numbers, texts and the presence of a callback; a value of another kind would leave no
    // trace.
    static void note(const PhoneValue& value) {
        if (const auto* number = std::get_if<std::int64_t>(&value)) calls += " " + std::to_string(*number);
        if (const auto* text = std::get_if<std::string>(&value)) calls += " " + *text;
        if (std::holds_alternative<PhoneCallback>(value)) calls += " callback";
    }
    int platform_;
};
std::string callsSince() { return std::exchange(TestPhone::calls, ""); }
}  // namespace

TEST(Settings, SwitchesKeepWhatThePlayerChose) {
    // With a folder of its own, no choices saved elsewhere decide how the switches start.
    files.setRoot(ownFolder());
    phone = std::make_unique<TestPhone>(3);
    director.pushScene(make<Scene>());
    openOver(director.runningScene(), sheZhiWindow);
    const auto state = [] {
        return std::array{sheZhiWindow.getPlayBgMusic(), sheZhiWindow.getPlayEffect(), sheZhiWindow.getPushMsg()};
    };
    const auto tap = [](const char* name) { sheZhiWindow.layout().get<MenuItem>(name)->activate(); };
    EXPECT_EQ(state(), (std::array{true, true, true}));
    tap("btnEffect");
    tap("btnBgTuiSong");
    EXPECT_EQ(state(), (std::array{true, false, false}));
    tap("btnBgTuiSong");
    EXPECT_EQ(state(), (std::array{true, false, true}));
    // Turning the push messages off asks for 1, turning them on again for 2; the switch for sound
    // effects doesn't concern the phone.
    EXPECT_EQ(callsSince(), "doStopResumePush 1doStopResumePush 2");
    // Opened again, the switches show the same.
    sheZhiWindow.popWindow();
    sheZhiWindow.pushWindow();
    EXPECT_EQ(sheZhiWindow.layout().get<ToggleMenuItem>("btnBgMusic")->selectedIndex(), 1);
    EXPECT_EQ(sheZhiWindow.layout().get<ToggleMenuItem>("btnEffect")->selectedIndex(), 0);
    sheZhiWindow.popWindow();
    director.forgetAllScenes();
}

TEST(Settings, EachChannelHasItsOwnAccountCentre) {
    struct Case {
        Platform::Value channel;
        int phone;
        const char* call;  // nothing: there is no button
    };
    for (const Case& next : {Case{Platform::PP, 4, "PPInterface.enterPlatform callback"},
                             Case{Platform::Easou, 4, "YSInterface.enterPlatform"},
                             Case{Platform::Android_91, 3, "accountCenter callback"},
                             Case{Platform::Android_MuMaYi, 3, "accountCenter callback"},
                             Case{Platform::Android_wdj, 3, "loginOut callback"}, Case{Platform::Android_wdj, 0, ""},
                             Case{Platform::Other, 0, nullptr}}) {
        Config.PLATFORM_ID = next.channel;
        phone = std::make_unique<TestPhone>(next.phone);
        // Null means that the channel has no account centre; an empty string means that it has one
        // which calls nothing on that phone, as with Android_wdj on 0.
        EXPECT_EQ(hasAccountCentre(), next.call != nullptr);
        openAccountCentre();
        EXPECT_EQ(callsSince(), next.call ? next.call : "");
    }
}

TEST(Settings, RemindersComeAtTheirNextTimeOfDay) {
    clock::simulate(clock::fromLocalDate({.year = 2024, .month = 5, .day = 1, .hour = 20, .minute = 30}));
    EXPECT_EQ(secondsUntil({.ts_time1 = 20, .ts_time2 = 31}), 60);
    // 20:30:15 is still ahead, but its minute has begun and counts as past: a day and 15 seconds,
    // 86400 + 15.
    EXPECT_EQ(secondsUntil({.ts_time1 = 20, .ts_time2 = 30, .ts_time3 = 15}), 86415);
    EXPECT_EQ(secondsUntil({.ts_time1 = 8}), (11 * 60 + 30) * 60);

    phone = std::make_unique<TestPhone>(3);
    *tuiSongInfoAry = {{.ts_time1 = 12, .ts_time2 = 5, .ts_des = "noon"}};
    // One reminder alone sends nothing; with two, the call carries both minutes, both hours and
    // both texts, in that order.
    sendAndroidNotify();
    EXPECT_EQ(callsSince(), "");
    (*tuiSongInfoAry).push_back({.ts_time1 = 18, .ts_time2 = 30, .ts_des = "evening"});
    sendAndroidNotify();
    EXPECT_EQ(callsSince(), "setNotificateContent 5 30 12 18 noon evening");
}
