#pragma once
#include "client/lib/window.h"

struct ArenaRival;

// The arena: the rivals within reach, and the player among them.
class AreaWindow : public Window {
public:
    void pushWindow();
    // Buys one more challenge. No button of the window does.
    void buyTimes() const;

private:
    void showData() override;
    void showRival(Layout& place, const ArenaRival& rival);
    void showSelf() const;
    void showWait() const;
    void challenge(std::uint64_t playerID);
};
extern AreaWindow areaWindow;
