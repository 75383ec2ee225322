/*
 * Answers the time either from the system or, once simulate() has been called, from two values: a
 * start and the seconds passed since. now() is their sum in whole seconds, while seconds() gives
 * only the latter, so skipTo() can move one without the other. The rest converts Unix seconds to
 * local dates and back.
 */
#include "engine/clock.h"

#include <chrono>
#include <cmath>
#include <ctime>
#include <stdexcept>

namespace engine::clock {

namespace {
bool isSimulated = false;
std::int64_t simulatedStart = 0;
double simulatedSeconds = 0;

std::tm localTime(std::int64_t unixSeconds) {
    const std::time_t time = unixSeconds;
    std::tm parts{};
    localtime_r(&time, &parts);
    return parts;
}
}  // namespace

std::int64_t now() {
    if (isSimulated) return simulatedStart + static_cast<std::int64_t>(std::floor(simulatedSeconds));
    return std::time(nullptr);
}

double seconds() {
    if (isSimulated) return simulatedSeconds;
#ifdef CLOCK_BOOTTIME
    // The steady clock stands still while the device sleeps.
    std::timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return static_cast<double>(time.tv_sec) + 1e-9 * static_cast<double>(time.tv_nsec);
#else
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
#endif
}

void simulate(std::int64_t start) {
    // now() has to be read before the seconds go back to 0, as the clock may be simulated already.
    simulatedStart = start != 0 ? start : now();
    simulatedSeconds = 0;
    isSimulated = true;
}

void advance(double seconds) { simulatedSeconds += seconds; }
void skipTo(std::int64_t unixSeconds) {
    if (!isSimulated) throw std::logic_error("time passes by itself");
    // With start 1000 and 5 seconds passed, skipping to 2000 adds 995: now() says 2000, seconds()
    // still 5.
    simulatedStart += unixSeconds - now();
}
bool simulated() { return isSimulated; }

Date localDate(std::int64_t unixSeconds) {
    const std::tm parts = localTime(unixSeconds);
    // tm counts years from 1900, and months and weekdays from 0.
    return {parts.tm_year + 1900, parts.tm_mon + 1, parts.tm_mday,    parts.tm_hour,
            parts.tm_min,         parts.tm_sec,     parts.tm_wday + 1};
}

std::int64_t fromLocalDate(const Date& date) {
    std::tm parts{};
    parts.tm_year = date.year - 1900;
    parts.tm_mon = date.month - 1;
    parts.tm_mday = date.day;
    parts.tm_hour = date.hour;
    parts.tm_min = date.minute;
    parts.tm_sec = date.second;
    parts.tm_isdst = -1;  // summer time or not: the system knows
    // Parts out of range carry over: 32 January is 1 February.
    return std::mktime(&parts);
}

std::string localText(std::int64_t unixSeconds, const char* format) {
    const std::tm parts = localTime(unixSeconds);
    char text[200];
    // strftime answers 0 if the text doesn't fit, which gives an empty string.
    return std::string(text, std::strftime(text, sizeof text, format, &parts));
}

}  // namespace engine::clock
