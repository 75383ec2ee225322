/*
 * Compares the equipment in the bag with what partners wear; it reads the bag and sends nothing.
 * isBetterThanWorn takes one piece and looks at all who fight, while betterPieces takes one
 * partner, goes through the kinds and returns bag positions with the kind each is for. Both filter
 * by isToWear and rank by worthOf, so a change to either helper moves both results.
 */
#include "client/lineup/outfit.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "client/bag/itemTemplateData.h"
#include "client/lineup/wear.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "model/itemRules.h"

namespace {

// Some pieces are kept for what is made of them.
bool isToWear(const PlayerItem& item, int kind) {
    const ItemTemplate& info = item.ItemTemplateInfo;
    return info.type == ItemType::Equipment && info.subType == kind && !isTreasureMaterial(info);
}

// Compared from left to right: the grade decides, then the template id, and strengthening only
// between pieces of one template.
auto worthOf(const PlayerItem& item) {
    return std::tuple(item.ItemTemplateInfo.pinji, item.ItemTemplateID, item.StrengthenLv);
}

// With one more piece of the kind: enough to compare two.
std::uint32_t powerWith(const PlayerItem& piece, const Partner& partner) {
    return combatPower(bonusOf(piece, partner).addedTo(valuesOf(partner)));
}

}  // namespace

bool bagHolds(int kind) {
    return std::ranges::any_of(playerInfo.getBag().PlayerItemTable,
                               [=](const auto& place) { return isToWear(*place.second, kind); });
}

bool isBetterThanWorn(const PlayerItem& item) {
    const int kind = item.ItemTemplateInfo.subType;
    if (!isToWear(item, kind)) return false;
    const auto wanting = std::ranges::count_if(playerInfo.getSortPartnerAry(), [&](const auto& partner) {
        const auto worn = partner->EquipmentBar.getPlayerItemByPos(kind);
        return fights(*partner) && (!worn || worn->ItemTemplateInfo.pinji < item.ItemTemplateInfo.pinji);
    });
    // Ranks the piece among its rivals in the bag. With two partners wanting and three pieces, the
    // best two have 0 and 1 before them and pass; the third has 2 and fails. ItemID separates
    // equal pieces, which would otherwise share a rank and pass together.
    const auto before = std::ranges::count_if(playerInfo.getBag().PlayerItemTable, [&](const auto& place) {
        const PlayerItem& other = *place.second;
        return isToWear(other, kind) && std::pair(worthOf(other), other.ItemID) > std::pair(worthOf(item), item.ItemID);
    });
    return before < wanting;
}

std::vector<packet::YiJianZhuangBei::Piece> betterPieces(const Partner& partner) {
    std::vector<packet::YiJianZhuangBei::Piece> pieces;
    for (std::uint32_t kind = EquipmentType::Weapon; kind <= EquipmentType::JingShu; ++kind) {
        const auto worn = partner.EquipmentBar.getPlayerItemByPos(static_cast<int>(kind));
        auto best = worn;
        // Stays 0 if nothing beats the worn piece, and the kind is then left out of the result.
        int pos = 0;
        for (const auto& [bagPos, item] : playerInfo.getBag().PlayerItemTable) {
            // An equal piece doesn't replace the best so far. Power is held against the worn
            // piece, not against that best one, and an empty place skips the test.
            if (!isToWear(*item, static_cast<int>(kind)) || (best && worthOf(*item) <= worthOf(*best)) ||
                (worn && powerWith(*item, partner) < powerWith(*worn, partner)))
                continue;
            best = item;
            pos = bagPos;
        }
        if (pos) pieces.push_back({static_cast<std::uint32_t>(pos), kind});
    }
    return pieces;
}
