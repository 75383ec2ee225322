#pragma once
#include <optional>

#include "client/common/rewardSlot.h"
#include "client/lib/window.h"

// One present a day for whoever has recharged on it.
class MeiRiFuLiWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;

    struct State {
        std::optional<Reward> reward;
    };
    PerOpening<State> now_{*this};
};
extern MeiRiFuLiWindow meiRiFuLiWindow;
