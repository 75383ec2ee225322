#pragma once
#include "client/lib/window.h"

// The moon festival's lanterns: one of each, or ten, for a present by chance.
class ZhongQiuDuiHuanWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern ZhongQiuDuiHuanWindow zhongQiuDuiHuanWindow;
