#pragma once
#include "client/lib/window.h"

// An award for every few levels.
class DengJiJiangLiWindow : public Window {
public:
    void pushWindow() { open("dengjijiangliwin"); }

private:
    void showData() override;
};
extern DengJiJiangLiWindow dengJiJiangLiWindow;
