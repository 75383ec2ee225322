#pragma once
#include "client/lib/window.h"

// The player has reached another level. Features show it once their battle has gone, if playerInfoData.isLevelUp().
class LevelUpWindow : public Window {
public:
    void pushWindow();

private:
    void showNewSystems();
};
extern LevelUpWindow levelUpWindow;

// Shows it over the hub that the player has come back to: the campaign's map, or the buildings.
void showLevelUp(std::function<void()> ended);

// What the notice leads to: the tutorial of this level, or the hub, where buildings open. The end function that most
// who show it want.
void goOnAfterLevelUp();
