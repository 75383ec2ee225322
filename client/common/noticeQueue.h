#pragma once
#include <deque>
#include <functional>

#include "engine/scheduler.h"

// Shows what comes at once one after another: the first notice immediately, each other some seconds after the one
// before it.
class NoticeQueue {
public:
    explicit NoticeQueue(float secondsApart) : secondsApart_(secondsApart) {}
    void add(std::function<void()> show);

private:
    void showNext();

    std::deque<std::function<void()>> waiting_;
    engine::Scheduler::Timer timer_ = 0;
    float secondsApart_;
};
