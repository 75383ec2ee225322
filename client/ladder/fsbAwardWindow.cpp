/*
 * Shows the chests earned by ladder wins and sends the claims for them. The work is done by two
 * free functions on a given layout, so more than one window can use them. connectWinChests ties
 * the buttons once a layout is open; showWinChests then writes the state held in fengshenbangData,
 * as often as that is shown anew.
 */
#include "client/ladder/fsbAwardWindow.h"

#include <fmt/format.h>

#include "client/common/needs.h"
#include "client/common/rewardDetails.h"
#include "client/common/sceneManage.h"
#include "client/ladder/fengshenbangData.h"
#include "engine/progressTimer.h"
#include "engine/sprite.h"
#include "model/ladderRules.h"

FSBAwardWindow fsbAwardWindow;

static void claim(int chest) {
    if (!hasRoomForItem()) return;
    fengshenbangData.sendReceiveWinAward(chest);
}

void connectWinChests(const Layout& in) {
    for (const WinChest& row : fengshenbangData.getFSBChestData()) {
        // The taps keep a copy of the id, because they run long after this loop has ended.
        const int chest = row.id;
        Screen::onTap(in.get<MenuItem>(fmt::format("btnBaoXiang{}", chest)),
                      [chest] { showDetails(sceneManage.getCurrScene(), winChestItem(chest)); });
        Screen::onTap(in.get<MenuItem>(fmt::format("btnLingQu{}", chest)), [chest] { claim(chest); });
    }
}

void showWinChests(Layout& in) {
    const int wins = fengshenbangData.getWinTimes();
    in.setText("winTimes", fmt::format("{}胜", wins));
    // The bar is full at the wins of the last chest: if that needs 20, 5 wins give 25. The list
    // must not be empty here.
    in.get<ProgressTimer>("winTimeProgress")
        ->setPercentage(100 * static_cast<float>(wins) / fengshenbangData.getFSBChestData().back().cishu);
    for (const auto& [chest, needed] : fengshenbangData.getFSBChestData()) {
        const bool claimed = fengshenbangData.chestIsClaimed(chest), reached = wins >= needed;
        in.setText(fmt::format("labWins{}", chest), fmt::format("{}胜", needed));
        in.get<Sprite>(fmt::format("imgStar{}", chest))
            ->setPicture(reached ? "fengshenban_11.png" : "fengshenban_10.png");
        in.get(fmt::format("imgYiLingQu{}", chest))->setVisible(claimed);
        // A claimed chest keeps its lit star, but its button goes dead.
        in.get<MenuItem>(fmt::format("btnLingQu{}", chest))->setEnabled(reached && !claimed);
    }
}

void FSBAwardWindow::pushWindow() {
    if (open("newFSBWinAward")) connectWinChests(layout());
}
void FSBAwardWindow::showData() { showWinChests(layout()); }
