/*
 * Lets the player choose the picture of his head from a fixed set and from his silver partners.
 * Every head in the two lists calls choose, which shows it as the current one and sends it to the
 * server.
 */
#include "client/headSet/headChangeWindow.h"

#include "client/common/rewardSlot.h"
#include "client/partnerInfo/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "engine/dataList.h"
#include "model/roleRules.h"

void HeadChangeWindow::pushWindow() {
    if (!open("headsetwin2")) return;
    now_->chosen = playerInfo.getPlayerHeadImg();
    showReward(get<Node>("head"), {GetGameItemType::Partner, now_->chosen, 1});
    for (const std::uint16_t templateID : baseHeads) addHead("baseList", templateID);
    // Partners without item data are passed over before their quality is read.
    for (const auto& partner : playerInfo.getSortPartnerAry())
        if (partner->partnerItemInfo && partner->partnerItemInfo->quality == PartnerQuality::silver)
            addHead("partnerList", partner->MobileItemID);
    get<Node>("labNone")->setVisible(get<KXDataList>("partnerList")->count() == 0);
}

void HeadChangeWindow::addHead(const char* list, std::uint16_t templateID) {
    const auto slot = Layout::read("headsetwin2item");
    showReward(slot.get(), {GetGameItemType::Partner, templateID, 1}, [this, templateID] { choose(templateID); });
    get<KXDataList>(list)->addDataItem(slot);
}

void HeadChangeWindow::choose(std::uint16_t templateID) {
    // A tap on the current head sends nothing.
    if (templateID == now_->chosen) return;
    now_->chosen = templateID;
    // The new head shows at once, without waiting for an answer.
    showReward(get<Node>("head"), {GetGameItemType::Partner, templateID, 1});
    playerInfoData.sendPlayerHeadID(templateID);
}
