#include "server/luck.h"

#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "engine/clock.h"
#include "engine/gameTable.h"
#include "engine/random.h"
#include "model/enumerations.h"
#include "model/itemRules.h"
#include "model/packets/item.h"
#include "server/bag.h"
#include "server/gameServer.h"
#include "server/others.h"
#include "server/partner.h"
#include "server/player.h"

namespace {

constexpr std::int64_t apart = 120;    // seconds, at least
constexpr std::int64_t unfolding = 8;  // seconds in which he sees for himself what he has got

struct Luck {
    std::map<std::uint16_t, std::int64_t> free;  // by game server: when the next one may be told
};

void tell(std::uint16_t serverID, const packet::GetItemBroadcast& luck) {
    const std::int64_t now = engine::clock::now();
    std::int64_t& free = GameServer::running().of<Luck>().free[serverID];
    if (free > now + 3600) free = now;  // the clock was ahead
    const std::int64_t moment = std::max(now + unfolding, free);
    if (moment > now + unfolding + apart) return;  // more than anybody would care to read
    free = moment + apart;
    GameServer::running().later(static_cast<double>(moment - now), [=] {
        for (Account* const account : playersOn(serverID)) account->send(luck);
    });
}

bool isGreat(const packet::Reward& gain) {
    if (gain.type == GetGameItemType::Partner) {
        const PartnerTemplateRow* const partner = findPartnerTemplate(gain.itemID);
        return partner && partner->quality == PartnerQuality::gold;
    }
    const ItemTemplateRow* const item = gain.type == GetGameItemType::Item ? findItemTemplate(gain.itemID) : nullptr;
    return item && isTreasure(*item) && item->quality == PartnerQuality::gold;
}

// What others may have luck with.
const engine::GameList<PartnerTemplateRow> partners{"xml/partnertemplate.xml"};
const engine::GameList<ItemTemplateRow> items{"xml/item.xml"};
struct GreatThings {
    std::vector<std::uint16_t> partners, treasures;
};
GreatThings findGreatThings() {
    GreatThings things;
    for (const PartnerTemplateRow& row : *partners)
        if (row.jinjie == 0 && isGreat({GetGameItemType::Partner, row.itemID})) things.partners.push_back(row.itemID);
    for (const ItemTemplateRow& row : *items)
        if (isGreat({GetGameItemType::Item, row.itemID})) things.treasures.push_back(row.itemID);
    return things;
}
const engine::FromTables<GreatThings> greatThings{findGreatThings};

// Only in a way in which the player may have it, too: no chest or furnace holds such treasures.
packet::GetItemBroadcast anyLuck() {
    constexpr LuckKind::Value kinds[] = {LuckKind::gotten, LuckKind::recruited, LuckKind::composed};
    const auto kind = engine::chance.pick(kinds);
    if (kind == LuckKind::composed) return {kind, GetGameItemType::Item, engine::chance.pick(greatThings->treasures)};
    return {kind, GetGameItemType::Partner, engine::chance.pick(greatThings->partners)};
}

// Now and then one of those whom the server plays is lucky too.
const AtHeartbeat othersAreLucky{[](Account& account) {
    if (engine::chance.between(1, 6) > 1) return;
    packet::GetItemBroadcast luck = anyLuck();
    const std::uint16_t serverID = gameServerOf(account);
    luck.playerName = otherOn(serverID, static_cast<int>(engine::chance.between(1, otherCount))).playerName;
    tell(serverID, luck);
}};

}  // namespace

void tellLuck(Account& account, LuckKind::Value kind, const packet::Reward& gain) {
    const bool isBestLot = kind == LuckKind::lot && gain.type == bestLot.type && gain.itemID == bestLot.itemID;
    if (isBestLot || isGreat(gain)) tell(gameServerOf(account), {kind, gain.type, gain.itemID, account.playerName});
}
