#pragma once
#include "client/lib/window.h"

// Presents for whoever recharges while the activity runs, in six tiers.
class LeichongAwardWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;

    struct State {
        int tier = 1;
    };
    PerOpening<State> now_{*this};
};
extern LeichongAwardWindow leichongAwardWindow;
