#pragma once
#include "client/lib/window.h"

// The moon festival's bowl: presents for those who recharge, in four tiers.
class ZhongQiuJuBaoWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void closed() override;
};
extern ZhongQiuJuBaoWindow zhongQiuJuBaoWindow;
