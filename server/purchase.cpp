/*
 * Asks for room and money first and only then takes and gives, so that a refusal costs the player
 * nothing.
 */
#include "server/purchase.h"

#include "model/enumerations.h"
#include "model/growthRules.h"
#include "model/packets/item.h"
#include "server/bag.h"
#include "server/partner.h"
#include "server/player.h"

static bool hasRoomFor(Account& account, const packet::Reward& goods) {
    if (!bagTakes(account, {goods})) return false;
    // Pieces beyond the limit would be paid for and lost.
    if (goods.type == GetGameItemType::PartnerShred)
        return std::uint64_t{shredsOf(account, goods.itemID)} + goods.number <= mostShreds;
    return partnersHaveRoom(account, {goods});
}

bool purchase(Account& account, const packet::Reward& goods, int coinType, std::uint64_t price) {
    // The price is compared in its full 64 bits. One that passes is no more than a 32-bit value,
    // so the cast below loses nothing.
    if (!hasRoomFor(account, goods) || price > pointOf(account, coinType)) return false;
    take(account, coinType, static_cast<std::uint32_t>(price));
    return give(account, goods);
}
