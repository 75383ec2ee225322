#pragma once
#include <array>

#include "client/havoc/havocWindow.h"
#include "client/lib/ownTimer.h"

// The third game: treasures fall into the jade pool, and the hero catches them.
class YaoChiWindow : public HavocWindow {
public:
    void pushWindow();

private:
    static constexpr int most = 15;  // that can fall at once

    void showData() override;
    void start();
    void tick();
    void drop();
    void drag(Point point);
    void catchThings();
    void endTurn();
    bool isOver();

    struct Thing {
        bool falls = false;
        int kind = 0;  // its place among the pool's kinds
    };
    struct State {
        int turns = 0, secondsLeft = 0;
        bool plays = false, dragged = false;
        std::array<Thing, most> things;
        std::vector<int> catches;  // by kind
        OwnTimer seconds, drops;
    };
    PerOpening<State> now_{*this};
};
extern YaoChiWindow yaoChiWindow;
