/*
 * Shows the official ranks under three tabs: the player's own with the chests for wins, the
 * salaries, and what each rank strengthens. pushWindow connects the buttons and fills both lists
 * from the table of ranks, while showData writes what belongs to the player himself. The chests
 * come from the functions of the award window, so this layout has to hold their nodes too.
 */
#include "client/ladder/fsbGuanZhiWindow.h"

#include <fmt/format.h>

#include "client/ladder/fengshenbangData.h"
#include "client/ladder/fsbAwardWindow.h"
#include "client/ladder/looks.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"

FSBGuanZhiWindow fsbGuanZhiWindow;

namespace {

constexpr std::uint32_t wan = 10000;

void showRank(Layout& row, const OfficialRank& rank) {
    // Null for a player without a rank; then no row is marked as his.
    const OfficialRank* const own = fengshenbangData.getOfficialPost();
    row.get("own")->setVisible(own && own->id == rank.id);
    showOfficial(row, &rank);
}

void showSalary(Layout& row, const OfficialRank& rank) {
    showRank(row, rank);
    row.setText("labLinQi", fmt::to_string(rank.num));
    // Whole units of ten thousand, the rest is dropped: 250000 reads 25万.
    row.setText("labTongQian", fmt::format("{}万", rank.money / wan));
}

void showStrengthening(Layout& row, const OfficialRank& rank) {
    showRank(row, rank);
    // One line for each property, in the order of the labels, which count from 1.
    const struct {
        PlayerProperty::Value property;
        std::int32_t value;
        std::uint8_t type;
    } lines[] = {{PlayerProperty::Attack, rank.atk, rank.atktype},
                 {PlayerProperty::Defence, rank.def, rank.deftype},
                 {PlayerProperty::HP, rank.hp, rank.hptype}};
    int line = 0;
    for (const auto& [property, value, type] : lines) {
        ++line;
        // A property that gains nothing leaves its two labels blank instead of moving the others
        // up. Type 1 is a plain amount, any other a percentage: 5 reads +5 or +5%.
        const bool any = value > 0;
        row.setText(fmt::format("labPropName{}", line), any ? GameString::PropName[property] : "");
        row.setText(fmt::format("labPropValue{}", line), any ? fmt::format("+{}{}", value, type == 1 ? "" : "%") : "");
    }
}

}  // namespace

void FSBGuanZhiWindow::pushWindow() {
    if (!open("newFSBSalaryWin")) return;
    connectWinChests(layout());
    onTap("btnLingQu", [] { fengshenbangData.sendReceiveSalary(); });
    get<KXDataList>("salaryList")->showRows(fengshenbangData.getAllOfficial(), showSalary);
    get<KXDataList>("scrollShuXing")->showRows(fengshenbangData.getAllOfficial(), showStrengthening);
    showTabs({{"tabBtnAward", "nodeAward"}, {"tabBtnSalary", "nodeSalary"}, {"tabBtnShuXing", "nodeShuXing"}}, 0);
}

void FSBGuanZhiWindow::showData() {
    const OfficialRank* const own = fengshenbangData.getOfficialPost();
    // Without a rank this hides the sign, the plate and the name.
    showOfficial(*get("nodeAward"), own);
    if (own)
        setText("labFengLu", own->money > wan ? fmt::format("{}万", own->money / wan) : fmt::to_string(own->money));
    showWinChests(layout());
}
