#pragma once
#include <algorithm>
#include <ctime>
#include <string>
#include <vector>

// One row of the table: a figure that should stay within its target.
void report(const std::string& figure, const std::string& value, const std::string& target, bool within,
            const std::string& against);
void report(const std::string& figure, double value, double target, const std::string& unit,
            const std::string& against);

// How often `new` was called so far.
std::size_t allocations();

inline double milliseconds(clockid_t clock = CLOCK_MONOTONIC) {
    timespec time{};
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// How many milliseconds of the processor two ways to do the same cost, in the calling thread. Both take turns, so that
// a busy machine slows both.
struct Comparison {
    double first = 0, second = 0;
    double ratio() const { return first / second; }
};
Comparison compare(const auto& first, const auto& second, int rounds) {
    std::vector<double> times[2];
    for (int round = 0; round < rounds; ++round) {
        const double start = milliseconds(CLOCK_THREAD_CPUTIME_ID);
        first();
        const double middle = milliseconds(CLOCK_THREAD_CPUTIME_ID);
        second();
        times[0].push_back(middle - start);
        times[1].push_back(milliseconds(CLOCK_THREAD_CPUTIME_ID) - middle);
    }
    for (auto& list : times) std::sort(list.begin(), list.end());
    return {times[0][rounds / 2], times[1][rounds / 2]};
}
