/*
 * Builds a partner's head from its layout and keeps only his id and his template's, so that a tap
 * can be bound later without the Partner object.
 */
#include "client/partner/partnerHeadItem.h"

#include <fmt/format.h>

#include "client/common/rewardSlot.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/partner.h"
#include "engine/layout.h"
#include "model/enumerations.h"

PartnerHeadItem::PartnerHeadItem(const Partner* partner, bool deployed) {
    const auto layout = Layout::read("partnerHeadItem");
    setSize(layout->size());
    addChild(layout);
    // Without a partner both ids stay 0 and the name label is left as the layout has it.
    if (partner) {
        partnerID_ = partner->partnerID;
        templateID_ = partner->MobileItemID;
        layout->setText("labName", fmt::format("{} Lv.{}", partner->partnerItemInfo->name, partner->level));
    }
    layout->get("imgInFormation")->setVisible(partner && deployed);
    showReward(layout->get("btnHead"), {GetGameItemType::Partner, templateID_, 1}, nullptr);
}

void PartnerHeadItem::setBtnHeadEvent(std::function<void(std::int64_t partnerID)> tapped) {
    // The same picture is set again, now with an action. The id is copied into it, so a tap
    // reports the partner given to the constructor, or 0 for an empty frame.
    showReward(get("btnHead"), {GetGameItemType::Partner, templateID_, 1},
               [tapped = std::move(tapped), id = partnerID_] { tapped(id); });
}
