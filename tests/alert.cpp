/*
 * Shows alerts and the busy indicator over empty scenes and checks which text stands on the
 * running scene after given stretches of simulated frames. Plain messages come and go by time,
 * alerts with buttons report the tapped button to a callback, and those marked mustAnswer form a
 * queue that follows the player from scene to scene. alert and smallLoading are global, so what a
 * test leaves open would reach the next one without forgetAll and endLoading.
 */
#include "client/common/alert.h"

#include <gtest/gtest.h>

#include "client/common/smallLoading.h"
#include "engine/clock.h"
#include "engine/director.h"
#include "engine/menu.h"
#include "engine/textLabel.h"
#include "engine/touch.h"

namespace {
struct AlertTest : testing::Test {
    AlertTest() { director.pushScene(make<Scene>()); }
    ~AlertTest() override {
        director.forgetAllScenes();
        alert.forgetAll();
    }

    static void pass(float seconds) {
        for (; seconds > 0; seconds -= 0.1f) director.frame(0.1f);
    }
    // "" when none shows.
    static std::string shownText() {
        // Looks in the running scene, not in the alert itself, so an alert left behind in a
        // covered scene counts as not shown.
        const auto* label = director.runningScene()->find<TextLabel>("labText");
        return label ? label->text() : "";
    }
    static void tap(const char* button) { director.runningScene()->get<MenuItem>(button)->activate(); }
};
}  // namespace

TEST_F(AlertTest, ShowsOneAtATime) {
    alert.show("first");
    alert.show("second");
    EXPECT_EQ(shownText(), "first");
    // Two messages of one moment leave the first standing; half a second later a new message
    // replaces it at once.
    pass(0.5f);
    alert.show("of the next tap");
    EXPECT_EQ(shownText(), "of the next tap");
    pass(1.9f);
    alert.show("of the next tap");  // he taps it again
    // Now 2.2 s have gone since this text first showed, but 0.3 s since it was repeated. After the
    // next 2.2 s the repeat is 2.5 s old and the text is gone.
    pass(0.3f);
    EXPECT_EQ(shownText(), "of the next tap");
    pass(2.2f);
    EXPECT_EQ(shownText(), "");
    alert.show("third");
    // An alert with a button displaces the plain message of the same moment, and the plain one
    // after it can't displace the question.
    alert.show("question", Alert::OK);  // somebody tapped a button for it
    alert.show("fourth");
    EXPECT_EQ(shownText(), "question");
}

TEST_F(AlertTest, TellsTheButtonAndMayShowTheNextAlert) {
    std::vector<int> answers;
    for (const char* button : {"btnqueding", "btnClose"}) {
        alert.show("question", Alert::OK_And_CANCEL, [&](Alert::Kind tapped) {
            answers.push_back(tapped);
            // The callback shows an alert while the first is being answered. The first has to be
            // gone by then, or closing it would take the new one away too.
            alert.show("next", Alert::OK);
        });
        tap(button);
        EXPECT_EQ(shownText(), "next");
        tap("btnqueding");
    }
    EXPECT_EQ(answers, (std::vector<int>{Alert::OK, Alert::CANCEL}));
}

TEST_F(AlertTest, WhatMustBeAnsweredWaitsItsTurnAndOutlivesItsScene) {
    int answered = 0;
    const auto lost = [&](const char* text) { alert.show(text, Alert::OK, [&] { ++answered; }, {.mustAnswer = true}); };
    alert.show("question", Alert::OK_And_CANCEL);
    lost("connection lost");
    lost("download failed");
    EXPECT_EQ(shownText(), "question");
    // An ordinary question can be closed from outside; the next in the queue comes with a later
    // frame.
    alert.closeHandler();
    pass(0.1f);
    EXPECT_EQ(shownText(), "connection lost");

    director.pushScene(make<Scene>());
    pass(0.1f);
    EXPECT_EQ(shownText(), "connection lost");
    director.popScene();
    pass(0.1f);
    EXPECT_EQ(shownText(), "connection lost");
    // Closing from outside doesn't remove what must be answered: its button is still there for the
    // tap below.
    alert.closeHandler();
    tap("btnqueding");
    pass(0.1f);
    EXPECT_EQ(shownText(), "download failed");
    tap("btnqueding");
    pass(0.1f);
    EXPECT_EQ(shownText(), "");
    EXPECT_EQ(answered, 2);

    lost("connection lost");
    lost("download failed");
    alert.forgetAll();
    pass(0.1f);
    EXPECT_EQ(shownText(), "");
}

TEST_F(AlertTest, WhatIsFreeNeedsNoConfirmation) {
    int paid = 0;
    // A cost of 0 runs the action at once, which makes paid 1. A cost of 20 shows the question and
    // waits, so paid stays 1.
    for (const std::uint32_t cost : {0u, 20u}) alert.ConsumePrompt(cost, 2, "%d元宝", [&] { ++paid; });
    EXPECT_EQ(paid, 1);
    EXPECT_EQ(shownText(), "20元宝");
}

TEST_F(AlertTest, AnAlertOfACoveredSceneSilencesNobody) {
    alert.show("on the map", Alert::OK);
    director.pushScene(make<Scene>());
    alert.show("in the battle");
    EXPECT_EQ(shownText(), "in the battle");
}

TEST_F(AlertTest, AQuickReplyLetsNoDoubleTapThrough) {
    clock::simulate(1);
    int taps = 0;
    auto* button = director.runningScene()->add(make<MenuItem>());
    button->setSize(100, 100);
    button->onTap([&](std::int64_t, MenuItem*) {
        ++taps;
        smallLoading.startLoading();
    });
    const auto tap = [] {
        touch.began({10, 10});
        touch.ended({10, 10});
    };
    tap();
    smallLoading.endLoading();
    EXPECT_FALSE(smallLoading.isLoading());
    // The reply has already ended the busy indicator, but no simulated time has gone by since the
    // first tap, so this one is dropped. After 0.4 s a tap counts again.
    tap();
    EXPECT_EQ(taps, 1);
    pass(0.4f);
    tap();
    EXPECT_EQ(taps, 2);
    smallLoading.endLoading();
}

TEST_F(AlertTest, ABusyIndicatorEndsWithTheReplyOrGivesUp) {
    smallLoading.startLoading();
    pass(9);
    smallLoading.endLoading();
    EXPECT_FALSE(smallLoading.isLoading());

    director.pushScene(make<Scene>());
    smallLoading.startLoading(true);
    director.popScene();
    smallLoading.endLoading();
    pass(11);
    EXPECT_EQ(shownText(), "") << "the reply led to another scene";

    smallLoading.startLoading(true);
    smallLoading.startLoading();
    // After 9 s it still waits, after 10.2 s it has given up and shows a message. The second start
    // without true has not silenced that message.
    pass(9);
    EXPECT_TRUE(smallLoading.isLoading());
    EXPECT_EQ(shownText(), "");
    pass(1.2f);
    EXPECT_FALSE(smallLoading.isLoading());
    EXPECT_NE(shownText(), "");
    smallLoading.startLoading(true);
    EXPECT_EQ(shownText(), "") << "a new link stands, and he waits once more";
}
