#include <fmt/format.h>

#include "bench/measure.h"
#include "engine/dataList.h"
#include "engine/layout.h"
#include "engine/textLabel.h"

namespace {
// Builds the mailbox with 100 letters and answers the milliseconds that it took.
double openWindow() {
    const double start = milliseconds(CLOCK_THREAD_CPUTIME_ID);
    const auto window = engine::Layout::read("mailwin");
    auto* list = window->get<engine::KXDataList>("mailList");
    for (int number = 1; number <= 100; ++number) {
        const auto row = engine::Layout::read("mailwinitem");
        row->get<engine::TextLabel>("labMailName")->setText(fmt::format("竞技场 {}", number));
        list->addDataItem(row);
    }
    return milliseconds(CLOCK_THREAD_CPUTIME_ID) - start;
}
}  // namespace

void measureWindow() {
    engine::Layout::read("AlertWindow");  // the theme has been read long before
    const double first = openWindow(), again = openWindow();
    report("opening a window of 100 rows", first, 16, "ms",
           fmt::format("one frame; the second time: {:.2f} ms", again));
}
