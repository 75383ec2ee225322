#include "client/battle/instanceSettlementWindow.h"

void InstanceSettlementWindow::pushWindow(const Settlement&) {
    if (!open("jiesuanwin")) return;
    onTap("btnComplete", [this] { close(); });
}
