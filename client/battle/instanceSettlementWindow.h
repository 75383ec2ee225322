#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "client/common/rewardSlot.h"
#include "client/lib/window.h"
#include "model/enumerations.h"

// What a won fight brings. The numbers are only shown: the server credits them.
struct Settlement {
    std::vector<std::uint16_t> heroes;                 // who fought, see heroes.h
    std::optional<std::uint32_t> exp, copper, daohun;  // what is absent has no place in the window
    // Of a stage of the campaign: how many it can bring, and how many this fight was worth.
    int possibleStars = 0, stars = 0;
    bool lotsFollow = false;                // what was won is drawn next
    const char* title = nullptr;            // in place of the usual one
    std::function<std::uint32_t()> damage;  // what his side has dealt, where the gains depend on it
    // Asked anew after each packet: some gains arrive while the window is open.
    std::function<std::vector<Reward>()> rewards;
    const char* withoutRewards = "这一战没有战利品";
};
// With the numbers that every fight of its kind brings at that level, the player's before it; a stage of the campaign
// adds its own.
Settlement settlementOf(BattleSource::Value source, int level);

// Shows first the stars, then what else was won.
class InstanceSettlementWindow : public Window {
public:
    void pushWindow(const Settlement& settlement);

private:
    void showData() override;
    void heroesArrive();
    void strikeStars();
    void landStar(int star);
    void reveal();

    struct State {
        Settlement settlement;
        bool revealed = false;
    };
    PerOpening<State> now_{*this};
};
extern InstanceSettlementWindow instanceSettlementWindow;
