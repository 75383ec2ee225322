#pragma once
#include <cstdint>
#include <map>

class Account;

// The player's affinity with his generals, by kind: account.of<Generals>().affinity. Who changes a level calls
// refreshPartners.
struct Generals {
    struct Affinity {
        std::uint8_t level = 0;
        std::uint32_t exp = 0;  // within the level
    };
    std::map<std::uint32_t, Affinity> affinity;
};

// Somebody of that kind has come. If he is a general he stays one, also when he has left.
void meetGeneral(Account& account, std::uint32_t kind);
