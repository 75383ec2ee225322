#pragma once
#include "client/lib/window.h"

// Six feats of the first days, each with an award that only the first players may get.
class MuBiaoWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void claim();

    struct State {
        int target = 1;
    };
    PerOpening<State> now_{*this};
};
extern MuBiaoWindow muBiaoWindow;
