#include "client/battle/instanceChouQianWindow.h"

void InstanceChouQianWindow::pushWindow(const LotDraw&) {
    if (!open("chouqian")) return;
    onTap("btnConfirm", [this] { close(); });
    onTap("btnDuoBaoAgain", [this] {
        again_ = true;
        close();
    });
}

void InstanceChouQianWindow::setEndFun(std::function<void(bool again)> endFun) {
    again_ = false;
    Window::setEndFun([this, endFun = std::move(endFun)] {
        if (endFun) endFun(std::exchange(again_, false));
    });
}
