#pragma once
#include "client/lib/window.h"

// The official ranks: the player's own, what each pays, and what it strengthens.
class FSBGuanZhiWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern FSBGuanZhiWindow fsbGuanZhiWindow;
