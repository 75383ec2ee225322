#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/columnName.h"

// guildlevel.xml, from level 1 on without a gap.
struct GuildLevelRow {
    std::uint8_t lv = 0;
    std::uint32_t exp = 0;  // construction points from which a guild has this level
    std::uint8_t mem = 0;   // the most members

    static constexpr engine::ColumnName columnNames[] = {{"lv", "level"}};
};

// buildlevel.xml: what a building needs to rise from this level.
struct BuildLevelRow {
    std::uint8_t buildtype = 0;  // XianMengBuildType
    std::uint16_t level = 0;
    std::uint16_t need_build_level = 0;  // of the hall
    std::uint32_t jianshe = 0;           // construction points that the guild has to have; they are not spent
};

// jianshe.xml: the kinds of construction that a member chooses from, once a day.
struct JianSheRow {
    std::uint8_t id = 0;
    std::uint8_t itemtype = 0;  // GetGameItemType; of its price, with the next two
    std::uint16_t itemid = 0;
    std::uint32_t itemnum = 0;
    std::uint32_t jianshe = 0;   // construction points for the guild
    std::uint32_t gongxian = 0;  // contribution for the member
};

// nvwadian.xml: what a worship brings in a temple of this level, as many rows as rewards.
struct NvWaDianRow {
    std::uint16_t id = 0;
    std::uint16_t buildlevel = 0;
    std::uint8_t itemtype = 0;  // GetGameItemType
    std::uint16_t itemid = 0;
    std::uint32_t item_mum = 0;
};

// signaward.xml: what lies in the chests for the guild's check-ins, as many rows as rewards.
struct SignAwardRow {
    std::uint16_t id = 0;
    std::uint8_t chest_type = 0;  // 1 to 4
    std::uint16_t sign_num = 0;   // check-ins of a day that open it
    std::uint8_t item_type = 0;   // GetGameItemType
    std::uint16_t item_id = 0;
    std::uint32_t num = 0;
};

// xianmengfuben.xml: the dungeons, from the first on.
struct XMFuBenRow {
    std::uint16_t id = 0;
    std::uint16_t sceneId = 0;  // its picture, instance_sceneID_N.png
    std::string name;
    std::uint16_t buildlevel = 0;       // of the guild's dungeon, that opens it
    std::uint16_t shuliang = 0;         // guards
    std::uint32_t power = 0;            // of each
    std::vector<std::uint16_t> guards;  // their pictures
    std::uint32_t tongqian = 0;         // coins for a victory

    static constexpr engine::ColumnName columnNames[] = {{"sceneId", "war_scene"}};
};

// xianmengjiangli.xml: what a dungeon may drop, in this order.
struct XMFuBenAward {
    std::uint16_t id = 0, instanceid = 0;
    std::uint8_t type = 0;  // GetGameItemType
    std::uint16_t itemid = 0;
    std::uint32_t item_num = 0;

    static constexpr engine::ColumnName columnNames[] = {{"type", "itemtype"}};
};
