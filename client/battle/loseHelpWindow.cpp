#include "client/battle/loseHelpWindow.h"

void LoseHelpWindow::pushWindow(const Defeat&) {
    if (!open("losehelpwin")) return;
    onTap("btnComplete", [this] { close(); });
}
