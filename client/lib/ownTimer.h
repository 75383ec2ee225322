#pragma once
#include <memory>
#include <utility>

#include "engine/scheduler.h"

// A timer that ends with whatever keeps it: with the player's data at a log-out, with a window's state when it closes.
// Another one set in its place ends it too.
class OwnTimer {
public:
    OwnTimer() = default;
    OwnTimer(const OwnTimer&) = delete;
    ~OwnTimer() { stop(); }
    OwnTimer& operator=(engine::Scheduler::Timer timer) {
        stop();
        timer_ = timer;
        return *this;
    }
    void stop() { engine::scheduler.remove(std::exchange(timer_, 0)); }
    bool running() const { return engine::scheduler.running(timer_); }

private:
    engine::Scheduler::Timer timer_ = 0;
};

// For a button that brings something new to look at, or takes ingots without a question: the second half of a double
// click would pass over it unread, or pay again.
//     onTap("btnRefresh", unhurried([this] { refresh(); }));
template <class Handler>
auto unhurried(Handler handler) {
    return [handler = std::move(handler), pause = std::make_shared<OwnTimer>()] {
        constexpr float doubleClick = 0.6f;
        if (pause->running()) return;
        *pause = engine::scheduler.after(doubleClick, [] {});
        handler();
    };
}
