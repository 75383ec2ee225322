/*
 * Shows the arena's lucky ranks in two lists, the present ones and last time's winners. Opening
 * asks the server for them, and showData fills both lists from areaData.
 */
#include "client/arena/areaLuckRankWindow.h"

#include <fmt/format.h>

#include "client/arena/areaData.h"
#include "client/lib/askFor.h"
#include "engine/dataList.h"
#include "engine/digital.h"

AreaLuckRankWindow areaLuckRankWindow;

void AreaLuckRankWindow::pushWindow() {
    if (open("jingJiChangLuckyRankList")) askFor(layout(), [] { areaData.sendAreaLuckRankInfo(); });
}

void AreaLuckRankWindow::showData() {
    // Generic because the two lists hold different types; a winner's row gets the same two values
    // and then his name.
    const auto show = [](Layout& row, const auto& lucky) {
        row.get<Digital>("digitalRank")->SetNumber(lucky.rank);
        row.setText("labYuanBao", fmt::to_string(lucky.yuanBaoCount));
    };
    const auto& [ranks, winners] = areaData.getLuckyRanks();
    get<KXDataList>("memberListNow_scrollview")->showRows(ranks, show);
    get<KXDataList>("memberListLast_scrollview")->showRows(winners, [show](Layout& row, const auto& winner) {
        show(row, winner);
        row.setText("labName", winner.name);
    });
}
