#pragma once
#include "client/lib/window.h"

// How far the player is as a guest of honour, and what each level gives: a page for each.
class VipWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void showPage(int level);

    struct State {
        int page = 1;
    };
    PerOpening<State> now_{*this};
};
extern VipWindow vipWindow;
