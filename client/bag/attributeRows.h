#pragma once
#include <cstdint>
#include <string>
#include <vector>

struct ItemTemplateRow;

// One of the fighting attributes that equipment has.
struct AttributeRow {
    int kind = 0;             // XiLianAddProType
    std::string label;        // "攻击:"
    std::int32_t value = 0;   // at the level that was asked for
    std::int32_t growth = 0;  // with each further level
};
// Those that a piece has at a strengthening level, in the order of XiLianAddProType.
std::vector<AttributeRow> getAttStringAry(const ItemTemplateRow& item, int strengthenLv);
