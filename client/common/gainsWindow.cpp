#include "client/common/gainsWindow.h"

#include "client/lib/commonLib.h"
#include "engine/bitmapLabel.h"
#include "engine/dataList.h"

// What the player has gained is told in full: only whole 万 are written as such.
static void showGains(const Layout& row, const std::vector<Reward>& gains) {
    showRewards(row.get("slots"), gains);
    for (std::size_t index = 0; index < gains.size(); ++index) {
        const std::uint32_t number = gains[index].number;
        auto* const count = row.get("slots")->children()[index]->get<BitmapLabel>("count");
        setCCLabelBMFont(count, number, {}, number % 10000 == 0);
    }
}

void GainsWindow::pushWindow(const std::vector<Reward>& gains) {
    if (!open("mutilUseItem")) return;
    onTap("btnCheck", [this] { close(); });
    constexpr std::size_t inARow = 5;
    std::vector<std::vector<Reward>> rows;
    for (std::size_t first = 0; first < gains.size(); first += inARow)
        rows.emplace_back(gains.begin() + first, gains.begin() + std::min(first + inARow, gains.size()));
    auto* list = get<KXDataList>("rewards");
    list->showRows(rows, showGains);
    // A single row stands in the middle, and larger.
    if (list->count() != 1) return;
    constexpr float scale = 1.4f;
    list->setScale(scale);
    list->setPosition(list->position() - Point{0, list->item(0)->size().height / 2 * scale});
}
