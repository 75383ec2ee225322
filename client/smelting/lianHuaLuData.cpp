/*
 * Lists what may be smelted or reborn, asks the server to do it and applies its answers to the
 * partners and the bag. A request keeps the choice and the callback in player_, and the receiver
 * goes by that choice to find what has to change. It calls answered last, with the gains. Both
 * requests share one callback, so wait for one answer before sending the next.
 */
#include "client/smelting/lianHuaLuData.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "client/bag/itemTemplateData.h"
#include "client/common/smallLoading.h"
#include "client/lineup/formationData.h"
#include "client/net/netEventListeners.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "engine/clientNet.h"
#include "model/growthRules.h"
#include "model/smeltingRules.h"

LianHuaLuDataModule lianHuaLuData;

namespace {

using Materials = LianHuaLuDataModule::Materials;

// The free partners, or the pieces of the bag, that fit.
template <class PartnerFits, class ItemFits>
Materials materialsOf(LianHuaKind::Value kind, PartnerFits partnerFits, ItemFits itemFits) {
    Materials materials;
    if (kind == LianHuaKind::huoBan) {
        for (const auto& partner : playerInfo.getSortPartnerAry())
            if (!formationData.isDeployed(partner->partnerID) && partnerFits(*partner))
                materials.push_back({partner, nullptr});
        // Quality counts first, then level, then zizhi: quality 4 at level 1 stands before quality
        // 3 at level 50. Partners equal in all three keep the order of the player's list.
        std::ranges::stable_sort(materials, std::greater(), [](const LianHuaMaterial& one) {
            return std::tuple(one.quality(), one.partner->level, one.partner->partnerItemInfo->zizhi);
        });
        return materials;
    }
    // Equipment here means whatever isn't a treasure, so itemFits must turn away the other things
    // in the bag.
    for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable)
        if (isTreasure(item->ItemTemplateInfo) == (kind == LianHuaKind::baoWu) && itemFits(*item))
            materials.push_back({nullptr, item});
    // The item id ends the key, so pieces alike in quality and pinji still get a fixed order.
    std::ranges::sort(materials, std::greater(), [](const LianHuaMaterial& one) {
        return std::tuple(one.quality(), one.item->ItemTemplateInfo.pinji, one.item->ItemID);
    });
    return materials;
}

packet::SmeltingKind::Value wireKind(LianHuaKind::Value kind) {
    return kind == LianHuaKind::huoBan      ? packet::SmeltingKind::partner
           : kind == LianHuaKind::zhuangBei ? packet::SmeltingKind::equipment
                                            : packet::SmeltingKind::treasure;
}

// As the server counts them; those that have gone are left out.
std::vector<std::uint32_t> wireIDs(const LianHuaChoice& choice) {
    if (choice.kind == LianHuaKind::huoBan) return choice.ids;
    // Pieces travel as bag positions, looked up at the moment of sending; partners go by their own
    // ids.
    std::vector<std::uint32_t> positions;
    for (const std::uint32_t itemID : choice.ids)
        if (const auto item = playerInfo.getBag().getPlayerItemByID(itemID))
            positions.push_back(static_cast<std::uint32_t>(item->Pos));
    return positions;
}

LianHuaLuDataModule::Gains gainsOf(const engine::List<std::uint8_t, packet::SmeltingGain>& rows) {
    LianHuaLuDataModule::Gains gains;
    for (const auto& [type, itemID, number] : rows) gains.push_back({type, static_cast<std::uint16_t>(itemID), number});
    return gains;
}

}  // namespace

// One of the two pointers must be set, since without a partner these methods go straight to the
// item.
std::uint32_t LianHuaMaterial::id() const {
    return partner ? static_cast<std::uint32_t>(partner->partnerID) : item->ItemID;
}
int LianHuaMaterial::quality() const {
    return partner ? partner->partnerItemInfo->quality : item->ItemTemplateInfo.quality;
}
// The leading :: reaches the free function, which the member of the same name would otherwise
// hide.
std::uint32_t LianHuaMaterial::rebirthPrice() const {
    return partner ? ::rebirthPrice(*partner->partnerItemInfo) : ::rebirthPrice(item->ItemTemplateInfo);
}
Reward LianHuaMaterial::smelted() const {
    return partner ? smeltedFrom(*partner->partnerItemInfo) : smeltedFrom(item->ItemTemplateInfo);
}
Reward LianHuaMaterial::reward() const {
    if (partner) return {GetGameItemType::Partner, partner->MobileItemID, 1};
    return {GetGameItemType::Item, item->ItemTemplateID, 1};
}

