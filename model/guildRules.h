#pragma once
#include <cstddef>
#include <cstdint>
#include <span>

#include "model/enumerations.h"
#include "model/tables/guildTables.h"

// What client and server agree on about guilds.

inline constexpr std::size_t longestGuildName = 15, longestGuildDes = 150, longestAnnouncement = 60;  // in bytes
inline constexpr std::uint32_t foundingPrice = 100000;                                                // coins
inline constexpr std::uint16_t highestBuilding = 20;
inline constexpr std::size_t fullTeam = 2;  // in the guild's dungeon

// The temple is open for so many seconds a day. The first worship takes some contribution, the next ones ingots.
inline constexpr std::uint32_t worshipContribution = 50, worshipLasts = 57600;
constexpr bool isWorshipTime(std::uint32_t start, std::int64_t now) {
    return start < now && now < std::int64_t{start} + worshipLasts;
}

// The banners that members carry, from the first.
struct Banner {
    int vipLevel;
    int pointType;  // PlayerPoint
    std::uint32_t price, yuPai;
};
inline constexpr Banner banners[] = {{0, PlayerPoint::PT_GameToken, 10000, 20},
                                     {4, PlayerPoint::PT_YuanBao, 300, 1000},
                                     {2, PlayerPoint::PT_YuanBao, 30, 100}};

// The VIP level from which on a member may choose that kind of construction (jianshe.xml).
constexpr int vipLevelOfJianShe(int kind) { return kind == 3 ? 2 : kind == 4 ? 5 : 0; }

// The level of a building (XianMengBuildType), as all records of a guild name it.
template <class Guild>
constexpr auto& buildingLevel(Guild& guild, int building) {
    switch (building) {
        case XianMengBuildType::ShangDian:
            return guild.shangDianLv;
        case XianMengBuildType::NvWaDian:
            return guild.nvWaDianLv;
        case XianMengBuildType::FuBen:
            return guild.fuBenLv;
        default:
            return guild.daTingLv;
    }
}

// How many members may hold a post. The leader hands his on instead of promoting somebody to it.
constexpr int mostOfPost(int guildPost) {
    switch (guildPost) {
        case GuildPost::GP_HuiYuan:
            return 999;
        case GuildPost::GP_MengZhu:
            return 1;
        default:
            return 2;
    }
}
constexpr bool mayRaiseBuildings(int guildPost) { return guildPost >= GuildPost::GP_FuMengZhu; }
constexpr bool mayAcceptMembers(int guildPost) { return guildPost >= GuildPost::GP_FuMengZhu; }

// Whether a member may raise a building from the level of this row.
enum class ShengJi { allowed, refused, daTingTooLow, tooFewPoints };
inline ShengJi mayRaise(int guildPost, const BuildLevelRow* row, int daTingLv, std::uint32_t exp) {
    if (!mayRaiseBuildings(guildPost) || !row || row->level >= highestBuilding) return ShengJi::refused;
    if (daTingLv < row->need_build_level) return ShengJi::daTingTooLow;
    return exp < row->jianshe ? ShengJi::tooFewPoints : ShengJi::allowed;
}

// The row of the level that a guild has with so many construction points; the first one's below that.
inline const GuildLevelRow* guildLevelOf(std::span<const GuildLevelRow> levels, std::uint32_t exp) {
    const GuildLevelRow* reached = levels.empty() ? nullptr : &levels.front();
    for (const GuildLevelRow& row : levels)
        if (row.exp <= exp) reached = &row;
    return reached;
}
