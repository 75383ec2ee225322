#include "client/common/runningBar.h"

#include "engine/actions.h"
#include "engine/progressTimer.h"

void RunningBar::show(ProgressTimer& bar, float percentage) {
    const std::optional<float> before = std::exchange(shown_, percentage);
    if (before == percentage) return;
    bar.stopAllActions();
    if (!before) return bar.setPercentage(percentage);

    const auto runTo = [](float from, float to) {
        constexpr float secondsForAll = 0.2f;
        return progressFromTo(secondsForAll * (to - from) / 100, from, to);
    };
    const float now = bar.percentage();
    bar.runAction(percentage < now ? sequence(runTo(now, 100), runTo(0, percentage)) : runTo(now, percentage));
}
