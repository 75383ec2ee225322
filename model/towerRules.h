#pragma once
#include <cstdint>
#include <vector>

#include "model/packets/reward.h"
#include "model/tables/towerTables.h"

// What client and server agree on about the tower.

inline constexpr int topLayer = 90;  // nobody waits there

inline constexpr int secondsPerLayer = 30;
// How many a climb by itself still has to go.
constexpr int layersLeft(std::int64_t seconds) {
    return seconds > 0 ? static_cast<int>((seconds + secondsPerLayer - 1) / secondsPerLayer) : 0;
}

// The layer of dttaward.xml whose awards a victory brings; 0 for none. Those of the top come with the last fight.
constexpr int awardedLayer(int layer) {
    if (layer == topLayer - 1) return topLayer;
    return layer < topLayer && layer % 5 == 0 ? layer : 0;
}

// What each victory brings.
constexpr std::uint32_t coinsOf(const DTTAvatarRow& guardian) { return guardian.isboss ? 1000 : 200; }
constexpr std::uint32_t yuPaiOf(const DTTAvatarRow& guardian) { return guardian.isboss ? 100 : 20; }

inline std::vector<packet::Reward> awardsOf(const DTTAwardRow& row) {
    std::vector<packet::Reward> awards{{row.award1type, row.award1id, row.award1num},
                                       {row.award2type, row.award2id, row.award2num},
                                       {row.award3type, row.award3id, row.award3num}};
    std::erase_if(awards, [](const packet::Reward& award) { return award.itemID == 0; });
    return awards;
}
