#pragma once
#include "model/enumerations.h"

// Whether an activity runs now.
bool activityRuns(int activityID);
struct ActivityPeriod {
    std::int64_t start = 0, end = 0;  // Unix seconds
};
// When it runs, or will run next; nothing for one that only scripts begin.
ActivityPeriod activityPeriod(int activityID);
