#pragma once
#include "client/lib/window.h"

// An award for each of the first seven days on which the player logs in; later the last one's again.
class LoginAwardWindowModule : public Window {
public:
    void pushWindow() { open("denglujiangliwin"); }

private:
    void showData() override;
    void claim(int day);

    struct State {
        int claimed = 0;  // the day whose award has just come
    };
    PerOpening<State> now_{*this};
};
extern LoginAwardWindowModule LoginAwardWindow;
