#pragma once
#include <cstdint>

// activity.xml: the activities that there are. The server says when they run.
struct ActivityRow {
    std::uint8_t activityID = 0;  // ActivityID
};
