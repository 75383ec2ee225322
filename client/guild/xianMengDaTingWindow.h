#pragma once
#include "client/lib/window.h"

// The guild's hall, where each member builds once a day.
class XianMengDaTingWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void build(int kind);
};
extern XianMengDaTingWindow xianMengDaTingWindow;
