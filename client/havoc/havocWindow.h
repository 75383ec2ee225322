#pragma once
#include <functional>
#include <vector>

#include "client/common/rewardSlot.h"
#include "client/lib/window.h"

// What the five games of the havoc have in common: things to tap, fights, and prizes.
class HavocWindow : public Window {
protected:
    bool openGame(std::string_view layout);
    // A finger that came down and hardly moved.
    virtual void tapped(Point /*point*/) {}
    // The first of some numbered sprites that shows and lies there; 0 for none.
    int tappedOf(const char* name, int count, Point point) const;

    // Where the middle of a node lies in another one.
    static Point middleOf(const Node& node, const Node& in);

    // Runs it after the fight that the server has sent, or at once.
    void afterFight(bool fights, std::function<void()> then);
    // Shows what the player has got, and goes on when he has looked at it; at once if it is nothing.
    void showPrize(const std::vector<Reward>& rewards, std::function<void()> then);
    // Says that the game is over, and leaves it.
    void sayItIsOver(const char* text);
};
