/*
 * Fills the parts of a layout that depict a partner: painting, frame, card, stars, values and
 * name. The functions keep nothing between calls and find their nodes by name, so the layout must
 * have those nodes, and a caller draws again when the partner has changed.
 */
#include "client/partner/portrait.h"

#include <fmt/format.h>

#include "client/common/actionManage.h"
#include "client/lib/colorLib.h"
#include "client/lineup/formationData.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/partner.h"
#include "engine/pictures.h"
#include "engine/sprite.h"

// Image 12 is "portrait/12.png", or "portrait/small/12.png" for the small one.
SpriteFramePointer paintingOf(int image, bool small) {
    return pictures.find(fmt::format("portrait/{}{}.png", small ? "small/" : "", image));
}

void showPortrait(const Layout& layout, std::string_view card, std::string_view partner, const PartnerItemInfo& info) {
    layout.get<Sprite>(card)->setPicture(fmt::format("card_{}.png", info.quality));
    constexpr float width = 273, largestSmall = 0.6f;
    auto* const painting = layout.get<Sprite>(partner);
    // The scale of the parent decides: at 0.5 the small painting is taken, at 1 the large one.
    painting->setFrame(paintingOf(info.image, painting->parent()->scaleX() <= largestSmall));
    // This has to follow setFrame, as it measures the new painting. One 546 wide is scaled by 0.5,
    // one 91 wide by 3, so both come out 273 wide.
    painting->setScale(width / painting->size().width);
}

void showPartnerCard(Layout& card, const Partner& partner) {
    const PartnerItemInfo& info = *partner.partnerItemInfo;
    showPortrait(card, "card", "partner", info);
    actionManage.setPartnerZhiYeIcon(card.get<Sprite>("imgZhiYe"), info.itemID);
    card.get("imgZhan")->setVisible(formationData.partnerIsFormation(partner.partnerID));
    card.setText("labAvatarName", fmt::format("{} Lv.{}", info.name, partner.level));
}

void showStars(const Layout& layout, int count) {
    for (int star = 1; star <= 5; ++star)
        for (const char* const node : {"imgStarBg", "imgStar"})
            layout.get(node + std::to_string(star))->setVisible(star <= count);
    Node* const row = layout.get("stars");
    // The distance between two stars is measured from the first two children, so the row needs at
    // least two.
    const float step = row->children()[1]->position().x - row->children()[0]->position().x;
    // Each hidden star moves the row by half a step. With steps of 40 and three stars, it shifts
    // by 20 * 2 = 40, and the visible ones stand in the middle.
    row->setShift({step / 2 * static_cast<float>(5 - count), 0});
}

void showStat(Layout& layout, std::string_view value, std::string_view add, std::uint32_t amount, int growth) {
    layout.setText(value, std::to_string(amount));
    layout.setText(add, fmt::format("+{}", growth));
}

void showRank(Layout& layout, const PartnerItemInfo& info, int level, std::string_view ending) {
    const std::pair<const char*, std::string> texts[] = {{"label_Name", info.name},
                                                         {"label_PingJie", fmt::format("+{}", info.jinjie)},
                                                         {"Digital_Lv", std::to_string(level)}};
    for (const auto& [label, text] : texts) {
        // With the ending "_1", "label_Name" becomes "label_Name_1"; without one the name stays as
        // it is.
        const std::string name = fmt::format("{}{}", label, ending);
        layout.setText(name, text);
        layout.get(name)->setColor(getColorByQuality(info.quality));
    }
}
