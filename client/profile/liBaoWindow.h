#pragma once
#include "client/lib/window.h"
#include "model/packets/role.h"

// Where the player types in a gift code.
class LiBaoWindow : public Window {
public:
    void pushWindow();
    void receiveDuiHuanLiBao(const packet::GiftCodeRedeemed& answer);
};
extern LiBaoWindow liBaoWindow;
