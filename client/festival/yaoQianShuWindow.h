#pragma once
#include "client/lib/window.h"

// The money tree: it gives gold for ingots, more for higher levels.
class YaoQianShuWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void shake();
};
extern YaoQianShuWindow yaoQianShuWindow;
