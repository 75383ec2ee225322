#pragma once
#include "client/lib/window.h"

// How many shall it be? The end function is told.
class ShopDuiHuanWindow : public PickerWindow<std::uint8_t> {
public:
    // Of a stack in the bag, to be used or opened.
    void pushWindow(std::uint32_t itemID);

private:
    void showData() override;
    void step(int by);
    void confirm();

    struct State {
        std::uint32_t itemID = 0;
        int count = 1;
    };
    PerOpening<State> now_{*this};
};
inline ShopDuiHuanWindow shopDuiHuanWindow;
