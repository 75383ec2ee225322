/*
 * Offers two lists of heads, the common ones and those of the player's silver partners, and shows
 * the chosen one above them. A tap goes to choose(), which changes the shown head and sends the
 * choice without waiting for an answer.
 */
#include "client/profile/headChangeWindow.h"

#include "client/common/rewardSlot.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "engine/dataList.h"
#include "model/roleRules.h"

HeadChangeWindow headChangeWindow;

void HeadChangeWindow::pushWindow() {
    if (!open("headsetwin2")) return;
    now_->chosen = playerInfo.getPlayerHeadImg();
    showReward(get<Node>("head"), {GetGameItemType::Partner, now_->chosen, 1}, nullptr);
    std::vector<std::uint16_t> partnerHeads;
    for (const auto& partner : playerInfo.getSortPartnerAry())
        if (partner->partnerItemInfo && partner->partnerItemInfo->quality == PartnerQuality::silver)
            partnerHeads.push_back(partner->MobileItemID);
    const auto showHead = [this](Layout& slot, std::uint16_t templateID) {
        showReward(&slot, {GetGameItemType::Partner, templateID, 1}, [this, templateID] { choose(templateID); });
    };
    get<KXDataList>("baseList")->showRows(baseHeads, showHead);
    get<KXDataList>("partnerList")->showRows(partnerHeads, showHead);
}

void HeadChangeWindow::choose(std::uint16_t templateID) {
    // `chosen` changes before the request goes out, so a second tap on the same head sends
    // nothing.
    if (templateID == now_->chosen) return;
    now_->chosen = templateID;
    showReward(get<Node>("head"), {GetGameItemType::Partner, templateID, 1}, nullptr);
    playerInfoData.sendPlayerHeadID(templateID);
}
