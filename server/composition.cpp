// Equipment is made of other things.
#include <algorithm>
#include <set>

#include "engine/gameTable.h"
#include "model/enumerations.h"
#include "model/itemRules.h"
#include "model/packets/itemEquipment.h"
#include "server/bag.h"
#include "server/gameServer.h"
#include "server/partner.h"
#include "server/player.h"

namespace {

const engine::GameTable<&EquipmentCompositeInfo::equipment> recipes{"xml/equipmentcomposite.xml"};

// What strengthening has cost of all that may serve as material.
std::uint32_t strengtheningOf(Account& account, const OwnedPartner* partner) {
    std::uint32_t sum = 0;
    for (const auto& [pos, row] : bagItems(account))
        sum += strengthenCostAll(*findItemTemplate(row.item.templateID), row.item.strengthenLv);
    if (partner)
        for (const auto& worn : partner->equipment)
            sum += strengthenCostAll(*findItemTemplate(worn.templateID), worn.strengthenLv);
    return sum;
}

// Weapon, clothes and necklace of the partner for whom it is made serve as material too.
bool serves(const packet::PartnerList::Equipment& worn, std::uint16_t templateID) {
    return worn.templateID == templateID && worn.pos <= EquipmentType::Necklace;
}

void useUp(Account& account, OwnedPartner* partner, const EquipmentCompositeInfo::Material& material) {
    const auto needed = static_cast<std::uint32_t>(material.count);
    const std::uint32_t fromBag = std::min(countItem(account, material.itemID), needed);
    if (fromBag) takeItem(account, material.itemID, fromBag);
    for (std::uint32_t left = needed - fromBag; left > 0; --left) {
        const auto worn =
            std::ranges::find_if(partner->equipment, [&](const auto& piece) { return serves(piece, material.itemID); });
        for (const std::uint16_t gem : worn->gems) addItem(account, gem, 1, true, true);
        account.send(packet::RemoveEquipmentFromBar{partner->partnerID, worn->pos});
        partner->equipment.erase(worn);
    }
}

void compose(Account& account, const packet::CompositeEquipment& request) {
    const EquipmentCompositeInfo* const recipe = recipes.find(request.equipmentID);
    if (!recipe) return;
    OwnedPartner* const partner = findPartner(account, request.partnerID);
    const auto materials = recipe->materials(true);
    const bool complete = std::ranges::all_of(materials, [&](const auto& material) {
        const auto worn = partner
                              ? std::ranges::count_if(partner->equipment,
                                                      [&](const auto& piece) { return serves(piece, material.itemID); })
                              : 0;
        return countItem(account, material.itemID) + worn >= material.count;
    });
    if (!complete) return;
    std::set<int> leaving;  // of the bag's equipment each piece has a place of its own
    for (const auto& [pos, row] : bagItems(account))
        if (findItemTemplate(row.item.templateID)->type == ItemType::Equipment &&
            std::ranges::count(materials, row.item.templateID, &EquipmentCompositeInfo::Material::itemID))
            leaving = {pos};
    if (!bagTakes(account, {packet::items(request.equipmentID, 1)}, leaving)) return;
    if (!take(account, PlayerPoint::PT_GameToken, recipe->tongqian)) return;
    account.send(packet::EquipmentComposited{request.equipmentID});
    const std::uint32_t before = strengtheningOf(account, partner);
    for (const auto& material : materials) useUp(account, partner, material);
    // As in a sale, the player gets back what he has spent on them.
    if (const std::uint32_t lost = before - strengtheningOf(account, partner))
        givePoint(account, PlayerPoint::PT_GameToken, lost);
    addItem(account, request.equipmentID, 1, true, true);  // gems of the materials may have taken the room
    if (partner) refreshPartner(account, *partner);
}
const Serves<compose> servesCompose;

}  // namespace
