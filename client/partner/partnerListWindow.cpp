/*
 * Shows the player's partners as cards in the order of playerInfo's sorted list, and a tap on a
 * card's head picks that partner.
 */
#include "client/partner/partnerListWindow.h"

#include "client/partner/portrait.h"
#include "client/player/playerInfo.h"
#include "engine/dataList.h"
#include "model/enumerations.h"

PartnerListWindow partnerListWindow;

void PartnerListWindow::pushWindow() {
    if (open("partnerlistwin")) setText("digital2", std::to_string(MaxPartnerCount));
}

void PartnerListWindow::showData() {
    const auto& partners = playerInfo.getSortPartnerAry();
    get<KXDataList>("partnerList_scrollview")->showRows(partners, [this](Layout& cell, const auto& partner) {
        showPartnerCard(cell, *partner);
        // The handler keeps the id, not the partner, so a card doesn't prolong his life.
        onTap(cell.get<MenuItem>("btnAvatarHead"), [this, id = partner->partnerID] { pick(id); });
    });
    setText("digital1", std::to_string(partners.size()));
}
