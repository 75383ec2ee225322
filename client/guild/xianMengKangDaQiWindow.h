#pragma once
#include "client/lib/window.h"

// One of the guild's three banners is carried for jade, once a day.
class XianMengKangDaQiWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern XianMengKangDaQiWindow xianMengKangDaQiWindow;
