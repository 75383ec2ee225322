#include "client/partner/partnerListWindow.h"

#include "client/common/actionManage.h"
#include "client/common/rewardSlot.h"
#include "client/lineup/formationData.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "engine/dataList.h"
#include "engine/format.h"
#include "engine/sprite.h"

void PartnerListWindow::pushWindow() {
    if (open("partnerlistwin")) setText("digital2", "81");
}

void PartnerListWindow::showData() {
    const auto& partners = playerInfo.getSortPartnerAry();
    get<KXDataList>("partnerList_scrollview")->showRows(partners, [this](Layout& cell, const auto& partner) {
        const PartnerItemInfo& info = *partner->partnerItemInfo;
        showReward(cell.get("btnAvatarHead"), {GetGameItemType::Partner, info.itemID, 1},
                   [this, id = partner->partnerID] { pick(id); });
        cell.get("imgZhan")->setVisible(formationData.partnerIsFormation(partner->partnerID));
        actionManage.setPartnerZhiYeIcon(cell.get<Sprite>("imgZhiYe"), info.itemID);
        cell.setText("labAvatarName", format("%s Lv. %d", info.name, partner->level));
    });
    setText("digital1", std::to_string(partners.size()));
}
