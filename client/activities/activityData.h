#pragma once
#include <map>
#include <set>

#include "client/client.h"
#include "client/lib/ownTimer.h"
#include "client/lib/perLogin.h"
#include "client/text/gameString.h"
#include "model/packets/activities.h"

namespace engine {
class Layout;
}

// Which activities run now. What each of them is about stands with its own windows.
struct ActivityDataModule {
    bool checkActivityOpening(std::uint8_t activityID) const;
    // Seconds until it ends; below 0 once it has. 0 for one that nobody has heard of.
    std::int64_t getActivityRemainTime(std::uint8_t activityID) const;

    void receiveQueryActivityInfo(const packet::ActivityTimes& times);

private:
    void look();

    using Times = packet::ActivityTimes::Row;
    struct OfPlayer {
        std::map<std::uint8_t, Times> times;
        std::set<std::uint8_t> running;
        OwnTimer watch;
        int day = 0;  // of the month, when they were told
    };
    PerLogin<OfPlayer> player_;
};
extern ActivityDataModule activityData;

// What is left of an activity, or that it is over, in the <remaining/> of its window. It belongs into showData(): the
// same activity may begin anew.
void activityTimeCount(const Layout& window, std::uint8_t activityID,
                       const char* text = GameString::Activity_remaining);
