/*
 * Brings partners and monsters, whose templates lie in different tables, to one form, so that
 * callers needn't tell them apart. The pictures are then chosen by the quality and class found
 * there.
 */
#include "client/battle/fighterLooks.h"

#include <algorithm>

#include "client/partner/partnerInfoData.h"
#include "model/enumerations.h"

std::optional<FighterLooks> looksOf(const Mobile& fighter) {
    if (fighter.MobileType != MobileType::Player) {
        const MonsterRow* const monster = partnerInfoData.getMonsterItemInfo(fighter.MobileItemID);
        if (!monster) return std::nullopt;
        // Monsters have no quality of their own: a boss borrows that of silver, and the 0 of the
        // others ends at the first cloud.
        const int quality = monster->isBoss ? PartnerQuality::silver : 0;
        return FighterLooks{monster->image, monster->skill, monster->zhiYe, quality, monster->isBoss != 0};
    }
    const PartnerItemInfo* const partner = partnerInfoData.getPartnerItemInfo(fighter.MobileItemID);
    if (!partner) return std::nullopt;
    return FighterLooks{partner->image, partner->skillID, partner->zhiYe, partner->quality};
}

const char* cloudPicture(int quality) {
    constexpr const char* clouds[] = {"battle_yun_hui.png", "battle_yun_lvse.png", "battle_yun_lanse.png",
                                      "battle_yun_zise.png", "battle_yun_jinse.png"};
    // Clamped before indexing: 0 gives index 0, and 7 gives index 4, the last.
    return clouds[std::clamp(quality, 1, 5) - 1];
}

const char* classPicture(int zhiYe) {
    constexpr const char* classes[] = {"common_item_yongshi.png", "common_item_cike.png", "common_item_fashi.png",
                                       "common_item_naima.png"};
    return classes[std::clamp(zhiYe, 1, 4) - 1];
}
