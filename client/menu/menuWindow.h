#pragma once
#include <array>
#include <functional>

#include "client/lib/window.h"

class RingItem;

// The ring menu: a gourd lets eight entries out, which stand in a ring that the player turns by dragging.
class MenuWindow : public Window {
public:
    void pushWindow();
    // Brings a system to the front of the ring, then calls back.
    void moveMenuItemPos(int system, std::function<void()> arrived = nullptr);
    // A window that the ring opened has closed: the ring takes touches again.
    void resetMenuWindow();
    // As a tap on its entry does.
    void gotoWindow(int system);
    // Whether any of its entries has a hint: then the button that opens the ring has one too.
    bool anythingWaits() const;

private:
    static constexpr int count = 8;
    struct State {
        std::array<RingItem*, count> items{};
        bool animating = true;  // the gourd or its entries are on the move
        bool resting = false;   // takes no touches
        bool dragged = false;
        Point touchStart;
        Weak<Node> shield;
    };

    void showData() override;
    void timelineEnded(const std::string& timeline) override;
    void createMenuItem();
    void settle(std::function<void()> arrived = nullptr);
    void showTurned(float dx);
    void showNewSystem();
    void leave();
    bool touchBegan(Point point);
    void touchMoved(Point point);
    void touchEnded(Point point);

    PerOpening<State> now_{*this};
};
extern MenuWindow menuWindow;
