#pragma once
#include <string>
#include <vector>

#include "model/packets/xianMengBattle.h"
#include "model/tables/guildTables.h"

// A team of a guild against the guards of a dungeon. Only power counts, and luck.
struct GuildFighter {
    std::string name;
    std::uint32_t power = 0;
    std::uint16_t imageID = 0;  // a partner's template, or a guard's picture
};
packet::XianMengBattle fightGuards(const std::vector<GuildFighter>& team, const XMFuBenRow& fuBen);
