#pragma once
#include <cstdint>

#include "client/lib/window.h"

// The heads that the player may choose: some that everybody has, and those of his silver partners.
class HeadChangeWindow : public Window {
public:
    void pushWindow();

private:
    void choose(std::uint16_t templateID);

    struct State {
        std::uint16_t chosen = 0;
    };
    PerOpening<State> now_{*this};
};
extern HeadChangeWindow headChangeWindow;
