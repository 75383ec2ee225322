#pragma once
#include <cstdint>
#include <string>

#include "engine/columnName.h"

// shilian.xml: the trials, four for each race. What they may drop stands in instancedropinfo.xml.
struct ShiLianRow {
    std::uint16_t id = 0;
    std::uint8_t shiliantype = 0;  // ShiLianType
    std::uint8_t shiliannum = 0;   // 1 to 4
    std::string name;
    int war_scene = 0;                // battleMap_N
    std::uint16_t lv_conditions = 0;  // the player's level that it takes
    std::string war1_info, war2_info;
};
// Whoever has less may enter, too.
inline constexpr std::uint32_t trialStamina = 5;
inline constexpr std::uint8_t trialDrops = 7;  // their kind in that table
