#pragma once
#include "client/lib/window.h"
#include "model/enumerations.h"

// The guild's shop: things for each member, and treasures that all members share.
class XianMengShopWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void showCountDown();
    void buy(std::uint32_t goodsID);

    struct State {
        XMShopType::Value tab = XMShopType::DaoJu;
    };
    PerOpening<State> now_{*this};
};
extern XianMengShopWindow xianMengShopWindow;
