#pragma once
#include "client/lib/window.h"

// On what the player cultivates: another cushion, a blessing, and off he goes.
class XiuXianWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern XiuXianWindow xiuXianWindow;

// The valley's rules.
class XiuXianShuoMingWindow : public Window {
public:
    void pushWindow() { open("xiuxianshuomingwin"); }
};
extern XiuXianShuoMingWindow xiuXianShuoMingWindow;
