#pragma once
#include "client/havoc/havocWindow.h"

// The road through heaven, with its five games. No screen opens it.
class DaNaoTianGongWindow : public HavocWindow {
public:
    void pushWindow();

private:
    void showData() override;
    void enter(int guanQia);
};
inline DaNaoTianGongWindow daNaoTianGongWindow;
