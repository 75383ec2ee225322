/*
 * Shows gained rewards in a list window, cut into rows, and enlarges the list if one row holds
 * them all.
 */
#include "client/common/gainsWindow.h"

#include "engine/dataList.h"

void GainsWindow::pushWindow(const std::vector<Reward>& gains) {
    if (!open("mutilUseItem")) return;
    onTap("btnCheck", [this] { close(); });
    constexpr std::size_t inARow = 5;
    // Twelve gains give rows of 5, 5 and 2; std::min ends the last one at the vector's end.
    std::vector<std::vector<Reward>> rows;
    for (std::size_t first = 0; first < gains.size(); first += inARow)
        rows.emplace_back(gains.begin() + first, gains.begin() + std::min(first + inARow, gains.size()));
    auto* list = get<KXDataList>("rewards");
    list->showRows(rows, [](Layout& row, const auto& rewards) { showGains(row.get("slots"), rewards); });
    // A single row stands in the middle, and larger.
    if (list->count() != 1) return;
    constexpr float scale = 1.4f;
    list->setScale(scale);
    list->setPosition(list->position() - Point{0, list->item(0)->size().height / 2 * scale});
}
