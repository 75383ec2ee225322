#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "engine/table.h"

// Rows of the item tables in resource/xml, for client and server.

// item.xml
struct ItemTemplateRow {
    std::uint16_t itemID = 0;
    std::string itemName;
    std::uint8_t type = 0;     // ItemType
    std::uint8_t subType = 0;  // EquipmentType, ShredType, ConsumableItemType or EmbedGemType
    std::uint8_t quality = 0;  // PartnerQuality
    std::uint8_t pinji = 0;    // grade
    std::uint16_t tzid = 0;    // suit
    std::uint16_t image = 0;
    // What equipment adds, and what it gains with each strengthening level. hpp, atkk and deff are hundredths of a
    // percent, the chances ten-thousandths.
    std::int32_t hp = 0, atk = 0, def = 0, hpp = 0, atkk = 0, deff = 0;
    std::int32_t mingzhong = 0, shanbi = 0, baoji = 0, gedang = 0;
    std::int32_t hp_v = 0, atk_v = 0, def_v = 0, hpp_v = 0, atkk_v = 0, deff_v = 0;
    std::int32_t mingzhong_v = 0, shanbi_v = 0, baoji_v = 0, gedang_v = 0;
    std::uint16_t max_superimposition = 1;  // units in a stack
    std::uint32_t price = 0;                // for which one unit sells
    bool is_useinbag = false;
    std::uint32_t getPointCount = 0;  // pieces, favour, exp or points that it stands for
    std::uint16_t hechengwu = 0;      // what a shred turns into; the key of a chest
    std::uint16_t skill = 0;          // of treasures
    std::string des;

    // The same for every item.
    static constexpr int fabao = 0, min_atk = 0, max_atk = 0, min_def = 0, max_def = 0, magic = 0, magic_v = 0;
    static constexpr int level = 255, is_sell = 1, useNumber = 1, is_delete = 1;
};

// specialequipmentaddition.xml: what a piece adds for the partners it was made for.
struct SpecialEquipmentAddition {
    std::uint16_t itemID = 0;
    std::string name;
    std::uint16_t partnerTypeID = 0;  // a kind of partner
    std::uint8_t propType = 0;        // PlayerProperty
    std::int32_t propValue = 0;
    std::string des;

    static constexpr engine::ColumnName columnNames[] = {{"partnerTypeID", "partnertemplateID"}};
};

// equipmentcomposite.xml
struct EquipmentCompositeInfo {
    std::uint16_t equipment = 0;  // what is made
    std::array<std::uint16_t, 4> requireitem{};
    std::uint16_t requirecount = 0, requirecount2 = 0, requirecount3 = 0, requirecount4 = 0;
    std::uint32_t tongqian = 0;

    struct Material {
        std::uint16_t itemID = 0;
        int count = 0;
    };
    // The slots in use; with `merged`, an item that stands in two of them comes once with the sum.
    std::vector<Material> materials(bool merged = false) const;
};

// exptemplate.xml: what it takes to come from the level below.
struct ExpTemplate {
    std::uint16_t level = 0;
    std::uint32_t exp = 0;
};

// chest.xml: one thing that lies in a chest.
struct ChestRow {
    std::uint16_t chestID = 0;  // the item that is opened
    std::uint16_t itemID = 0;
    std::uint32_t number = 0;
    std::uint8_t type = 0;  // GetGameItemType
};

// gemremove.xml: what it costs to take a gem out.
struct GemRemoveInfo {
    std::uint16_t gemTemplateID = 0;
    std::uint8_t type = 0;  // PlayerPoint
    std::uint32_t price = 0;

    static constexpr engine::ColumnName columnNames[] = {{"type", "gemselltype"}, {"price", "gemsellprice"}};
};

// suiteffect.xml: what that many pieces of a suit add.
struct SuitEffectRow {
    std::uint16_t tzid = 0;
    std::string name;
    std::uint8_t jianshu = 0;
    std::array<std::uint8_t, 4> proptype{};  // 0 for none; names are in itemDetailedWindow_PlayerItemType
    std::array<std::int32_t, 4> propvalue{};
};

// strengthenconsumption.xml: coins for strengthening to a level, by quality 1 to 5.
struct StrengthenConsumption {
    std::uint8_t subtype = 0;  // EquipmentType
    std::uint16_t itemlv = 0;
    std::array<std::uint32_t, 5> quality{};
};
