/*
 * Runs the measurements in turn, prints a row for each figure and exits with 1 if one missed its
 * target. The global new is replaced here to count its calls. With an argument the program becomes
 * instead the empty window that measureStart starts from this same executable as a yardstick. The
 * window is opened only after the measurements that come without it.
 */
#include <fmt/format.h>
#include <malloc.h>

#include <cstdlib>
#include <new>

#include "bench/measure.h"
#include "engine/display.h"

namespace {
std::size_t newCalls = 0;
bool allWithin = true;
}  // namespace

// The standard new[] calls this one too, so plain arrays are counted. The deletes below must use
// free, as the memory comes from malloc.
void* operator new(std::size_t size) {
    ++newCalls;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

std::size_t allocations() { return newCalls; }

void report(const std::string& figure, const std::string& value, const std::string& target, bool within,
            const std::string& against) {
    // One miss is enough: a later figure within its target can't undo it.
    allWithin = allWithin && within;
    fmt::print("{:44}{:>14}{:>14}  {:8}{}\n", figure, value, target, within ? "" : "MISSED", against);
    std::fflush(stdout);
}

void report(const std::string& figure, double value, double target, const std::string& unit,
            const std::string& against) {
    const auto text = [&](double number) {
        // Whole numbers go without decimals: 16 stays 16, but 0.5 becomes 0.50.
        return fmt::format("{:.{}f} {}", number, number == static_cast<int>(number) ? 0 : 2, unit);
    };
    report(figure, text(value), text(target), value <= target, against);
}

void measureBattle();
void measureCampaign();
void measureFights();
void measureFrame();
void measureTables();
void measureSaving();
void measureWindow();
void measureStart();
void showEmptyWindow(const std::string& folder);

int main(int count, char** arguments) {
    if (count > 1) showEmptyWindow(arguments[1]);
#ifdef __GLIBC__
    // The system clears what it gets back: that would be measured too.
    mallopt(M_TRIM_THRESHOLD, 16 << 20);
#endif
    fmt::print("{:44}{:>14}{:>14}  {:8}{}\n", "figure", "now", "at most", "", "measured against");
    measureStart();
    measureTables();
    measureFights();
    measureCampaign();
    measureSaving();
    engine::display.openWindow("", 1024, 768, true);
    measureFrame();
    measureWindow();
    measureBattle();
    return allWithin ? 0 : 1;
}
