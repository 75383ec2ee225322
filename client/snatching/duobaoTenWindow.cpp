/*
 * Shows the result of ten snatches: first the attempts and the shard, if it was won, then the
 * prizes in their place at a tap. The data comes from duobaoData, and until the answer is there
 * the window opens with its draw button disabled.
 */
#include "client/snatching/duobaoTenWindow.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>

#include "client/common/getItemNotice.h"
#include "client/common/rewardSlot.h"
#include "client/lib/colorLib.h"
#include "client/snatching/duobaoData.h"
#include "engine/dataList.h"
#include "engine/textLabel.h"

DuobaoTenWindow duobaoTenWindow;

void DuobaoTenWindow::pushWindow() {
    if (!open("newDuoBaoWin3")) return;
    onTap("btnConfirm", [this] { close(); });
    onTap("btnDraw", [this] { showPrizes(); });
}

void DuobaoTenWindow::showData() {
    const auto& ten = duobaoData.getSnatchedTen();
    // showPrizes() reads the result without checking for it, so the button must stay disabled
    // while there is none.
    get<MenuItem>("btnDraw")->setEnabled(ten.has_value());
    if (!ten) return;
    const bool got = ten->shardID != 0;
    get("success")->setVisible(got);
    get("noShardImage")->setVisible(!got);
    if (got) {
        const Reward shard{GetGameItemType::Item, ten->shardID, 1};
        showReward(get("success")->get("shard"), shard, nullptr);
        setText("successNote", rewardName(shard));
        get("successNote")->setColor(getInkByQuality(rewardQuality(shard)));
    }
    setText("drawCount", fmt::to_string(ten->attempts));
    // One row for each attempt, numbered from 1: three attempts give 1, 2, 3.
    std::vector<int> attempts(static_cast<std::size_t>(ten->attempts));
    std::iota(attempts.begin(), attempts.end(), 1);
    get<KXDataList>("attemptList")->showRows(attempts, [](Layout& row, int attempt) {
        row.setText("attempt", fmt::to_string(attempt));
    });
}

// In place of the attempts.
void DuobaoTenWindow::showPrizes() {
    get("attemptList")->setVisible(false);
    get("prizes")->setVisible(true);
    const auto& prizes = duobaoData.getSnatchedTen()->prizes;
    showRewards(get("prizeGrid"), prizes);
    const auto& places = get("prizeGrid")->children();
    // Stops at the shorter of the two: prizes beyond the last place get no name, and places
    // without a prize are left alone.
    for (std::size_t place = 0; place < std::min(places.size(), prizes.size()); ++place) {
        Node* const slot = places[place].get();
        // The number stands beside the name here, so the one on the icon is hidden.
        slot->get("count")->setVisible(false);
        slot->get<TextLabel>("name")->setText(fmt::format("{}*{}", rewardName(prizes[place]), prizes[place].number));
    }
}

static const TellsGains tellsGains{duobaoTenWindow};
