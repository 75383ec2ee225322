#pragma once
#include "client/lib/window.h"

// What a guild does together, besides building and fighting. No screen opens it.
class XianMengActivityWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern XianMengActivityWindow xianMengActivityWindow;
