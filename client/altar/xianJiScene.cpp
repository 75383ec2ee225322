/*
 * Runs the altar with its three tabs: offering partners, advancing one, and passing one's growth
 * on to another. now_ holds the state they share: the seats of the offerings, and one chosen
 * partner for the other two tabs. A tap changes this state and showData() draws everything from
 * it, after dropping partners who have gone. offer() and inherit() start the requests; their
 * answers start an animation, and timelineEnded() then tells the result.
 */
#include "client/altar/xianJiScene.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/money.h"
#include "client/common/rewardSlot.h"
#include "client/common/sceneManage.h"
#include "client/lib/commonLib.h"
#include "client/lineup/formationData.h"
#include "client/menu/wayIn.h"
#include "client/partner/partnerDetailedWindow.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/partnerJinJieWindow.h"
#include "client/partner/portrait.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/format.h"
#include "engine/sprite.h"
#include "model/altarRules.h"
#include "model/growthRules.h"

XianJiScene xianJiScene;
XianJiHelp xianJiHelp;

void XianJiScene::build() {
    readLayout("xianJiScene", *layer(1));
    offsetNodeByDirection(*get("nodeLeft"), 1);
    offsetNodeByDirection(*get("nodeRight"), 2);
    onTap("btnQuit", [this] { popScene(); });
    // The help has two halves: one for the offerings, and one that the other two tabs share.
    onTap("btnHelp", [this] { openOver(layer(4), xianJiHelp, now_->tab == XianJi); });
    onTap("btnFunction", [this] { now_->tab == XianJi ? offer() : inherit(); });
    onTap("btnAdvance", [this] { openOver(layer(4), partnerJinJieWindow, now_->chosenID); });
    onTap("btnYiJianXianJi", [this] { offerAllCheap(); });
    // Tapping a seated partner frees his seat; the others keep theirs, so a gap may arise, which
    // takeSeat() fills first.
    for (std::size_t seat = 0; seat < now_->offerings.size(); ++seat)
        onTap(fmt::format("imgXianJiPartner{}", seat + 1), [this, seat] { now_->offerings[seat] = 0; });
    // The choice is kept in now_->keeps, and showInheritance() sets the box from it. Below the VIP
    // level it stays as it was.
    onTap("btnCheck1", [this] {
        if (playerInfo.getVipLevel() >= keepingVipLevel)
            now_->keeps = !now_->keeps;
        else
            alert.show(format(GameString::Activity_vipGiftBagLevel, keepingVipLevel));
    });
    for (const char* const animation : {"animationxianji", "animationJinJie"})
        get<Layout>(animation)->onTimelineEnd([this](const std::string& timeline) { timelineEnded(timeline); });
    openTab(XianJi);
}

void XianJiScene::openTab(std::size_t tab) {
    showTabs({{"btnXianJi", "nodeXianJi"}, {"btnJinJie", "nodeJinJie"}, {"btnChuanCheng", "nodeChuanCheng"}}, tab,
             [this](std::size_t opened) {
                 now_->tab = opened;
                 // mayBeOffered(), mayAdvance() and mayInherit() all read this sorted list.
                 // showData() doesn't sort it again.
                 playerInfo.refreshSortPartnerAry();
                 // A partner chosen on one tab may not be in the list of the next. The offerings
                 // aren't cleared, so they survive a look at another tab.
                 now_->chosenID = now_->risenID = 0;
                 get<KXDataList>("partnerList")->removeAll();  // each tab begins with its first partner
             });
}

void XianJiScene::showData() {
    showPurse(get("coins"), PlayerPoint::PT_GameToken);
    showPurse(get("ingots"), PlayerPoint::PT_YuanBao);
    showPurse(get("soul"), PlayerPoint::PT_DaoHun);
    get("btnChuanCheng")->setVisible(now_->tab == ChuanCheng || !mayInherit().empty());
    get("btnFunction")->setVisible(now_->tab != JinJie);

    // Somebody may have gone meanwhile.
    for (std::int64_t& partnerID : now_->offerings)
        if (!playerInfo.getPartner(partnerID)) partnerID = 0;
    // IDs of partners who have gone are cleared before anything is drawn, since the button and the
    // heads go by them.
    if (!playerInfo.getPartner(now_->chosenID)) now_->chosenID = 0;
    // This may choose a partner itself, so it comes before the button and the heads, which read
    // chosenID.
    showAdvance();
    const bool anybody = std::ranges::any_of(now_->offerings, [](std::int64_t partnerID) { return partnerID != 0; });
    // One filled seat is enough to offer, while an inheritance needs a chosen heir.
    get<MenuItem>("btnFunction")->setEnabled(now_->tab == XianJi ? anybody : now_->chosenID != 0);
    refuseWhile("btnYiJianXianJi", [this] { return cheapOnes().empty() ? GameString::XianJi_YiJianXianJi1 : ""; });
    showHeads();
    showOfferings();
    showInheritance();
}

