/*
 * Runs countdowns on labels against a simulated clock and checks what they show and how they end.
 * The director is shared, so each test pushes its own scene and forgets it afterwards. Time passes
 * in two steps: the clock moves first, then a frame lets the label catch up with it.
 */
#include "client/common/countDown.h"

#include <gtest/gtest.h>

#include "client/lib/hyperLabel.h"
#include "engine/clock.h"
#include "engine/director.h"
#include "engine/textLabel.h"

namespace {
struct CountDownTest : testing::Test {
    CountDownTest() {
        clock::simulate(1);
        director.pushScene(make<Scene>());
        label = director.runningScene()->add(make<TextLabel>());
    }
    ~CountDownTest() override { director.forgetAllScenes(); }
    static void pass(float seconds) {
        clock::advance(seconds);
        director.frame(0.1f, seconds);
    }
    TextLabel* label;
};
}  // namespace

TEST_F(CountDownTest, ShowsWhatIsLeftAlsoAfterASleep) {
    int ended = 0;
    countDown(
        label, 3725, [&] { ++ended; }, "%s后免费");
    EXPECT_EQ(label->text(), "01:02:05后免费");
    pass(1);
    EXPECT_EQ(label->text(), "01:02:04后免费");
    // Of the 3724 seconds left, 3699 go by without a frame and one more with the next, which
    // leaves 24.
    clock::skipTo(clock::now() + 3699);  // no frame runs meanwhile, and some clocks stand still
    pass(1);
    EXPECT_EQ(label->text(), "00:00:24后免费");
    EXPECT_EQ(ended, 0);
    pass(24);
    pass(5);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(label->visible());
}

TEST_F(CountDownTest, CountsDaysAndItsTitleMayHaveAColour) {
    auto* rich = director.runningScene()->add(make<HyperLabel>());
    // 30316 seconds are 8 hours, 25 minutes and 16 seconds.
    countDown(rich, 4 * 86400 + 30316, nullptr, "<font color='#ff0000'>还剩 </font>%s");
    EXPECT_EQ(rich->text(), "还剩 4天 08:25:16");
    EXPECT_EQ(rich->spans().size(), 2u);
    pass(4 * 86400);
    EXPECT_EQ(rich->text(), "还剩 08:25:16");
}

TEST_F(CountDownTest, ItsEndMayStartItAnewAndItsLabelMayGo) {
    // The end hides a label, but that must not undo the countdown its callback has just started.
    countDown(label, 1, [this] { countDown(label, 10, nullptr, "剩余:"); });
    pass(1);
    EXPECT_TRUE(label->visible());
    EXPECT_EQ(label->text(), "剩余:00:00:10");
    label->removeFromParent();
    pass(10);
}
