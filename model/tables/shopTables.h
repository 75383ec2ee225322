#pragma once
#include <cstdint>
#include <vector>

#include "engine/columnName.h"

// Rows of the shops' tables in resource/xml, for client and server.

// vipexp.xml: the VIP exp that a level takes, from the beginning.
struct VipExpRow {
    std::uint8_t lv = 0;
    std::uint32_t exp = 0;

    static constexpr engine::ColumnName columnNames[] = {{"lv", "rn4_vipLv"}, {"exp", "rn4_vipExp"}};
};
int levelByVipExp(const std::vector<VipExpRow>& levels, std::uint32_t total);

// chongzhi.xml: what can be had for money.
struct ChongZhiRow {
    std::uint8_t id = 0;
    std::uint32_t cz_rmb = 0;  // yuan
    std::uint32_t cz_yb = 0;   // ingots
    std::uint32_t lz_yb = 0;   // that come on top
    std::uint32_t xg_yb = 0;   // instead of these, while the double return runs; 0 for none
    std::uint16_t qudao = 0;

    std::uint32_t onTop(bool doubleReturn) const { return doubleReturn && xg_yb ? xg_yb : lz_yb; }
};

// refreshshop.xml, refreshshoparea.xml: what may lie in a shop whose goods change.
struct RefreshShopRow {
    std::uint32_t id = 0;
    std::uint16_t xuhao = 0;
    std::uint32_t count = 1;    // that one purchase gives
    std::uint8_t coinType = 0;  // PlayerPoint
    std::uint32_t price = 0;
    std::uint8_t Type = 0;  // GetGameItemType
    std::uint16_t itemID = 0;

    static constexpr engine::ColumnName columnNames[] = {{"count", "num"}, {"coinType", "type"}, {"Type", "itemtype"}};
};

// yiguan.xml: what the post house gives for jade.
struct YiGuanRow {
    std::uint16_t id = 0;
    std::uint16_t TemplateID = 0;
    std::uint8_t Type = 0;  // YiGuanTab
    std::uint32_t YuPai = 0;
};
