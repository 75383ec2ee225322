#pragma once
#include "client/lib/window.h"

// Packs of presents for whoever has bought enough ingots.
class ChongZhiHuiKuiWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void claim();

    struct State {
        int tier = 1;
    };
    PerOpening<State> now_{*this};
};
extern ChongZhiHuiKuiWindow chongZhiHuiKuiWindow;
