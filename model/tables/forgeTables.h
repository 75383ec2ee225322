#pragma once
#include <array>
#include <cstdint>

#include "engine/columnName.h"

// Rows of the tables by which equipment grows, for client and server.

// strengthenexp.xml
struct StrengthExpInfo {
    std::uint16_t lv = 0;
    std::uint32_t exp = 0;       // from the level below
    std::uint32_t totalExp = 0;  // from the first one
    std::uint32_t price = 0;     // coins for that step of a scripture

    static constexpr engine::ColumnName columnNames[] = {{"lv", "level"}};
};

// equipqualityexp.xml: what a treasure gives to another one that eats it.
struct EquipMaterialExp {
    std::uint8_t equipQuality = 0;
    std::uint32_t materialExp = 0;
};

// embedgem.xml: how gems of a level become one of the next.
struct EmbedgemLvInfo {
    std::uint8_t lv = 0;
    std::uint32_t tongqian = 0;
    std::uint8_t number = 0;  // of gems
    std::uint8_t gailv = 0;   // chance in percent
    std::uint32_t baohu = 0;  // ingots, so that none is lost
    std::uint32_t zhuanhuan = 0;
};

// embedgemlv.xml: gems of a kind, from one to the next.
struct EmbedgemInfo {
    std::uint16_t gemTemplateID = 0;
    std::uint16_t nextGemTemplateID = 0;  // 0 for the best
    std::uint16_t preGemTemplateID = 0;
    std::uint8_t gemLv = 0;
};

// xiliansx.xml: how much can be reforged into a piece of a kind at a level.
struct XiLianShangXian {
    std::uint16_t qhlv = 0;               // its level
    std::uint8_t zbtype = 0;              // EquipmentType
    std::array<std::uint32_t, 7> most{};  // by XiLianAddProType, from the first; 0: not at all

    static constexpr engine::ColumnName columnNames[] = {
        {"most1", "hp"},     {"most2", "atk"},   {"most3", "def"},   {"most4", "mingzhong"},
        {"most5", "shanbi"}, {"most6", "baoji"}, {"most7", "gedang"}};
};

// xilianxh.xml: what reforging costs, in one of three ways, so many times at once.
struct XiLianXiaoHao {
    std::uint8_t id = 0;
    std::uint8_t xltype = 0, xltimes = 0;
    std::uint8_t itemtype1 = 0;  // GetGameItemType
    std::uint16_t itemid1 = 0;
    std::uint32_t itemnum1 = 0;
    std::uint8_t itemtype2 = 0;
    std::uint16_t itemid2 = 0;
    std::uint32_t itemnum2 = 0;
};

// jinglian.xml: what a treasure takes to be refined to a level, and what it has gained by then.
struct BaoWuJingLianInfo {
    std::uint8_t bwtype = 0, bwquality = 0;  // EquipmentType, PartnerQuality
    std::uint8_t jinglianlv = 0;
    std::uint8_t selfnum = 0;    // others of the same treasure
    std::uint32_t item1num = 0;  // coins
    std::uint8_t item2type = 0;  // 0: nothing else
    std::uint16_t item2id = 0;
    std::uint8_t item2num = 0;
    std::uint32_t jlhp = 0, jlatk = 0;
};
