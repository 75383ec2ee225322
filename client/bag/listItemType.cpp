/*
 * Sorts the player's items into the tabs of the bag and puts each tab in order. An item's type and
 * subtype decide its tab; a rank built for that tab then decides its place. Worn equipment is
 * gathered from the partners ahead of the bag's items, and the two groups are sorted apart.
 */
#include "client/bag/listItemType.h"

#include <algorithm>
#include <tuple>

#include "client/bag/itemTemplateData.h"
#include "client/player/playerInfo.h"

// Partner and PartnerShred are never returned, so itemsOf has nothing for them. Shreds of anything
// but equipment are in no tab.
ListItemType::Value tabOf(const ItemTemplateRow& item) {
    if (item.type == ItemType::Equipment) return ListItemType::Equipment;
    if (item.type == ItemType::Shred)
        return item.subType == ShredType::ShredType_Equipment ? ListItemType::EquipmentShred : ListItemType::None;
    if (item.type != ItemType::ConsumableItem) return ListItemType::None;
    using namespace ConsumableItemType;
    switch (item.subType) {
        case TongQian:
        case YuanBao:
        case Pack:
        case TiLiCard:
        case HuoLiCard:
            return ListItemType::XiaoHaoPin;
        case Key:
        case ConsumableItemType::Chest:
            return ListItemType::Chest;
        case Gifts:
            return ListItemType::Gift;
        case ZaXiang:
            return ListItemType::Other;
        default:
            return ListItemType::None;
    }
}

// Whatever comes first has the smaller rank.
static auto rankOf(ListItemType::Value tab, const PlayerItem& item) {
    const ItemTemplate& info = item.ItemTemplateInfo;
    using Rank = std::tuple<int, std::int64_t, int, std::int64_t>;
    // Tuples compare from left to right, and a minus puts larger values first. At equal pinji and
    // subtype, +3 ranks as -3 and so precedes +1.
    if (tab == ListItemType::Equipment)
        return Rank{-info.pinji, info.subType, -item.StrengthenLv, -std::int64_t{item.StrengthenExp}};
    if (tab == ListItemType::EquipmentShred) {
        const bool enough = static_cast<std::uint32_t>(item.Count) >= info.getPointCount;
        // Shreds that suffice for composing lead, whatever their pinji.
        return Rank{enough ? 0 : 1, -info.pinji, -item.Count, 0};
    }
    return Rank{-info.quality, info.subType, 0, 0};
}

std::vector<std::shared_ptr<PlayerItem>> itemsOf(ListItemType::Value tab) {
    std::vector<std::shared_ptr<PlayerItem>> items;
    const auto byRank = [tab](const auto& first, const auto& second) {
        return rankOf(tab, *first) < rankOf(tab, *second);
    };
    if (tab == ListItemType::Equipment)
        for (const auto& partner : playerInfo.getSortPartnerAry())
            for (const auto& [slot, item] : partner->EquipmentBar.PlayerItemTable) items.push_back(item);
    // Marks where worn items end. It is a count because adding items may invalidate iterators; for
    // other tabs it is 0.
    const auto worn = static_cast<std::ptrdiff_t>(items.size());
    for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable)
        if (tabOf(item->ItemTemplateInfo) == tab) items.push_back(item);
    // Two separate sorts keep a weak worn item ahead of a strong one in the bag. Equal ranks keep
    // the order in which they were gathered.
    std::stable_sort(items.begin(), items.begin() + worn, byRank);
    std::stable_sort(items.begin() + worn, items.end(), byRank);
    return items;
}
