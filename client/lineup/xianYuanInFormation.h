#pragma once
#include "client/lib/window.h"

// All bonds of those who fight, and what was made for them: under each name, what it is and whether it works.
class XianYuanInFormation : public Window {
public:
    void pushWindow();
};
extern XianYuanInFormation xianYuanInFormation;
