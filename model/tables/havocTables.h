#pragma once
#include <cstdint>
#include <vector>

#include "engine/columnName.h"

// Havoc in heaven's games, in the order in which they are played.
namespace HavocGame {
enum Value : std::uint8_t { Stables = 1, PeachGarden, JadePool, Alchemy, ThroneHall };
}

// skywar.xml: who guards heaven. A row's place is also its floor.
struct SkywarRow {
    std::uint8_t id = 0;
    std::uint8_t scene_id = 0;            // HavocGame
    std::uint16_t battle_id = 0;          // in the last game the boss, a partner's template
    std::uint8_t war_scene = 0;           // battleMap_N
    std::vector<std::uint16_t> war_info;  // monsters
    // What a victory on that floor brings.
    std::uint32_t war_exp = 0;
    std::uint8_t item_type = 0;  // GetGameItemType
    std::uint16_t item_id = 0;
    std::uint32_t num = 0;
};

// yumajian.xml, pantiaoyuan.xml, doulvgong.xml, lingxiaobaodian.xml: what the games bring.
struct HavocAward {
    std::uint16_t id = 0;
    std::uint8_t item_type = 0;  // GetGameItemType
    std::uint16_t item_id = 0;
    std::uint32_t num = 0;
    std::uint16_t weights = 0;  // how likely it is, against the others
};

// yaochi.xml: what falls into the jade pool, first the common thing and then the rare one.
struct YaoChiRow {
    std::uint8_t id = 0;
    std::uint8_t item_type = 0;
    std::uint16_t item_id = 0;  // PlayerPoint
    std::uint16_t maxNum = 0;   // catches after which no more of it falls
    std::uint16_t BeiShu = 0;   // what each brings
};

inline constexpr int horses = 10, peachTurns = 3, poolTurns = 1, gourdsToOpen = 3, havocBosses = 7;
// How much there is to do in a game.
constexpr int wholeOf(int game) {
    constexpr int whole[] = {0, horses, peachTurns, poolTurns, gourdsToOpen, havocBosses};
    return whole[game];
}
// War souls for one of them as a partner: the last two are golden.
constexpr int soulsFor(int boss) { return boss <= 5 ? 35 : 49; }
