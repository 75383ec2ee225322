#pragma once
#include "client/lib/window.h"

// The wishing pool counts for seven days what the player spends, and then gives a part of it back.
class XuYuanChiWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern XuYuanChiWindow xuYuanChiWindow;
