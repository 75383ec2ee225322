#pragma once
#include "client/lib/window.h"

// The inn, where partners are recruited: three kinds of incense call them.
class ImmortalHotelWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    // When the next free draw comes, below the price of this one.
    void showFreeDraw(int kind, const char* price, const char* label);
    void light(int kind);  // XianGuanHuoBanType
};
extern ImmortalHotelWindow immortalHotelWindow;
