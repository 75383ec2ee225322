#pragma once
#include "client/lib/window.h"

// The road through heaven, with its five games. No screen opens it.
class DaNaoTianGongWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void enter(int guanQia);
};
extern DaNaoTianGongWindow daNaoTianGongWindow;
