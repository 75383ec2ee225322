/*
 * Passes functions from any thread to the frame loop through one list guarded by a mutex.
 */
#include "engine/mainThread.h"

#include <mutex>
#include <vector>

#include "engine/error.h"

namespace engine {

namespace {
std::mutex mutex;
std::vector<std::function<void()>> posted;
}  // namespace

void nextFrame(std::function<void()> function) {
    const std::lock_guard lock(mutex);
    posted.push_back(std::move(function));
}

bool runPosted() {
    std::vector<std::function<void()>> due;
    {
        const std::lock_guard lock(mutex);
        // Only the swap is locked, so a running function can call nextFrame without a deadlock;
        // what it posts waits for the next call.
        due.swap(posted);
    }
    for (const auto& function : due) guarded(function);
    return !due.empty();
}

}  // namespace engine
