/*
 * Gathers what strengthens a partner besides his values into a list of Trait, ready to be shown.
 * bondsOf collects bonds and then the equipment made for him, and traitsOf appends the talents;
 * showTrait draws one entry, in grey if it doesn't work yet. The texts depend on what the player
 * owns at the time of the call.
 */
#include "client/partner/traits.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/bag/itemTemplateData.h"
#include "client/bonds/juXianTaiData.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/partner.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/sprite.h"
#include "model/tables/itemTables.h"

namespace {

// Those of his last step, in which all are open.
void addTalents(std::vector<Trait>& traits, const PartnerItemInfo& info) {
    // Each closed talent is put one step later than the one before. At step 3, the first closed
    // one names step 4 and the second step 5, so the order in the table matters.
    int step = std::max<int>(info.jinjie, 1);
    // back() needs at least one template of his kind; his own is one.
    for (const std::uint16_t talentID : partnerInfoData.getPartnerTemplateByTypeID(info.fuid).back()->tianfu) {
        const TianFuRow* const talent = partnerInfoData.getTianFuInfo(talentID);
        if (!talent) continue;
        const bool open = std::ranges::count(info.tianfu, talentID) > 0;
        traits.push_back({"sign_talent.png", talent->name,
                          open ? talent->des : fmt::format("(进阶{}可解锁){}", ++step, talent->des), open});
    }
}

// Those whom the player doesn't have, in words.
std::string missingOf(const XianYuanRow& bond) {
    // Two missing partners give "还差A、B，", ready to stand before the gain; nobody missing gives an
    // empty text.
    std::string missing;
    for (const std::uint16_t kind : bond.PartnerTemplateTable)
        if (!playerInfo.getPartnerByFuID(kind))
            missing += (missing.empty() ? "还差" : "、") + partnerInfoData.getPartnerNameByFuID(kind);
    return missing.empty() ? missing : missing + "，";
}

}  // namespace

std::vector<Trait> bondsOf(const Partner& partner) {
    const PartnerItemInfo& info = *partner.partnerItemInfo;
    std::vector<Trait> traits;
    for (const auto& [bondID, name] : *info.XiaYuanTable) {
        // The table of names holds just the bonds that getXianYuanItem found when it was filled,
        // which is why the result is used without a check.
        const XianYuanRow& bond = *juXianTaiData.getXianYuanItem(bondID);
        traits.push_back(
            {"sign_bond.png", name, bond.des + "\n" + missingOf(bond) + gainOf(bond), juXianTaiData.isActive(bondID)});
    }
    for (const SpecialEquipmentAddition* const piece : info.SpecialEqupmentAdditions) {
        const std::string& item = itemTemplateData.getItemTemplate(piece->itemID)->itemName;
        // A piece works while he wears it himself; lying in the bag it doesn't count.
        traits.push_back({"sign_weapon.png", piece->name, fmt::format("{}：{}", item, piece->des),
                          partner.EquipmentBar.getPlayerItemByTemplateID(piece->itemID) != nullptr});
    }
    return traits;
}

std::string gainOf(const XianYuanRow& bond) {
    return fmt::format("聚齐时{}+{}%", GameString::PropName[bond.propType], bond.propValue);
}

std::vector<Trait> traitsOf(const Partner& partner) {
    std::vector<Trait> traits = bondsOf(partner);
    addTalents(traits, *partner.partnerItemInfo);
    return traits;
}

void showTrait(Layout& row, const Trait& trait) {
    auto* const ground = row.get<Sprite>("bgXianYuan");
    ground->setPicture(trait.works ? "rowChosen.png" : "sign_asleep.png");
    // Set after the picture, so that the ground fills the row whatever the picture measures.
    ground->setSize(row.size());
    row.get<Sprite>("imgKind")->setPicture(trait.picture);
    row.get<Sprite>("imgKind")->setGrey(!trait.works);
    row.setText("labXianYuanTitle", trait.name);
    row.setText("labXianYuanDes", trait.des);
}
