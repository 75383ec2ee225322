#include "client/battle/levelUpWindow.h"

void LevelUpWindow::pushWindow() {
    if (!open("LevelUp")) return;
    onTap("btnConfirm", [this] { close(); });
}
