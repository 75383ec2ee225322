#pragma once
#include "client/lib/window.h"

// The player has reached another level. Features show it once their battle scene has gone, if
// playerInfoData.isLevelUp().
class LevelUpWindow : public Window {
public:
    void pushWindow();
};
inline LevelUpWindow levelUpWindow;
