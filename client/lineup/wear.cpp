#include "client/lineup/wear.h"

#include "client/bag/itemData.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/alert.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"

bool wear(const Partner& partner, const PlayerItem& item) {
    const auto partnerID = static_cast<std::uint32_t>(partner.partnerID);
    const std::uint8_t kind = item.ItemTemplateInfo.subType;
    if (partner.EquipmentBar.getPlayerItemByPos(kind)) {
        const auto free = playerInfo.getBag().getFirstEmptyPos();
        if (!free) return alert.show(GameString::errorTip_bagIsFull), false;
        itemData.sendUnEquiped(partnerID, kind, static_cast<std::uint8_t>(*free));
    }
    itemData.sendEquiped(static_cast<std::uint8_t>(item.Pos), partnerID, kind);
    return true;
}
