/*
 * Adds the picking of gourds to HavocWindow, with its progress kept per opening in now_.
 */
#pragma once
#include "client/havoc/havocWindow.h"

// The fourth game: three of eight gourds are opened.
class DouShuaiGongWindow : public HavocWindow {
public:
    void pushWindow();

private:
    void showData() override;
    void tapped(Point point) override;
    void opened(bool fights, int award);
    void showGourds(bool shown);
    bool isOver();

    struct State {
        int opened = 0;
        // True from the tap until the answer; taps are ignored meanwhile.
        bool waits = false;
    };
    PerOpening<State> now_{*this};
};
extern DouShuaiGongWindow douShuaiGongWindow;
