#pragma once
#include "client/lib/window.h"

// The arena's award of a day.
class AwardWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern AwardWindow awardWindow;
