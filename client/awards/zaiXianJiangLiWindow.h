#pragma once
#include "client/lib/window.h"

// An award for the time online; the next one takes longer.
class ZaiXianJiangLiWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern ZaiXianJiangLiWindow zaiXianJiangLiWindow;
