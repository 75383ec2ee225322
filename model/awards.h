#pragma once
#include <array>
#include <vector>

#include "model/packets/reward.h"

// What comes together: for a level, a day, a number of times.
struct AwardGroup {
    int number = 0;
    std::vector<packet::Reward> rewards;
};
using AwardGroups = std::vector<AwardGroup>;  // in the order of the table

const AwardGroups& loginAwards();    // by day, 1 to 7
const AwardGroups& onlineAwards();   // by number, from 1
const AwardGroups& levelAwards();    // by player level
const AwardGroups& checkinAwards();  // by day, 1 to 30
// Empty if there is none.
const std::vector<packet::Reward>& awardOf(const AwardGroups& groups, int number);

// On how many days there is something for logging in, and for checking in.
inline constexpr int loginAwardDays = 28, checkinDays = 30;
// Chests for days checked in.
struct CheckinChest {
    int days = 0;
    std::uint16_t itemID = 0;
};
inline constexpr std::array<CheckinChest, 5> checkinChests{{{3, 145}, {7, 146}, {14, 147}, {21, 148}, {30, 149}}};

// Which login award comes next after so many: the seventh day's comes again and again.
constexpr int loginAwardDay(int claimed) { return claimed < 7 ? claimed + 1 : 7; }
// Which online award the player gets after so many of the day.
constexpr int onlineAwardNumber(int claimed) { return claimed ? claimed : 1; }
