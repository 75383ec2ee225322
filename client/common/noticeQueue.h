#pragma once
#include <deque>
#include <functional>

#include "client/lib/perLogin.h"
#include "engine/scheduler.h"

// Shows what comes at once one after another: the first notice immediately, each other some seconds after the one
// before it. After a log-out none of those that still wait is shown.
class NoticeQueue {
public:
    // Nothing is shown as long as `waits` says so.
    explicit NoticeQueue(float secondsApart, bool (*waits)() = nullptr) : secondsApart_(secondsApart), waits_(waits) {}
    void add(std::function<void()> show);

private:
    void showNext();

    PerLogin<std::deque<std::function<void()>>> waiting_;
    engine::Scheduler::Timer timer_ = 0;
    float secondsApart_;
    bool (*waits_)();
};
