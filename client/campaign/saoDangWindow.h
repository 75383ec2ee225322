#pragma once
#include "client/lib/window.h"
#include "model/campaign.h"

// Mops a stage up, so many times at once, and shows what each time brought.
class SaoDangWindow : public Window {
public:
    void pushWindow(const Stage& stage, int difficulty, int runs);

private:
    void showData() override;
    void timelineEnded(const std::string& timeline) override;

    struct State {
        const Stage* stage = nullptr;
        int difficulty = 1, runs = 1;
        bool asked = false;
    };
    PerOpening<State> now_{*this};
};
extern SaoDangWindow saoDangWindow;
