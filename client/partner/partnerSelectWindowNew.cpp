/*
 * Shows the partners who may be consumed for one partner and lets the player mark or unmark them
 * by a tap. pushWindow keeps for whom they are meant, showData draws the candidates with the
 * totals of the selection, and choose changes that selection. The selection itself lives in
 * partnerInfoData, where partnerShengJiWindow reads it too, so nothing has to be handed back when
 * this window closes.
 */
#include "client/partner/partnerSelectWindowNew.h"

#include <algorithm>

#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/rewardSlot.h"
#include "client/lib/colorLib.h"
#include "client/lineup/formationData.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/sprite.h"
#include "model/growthRules.h"

PartnerSelectWindowNew partnerSelectWindowNew;

void PartnerSelectWindowNew::pushWindow(std::int64_t partnerID, std::int64_t tapped) {
    if (!open("partnerselectwinNew")) return;
    now_->partnerID = partnerID;
    onTap("btn_Jinjie", [this] { close(); });
    // Zero comes from an empty slot: nobody was tapped, so there is no row to go to.
    if (!tapped) return;
    // The rows have to be in the list before turnToPage can go to one of them.
    showData();
    const auto partners = playerInfo.getConsumePartnerAry(partnerID);
    const auto found = std::ranges::find(partners, tapped, &Partner::partnerID);
    // The place in the list plus one: the third candidate, at index 2, gives 3.
    get<KXDataList>("scroll1")->turnToPage(static_cast<std::size_t>(found - partners.begin()) + 1, 0);
}

void PartnerSelectWindowNew::showData() {
    const auto partners = playerInfo.getConsumePartnerAry(now_->partnerID);
    get<KXDataList>("scroll1")->showRows(partners, [](Layout& row, const std::shared_ptr<Partner>& partner) {
        const PartnerItemInfo& info = *partner->partnerItemInfo;
        const bool chosen = partnerInfoData.getPartnerIsHave(partner->partnerID);
        showReward(row.get("btnAvatarHead"), {GetGameItemType::Partner, info.itemID, 1}, nullptr);
        row.get("imgZhan")->setVisible(formationData.partnerIsFormation(partner->partnerID));
        actionManage.setPartnerZhiYeIcon(row.get<Sprite>("imgZhiYe"), info.itemID);
        row.setText("label_Name", info.name);
        row.get("label_Name")->setColor(getInkByQuality(info.quality));
        row.setText("Digital_Lv", std::to_string(partner->level));
        row.setText("Digital_ZiZhi", std::to_string(info.zizhi));
        row.setText("Digital_Exp", std::to_string(partner->getShengJiDevoteExp()));
        row.get("imag_Gou")->setVisible(chosen);
        row.setText("btn_ShangZhen", chosen ? "取 消" : "选 择");
        // The handler keeps the id by value, not the partner himself.
        onTap(row.get<MenuItem>("btn_ShangZhen"), [id = partner->partnerID] { choose(id); });
    });
    setText("Digital_Select_Count", std::to_string(partnerInfoData.getSelectedConsumePartnerSet().size()));
    setText("Digital_had_exp", std::to_string(partnerInfoData.getConsumePartnerExpAndNeedTongQian()));
}

void PartnerSelectWindowNew::choose(std::int64_t partnerID) {
    // Taking someone out comes before the check of the limit, or a full selection could not be
    // changed any more.
    if (partnerInfoData.getPartnerIsHave(partnerID)) return partnerInfoData.removeSelectConsumePartner(partnerID);
    if (partnerInfoData.getSelectedConsumePartnerSet().size() == mostConsumed)
        return alert.show(GameString::partner_SelectMax);
    partnerInfoData.setSelectedConsumePartnerSet(partnerID);
}
