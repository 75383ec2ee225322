#pragma once
#include "client/lib/window.h"

// The gift for the first recharge.
class FirstRechargeWindowModule : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void showGift();
};
extern FirstRechargeWindowModule FirstRechargeWindow;
