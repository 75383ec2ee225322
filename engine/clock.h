#pragma once
#include <cstdint>
#include <string>

// The game's one clock. A scripted run replaces it by a simulated one, which stands still until it is moved on.
namespace engine::clock {

// The device's time in whole Unix seconds.
std::int64_t now();
// Seconds that only grow, also while the device sleeps, for measuring how long something takes.
double seconds();

// From here on time passes only by `advance`. It starts at the given Unix second, or at that of `now`.
void simulate(std::int64_t start = 0);
void advance(double seconds);
// The simulated clock shows another time, but nobody has waited: `seconds` doesn't notice. Throws if it isn't
// simulated.
void skipTo(std::int64_t unixSeconds);
bool simulated();

struct Date {
    int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;
    int weekday = 1;  // Sunday is 1
};
// In the device's time zone.
Date localDate(std::int64_t unixSeconds);
// Without daylight-saving time; `weekday` isn't read.
std::int64_t fromLocalDate(const Date& date);
// As strftime writes it.
std::string localText(std::int64_t unixSeconds, const char* format = "%Y-%m-%d %H:%M:%S");

}  // namespace engine::clock
