#pragma once
#include "client/lib/window.h"

// Ranks of the arena that bring ingots, and who got some last time.
class AreaLuckRankWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern AreaLuckRankWindow areaLuckRankWindow;
