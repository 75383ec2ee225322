#pragma once
#include <map>

#include "client/client.h"
#include "client/lib/perLogin.h"
#include "client/text/gameString.h"
#include "model/packets/activities.h"

namespace engine {
class Layout;
}

// Which activities run now. What each of them is about stands with its own windows.
inline struct ActivityDataModule {
    bool checkActivityOpening(std::uint8_t activityID) const;
    // Seconds until it ends; below 0 once it has. 0 for one that nobody has heard of.
    std::int64_t getActivityRemainTime(std::uint8_t activityID) const;

    void receiveQueryActivityInfo(const packet::ActivityTimes& times);

private:
    using Times = packet::ActivityTimes::Row;
    PerLogin<std::map<std::uint8_t, Times>> times_;
} activityData;

// What is left of an activity, in the <remaining/> of its window. When it ends, the window shows its data anew.
void activityTimeCount(const Layout& window, std::uint8_t activityID,
                       const char* text = GameString::Activity_remaining);
