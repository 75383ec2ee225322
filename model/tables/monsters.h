#pragma once
#include <cstdint>
#include <map>

#include "engine/gameTable.h"
#include "model/tables/partnerTables.h"

// Monsters by id: those of monster.xml, and the campaign's at the second and third difficulty.
std::map<std::uint32_t, MonsterRow> readMonsters();
inline const engine::FromTables<std::map<std::uint32_t, MonsterRow>> monsters{readMonsters};
