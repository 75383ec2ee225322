#pragma once
#include <cstdint>

#include "model/packets/reward.h"
#include "server/account.h"

// Numbers of the present day and week, which begins on Monday.
int gameDay();
int gameWeek();
std::int64_t midnight(int day);  // with which that day begins
// When the clocks show that hour of the day: where summer time begins or ends, it isn't as long after midnight as else.
std::int64_t atHour(int day, int hour);
// The last day whose ranks are settled: that happens at 21 o'clock.
int settledDay();

// Daily counters, by TimesCDType.

int timesLeft(Account& account, int key);
int extraTimesOf(Account& account, int key);  // a day, by his VIP level
// Uses one: takes what it costs by the rule, counts it and tells the client. False, and nothing happens, if none is
// left, the player still has to wait, or he can't pay.
bool useTimes(Account& account, int key);
// For what has a price besides: both are paid, or neither.
bool useTimes(Account& account, int key, const packet::Reward& price);
// For what costs nothing once its wait is over: begins the next wait. False, and nothing happens, while more than
// `early` seconds are left.
bool startWait(Account& account, int key, int early = 0);
void addTimes(Account& account, int key, int more);
void renewTimes(Account& account, int key);  // as a new day does
int timesUsed(Account& account, int key);
// Something has happened once more. Nobody has to be able to use it.
void countUse(Account& account, int key);
// Nothing can be used for so many seconds.
void waitFor(Account& account, int key, int seconds);
bool hasWaited(Account& account, int key);  // that time is over
void sendTimes(Account& account);
// A new VIP level adds its uses to those of today.
void changeVipLevel(Account& account, int level);
