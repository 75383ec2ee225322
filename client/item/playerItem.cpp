/*
 * Fills an item and looks up its template once, by the parameter and not the member, so the order
 * of the fields doesn't matter here.
 */
#include "client/item/playerItem.h"

#include "client/item/itemTemplateData.h"

PlayerItem::PlayerItem(std::uint32_t itemID, std::uint16_t templateID, int pos, int count, int strengthenLv,
                       std::uint32_t strengthenExp, const std::shared_ptr<::Partner>& partner)
    : ItemID(itemID),
      ItemTemplateID(templateID),
      Pos(pos),
      Count(count),
      StrengthenLv(strengthenLv),
      StrengthenExp(strengthenExp),
      ItemTemplateInfo(itemTemplateData.getItemTemplate(templateID)),
      Partner(partner) {}
