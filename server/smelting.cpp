// The smelting furnace: what is spare becomes something else, what has grown begins anew. What was spent on either
// comes back.
#include "model/packets/smelting.h"

#include <optional>
#include <set>

#include "model/forgeRules.h"
#include "model/smeltingRules.h"
#include "server/equipment.h"
#include "server/gameServer.h"
#include "server/lineup.h"
#include "server/player.h"

using namespace packet;

namespace {

using Rewards = std::vector<Reward>;

// Zero amounts are dropped here and in addItem, so callers can pass a cost that came out as
// nothing without the client being shown an empty gain.
void addPoint(Rewards& rewards, PlayerPoint::Value point, std::uint32_t amount) {
    if (amount) addTo(rewards, {GetGameItemType::Point, point, amount});
}
void addItem(Rewards& rewards, std::uint16_t templateID, std::uint32_t count) {
    if (count) addTo(rewards, {GetGameItemType::Item, templateID, count});
}

// ---- What comes back

void addSpent(Rewards& rewards, const OwnedPartner& partner) {
    // Must run while the partner still has his advances and exp, since both are read from him.
    // Smelting and rebirth therefore collect first and change him afterwards.
    for (const Reward& spent : spentOnAdvances(partner)) addTo(rewards, spent);
    addPoint(rewards, PlayerPoint::PT_DaoHun, savedExp(partner));
}

// What a treasure has eaten comes back as food, of two sizes.
void addEaten(Rewards& rewards, const Piece& piece) {
    constexpr std::uint32_t large = 5000, small = 500;
    // Without a table row for its level, only the exp gathered since the last level counts.
    const StrengthExpInfo* const row = strengthExpInfoAry.find(piece.strengthenLv);
    const std::uint32_t exp = piece.strengthenExp + (row ? row->totalExp : 0);
    const bool scripture = piece.info.subType == EquipmentType::JingShu;
    // Whole large portions first, then the rest in small ones, rounded up so that no exp is lost.
    // With 12300 exp that is 2 large ones, and for the remaining 2300 (2300 + 499) / 500 = 5 small
    // ones.
    addItem(rewards, scripture ? 455 : 454, exp / large);
    addItem(rewards, scripture ? 111 : 103, (exp % large + small - 1) / small);
}

// Treasures grew by exp and return it as food; other equipment was paid for in coins, and the cost
// of all its levels is returned.
void addSpent(Rewards& rewards, const Piece& piece) {
    if (isTreasure(piece.info)) return addEaten(rewards, piece);
    addPoint(rewards, PlayerPoint::PT_GameToken, strengthenCostAll(piece.info, piece.strengthenLv));
}

// Partners come back however many there are. The furnace tells all of it, so nothing else does.
void giveBack(Account& account, const Rewards& rewards) {
    // What give returns isn't looked at, so for pieces the callers ask bagTakes before they change
    // anything.
    for (const Reward& reward : rewards) {
        if (reward.type != GetGameItemType::Partner)
            give(account, reward, false);
        else
            for (std::uint32_t i = 0; i < reward.number; ++i) addPartner(account, reward.itemID, false);
    }
}

engine::List<std::uint8_t, SmeltingGain> told(const Rewards& rewards) {
    engine::List<std::uint8_t, SmeltingGain> gains;
    for (const auto& [type, itemID, number] : rewards) gains.push_back({type, itemID, number});
    return gains;
}

// Of the bag; nothing if it is of another kind.
std::optional<Piece> findSpare(Account& account, int pos, int kind) {
    // Each kind but treasure counts as ordinary equipment here, so a treasure is found only if the
    // request calls it one.
    const auto piece = findPiece(account, 0, pos);
    return piece && isTreasure(piece->info) == (kind == SmeltingKind::treasure) ? piece : std::nullopt;
}

// ---- Smelting. Whoever asks for what isn't there is out of step: he hears nothing, and then asks how things are.

void smeltPartners(Account& account, const std::set<std::uint32_t>& partnerIDs) {
    // The first pass only reads and collects. One partner who is missing, deployed or not to be
    // smelted ends the whole request with nothing changed. As the IDs are a set, one that is sent
    // twice pays once.
    Rewards gains;
    for (const std::uint32_t partnerID : partnerIDs) {
        const OwnedPartner* const partner = findPartner(account, partnerID);
        if (!partner || isDeployed(account, partnerID) || !maySmelt(*findPartnerTemplate(partner->templateID))) return;
        addTo(gains, smeltedFrom(*findPartnerTemplate(partner->templateID)));
        addSpent(gains, *partner);
    }
    // The partners go before anything is handed out; if they can't be given up, nothing comes
    // back.
    if (!giveUpPartners(account, {partnerIDs.begin(), partnerIDs.end()})) return;
    giveBack(account, gains);
    account.send(LianHuaDone{told(gains)});
}

void smeltPieces(Account& account, const std::set<int>& positions, int kind) {
    Rewards gains;
    for (const int pos : positions) {
        const auto piece = findSpare(account, pos, kind);
        if (!piece || !maySmelt(piece->info)) return;
        addTo(gains, smeltedFrom(piece->info));
        addSpent(gains, *piece);
    }
    // Gems set into the pieces return as well. They have to be read before the places are emptied
    // below.
    for (const Reward& gem : gemsAt(account, positions)) addTo(gains, gem);
    // The last check before anything changes: without room for all gains, every piece stays where
    // it is.
    if (!bagTakes(account, gains, positions)) return;
    for (const int pos : positions) takeAt(account, pos, 255);
    giveBack(account, gains);
    account.send(LianHuaDone{told(gains)});
}

void smelt(Account& account, const LianHua& request) {
    // The limit is on the IDs as sent, before the sets below drop repeated ones.
    if (request.ids.empty() || request.ids.size() > mostSmelted) return;
    if (request.kind == SmeltingKind::partner)
        smeltPartners(account, {request.ids.begin(), request.ids.end()});
    else
        smeltPieces(account, {request.ids.begin(), request.ids.end()}, request.kind);
}
const Serves<smelt> servesSmelting;

// ---- Rebirth

void rebearPartner(Account& account, std::uint32_t partnerID) {
    const OwnedPartner* const partner = findPartner(account, partnerID);
    if (!partner || isDeployed(account, partnerID)) return;
    const PartnerTemplateRow& info = *findPartnerTemplate(partner->templateID);
    // The payment stands last, so ingots are taken only once all other conditions hold.
    if (!mayBeReborn(info, partner->level) || !take(account, PlayerPoint::PT_YuanBao, rebirthPrice(info))) return;
    Rewards gains;
    addSpent(gains, *partner);
    giveBack(account, gains);
    // Looked up again because giveBack may have added partners, and the earlier pointer isn't
    // relied on after that.
    OwnedPartner& reborn = *findPartner(account, partnerID);
    beginAnew(account, reborn);
    account.send(ChongShengDone{SmeltingKind::partner, reborn.templateID, told(gains)});
    introducePartners(account, {partnerID});
}

void rebearPiece(Account& account, int pos, int kind) {
    const auto piece = findSpare(account, pos, kind);
    if (!piece || !mayBeReborn(piece->info, piece->strengthenLv)) return;
    Rewards gains;
    addSpent(gains, *piece);
    // Room is checked before the ingots are taken, so nobody pays for a rebirth whose gains don't
    // fit.
    if (!bagTakes(account, gains) || !take(account, PlayerPoint::PT_YuanBao, rebirthPrice(piece->info))) return;
    // The piece is const and can still be written: these fields refer to the item itself. They are
    // reset only after addSpent has read them.
    piece->strengthenLv = 0;
    piece->strengthenExp = 0;
    giveBack(account, gains);
    account.send(ChongShengDone{static_cast<std::uint8_t>(kind), 0, told(gains)});
}

void rebear(Account& account, const ChongSheng& request) {
    if (request.kind == SmeltingKind::partner)
        rebearPartner(account, request.id);
    else
        rebearPiece(account, static_cast<int>(request.id), request.kind);
}
const Serves<rebear> servesRebirth;

}  // namespace
