// Equipment is strengthened for coins, treasures by eating others.
#include <algorithm>
#include <map>

#include "model/forgeRules.h"
#include "model/itemRules.h"
#include "model/packets/itemEquipment.h"
#include "server/equipment.h"
#include "server/gameServer.h"
#include "server/player.h"
#include "server/quests.h"

using PlayerPoint::PT_GameToken;

namespace {

int levelOf(Account& account) { return account.of<Player>().info.playerLv; }

// The furnace stops at the player's level, the forge at twice that. Both ask for several levels in the same way: only a
// piece that has reached the player's level goes on.
int lastLevel(Account& account, const Piece& piece, std::uint8_t mode) {
    using packet::StrengthenItem;
    const int own = levelOf(account);
    // For a player of level 40, several levels stop at 40 while the piece is at 25, and go on by
    // the forge's limit once it has reached 40. Scriptures never pass the player's own level.
    const bool inFurnace = mode == StrengthenItem::onceInFurnace || piece.info.subType == EquipmentType::JingShu ||
                           (mode == StrengthenItem::several && piece.strengthenLv < own);
    return inFurnace ? own : highestStrengthening(own);
}

void strengthen(Account& account, const packet::StrengthenItem& request) {
    const auto piece = findPiece(account, request.partnerID, request.pos);
    if (!piece) return;
    const int wanted = request.mode == packet::StrengthenItem::several ? severalLevels : 1;
    // The coins at hand go into the reckoning, so levels and price belong together. With no level
    // to gain nothing is paid, but the answer below still tells the client how the piece stands.
    const auto [levels, price] = nextLevels(piece->info, piece->strengthenLv, wanted,
                                            lastLevel(account, *piece, request.mode), pointOf(account, PT_GameToken));
    if (levels > 0) {
        take(account, PT_GameToken, price);
        piece->strengthenLv = static_cast<std::uint16_t>(piece->strengthenLv + levels);
        // A worn piece changes its wearer's values; one in the bag has no wearer to refresh.
        if (piece->wearer) refreshPartner(account, *piece->wearer);
        count(account, Deed::strengthened, levels);
    }
    // The window plays the levels in so many steps. Scriptures have exp there.
    constexpr int mostSteps = 2;
    // Five levels gained are told as 2. For a treasure the field carries its exp instead.
    const auto last = isTreasure(piece->info) ? piece->strengthenExp : std::min(levels, mostSteps);
    account.send(packet::ItemStrengthened{request.partnerID, request.pos, piece->strengthenLv,
                                          static_cast<std::uint32_t>(last)});
}
const Serves<strengthen> servesStrengthening;

// Empty places mean that there is nothing to eat, and feed then changes nothing.
struct Meal {
    std::uint32_t exp = 0, price = 0;
    std::map<int, std::uint32_t> places;  // units by bag position
};
// Nothing if one of them can't be eaten: only other treasures of the same kind can.
Meal mealOf(Account& account, const Piece& piece, const packet::StrengthenFaBao& request) {
    Meal meal;
    for (const int pos : request.materials) {
        const BagItem* const row = itemAt(account, pos);
        const ItemTemplateRow* const info = row ? findItemTemplate(row->item.templateID) : nullptr;
        // The item's own ID is compared as well, so that a treasure in the bag can't be fed to
        // itself.
        const bool eatable = info && info->type == ItemType::Equipment && info->subType == piece.info.subType &&
                             row->item.itemID != piece.itemID;
        // The same position may be named several times, each for one unit: named three times, it
        // must hold at least three. One bad entry voids the whole meal.
        if (!eatable || ++meal.places[pos] > row->item.count) return {};
        const std::uint32_t exp = materialExp(*info, row->item.strengthenLv, row->item.strengthenExp);
        meal.exp += exp;
        // Each material is priced at the level the piece has now, not at one it reaches during the
        // meal.
        meal.price += feedingPrice(piece.info, piece.strengthenLv, exp);
    }
    return meal;
}

// Adds to the exp already there and lets grownBy turn it into levels up to cap; what is left is
// kept as exp. The fields of Piece refer to the item, so a const one can be written.
void grow(const Piece& piece, std::uint64_t exp, int cap) {
    const TreasureLevel grown = grownBy(piece.strengthenExp + exp, piece.strengthenLv, cap);
    piece.strengthenLv = static_cast<std::uint16_t>(grown.level);
    piece.strengthenExp = static_cast<std::uint32_t>(grown.exp);
}

void feed(Account& account, const packet::StrengthenFaBao& request) {
    const auto piece = findPiece(account, request.partnerID, request.pos);
    if (!piece) return;
    const int cap = highestStrengthening(levelOf(account));
    // A treasure already at its highest level gets an empty meal, so no material is wasted on it.
    const Meal meal = isTreasure(piece->info) && piece->strengthenLv < cap ? mealOf(account, *piece, request) : Meal{};
    if (!meal.places.empty() && meal.price <= pointOf(account, PT_GameToken)) {
        // The materials go first, and the coins, already known to suffice, after them. If the
        // materials can't be used up, nothing is paid and no answer is sent.
        if (!useUp(account, meal.places)) return;
        take(account, PT_GameToken, meal.price);
        grow(*piece, meal.exp, cap);
        count(account, Deed::strengthened, static_cast<int>(request.materials.size()));
        if (piece->wearer) refreshPartner(account, *piece->wearer);
    }
    account.send(packet::FaBaoStrengthened{request.partnerID, request.pos, piece->strengthenLv, piece->strengthenExp});
}
const Serves<feed> servesFeeding;

// What a treasure has eaten beyond its highest level waited for the player's next one.
void growOn(Account& account, std::uint32_t partnerID, std::uint8_t pos) {
    const auto piece = findPiece(account, partnerID, pos);
    if (!piece || !isTreasure(piece->info)) return;
    const int before = piece->strengthenLv;
    // Adds no exp, only applies the higher limit to what is stored. If the level stays the same,
    // the client isn't told.
    grow(*piece, 0, highestStrengthening(levelOf(account)));
    if (piece->strengthenLv == before) return;
    if (piece->wearer) refreshPartner(account, *piece->wearer, false);
    account.send(packet::FaBaoStrengthened{partnerID, pos, piece->strengthenLv, piece->strengthenExp});
}
const AtLevelUp growsThoseThatWaited{[](Account& account) {
    // The bag is reached through partner 0, worn pieces through their partner's ID. Growing
    // changes only levels and exp, not which places are filled, so no copy of the bag is needed.
    for (const auto& [pos, row] : bagItems(account)) growOn(account, 0, row.item.pos);
    for (const OwnedPartner& partner : partnersOf(account))
        for (const auto& worn : partner.equipment) growOn(account, partner.partnerID, worn.pos);
}};

}  // namespace
