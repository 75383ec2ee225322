/*
 * Builds an owned item and ties it once, at construction, to its row in the template tables; an id
 * they don't know gets one shared blank template.
 */
#include "client/bag/playerItem.h"

#include "client/bag/itemTemplateData.h"

namespace {

const ItemTemplate& templateOf(std::uint16_t templateID) {
    // Static, because items keep a reference to it for as long as they live.
    static const ItemTemplate unknown;
    const ItemTemplate* const info = itemTemplateData.getItemTemplate(templateID);
    return info ? *info : unknown;
}

}  // namespace

PlayerItem::PlayerItem(std::uint32_t itemID, std::uint16_t templateID, int pos, int count, int strengthenLv,
                       std::uint32_t strengthenExp, const std::shared_ptr<::Partner>& partner)
    : ItemID(itemID),
      ItemTemplateID(templateID),
      Pos(pos),
      Count(count),
      StrengthenLv(strengthenLv),
      StrengthenExp(strengthenExp),
      ItemTemplateInfo(templateOf(templateID)),
      Partner(partner) {}
