#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/lib/window.h"
#include "model/duelRules.h"

// A fight that wasn't won.
struct Defeat {
    std::vector<std::uint16_t> heroes;  // who fought, see heroes.h
    // A stage of the campaign. Only common ones have a difficulty, 1 to 3.
    struct Stage {
        std::string name;
        int difficulty = 0;
    };
    std::optional<Stage> stage;
    // Any other fight.
    std::string opponent;
    std::uint32_t leftPower = 0, rightPower = 0;
    std::optional<DuelGains> consolation;  // what it brings all the same; one in the tower brings nothing
};

// Shows what it was, and four ways to grow stronger.
class LoseHelpWindow : public Window {
public:
    void pushWindow(const Defeat& defeat);

private:
    void showData() override;
    void showStage(const Defeat::Stage& stage);
    void showOpponent(const Defeat& defeat);
    void visit(int system);
};
extern LoseHelpWindow loseHelpWindow;
