#pragma once
#include <cstdint>
#include <map>

#include "tests/ordinaryPlayer.h"

// What a player has gained, spent and used on each day, told in a few lines.
class PlayersLedger {
public:
    // After each of his steps: what came and what went.
    void note();
    void printDay(const OrdinaryPlayer& player);

private:
    struct Account {
        std::uint64_t gained = 0, spent = 0;
        std::uint32_t left = 0;
    };
    std::map<int, Account> points_;  // by PlayerPoint
    int day_ = 0;
    OrdinaryPlayer::Deeds before_;  // until the last day's end
};
