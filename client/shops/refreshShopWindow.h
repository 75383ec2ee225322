#pragma once
#include "client/lib/window.h"

// The little shop. New goods come four times a day, or at once if the player asks for them.
class RefreshShopWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void showRefreshes();
    void refresh();
    void buy(std::uint32_t goodsID);
};
extern RefreshShopWindow refreshShopWindow;