XianJiScene::PartnerAry XianJiScene::mayAdvance() const {
    PartnerAry partners;
    // Without a next step there is nothing to advance to. The feeding partner is left out by his
    // template, even if he has one.
    for (const auto& partner : playerInfo.getSortPartnerAry())
        if (partner->partnerNextJinJieInfo && partner->MobileItemID != feedingPartner) partners.push_back(partner);
    return partners;
}

void XianJiScene::showAdvance() {
    if (now_->tab != JinJie) return;
    // Somebody always stands there; who has reached the last step makes room.
    const PartnerAry partners = mayAdvance();
    // This also holds right after the tab has opened, when chosenID is 0: the first in the list is
    // taken. With an empty list it stays 0 and the node is hidden.
    if (std::ranges::none_of(partners, [this](const auto& partner) { return isChosen(partner->partnerID); }))
        now_->chosenID = partners.empty() ? 0 : partners.front()->partnerID;
    get("nodeJinJie")->setVisible(now_->chosenID != 0);
    const auto chosen = playerInfo.getPartner(now_->chosenID);
    if (!chosen) return;
    // Side 1 shows him as he is and side 2 after the step, both at his present level. The second
    // info can't be null, since the chosen one comes from mayAdvance().
    for (const auto& [side, info] :
         {std::pair{"1", chosen->partnerItemInfo}, std::pair{"2", chosen->partnerNextJinJieInfo}}) {
        showPortrait(layout(), fmt::format("imgQuality{}", side), fmt::format("imgAdvance{}", side), *info);
        showRank(layout(), *info, chosen->level, fmt::format("_{}", side));
    }
}

void XianJiScene::showHeads() {
    const PartnerAry partners = now_->tab == XianJi   ? mayBeOffered()
                                : now_->tab == JinJie ? mayAdvance()
                                                      : mayInherit();
    get<KXDataList>("partnerList")->showRows(partners, [this](Layout& row, const std::shared_ptr<Partner>& partner) {
        // The handler keeps the ID and not the partner, and tapHead() looks him up again, as he
        // may have gone by then.
        const std::int64_t partnerID = partner->partnerID;
        showReward(row.get("btnHead"), {GetGameItemType::Partner, partner->MobileItemID, 1},
                   [this, partnerID] { tapHead(partnerID); });
        actionManage.setPartnerZhiYeIcon(row.get<Sprite>("imgZhiYe"), partner->MobileItemID);
        row.get("imgZhan")->setVisible(formationData.partnerIsFormation(partnerID));
        row.get("imgFangDaJing")->setVisible(isChosen(partnerID));
    });
}

// On the tab of offerings several can be chosen at once, namely whoever has a seat; elsewhere it
// is a single one.
bool XianJiScene::isChosen(std::int64_t partnerID) const {
    return now_->tab == XianJi ? std::ranges::count(now_->offerings, partnerID) > 0 : partnerID == now_->chosenID;
}

void XianJiScene::tapHead(std::int64_t partnerID) {
    dataChanged();
    const auto partner = playerInfo.getPartner(partnerID);
    if (!partner) return;
    // Whoever is chosen already tells more about himself.
    if (isChosen(partnerID)) return openOver(layer(4), partnerDetailedWindow, partner);
    if (now_->tab == XianJi)
        takeSeat(*partner);
    else
        now_->chosenID = partnerID;
}

// Both animations end here and are told apart by the name of their timeline. daoHun was stored by
// the answer before its animation began.
void XianJiScene::timelineEnded(const std::string& timeline) {
    if (timeline == "tl_xianji") {
        get("animationxianji")->setVisible(false);
        alert.show(format(GameString::XianJi_GetHun, now_->daoHun));
    } else if (timeline == "tl_jinjie") {
        get("animationJinJie")->setVisible(false);
        // The ID is taken out and set to 0, so one inheritance opens the comparison once.
        // openTab() clears it as well; a change of tab during the animation therefore leaves
        // nothing to show.
        if (const auto risen = playerInfo.getPartner(std::exchange(now_->risenID, 0)))
            openOver(layer(4), partnerChange, now_->before, PartnerMoment(*risen));
    }
}

void XianJiHelp::pushWindow(bool offerings) {
    if (!open("xianjihelp", Mask::closing)) return;
    get("nodeYiJian")->setVisible(offerings);
    get("nodeJinJie")->setVisible(!offerings);
}

static const WayIn wayIn({.system = SysytemID::XianJi, .door = enters(SceneID::XianJiSceneID)});
