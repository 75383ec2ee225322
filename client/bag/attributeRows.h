#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>

struct ItemTemplateRow;

// What a template says of one of the fighting attributes.
struct ItemAttribute {
    int kind;                   // XiLianAddProType
    std::int32_t base, growth;  // at first, and with each level
};
// All seven, in the order of XiLianAddProType.
std::array<ItemAttribute, 7> attributesOf(const ItemTemplateRow& item);

// One of the fighting attributes that equipment has.
struct AttributeRow {
    int kind = 0;             // XiLianAddProType
    std::string label;        // "攻击:"
    std::int32_t value = 0;   // at the level that was asked for
    std::int32_t growth = 0;  // with each further level
};
std::string attributeLabel(int kind);
// Those that a piece has at a strengthening level, in the order of XiLianAddProType.
std::vector<AttributeRow> getAttStringAry(const ItemTemplateRow& item, int strengthenLv);
