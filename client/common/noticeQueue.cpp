/*
 * Hands out queued callbacks one at a time, at the beat of a timer.
 */
#include "client/common/noticeQueue.h"

using engine::scheduler;

void NoticeQueue::add(std::function<void()> show) {
    waiting_->push_back(std::move(show));
    if (scheduler.running(timer_)) return;
    // As fast as the notices themselves move.
    timer_ = scheduler.every(
        secondsApart_, [this] { showNext(); }, engine::Scheduler::Pace::scaled);
    showNext();
}

void NoticeQueue::showNext() {
    // The timer outlives the last notice by a beat, so one added meanwhile still keeps its
    // distance.
    if (waiting_->empty()) return scheduler.remove(timer_);
    if (waits_ && waits_()) return;
    const auto show = std::move(waiting_->front());
    waiting_->pop_front();
    show();
}
