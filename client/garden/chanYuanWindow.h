#pragma once
#include <cstdint>
#include <functional>

#include "client/lib/window.h"

// The garden: its four halls, the pond for those who want to be alone, and the two partners who meditate for the
// player.
class ChanYuanWindow : public Window {
public:
    void pushWindow();
    void choosePartner(int slot, std::function<void()> chosen = nullptr);

private:
    void showData() override;
    void showSeat(int slot, std::int64_t partnerID);
};
extern ChanYuanWindow chanYuanWindow;

// Its rules.
class ChanYuanHelp : public Window {
public:
    void pushWindow() { open("chanyuanshuomingwin", Mask::closing); }
};
extern ChanYuanHelp chanYuanHelp;
