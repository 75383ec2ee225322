#include "client/common/runningBar.h"

#include <algorithm>
#include <vector>

#include "engine/actions.h"
#include "engine/progressTimer.h"

// An old treasure can lift a new one by fifty levels: nobody waits half a minute for the number on the bar.
static constexpr int mostFullRuns = 3;

void RunningBar::show(ProgressTimer& bar, float percentage, int level, std::function<void()> stands) {
    const std::optional<Shown> before = std::exchange(shown_, Shown{percentage, level});
    if (before == shown_) return;
    bar.stopAllActions();
    if (!before) {
        bar.setPercentage(percentage);
        return stands();
    }

    const auto runTo = [this](float from, float to) {
        return progressFromTo(secondsForAll_ * (to - from) / 100, from, to);
    };
    float from = bar.percentage();
    std::vector<ActionPointer> runs;
    const int full = std::max(level - before->level, percentage < from ? 1 : 0);
    for (int run = std::min(full, mostFullRuns); run > 0; --run) {
        runs.push_back(runTo(from, 100));
        from = 0;
    }
    runs.push_back(runTo(from, percentage));
    runs.push_back(call(std::move(stands)));
    bar.runAction(sequence(std::move(runs)));
}
