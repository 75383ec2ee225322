/*
 * Shows another player's name with a head for each template in a comma-separated list, laid out
 * three to a row.
 */
#include "client/garden/lineUpPopup.h"

#include "client/partner/partnerHeadItem.h"
#include "client/player/partner.h"
#include "model/lineUpText.h"

void LineUpPopup::pushWindow(const std::string& playerName, const std::string& partners) {
    if (!open("lineUpPopup", Mask::closing)) return;
    setText("labOwner", playerName);
    constexpr int perLine = 3;
    constexpr float wide = 112, high = 106;
    int place = 0;
    for (const std::uint16_t templateID : lineUpOf(partners)) {
        Partner partner;
        // Skipped before place is counted, so such a template leaves no gap.
        if (!partner.setPartnerItemID(templateID)) continue;
        const auto head = get("heads")->add(make<PartnerHeadItem>(&partner));
        head->find<Node>("labName")->setVisible(false);
        // Places 0 to 2 get y = 109; place 4 stands at x = 118, y = 3.
        head->setXY(wide * static_cast<float>(place % perLine) + 6, high * static_cast<float>(1 - place / perLine) + 3);
        ++place;
    }
}
