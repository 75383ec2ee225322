// Equipment is reforged, treasures are refined.
#include "server/reforging.h"

#include <algorithm>
#include <array>
#include <functional>
#include <map>

#include "engine/random.h"
#include "model/forgeRules.h"
#include "model/itemRules.h"
#include "server/equipment.h"
#include "server/gameServer.h"
#include "server/player.h"

namespace {

struct ReforgedPieces {
    std::map<std::uint32_t, packet::Reforged> pieces;  // by item
};

packet::Reforged& recordOf(Account& account, std::uint32_t itemID) {
    packet::Reforged& record = account.of<ReforgedPieces>().pieces[itemID];
    record.itemID = itemID;
    return record;
}

// The player's strength counts what his pieces have gained.
void changed(Account& account, const Piece& piece) {
    if (piece.wearer) refreshPartner(account, *piece.wearer, false);
}

std::set<std::uint32_t> ownedItems(Account& account) {
    std::set<std::uint32_t> items;
    for (const auto& [pos, row] : bagItems(account)) items.insert(row.item.itemID);
    for (const OwnedPartner& partner : partnersOf(account))
        for (const auto& worn : partner.equipment) items.insert(worn.itemID);
    return items;
}

// Pieces that the player has no more are forgotten here.
const AtLogin sendsAll{[](Account& account) {
    auto& pieces = account.of<ReforgedPieces>().pieces;
    const auto owned = ownedItems(account);
    std::erase_if(pieces, [&](const auto& entry) { return !owned.contains(entry.first); });
    packet::XiLianJingLian list;
    for (const auto& [itemID, record] : pieces) list.pieces.push_back(record);
    account.send(list);
}};

// What one reforging changes, in percent of what is possible. Coins and ingots spoil less, and ingots bring more. Of a
// little there is always a chance to gain, and less to lose.
std::int64_t oneChange(int kind, std::uint32_t most) {
    constexpr struct { int lowest, highest; } percents[] = {{-2, 4}, {-1, 4}, {0, 5}};
    const auto& [lowest, highest] = percents[kind - 1];
    return engine::chance.between(std::int64_t{most} * lowest / 100, (std::int64_t{most} * highest + 99) / 100);
}

void reforge(Account& account, const packet::XiLian& request) {
    const auto piece = findPiece(account, request.partnerID, request.pos);
    const XiLianShangXian* const caps = piece ? findReforgeCaps(piece->info, piece->strengthenLv) : nullptr;
    const auto costs = reforgeCost(request.kind, request.times);
    const bool payable = std::ranges::all_of(costs, [&](const packet::Reward& cost) { return has(account, cost); });
    if (!caps || costs.empty() || !payable) return;
    packet::Reforged& record = recordOf(account, piece->itemID);
    if (isReforgedToTheFull(record, *caps)) return;
    // A piece that isn't strengthened yet gains as much by its stones as one that is.
    const int level = std::max<int>(piece->strengthenLv, account.of<Player>().info.playerLv);
    const auto& possible = findReforgeCaps(piece->info, level)->most;
    std::array<std::int64_t, std::tuple_size_v<decltype(record.attributes)>> changes{}, room{};
    for (std::size_t i = 0; i < room.size(); ++i)  // a reborn piece may hold more than it could gain
        room[i] = std::max<std::int64_t>(std::int64_t{caps->most[i]} - record.attributes[i].kept, 0);
    // Nobody pays for more than the piece can hold.
    std::uint32_t times = 0;
    for (; times < request.times && !std::ranges::equal(changes, room, std::greater_equal{}); ++times)
        for (std::size_t i = 0; i < room.size(); ++i)
            if (caps->most[i]) changes[i] += oneChange(request.kind, possible[i]);
    for (packet::Reward cost : costs) {
        cost.number = cost.number / request.times * times;
        take(account, cost);
    }
    packet::XiLianDone answer{piece->itemID, request.times};
    for (std::size_t i = 0; i < room.size(); ++i) {
        auto& [kept, add] = record.attributes[i];
        add = static_cast<std::int16_t>(std::clamp(changes[i], -std::int64_t{kept}, room[i]));
        if (caps->most[i]) answer.changes.push_back({static_cast<std::int8_t>(i + 1), add});
    }
    record.bReplaceAtt = request.times;
    account.send(answer);
}
const Serves<reforge> servesReforging;

void settle(Account& account, const packet::XiLianQuXiaoTiHuan& request) {
    const auto piece = findPiece(account, request.partnerID, request.pos);
    if (!piece || !reforgedPiece(account, piece->itemID)) return;
    decide(recordOf(account, piece->itemID), request.replace, findReforgeCaps(piece->info, piece->strengthenLv));
    changed(account, *piece);
    account.send(packet::XiLianQuXiaoTiHuanDone{piece->itemID, request.replace});
}
const Serves<settle> servesSettling;

// Bag positions of so many pieces that nothing was spent on, other than this one. Fewer if there aren't enough.
std::map<int, std::uint32_t> spare(Account& account, std::uint16_t templateID, std::uint32_t count,
                                   std::uint32_t exceptItemID) {
    std::map<int, std::uint32_t> places;
    for (const auto& [pos, row] : bagItems(account))
        if (places.size() < count && row.item.templateID == templateID && row.item.itemID != exceptItemID &&
            !row.item.strengthenLv && !row.item.strengthenExp && !reforgedPiece(account, row.item.itemID))
            places[pos] = 1;
    return places;
}

void refine(Account& account, const packet::JingLian& request) {
    const auto piece = findPiece(account, request.partnerID, request.pos);
    if (!piece || !isTreasure(piece->info) || account.of<Player>().info.playerLv < refiningLevel) return;
    const packet::Reforged* const known = reforgedPiece(account, piece->itemID);
    const BaoWuJingLianInfo* const step = findRefinement(piece->info, known ? known->jinglianNum + 1 : 1);
    if (!step) return;
    auto used = spare(account, piece->info.itemID, step->selfnum, piece->itemID);
    auto materials = spare(account, step->item2id, step->item2type ? step->item2num : 0u, piece->itemID);
    if (used.size() < step->selfnum || (step->item2type && materials.size() < step->item2num)) return;
    if (pointOf(account, PlayerPoint::PT_GameToken) < step->item1num) return;
    used.merge(materials);
    if (!useUp(account, used)) return;
    take(account, PlayerPoint::PT_GameToken, step->item1num);
    ++recordOf(account, piece->itemID).jinglianNum;
    changed(account, *piece);
    account.send(packet::JingLianDone{piece->itemID});
}
const Serves<refine> servesRefining;

}  // namespace

const packet::Reforged* reforgedPiece(Account& account, std::uint32_t itemID) {
    return engine::lookUp(account.of<ReforgedPieces>().pieces, itemID);
}
