#pragma once
#include <cstdint>
#include <memory>
#include <vector>

struct ItemTemplate;
struct Partner;

// An owned item. Made from a template alone, with item id 0, it only shows that template.
struct PlayerItem {
    PlayerItem(std::uint32_t itemID, std::uint16_t templateID, int pos = 0, int count = 1, int strengthenLv = 0,
               std::uint32_t strengthenExp = 0, const std::shared_ptr<::Partner>& partner = nullptr);

    std::uint32_t ItemID;
    std::uint16_t ItemTemplateID;
    int Pos;  // in its container; 0 in none
    int Count;
    int StrengthenLv;
    std::uint32_t StrengthenExp;
    const ItemTemplate& ItemTemplateInfo;            // without a name if the tables don't know it
    std::vector<std::uint16_t> BaoShiTemplateIDAry;  // gems
    std::weak_ptr<::Partner> Partner;                // who wears it
};
