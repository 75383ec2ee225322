/*
 * Shows a partner's values before and after a change on two cards. Both are filled by one loop
 * from PartnerMoment copies, so the window never needs the partner himself. A comparison of the
 * stars then decides whether the stars or the steps of advance are shown on both cards, and a
 * second animation follows the opening one.
 */
#include "client/partner/partnerChange.h"

#include <fmt/format.h>

#include "client/lib/colorLib.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/portrait.h"
#include "client/player/partner.h"
#include "engine/sprite.h"

PartnerChange partnerChange;

PartnerMoment::PartnerMoment(const Partner& partner)
    : templateID(partner.MobileItemID),
      attack(partner.Attack),
      defense(partner.Defense),
      hp(partner.HP),
      stars(partner.xingJi) {}

void PartnerChange::pushWindow(const PartnerMoment& before, const PartnerMoment& after) {
    if (!open("xianjilv", Mask::closing)) return;
    // The side's number ends the names in the layout: attack before goes to labAttack1, attack
    // after to labAttack2. Only the stars are named differently, by a prefix for the right side.
    for (const auto& [side, moment] : {std::pair{1, before}, {2, after}}) {
        const auto show = [&, this](const char* label, std::uint32_t value) {
            setText(label + std::to_string(side), std::to_string(value));
        };
        show("labAttack", moment.attack);
        show("labDefense", moment.defense);
        show("labHp", moment.hp);
        // If the template has no entry, portrait and step stay as the layout has them; the three
        // values and the stars are shown all the same.
        if (const PartnerItemInfo* const info = partnerInfoData.getPartnerItemInfo(moment.templateID)) {
            showPortrait(layout(), fmt::format("imgItemQualityBg{}", side), fmt::format("imgItemIcon{}", side), *info);
            const std::string advance = fmt::format("labJinJie{}", side);
            setText(advance, fmt::format("+{}", info->jinjie));
            get(advance)->setColor(getColorByQuality(info->quality));
        }
        // All five are set, not only the lit ones: with 3 stars, 1 to 3 are visible, and 4 and 5
        // are hidden.
        for (int star = 1; star <= 5; ++star)
            get(fmt::format("{}{}", side == 1 ? "imgStar" : "imgRightStar", star))->setVisible(star <= moment.stars);
    }
    // Under the cards stands what has grown.
    const bool starred = after.stars > before.stars;
    // One of the two pairs is visible, never both. Equal stars count as an advance, and the title
    // then keeps the layout's picture.
    for (const char* const stars : {"stars", "rightStars"}) get(stars)->setVisible(starred);
    for (const char* const advance : {"labJinJie1", "labJinJie2"}) get(advance)->setVisible(!starred);
    if (starred) get<Sprite>("imgTitle")->setPicture("jinjielv_bg1_1.png");
}

void PartnerChange::timelineEnded(const std::string& timeline) {
    // The name is checked because tl_play ends here too and would otherwise start itself again.
    // The base class is told of every timeline, this one included.
    if (timeline == "Default Timeline") layout().run("tl_play");
    Window::timelineEnded(timeline);
}
