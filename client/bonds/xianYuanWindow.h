#pragma once
#include <vector>

#include "client/lib/window.h"

// Partners whose stories belong together: who of them is there, what they gain by it, and a reward for all of them.
class XianYuanWindow : public Window {
public:
    void pushWindow();

protected:
    void showData() override;

private:
    void showBond();

    struct State {
        std::vector<std::uint16_t> bonds;  // in the order of the list, which stays while the window is open
        std::uint16_t chosen = 0;
        Point members;  // where the row of pictures stands in the layout
    };
    PerOpening<State> now_{*this};
};
extern XianYuanWindow xianYuanWindow;
