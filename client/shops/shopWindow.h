#pragma once
#include "client/lib/window.h"
#include "model/enumerations.h"

// A shop for one currency: ingots, arena jade or honour.
class ShopWindow : public Window {
public:
    void pushWindow(ShopWndType::Value kind);

private:
    void showData() override;
    void buy(std::uint32_t goodsID);

    struct State {
        ShopWndType::Value kind = ShopWndType::juBaoPeng;
    };
    PerOpening<State> now_{*this};
};
extern ShopWindow shopWindow;
