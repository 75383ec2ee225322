#pragma once
#include <cstdint>

// What a rank of the arena earns a day; 0 for none.
struct ArenaAward {
    std::uint32_t tongqian = 0, yuPai = 0;
};
constexpr ArenaAward arenaAwardOf(std::uint32_t rank) {
    constexpr ArenaAward best[] = {{}, {30000, 3000}, {27000, 2500}, {24000, 2300}, {22500, 2100}};
    if (rank < 5) return best[rank];
    if (rank <= 100) return {21150 - 30 * rank, 2050 - 10 * rank};
    if (rank <= 1000) return {18650 - 5 * rank, 1100 - rank / 2};
    if (rank < 7000) return {15650 - 2 * rank, 700 - rank / 10};
    return {1650, 1};
}
