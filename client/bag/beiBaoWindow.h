#pragma once
#include "client/lib/window.h"

// The whole bag as a grid. No screen opens it.
class BeiBaoWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;

    struct State {
        std::size_t tab = 0;
    };
    PerOpening<State> now_{*this};
};
extern BeiBaoWindow beiBaoWindow;
