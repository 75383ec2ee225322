#pragma once
#include "client/lib/window.h"

// The guild's roll call: the more members come, the more chests open for all.
class XianMengCheckinWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern XianMengCheckinWindow xianMengCheckinWindow;
