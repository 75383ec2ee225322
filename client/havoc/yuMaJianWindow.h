#pragma once
#include "client/havoc/havocWindow.h"

// The first game: ten horses are let out of heaven's stables.
class YuMaJianWindow : public HavocWindow {
public:
    void pushWindow();

private:
    void tapped(Point point) override;
    void released(bool fights, int award);
    void goOn();

    struct State {
        int released = 0;
        bool waits = false;  // until the last one's prize has been looked at
    };
    PerOpening<State> now_{*this};
};
extern YuMaJianWindow yuMaJianWindow;
