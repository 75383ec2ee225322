#pragma once
#include "client/lib/ownTimer.h"
#include "client/lib/window.h"

struct MainTask;

// The main quest: a chain that leads a new player through the game.
class ZhuXianWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void claimOrGo();

    struct State {
        int taskID = 0;
        OwnTimer pause;
    };
    PerOpening<State> now_{*this};
};
extern ZhuXianWindow zhuXianWindow;

// The quest that is current, in the bar under the player's name; hidden once the chain has ended.
void showQuestBar(Layout& bar);
