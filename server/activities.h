#pragma once
#include "model/enumerations.h"

// Whether an activity runs now.
bool activityRuns(int activityID);
struct ActivityPeriod {
    std::int64_t start = 0, end = 0;  // Unix seconds
};
// When it runs, or will run next; nothing for one that only scripts begin.
ActivityPeriod activityPeriod(int activityID);
// Whether what the player did since then belongs to the period with that start. It begins at midnight, which is another
// moment for a player who has travelled.
bool isSamePeriod(std::int64_t since, std::int64_t start);
