#pragma once
#include "client/lib/window.h"

// The player has reached another level, or several at once.
class LevelUpWindow : public Window {
public:
    void pushWindow();

private:
    void showNewSystems();
};
extern LevelUpWindow levelUpWindow;

// Tells of levels of which nobody has told yet, and goes on to what it brings. This happens after each fight, and in
// both hubs as soon as nothing covers them: features needn't ask.
void tellLevelUp();

// For those who go on in a way of their own.
void showLevelUp(std::function<void()> ended);
// What a level leads to: its tutorial, or the hub, where buildings open.
void goOnAfterLevelUp();
