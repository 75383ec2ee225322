/*
 * Pins the order in which an EventMixin calls its listeners, what stops it, and what happens when
 * listeners come, go or throw while an event is being sent.
 */
#include "engine/eventMixin.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {
struct Event {
    std::string name;
    int amount = 0;
};
}  // namespace

class Listeners : public testing::Test {
protected:
    auto noting(std::string who, bool answer = true) {
        return [this, who, answer](const Event&) {
            called += who;
            return answer;
        };
    }
    std::string sent(const Event& event = {"hit"}) {
        // Emptied first, so that each result tells of one event alone.
        called.clear();
        channel.dispatchEvent(event);
        return called;
    }
    EventMixin<Event> channel;
    std::string called;
};

TEST_F(Listeners, AreCalledFromTheLastToOneThatAnswersFalse) {
    channel.addEventListener("Hit", noting("a"));
    const auto second = channel.addEventListener("hit", noting("b", false));
    channel.addEventListener("HIT", noting("c"));
    channel.addEventListener("关闭窗口", [this](const Event& event) { called += std::to_string(event.amount); });
    // Upper and lower case make no difference to the name. c runs first, then b answers false and
    // a isn't reached.
    EXPECT_EQ(sent(), "cb");
    channel.removeEventListener(second);
    EXPECT_EQ(sent(), "ca");
    EXPECT_EQ(sent({"关闭窗口", 7}), "7");
    EXPECT_EQ(sent({"nobody"}), "");
}

TEST_F(Listeners, MayChangeWhileAnEventIsOnItsWay) {
    const auto first = channel.addEventListener("hit", noting("a"));
    channel.addEventListener("hit", noting("b"));
    EventMixin<Event>::Listener self = 0;
    // self is captured by reference because it gets its value only after the lambda is built. The
    // long text is read after the listener has removed itself, so it must outlive its removal
    // until it returns.
    self = channel.addEventListener("hit", [&, text = std::string(100, 'x')](const Event&) {
        channel.removeEventListener(self);
        channel.removeEventListener(first);
        for (int i = 0; i < 100; ++i) channel.addEventListener("later", noting("d"));
        channel.addEventListener("hit", noting("c"));
        channel.dispatchEvent({"nested"});
        called += text.substr(0, 1);
    });
    channel.addEventListener("nested", noting("n"));
    channel.addEventListener("hit", [](const Event&) { throw std::runtime_error("broken"); });
    // The throwing one comes first and is passed over; a is already removed, and c has to wait for
    // the next event.
    EXPECT_EQ(sent(), "nxb");
    EXPECT_EQ(sent(), "cb");
}
