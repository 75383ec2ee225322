#pragma once
#include "client/common/rewardSlot.h"
#include "client/lib/window.h"

// Where the pieces of a partner or of a piece of equipment are found.
class DiaoluoWindow : public Window {
public:
    void pushWindow(const Reward& shred);

private:
    void showData() override;
    void showPlaces();
    void onGoToInstance(std::uint16_t stageID);

    struct State {
        Reward shred;
    };
    PerOpening<State> now_{*this};
};
extern DiaoluoWindow diaoluoWindow;
