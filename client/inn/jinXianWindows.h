#pragma once
#include "client/lib/window.h"

// The dearest incense: it brings one partner or ten, and from time to time a rare one for certain.
class JinXianWindows : public Window {
public:
    void pushWindow();
    // Draws one partner or ten, if the player can; also while the window is closed.
    void draw(int count);

private:
    void showData() override;
};
extern JinXianWindows jinXianWindows;
