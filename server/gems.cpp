// Gems go into equipment, one of each kind, and come out for a price; several become a better one.
#include <algorithm>
#include <set>

#include "engine/gameTable.h"
#include "model/forgeRules.h"
#include "model/packets/itemEquipment.h"
#include "server/equipment.h"
#include "server/gameServer.h"
#include "server/player.h"
#include "server/quests.h"

using namespace packet;

namespace {

const engine::GameTable<&GemRemoveInfo::gemTemplateID> prices{"xml/gemremove.xml"};

// The kind is the subType, so a better gem of a kind already in the piece is refused as well.
bool mayEmbed(Account& account, const Piece& piece, std::uint16_t gemID) {
    const ItemTemplateRow* const gem = findItemTemplate(gemID);
    return gem && gem->type == ItemType::EmbedGem && countItem(account, gemID) > 0 &&
           std::ranges::none_of(piece.gems,
                                [&](std::uint16_t other) { return findItemTemplate(other)->subType == gem->subType; });
}

// The client shows the gem in its place already. If it can't be there, it comes out again.
void embed(Account& account, const BaoShiXiangQian& request) {
    // Only a refusal is answered here, with the packet that takes a gem out; nothing has been
    // changed by then.
    const auto piece = findPiece(account, request.partnerID, request.pos);
    if (!piece || !mayEmbed(account, *piece, request.gemID))
        return account.send(BaoShiChaiChu{request.partnerID, request.pos, request.gemID});
    piece->gems.push_back(request.gemID);
    takeItem(account, request.gemID, 1);
    // The wearer's values depend on his gems, so he is reckoned anew; a piece that nobody wears
    // needs nothing.
    if (piece->wearer) refreshPartner(account, *piece->wearer);
}
const Serves<embed> servesEmbedding;

// One that isn't there is out already.
void takeOut(Account& account, const BaoShiChaiChu& request) {
    const auto piece = findPiece(account, request.partnerID, request.pos);
    const bool there = piece && std::ranges::count(piece->gems, request.gemID) > 0;
    if (!there) return account.send(request);
    // Room is checked before the price is taken, so nobody pays for a gem that can't go into the
    // bag.
    if (!bagTakes(account, {items(request.gemID, 1)})) return;
    // A gem without a row in the table comes out free.
    const GemRemoveInfo* const price = prices.find(request.gemID);
    // Gem 0 tells this refusal from success, which echoes the request.
    if (price && !take(account, price->type, price->price))
        return account.send(BaoShiChaiChu{request.partnerID, request.pos, 0});
    // Removes a single gem. The check above guarantees that find meets one; erasing at the end of
    // the list would be undefined.
    piece->gems.erase(std::ranges::find(piece->gems, request.gemID));
    if (piece->wearer) refreshPartner(account, *piece->wearer);
    addItem(account, request.gemID, 1, false);
    account.send(request);
}
const Serves<takeOut> servesTakingOut;

// Positions that are empty once all gems of that kind have gone.
std::set<int> positionsOf(Account& account, std::uint16_t gemID) {
    std::set<int> positions;
    for (const auto& [pos, row] : bagItems(account))
        if (row.item.templateID == gemID) positions.insert(pos);
    return positions;
}

void compose(Account& account, const BaoShiHeCheng& request) {
    const EmbedgemInfo* const gem = embedgemInfoAry.find(request.gemID);
    const EmbedgemLvInfo* const rule = gem ? embedgemLvAry.find(gem->gemLv) : nullptr;
    // With three gems to one better, a count of 2 needs 6. An unknown gem, a missing rule and a
    // count of 0 all give 0, so the first test below refuses them before gem or rule is
    // dereferenced.
    const std::uint32_t needed = rule ? rule->number * request.count : 0, held = countItem(account, request.gemID);
    if (!needed || !gem->nextGemTemplateID || held < needed ||
        pointOf(account, PlayerPoint::PT_GameToken) < rule->tongqian * request.count) {
        // Sends the real contents along with the refusal, in case the client's view of the bag
        // differs.
        sendBag(account);
        return account.send(BaoShiHeChengDone{1});
    }
    const Reward made{GetGameItemType::Item, gem->nextGemTemplateID, request.count};
    // Holding exactly the 6 needed empties their positions, which then count as room for the
    // result. With 7 held one gem stays behind, so none are counted as free.
    if (!bagTakes(account, {made}, held == needed ? positionsOf(account, request.gemID) : std::set<int>{})) return;
    take(account, PlayerPoint::PT_GameToken, rule->tongqian * request.count);
    // The old gems must go before the new ones come, since the room may be the positions they
    // leave.
    takeItem(account, request.gemID, needed);
    give(account, made);
    count(account, Deed::composedGem, request.count);
    account.send(BaoShiHeChengDone{});
}
const Serves<compose> servesComposing;

}  // namespace
