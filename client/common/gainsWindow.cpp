#include "client/common/gainsWindow.h"

#include "engine/dataList.h"

void GainsWindow::pushWindow(const std::vector<Reward>& gains) {
    if (!open("mutilUseItem")) return;
    onTap("btnCheck", [this] { close(); });
    auto* list = get<KXDataList>("rewards");
    constexpr std::size_t inARow = 5;
    for (std::size_t first = 0; first < gains.size(); first += inARow) {
        const auto row = Layout::read("mutilItem");
        showRewards(row->get("slots"),
                    std::vector(gains.begin() + first, gains.begin() + std::min(first + inARow, gains.size())));
        list->addDataItem(row);
    }
    // A single row stands in the middle.
    if (list->count() == 1) list->setPosition(list->position() - Point{0, list->item(0)->size().height / 2});
}
