#include <fmt/format.h>

#include <ranges>

#include "bench/measure.h"
#include "engine/dataList.h"
#include "engine/layout.h"

namespace {
// Builds the mailbox with 100 letters and answers the milliseconds that it took.
double openWindow() {
    const double start = milliseconds(CLOCK_THREAD_CPUTIME_ID);
    const auto window = engine::Layout::read("mailwin");
    window->get<engine::KXDataList>("mailList")
        ->showRows(std::views::iota(1, 101), [](engine::Layout& row, int number) {
            row.setText("labMailName", fmt::format("竞技场 {}", number));
        });
    return milliseconds(CLOCK_THREAD_CPUTIME_ID) - start;
}
}  // namespace

void measureWindow() {
    engine::Layout::read("AlertWindow");  // the theme has been read long before
    const double first = openWindow(), again = openWindow();
    report("opening a window of 100 rows", first, 16, "ms",
           fmt::format("one frame; the second time: {:.2f} ms", again));
}
