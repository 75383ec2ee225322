#pragma once
#include "client/lib/window.h"

// What came of ten snatches at once: empty until the server has told.
class DuobaoTenWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void showPrizes();
};
extern DuobaoTenWindow duobaoTenWindow;
