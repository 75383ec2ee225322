#pragma once
#include "client/lib/window.h"

// The player's profile, and the way to settings, gift codes, and another name or head.
class HeadSetWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern HeadSetWindow headSetWindow;