Materials LianHuaLuDataModule::getLianHuaCostData(LianHuaKind::Value kind) const {
    return materialsOf(
        kind, [](const Partner& partner) { return maySmelt(*partner.partnerItemInfo); },
        [](const PlayerItem& item) { return maySmelt(item.ItemTemplateInfo); });
}

// Growth counts here as well: a partner is judged by its level too, and a piece by its
// StrengthenLv.
Materials LianHuaLuDataModule::getChongShengCostData(LianHuaKind::Value kind) const {
    return materialsOf(
        kind, [](const Partner& partner) { return mayBeReborn(*partner.partnerItemInfo, partner.level); },
        [](const PlayerItem& item) { return mayBeReborn(item.ItemTemplateInfo, item.StrengthenLv); });
}

void LianHuaLuDataModule::sendLianHua(const LianHuaChoice& choice, std::function<void(Gains)> answered) {
    const auto ids = wireIDs(choice);
    // With nothing left to send, the callback isn't called and the loading sign doesn't start.
    if (ids.empty()) return;
    // Choice and callback are kept before sending, since receiveLianHua reads both.
    player_->smelted = choice;
    player_->answered = std::move(answered);
    smallLoading.startLoading();
    clientNet.send(packet::LianHua{wireKind(choice.kind), {ids.begin(), ids.end()}});
}

void LianHuaLuDataModule::sendChongSheng(const LianHuaChoice& choice, std::function<void(Gains)> answered) {
    const auto ids = wireIDs(choice);
    if (ids.empty()) return;
    player_->reborn = choice;
    player_->answered = std::move(answered);
    smallLoading.startLoading();
    // One request carries one id, and the receiver likewise remakes only one partner or piece.
    clientNet.send(packet::ChongSheng{wireKind(choice.kind), ids.front()});
}

// By then something else may lie where the pieces lay, so they go by their ids.
const Receives<&LianHuaLuDataModule::receiveLianHua> receivesLianHua{lianHuaLuData};
void LianHuaLuDataModule::receiveLianHua(const packet::LianHuaDone& answer) {
    smallLoading.endLoading();
    // Taking the choice out leaves an empty one, so a further answer without a request would
    // remove nothing.
    const LianHuaChoice smelted = std::exchange(player_->smelted, {});
    for (const std::uint32_t id : smelted.ids) {
        if (smelted.kind == LianHuaKind::huoBan)
            playerInfo.removePartner(id);
        else if (const auto item = playerInfo.getBag().getPlayerItemByID(id))
            playerInfo.getBag().removeItem(item->Pos);
    }
    // Called last, so that the callback finds the smelted pieces already gone.
    player_->answered(gainsOf(answer.gains));
}

const Receives<&LianHuaLuDataModule::receiveChongSheng> receivesChongSheng{lianHuaLuData};
void LianHuaLuDataModule::receiveChongSheng(const packet::ChongShengDone& answer) {
    smallLoading.endLoading();
    const LianHuaChoice reborn = std::exchange(player_->reborn, {});
    const std::uint32_t id = reborn.ids.empty() ? 0 : reborn.ids.front();
    if (answer.kind != packet::SmeltingKind::partner) {
        if (const auto item = playerInfo.getBag().getPlayerItemByID(id))
            item->StrengthenLv = 0, item->StrengthenExp = 0;
    } else if (const auto partner = playerInfo.getPartner(id)) {
        // The answer names the template that the partner gets; level and experience are set back
        // to their start here.
        partner->setPartnerItemID(static_cast<std::uint16_t>(answer.templateID));
        partner->currExp = 0;
        partner->totalExp = firstExp;
        partner->setLevel(1);
        // Level and template have just changed, so the sorted partners are put in order again.
        playerInfo.refreshSortPartnerAry();
    }
    player_->answered(gainsOf(answer.gains));
}
