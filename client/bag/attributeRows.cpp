/*
 * Turns the attributes of an item template into rows for display. attributesOf() lists all seven
 * with base and growth, and getAttStringAry() keeps those the piece has and works out their
 * values.
 */
#include "client/bag/attributeRows.h"

#include <fmt/format.h>

#include "client/text/gameString.h"
#include "model/enumerations.h"
#include "model/tables/itemTables.h"

std::array<ItemAttribute, 7> attributesOf(const ItemTemplateRow& item) {
    using namespace XiLianAddProType;
    return {{
        {HP, item.hp, item.hp_v},
        {Atk, item.atk, item.atk_v},
        {Def, item.def, item.def_v},
        {MingZhong, item.mingzhong, item.mingzhong_v},
        {ShanBi, item.shanbi, item.shanbi_v},
        {Baoji, item.baoji, item.baoji_v},
        {GeDang, item.gedang, item.gedang_v},
    }};
}

std::string attributeLabel(int kind) {
    // The kind is used directly as an index, so the texts must stand in the order of
    // XiLianAddProType.
    return fmt::format("{}:", GameString::zhuangBeiQiangHuaWindow_PlayerItemType[static_cast<std::size_t>(kind)]);
}

std::vector<AttributeRow> getAttStringAry(const ItemTemplateRow& item, int strengthenLv) {
    std::vector<AttributeRow> rows;
    // A base of 100 with a growth of 12 gives 160 at level 5. An attribute with base 0 is left out
    // even if it has growth.
    for (const auto& [kind, base, growth] : attributesOf(item))
        if (base > 0) rows.push_back({kind, attributeLabel(kind), base + strengthenLv * growth, growth});
    return rows;
}
