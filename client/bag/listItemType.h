#pragma once
#include <cstdint>
#include <memory>
#include <vector>

struct ItemTemplateRow;
struct PlayerItem;

// What the bag lists, by tab.
namespace ListItemType {
enum Value : std::uint8_t {
    None,  // the bag doesn't show it
    Partner,
    PartnerShred,
    Equipment,
    EquipmentShred,
    XiaoHaoPin,  // what is used up
    Chest,       // and keys
    Gift,
    Other,
};
}

// Where such an item stands.
ListItemType::Value tabOf(const ItemTemplateRow& item);
// The player's items of a tab in their order; equipment that is worn comes first.
std::vector<std::shared_ptr<PlayerItem>> itemsOf(ListItemType::Value tab);
