/*
 * Builds the fight that the client works out itself. The wave's text gives the monsters, the
 * line-up gives the partners, and both go into one list for a new Fight. A partner who can't be
 * found becomes a null fighter: the line-up loop drops it, while for the assistant it is handed on
 * as it is.
 */
#include "client/battle/pveBattleSceneData.h"

#include "client/bag/itemTemplateData.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "model/battle/fighters.h"

PveBattleSceneDataModule pveBattleSceneData;

namespace {

Fight::Fighter fighterOf(std::int64_t partnerID, int pos) {
    const auto partner = playerInfo.getPartner(partnerID);
    if (!partner || !partner->partnerItemInfo) return nullptr;
    const PartnerValues values{partner->HP,    partner->Attack,   partner->Defense, partner->Hit,
                               partner->Dodge, partner->Critical, partner->Block};
    BattlePartner fighter{*partner->partnerItemInfo, values, partner->AtkSpeed, partner->xingJi, {}};
    for (const auto& [place, item] : partner->EquipmentBar.PlayerItemTable)
        fighter.items.push_back(&item->ItemTemplateInfo);
    return partnerFighter(fighter, static_cast<std::uint8_t>(pos));
}

}  // namespace

void PveBattleSceneDataModule::initMobilesData(const std::map<int, std::int64_t>& lineUp, std::string_view wave,
                                               std::int64_t assistantID) {
    std::vector<Fight::Fighter> fighters = monsterFighters(wave);
    for (const auto& [slot, partnerID] : lineUp)
        if (const auto fighter = fighterOf(partnerID, slot)) fighters.push_back(fighter);
    // The assistant gets position 0, outside the line-up's slots. Assigning here destroys the
    // fight before, so no reference into that one may be kept.
    fight = std::make_unique<Fight>(fighters, engine::chance, BattleRoundLimit, fighterOf(assistantID, 0));
}
