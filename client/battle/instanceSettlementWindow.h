#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "client/common/rewardSlot.h"
#include "client/lib/window.h"

// What a won fight brings. Numbers are for display: the server has credited them.
struct Settlement {
    std::vector<std::uint16_t> heroes;  // pictures of those who fought, the one who stands in front first
    std::optional<std::uint32_t> exp, copper, daohun;  // what is absent has no place in the window
    // Of a campaign stage: how many it has, and how many this fight was worth.
    int possibleStars = 0, stars = 0;
    // Asked anew after each packet: some gains arrive while the window is open.
    std::function<std::vector<Reward>()> rewards;
};

class InstanceSettlementWindow : public Window {
public:
    void pushWindow(const Settlement& settlement);
};
inline InstanceSettlementWindow instanceSettlementWindow;
