#pragma once
#include "client/lib/window.h"

// The garden: its four halls, the pond for those who want to be alone, and the two partners who meditate for the
// player.
class ChanYuanWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void showSeat(int slot, std::int64_t partnerID);
    void choosePartner(int slot);
};
extern ChanYuanWindow chanYuanWindow;

// Its rules.
class ChanYuanHelp : public Window {
public:
    void pushWindow() { open("chanyuanshuomingwin", Mask::closing); }
};
extern ChanYuanHelp chanYuanHelp;
