#pragma once
#include "client/lib/window.h"

// The gates of the three races, of which some are open each day.
class ShiLianWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void enter(int race);
};
extern ShiLianWindow shiLianWindow;

// How hard the trial shall be.
class ShiLianTypeWindow : public Window {
public:
    void pushWindow(int race);
};
extern ShiLianTypeWindow shiLianTypeWindow;
