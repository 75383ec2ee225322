#pragma once
#include "client/lib/window.h"

// The check-in of a month: a mark for each day, a chest for every few of them, and missed days can be made up.
class QianDaoWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern QianDaoWindow qianDaoWindow;
