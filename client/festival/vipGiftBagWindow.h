#pragma once
#include "client/lib/window.h"

struct VipGiftBag;

// Bags full of presents, one for each VIP level: some are free, the others cheaper than they were.
class VipGiftBagWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern VipGiftBagWindow vipGiftBagWindow;

// What lies in one.
class VipGiftDetailWindow : public Window {
public:
    void pushWindow(std::uint16_t chestID);
};
extern VipGiftDetailWindow vipGiftDetailWindow;
