/*
 * Checks that answers to phone calls wait in the queue of posted work, and that only text which is
 * a JSON record is split into named fields.
 */
#include "engine/phone.h"

#include <gtest/gtest.h>

#include "engine/mainThread.h"

using namespace engine;

TEST(Phone, AnswersComeAFrameLaterWithNamedFields) {
    std::string users;
    const PhoneCallback callback = [&](const PhoneAnswer& answer) { users += answer["uin"] + answer["userid"] + " "; };
    DesktopPhone android(3), ios(4);
    android.callStatic("Channel", "doLogin", {"test", 11, 19, callback});
    ios.callBridge("TBInterface", "login", {{"callback", callback}});
    android.callStatic("Channel", "doGame", {"tester"});
    EXPECT_EQ(users, "");
    // The callback holds users by reference, so the queue is drained while it lives.
    while (runPosted()) {
    }
    EXPECT_EQ(users, "tester tester ");
}

TEST(Phone, AnswersThatAreNoRecordStayTexts) {
    for (const char* text : {"token:user", "", "{\"uin\": ", "[1, 2]", "\xff\xfe"}) {
        const PhoneAnswer answer{std::string(text)};
        EXPECT_EQ(answer.text, text);
        EXPECT_TRUE(answer.fields.empty()) << text;
    }
    const PhoneAnswer answer(std::string("{\"uin\": 12345678901, \"time\": null}"));
    // The null reads as empty text, which leaves the number alone, and that is too large for 32
    // bits.
    EXPECT_EQ(answer["uin"] + answer["time"], "12345678901");
}
