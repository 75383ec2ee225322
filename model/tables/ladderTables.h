#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "model/packets/reward.h"

// official.xml, the lowest first: a rank's id is its place in the table.
struct OfficialRank {
    std::uint8_t id = 0;
    std::string name;
    std::uint32_t num = 0;    // PT_LingQi from which on it is held
    std::uint8_t image = 0;   // common_item_paiN
    std::uint32_t money = 0;  // coins a day
    // What it strengthens; type 1 is points, any other percent.
    std::uint8_t atktype = 0, deftype = 0, hptype = 0, magictype = 0;
    std::int32_t atk = 0, def = 0, hp = 0, magic = 0;
};
// The highest that so much lingQi reaches; nullptr for none.
inline const OfficialRank* officialOf(const std::vector<OfficialRank>& ranks, std::uint32_t lingQi) {
    const OfficialRank* reached = nullptr;
    for (const OfficialRank& rank : ranks)
        if (rank.num <= lingQi) reached = &rank;
    return reached;
}

// fsbchest.xml: the wins of a day that open a chest.
struct WinChest {
    std::uint8_t id = 0;
    std::uint8_t cishu = 0;
};

// fsbaward.xml, best places first: what a place on the ladder earns a day.
struct LadderAward {
    std::uint8_t id = 0;
    std::int32_t minrank = 0, maxrank = 0;            // negative for all beyond `minrank`
    std::uint8_t award1 = 0, award2 = 0, award3 = 0;  // PlayerPoint; 0 for nothing
    std::uint32_t award1num = 0, award2num = 0, award3num = 0;

    bool holds(std::uint32_t rank) const { return maxrank < 0 || rank <= static_cast<std::uint32_t>(maxrank); }
    std::vector<packet::Reward> rewards() const {
        std::vector<packet::Reward> rewards;
        for (const auto& [kind, number] : {std::pair{award1, award1num}, {award2, award2num}, {award3, award3num}})
            if (kind) rewards.push_back(packet::points(kind, number));
        return rewards;
    }
};
