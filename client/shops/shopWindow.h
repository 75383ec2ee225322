#pragma once
#include <cstdint>
#include <string_view>

#include "client/lib/window.h"
#include "model/enumerations.h"

// A shop for one currency: ingots, arena jade or honour.
class ShopWindow : public Window {
public:
    void pushWindow(ShopWndType::Value kind);

private:
    void showData() override;

    struct State {
        ShopWndType::Value kind = ShopWndType::juBaoPeng;
    };
    PerOpening<State> now_{*this};
};
extern ShopWindow shopWindow;

// Sells an item that is missing over that window. Who can't pay for it, or buy it for ingots, only reads so.
void sellMissing(Node* window, std::uint16_t itemID, std::string_view text);
