#pragma once
#include "client/lib/window.h"

// What can be had for money. Nobody can pay here.
class ChongZhiWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern ChongZhiWindow chongZhiWindow;
