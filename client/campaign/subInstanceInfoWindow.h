#pragma once
#include "client/lib/window.h"
#include "model/campaign.h"
#include "model/enumerations.h"

// A stage: who waits there, what may be won, and its difficulties, to be fought or mopped up.
class SubInstanceInfoWindow : public Window {
public:
    void pushWindow(const Stage& stage);

private:
    void showData() override;
    void battle(int difficulty);
    void mopUp(int difficulty);
    bool hasTiLi() const;
    void offerReset() const;
    void battleEnded(BattleResult::Value result, bool firstVictory);

    struct State {
        const Stage* stage = nullptr;
        bool fighting = false;
    };
    PerOpening<State> now_{*this};
};
extern SubInstanceInfoWindow subInstanceInfoWindow;
