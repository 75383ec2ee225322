#include "engine/scheduler.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "engine/error.h"
#include "engine/node.h"

namespace engine {

Scheduler::Timer Scheduler::add(Entry entry) {
    entry.timer = ++last_;
    entries_.push_back(std::make_unique<Entry>(std::move(entry)));
    return last_;
}

Scheduler::Timer Scheduler::every(float seconds, std::function<void()> callback, Pace pace) {
    return add(
        {.callback = [callback = std::move(callback)](float) { callback(); }, .interval = seconds, .pace = pace});
}

Scheduler::Timer Scheduler::after(float seconds, std::function<void()> callback, Pace pace) {
    return add({.callback = [callback = std::move(callback)](float) { callback(); },
                .interval = seconds,
                .pace = pace,
                .once = true});
}

Scheduler::Timer Scheduler::eachFrame(std::function<void(float)> callback, Pace pace) {
    return add({.callback = std::move(callback), .pace = pace});
}

void Scheduler::remove(Timer timer) {
    // Its callback may be running: the entry itself goes when the step is over.
    for (const auto& entry : entries_)
        if (timer != 0 && entry->timer == timer) entry->timer = 0;
}

bool Scheduler::running(Timer timer) const {
    return timer != 0 &&
           std::any_of(entries_.begin(), entries_.end(), [&](auto& entry) { return entry->timer == timer; });
}

void Scheduler::step(float clockSeconds, float scaledSeconds) {
    // Timers started by a callback wait for the next frame.
    for (std::size_t index = 0, count = entries_.size(); index < count; ++index) {
        Entry& entry = *entries_[index];
        const float seconds = entry.pace == Pace::clock ? clockSeconds : scaledSeconds;
        entry.elapsed += seconds;
        if (entry.timer == 0 || entry.elapsed < entry.interval) continue;
        // What has been let go ends its timers only now.
        emptyGraveyard();
        if (entry.timer == 0) continue;
        entry.elapsed = entry.interval > 0 ? std::fmod(entry.elapsed, entry.interval) : 0;
        if (entry.once) entry.timer = 0;
        guarded([&] { entry.callback(seconds); });
    }
    const auto stays = [](const auto& entry) { return entry->timer != 0; };
    if (std::all_of(entries_.begin(), entries_.end(), stays)) return;
    const auto removed = std::stable_partition(entries_.begin(), entries_.end(), stays);
    // What a callback holds may itself remove timers when it goes.
    std::vector<std::unique_ptr<Entry>> gone;
    std::move(removed, entries_.end(), std::back_inserter(gone));
    entries_.erase(removed, entries_.end());
}

}  // namespace engine
