/*
 * Shows the awards of one layer, with a heading for those already won or still ahead.
 */
#include "client/tower/currAwardWindow.h"

CurrAwardWindow currAwardWindow;

void CurrAwardWindow::pushWindow(const std::vector<Reward>& awards, bool won) {
    if (!open("currAwardWin")) return;
    get("node_Prew")->setVisible(!won);
    get("node_Award")->setVisible(won);
    showRewards(get("rewards"), awards);
    onTap("btnLingQu", [this] { close(); });
}
