#pragma once
#include "client/lib/window.h"

// A partner in the spotlight: draws bring him nearer, and stages on the way tell how near.
class XianShiShenJiangWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void draw(int count);
};
extern XianShiShenJiangWindow xianShiShenJiangWindow;
