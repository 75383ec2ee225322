#include "client/bag/attributeRows.h"

#include "client/text/gameString.h"
#include "engine/format.h"
#include "model/enumerations.h"
#include "model/tables/itemTables.h"

std::vector<AttributeRow> getAttStringAry(const ItemTemplateRow& item, int strengthenLv) {
    using namespace XiLianAddProType;
    const struct {
        int kind;
        std::int32_t base, growth;
    } attributes[] = {
        {HP, item.hp, item.hp_v},
        {Atk, item.atk, item.atk_v},
        {Def, item.def, item.def_v},
        {MingZhong, item.mingzhong, item.mingzhong_v},
        {ShanBi, item.shanbi, item.shanbi_v},
        {Baoji, item.baoji, item.baoji_v},
        {GeDang, item.gedang, item.gedang_v},
    };
    std::vector<AttributeRow> rows;
    for (const auto& [kind, base, growth] : attributes)
        if (base > 0)
            rows.push_back(
                {kind,
                 engine::format("%s:",
                                GameString::zhuangBeiQiangHuaWindow_PlayerItemType[static_cast<std::size_t>(kind)]),
                 base + strengthenLv * growth, growth});
    return rows;
}
