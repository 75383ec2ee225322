/*
 * Keeps, for the player who is logged in, what reforging and refining have added to his items, and
 * works out from it the attributes that windows show. Each sender names the piece by wearer and
 * position and starts the loading sign. The matching receiver ends the sign, finds the record by
 * item id and changes it. For a wash or a refinement it then runs the callback that was left with
 * the request, so the callback reads the new values. A decision on a waiting result has no
 * callback: its answer only changes the record.
 */
#include "client/forge/xiLianJingLianData.h"

#include <algorithm>
#include <limits>

#include "client/bag/itemData.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/smallLoading.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "engine/clientNet.h"

XiLianJingLianDataModule xiLianJingLianData;

const XiLianShangXian* XiLianJingLianDataModule::getXiLianShangXInfoByLvAndType(const PlayerItem& item) const {
    return findReforgeCaps(item.ItemTemplateInfo, item.StrengthenLv);
}

const BaoWuJingLianInfo* XiLianJingLianDataModule::getBaoWuJingLian(const PlayerItem& item, int refinement) const {
    return findRefinement(item.ItemTemplateInfo, refinement);
}

packet::Reforged XiLianJingLianDataModule::recordOf(const PlayerItem& item) const {
    // Reading adds nothing to the map: an item without a record gets a fresh one by value.
    // spareItems depends on that, as it takes a mere entry for a sign that something was spent.
    const packet::Reforged* const known = lookUp(player_->pieces, item.ItemID);
    return known ? *known : packet::Reforged{item.ItemID};
}

std::vector<AttributeRow> XiLianJingLianDataModule::getItemAllAtt(const PlayerItem& item) const {
    const packet::Reforged gained = recordOf(item);
    const BaoWuJingLianInfo* const refined = getBaoWuJingLian(item, gained.jinglianNum);
    std::vector<AttributeRow> rows;
    for (const auto& [kind, base, growth] : attributesOf(item.ItemTemplateInfo)) {
        // Kinds count from 1 and the array from 0. Only `kept` goes into the sum.
        std::int64_t more = gained.attributes[static_cast<std::size_t>(kind - 1)].kept;
        if (refined && kind == XiLianAddProType::HP) more += refined->jlhp;
        if (refined && kind == XiLianAddProType::Atk) more += refined->jlatk;
        constexpr std::int64_t most = std::numeric_limits<std::int32_t>::max();
        // Widened to 64 bits before the multiplication, then cut to the 32 bits that a row holds.
        // Base 100 with growth 15 at level 20 and 50 gained makes 100 + 300 + 50 = 450.
        const std::int64_t all = base + std::int64_t{item.StrengthenLv} * growth + more;
        // Growth alone makes no row: base 0 with nothing gained stays out, whatever the level.
        if (base > 0 || more > 0)
            rows.push_back({kind, attributeLabel(kind), static_cast<std::int32_t>(std::min(all, most)), growth});
    }
    return rows;
}

std::uint32_t XiLianJingLianDataModule::spareItems(std::uint16_t templateID, const PlayerItem& treasure) const {
    return static_cast<std::uint32_t>(
        std::ranges::count_if(playerInfo.getBag().PlayerItemTable, [&](const auto& place) {
            const PlayerItem& item = *place.second;
            // The treasure may be of the wanted template itself, so its own id is ruled out.
            return place.first <= GameContainer::Capacity && item.ItemTemplateID == templateID &&
                   item.ItemID != treasure.ItemID && item.StrengthenLv == 0 && item.StrengthenExp == 0 &&
                   !player_->pieces.contains(item.ItemID);
        }));
}

// ---- Requests. Each spends something, or settles what was paid for: the next one waits for the answer.

void XiLianJingLianDataModule::sendXiLian(const PlayerItem& item, int kind, int times, Answered answered) {
    // Stored before the packet leaves, so that the answer finds it. Washing and refining share
    // this one place.
    player_->answered = std::move(answered);
    clientNet.send(packet::XiLian{itemData.wearerOf(item), static_cast<std::uint8_t>(item.Pos),
                                  static_cast<std::uint8_t>(kind), static_cast<std::uint8_t>(times)});
    smallLoading.startLoading();
}

void XiLianJingLianDataModule::sendXiLianQuXiaoTiHuan(const PlayerItem& item, bool replace) {
    clientNet.send(packet::XiLianQuXiaoTiHuan{itemData.wearerOf(item), static_cast<std::uint8_t>(item.Pos), replace});
    smallLoading.startLoading();
}

void XiLianJingLianDataModule::sendJingLian(const PlayerItem& item, Answered answered) {
    player_->answered = std::move(answered);
    clientNet.send(packet::JingLian{itemData.wearerOf(item), static_cast<std::uint8_t>(item.Pos)});
    smallLoading.startLoading();
}

// ---- What the server says

packet::Reforged& XiLianJingLianDataModule::record(std::uint32_t itemID) {
    // The first gain of an item creates its record here, and a new one doesn't know its id yet.
    packet::Reforged& piece = player_->pieces[itemID];
    piece.itemID = itemID;
    return piece;
}

const Receives<&XiLianJingLianDataModule::receiveXiLianJingLian> receivesXiLianJingLian{xiLianJingLianData};
void XiLianJingLianDataModule::receiveXiLianJingLian(const packet::XiLianJingLian& list) {
    // The list stands for everything: without clearing, items that it no longer names would keep
    // their old gains.
    player_->pieces.clear();
    for (const packet::Reforged& piece : list.pieces) player_->pieces[piece.itemID] = piece;
}

const Receives<&XiLianJingLianDataModule::receiveXiLian> receivesXiLian{xiLianJingLianData};
void XiLianJingLianDataModule::receiveXiLian(const packet::XiLianDone& answer) {
    smallLoading.endLoading();
    packet::Reforged& piece = record(answer.itemID);
    // A kind outside the array is skipped, as `kind - 1` would index past it. Kinds that the
    // answer doesn't name keep the `add` they had.
    for (const auto& [kind, add] : answer.changes)
        if (kind >= 1 && kind <= static_cast<int>(piece.attributes.size()))
            piece.attributes[static_cast<std::size_t>(kind - 1)].add = add;
    // Above 0 this marks a result that waits, and it is also the number of times that washing
    // again repeats.
    piece.bReplaceAtt = answer.times;
    player_->answered(answer.itemID);
}

const Receives<&XiLianJingLianDataModule::receiveXiLianQuXiaoTiHuan> receivesDecision{xiLianJingLianData};
void XiLianJingLianDataModule::receiveXiLianQuXiaoTiHuan(const packet::XiLianQuXiaoTiHuanDone& answer) {
    smallLoading.endLoading();
    const auto item = itemData.findItem(answer.itemID);
    // Looked up, not created, so that an answer for an unknown item leaves no empty record behind.
    // If the item itself is gone, the decision is still carried out, with nullptr for the caps.
    if (packet::Reforged* const piece = lookUp(player_->pieces, answer.itemID))
        decide(*piece, answer.replaced == 1, item ? getXiLianShangXInfoByLvAndType(*item) : nullptr);
}

const Receives<&XiLianJingLianDataModule::receiveJingLian> receivesJingLian{xiLianJingLianData};
void XiLianJingLianDataModule::receiveJingLian(const packet::JingLianDone& answer) {
    smallLoading.endLoading();
    // The count is kept on this side: each answer stands for one refinement more.
    ++record(answer.itemID).jinglianNum;
    player_->answered(answer.itemID);
}
