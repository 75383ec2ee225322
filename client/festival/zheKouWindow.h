#pragma once
#include "client/lib/window.h"

// Four things, cheap for a while, and only a few of each.
class ZheKouWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern ZheKouWindow zheKouWindow;
