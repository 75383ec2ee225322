#include "model/tables/monsters.h"

namespace {

// In percent of the first difficulty. Those who come as far win three of four fights at the second one, and every other
// at the third (bench/campaign.cpp). Bosses grow less, as stronger ones stand beside them.
struct Strength {
    std::uint32_t difficulty, common, boss;
};
constexpr Strength harder[] = {{2, 155, 125}, {3, 180, 150}};

}  // namespace

std::map<std::uint32_t, MonsterRow> readMonsters() {
    std::map<std::uint32_t, MonsterRow> all;
    for (MonsterRow& row : engine::readTable<MonsterRow>("xml/monster.xml")) all[row.itemID] = std::move(row);
    // 100 to a chapter, 10 to a difficulty.
    constexpr std::uint32_t first = 300, last = 2599;
    for (auto each = all.lower_bound(first); each != all.end() && each->first <= last; ++each) {
        if (each->first / 10 % 10 != 1) continue;
        for (const auto& [difficulty, common, boss] : harder) {
            MonsterRow row = each->second;
            row.itemID = static_cast<std::uint16_t>(row.itemID + (difficulty - 1) * 10);
            for (auto* const value : {&row.HP, &row.Atk, &row.Def})
                *value = *value * (row.isBoss ? boss : common) / 100;
            all.try_emplace(row.itemID, std::move(row));
        }
    }
    return all;
}
