#pragma once
#include "client/lib/window.h"

// The daily trials: the money tree, which is shaken on the server, and two stages that bring things only.
class HuoDongFuBenWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void choose(int trial);
    void battle();

    struct State {
        int trial = 0;
        bool fighting = false;
    };
    PerOpening<State> now_{*this};
};
extern HuoDongFuBenWindow huoDongFuBenWindow;

// What the money tree gives for how much damage.
class YaoQianShuAwardWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void shake();
};
extern YaoQianShuAwardWindow yaoQianShuAwardWindow;
