#pragma once
#include "client/lib/window.h"

// A check-in with an award for each of thirty days.
class KaiFuQianDaoWindow : public Window {
public:
    void pushWindow() { open("kaifuqiandaowin"); }

private:
    void showData() override;
};
extern KaiFuQianDaoWindow kaiFuQianDaoWindow;
