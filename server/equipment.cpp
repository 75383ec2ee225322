// Partners put equipment on and take it off.
#include "server/equipment.h"

#include <algorithm>

#include "engine/lookUp.h"
#include "model/enumerations.h"
#include "model/itemRules.h"
#include "model/packets/itemEquipment.h"
#include "server/gameServer.h"

namespace {

// Treasures and scriptures share their two slots.
bool fits(const ItemTemplateRow& item, std::uint32_t slot) {
    // A treasure may go into either slot whatever its subType says. Anything else must be
    // equipment and match its slot exactly.
    if (isTreasure(item)) return slot == EquipmentType::FaBao || slot == EquipmentType::JingShu;
    return item.type == ItemType::Equipment && slot == item.subType;
}

// Moves what he wears there into the bag. False if he wears nothing.
bool takeOff(Account& account, OwnedPartner& partner, int slot, int bagPos) {
    const auto worn = std::ranges::find(partner.equipment, slot, &packet::PartnerList::Equipment::pos);
    if (worn == partner.equipment.end()) return false;
    // Copied before the erase, which makes worn invalid. Strengthening and gems go along, so a
    // piece loses nothing on its way through the bag.
    BagItem item{{worn->itemID, worn->templateID, 0, 1, worn->strengthenLv, worn->strengthenExp}, 0, worn->gems};
    partner.equipment.erase(worn);
    // bagPos has to be empty. putOn clears it first, unEquip checks it, and giveUpPartners asks
    // for an empty one.
    layDown(account, std::move(item), bagPos);
    return true;
}

// The same, and the client hears of it.
bool bringBack(Account& account, OwnedPartner& partner, std::uint8_t slot, int bagPos) {
    if (!takeOff(account, partner, slot, bagPos)) return false;
    account.send(packet::UnEquiped{static_cast<std::uint8_t>(bagPos), 1, partner.partnerID, slot});
    return true;
}

// The id of what he wears then; 0 if it can't be put on. What he wore before changes places with it.
std::uint32_t putOn(Account& account, OwnedPartner& partner, int bagPos, std::uint32_t slot, bool& returned) {
    // Everything is checked before anything moves, so a refusal leaves bag and partner as they
    // were.
    const BagItem* const found = itemAt(account, bagPos);
    const ItemTemplateRow* const info = found ? findItemTemplate(found->item.templateID) : nullptr;
    if (!info || !fits(*info, slot)) return 0;
    // Must come before takeOff: it frees the position into which the old piece goes. With a sword
    // at 5 and another worn, the first leaves 5 and the second lands there.
    const BagItem item = pickUp(account, bagPos);
    returned = takeOff(account, partner, static_cast<int>(slot), bagPos);
    // takeOff has emptied the slot, so a partner wears at most one piece in each.
    partner.equipment.push_back({item.item.itemID, item.item.templateID, static_cast<std::uint8_t>(slot),
                                 item.item.strengthenLv, item.item.strengthenExp, item.gems});
    return item.item.itemID;
}

void equip(Account& account, const packet::Equip& request) {
    OwnedPartner* const partner = findPartner(account, request.partnerID);
    bool returned = false;
    const std::uint32_t itemID = partner ? putOn(account, *partner, request.bagPos, request.slot, returned) : 0;
    // A piece that can't be put on gets no answer at all, unlike in equipAll.
    if (!itemID) return;
    account.send(packet::Equiped{request.bagPos, returned, request.partnerID, request.slot, itemID});
    refreshPartner(account, *partner);
}
const Serves<equip> servesEquip;

void equipAll(Account& account, const packet::YiJianZhuangBei& request) {
    OwnedPartner* const partner = findPartner(account, request.partnerID);
    if (!partner) return;
    packet::YiJianZhuangBeiDone answer{request.partnerID};
    // The pieces go on in the order of the request, each finding the bag as the last one left it.
    // Those that don't fit are missing from the answer, and the partner is refreshed once at the
    // end.
    for (const auto& [bagPos, slot] : request.pieces) {
        bool returned = false;
        if (const std::uint32_t itemID = putOn(account, *partner, static_cast<int>(bagPos), slot, returned))
            answer.pieces.push_back({bagPos, returned, slot, itemID});
    }
    account.send(answer);
    refreshPartner(account, *partner);
}
const Serves<equipAll> servesEquipAll;

void unEquip(Account& account, const packet::UnEquip& request) {
    OwnedPartner* const partner = findPartner(account, request.partnerID);
    if (!partner) return;
    // The client's wish counts only if that position exists and is empty. Otherwise the first
    // empty one is taken, and 0 from there means a full bag.
    const bool isFree = request.bagPos >= 1 && request.bagPos <= BagSlotCount && !itemAt(account, request.bagPos);
    const int bagPos = isFree ? request.bagPos : firstEmptyPos(account);
    if (!bagPos) return account.send(packet::BagNoEnough{1});
    if (bringBack(account, *partner, request.slot, bagPos)) refreshPartner(account, *partner);
}
const Serves<unEquip> servesUnEquip;

}  // namespace

std::optional<Piece> findPiece(Account& account, std::uint32_t partnerID, int pos) {
    // Both kinds of row name these fields alike, but in the bag the gems lie outside the item;
    // hence two arguments, which are the same object for a worn piece. The Piece refers to the row
    // itself, so changes through it take effect there.
    const auto piece = [](auto& place, auto& rest, OwnedPartner* wearer) -> std::optional<Piece> {
        const ItemTemplateRow* const info = findItemTemplate(place.templateID);
        if (!info || info->type != ItemType::Equipment) return std::nullopt;
        return Piece{place.itemID, *info, place.strengthenLv, place.strengthenExp, rest.gems, wearer};
    };
    if (!partnerID) {
        BagItem* const row = itemAt(account, pos);
        return row ? piece(row->item, *row, nullptr) : std::nullopt;
    }
    OwnedPartner* const wearer = findPartner(account, partnerID);
    if (!wearer) return std::nullopt;
    auto* const worn = engine::lookUp(wearer->equipment, pos, &packet::PartnerList::Equipment::pos);
    return worn ? piece(*worn, *worn, wearer) : std::nullopt;
}

// Every id must belong to one of the player's partners, since the results of findPartner aren't
// checked.
bool giveUpPartners(Account& account, const std::vector<std::uint32_t>& partnerIDs) {
    std::size_t pieces = 0, places = 0;
    for (const std::uint32_t partnerID : partnerIDs) pieces += findPartner(account, partnerID)->equipment.size();
    // The room is counted for all partners together before the first piece moves, so either all go
    // or none. Three pieces with two empty positions are refused.
    for (int pos = 1; pos <= BagSlotCount; ++pos) places += !itemAt(account, pos);
    if (pieces > places) {
        account.send(packet::BagNoEnough{static_cast<std::uint8_t>(pieces)});
        return false;
    }
    for (const std::uint32_t partnerID : partnerIDs) {
        OwnedPartner& partner = *findPartner(account, partnerID);
        // Each round removes the front piece, so the loop ends, and the count above guarantees a
        // position for it.
        while (!partner.equipment.empty())
            bringBack(account, partner, partner.equipment.front().pos, firstEmptyPos(account));
    }
    removePartners(account, partnerIDs);
    return true;
}
