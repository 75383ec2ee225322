#pragma once
#include "client/lib/window.h"

// What the leader has to say: to the members, and to those who look for a guild.
class XianMengSetWindow : public Window {
public:
    void pushWindow();

private:
    void confirm();
};
extern XianMengSetWindow xianMengSetWindow;
