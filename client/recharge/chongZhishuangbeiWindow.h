#pragma once
#include "client/lib/window.h"

// Tells that recharging brings more than usual now.
class ChongZhishuangbeiWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern ChongZhishuangbeiWindow chongZhishuangbeiWindow;
