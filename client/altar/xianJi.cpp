// The altar's offerings.
#include <fmt/format.h>

#include <algorithm>
#include <ranges>

#include "client/altar/xianJiData.h"
#include "client/altar/xianJiScene.h"
#include "client/battle/fighterLooks.h"
#include "client/bonds/juXianTaiData.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/rewardDetails.h"
#include "client/garden/chanYuanData.h"
#include "client/lineup/formationData.h"
#include "client/menu/wayIn.h"
#include "client/partner/leaving.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "engine/sprite.h"
#include "model/altarRules.h"
#include "model/growthRules.h"
#include "model/smeltingRules.h"

namespace {

int qualityOf(const Partner& partner) { return partner.partnerItemInfo->quality; }

bool isCheap(const Partner& partner) {
    return qualityOf(partner) <= PartnerQuality::iron && !juXianTaiData.mayStillBond(partner);
}

// The soul points that they give together.
std::uint32_t worthOf(const auto& partnerIDs) {
    std::uint32_t worth = 0;
    for (const std::int64_t partnerID : partnerIDs)
        if (const auto partner = playerInfo.getPartner(partnerID))
            worth += offeredWorth(*partner->partnerItemInfo, partner->level, partner->totalExp);
    return worth;
}

// What the furnace would give for them: its spirits buy a good part of another partner, while souls lie in every stage.
std::string furnaceGives(const auto& partnerIDs) {
    std::vector<Reward> gains;
    for (const std::int64_t partnerID : partnerIDs) {
        const auto partner = playerInfo.getPartner(partnerID);
        if (!partner || !maySmelt(*partner->partnerItemInfo)) continue;
        if (const std::uint32_t souls = savedExp(partner->totalExp))
            addTo(gains, {GetGameItemType::Point, PlayerPoint::PT_DaoHun, souls});
        addTo(gains, smeltedFrom(*partner->partnerItemInfo));
    }
    return gains.empty() || opensLater(SysytemID::BaGuaLu) ? "" : "，炼化可得" + listOf(gains);
}

// Why he can't be offered as he is; nullptr if he can.
const char* obstacleOf(const Partner& partner) {
    if (partner.EquipmentBar.Count()) return GameString::XianJi_HadEquipment;
    if (chanYuanData.meditates(partner.partnerID)) return GameString::XianJi_ZuoChaning;
    return formationData.isDeployed(partner.partnerID) ? "他正坐在替补席上，要先请他离席" : nullptr;
}

}  // namespace

XianJiScene::PartnerAry XianJiScene::mayBeOffered() const {
    PartnerAry partners;
    for (const auto& partner : playerInfo.getSortPartnerAry())
        if (!formationData.partnerIsFormation(partner->partnerID) &&
            !formationData.partnerIsYuanZhu(partner->partnerID))
            partners.push_back(partner);
    return partners;
}

void XianJiScene::takeSeat(const Partner& partner) {
    const auto seat = std::ranges::find(now_->offerings, 0);
    if (seat == now_->offerings.end()) return;
    if (const char* const obstacle = obstacleOf(partner)) return alert.show(obstacle);
    *seat = partner.partnerID;
}

void XianJiScene::showOfferings() {
    for (std::size_t seat = 0; seat < now_->offerings.size(); ++seat) {
        const auto part = [=](const char* name) { return fmt::format("{}{}", name, seat + 1); };
        const auto partner = playerInfo.getPartner(now_->offerings[seat]);
        for (const char* const name : {"imgHeadBgDi", "imgHeadBg", "imgXianJiPartner"})
            get(part(name))->setVisible(partner != nullptr);
        if (!partner) continue;
        get<MenuItem>(part("imgXianJiPartner"))
            ->setNormalImage(actionManage.createAvatarFrame(partner->partnerItemInfo->image));
        get<Sprite>(part("imgHeadBg"))->setPicture(cloudPicture(qualityOf(*partner)));
    }
    const std::uint32_t worth = worthOf(now_->offerings);
    setText("labWorth", worth ? fmt::format("献祭可得{}点道魂{}", worth, furnaceGives(now_->offerings))
                              : "请闲下来的伙伴上祭坛，化作道魂");
}

// The twins that their advances have used up, and what a rebirth would cost that brings them back; nothing if there
// were none. The few soul points are never worth the ingots.
std::string XianJiScene::nameAdvances(const PartnerAry& partners) {
    std::uint32_t twins = 0, price = 0;
    for (const auto& partner : partners) {
        const auto& kind = partnerInfoData.getPartnerTemplateByTypeID(partner->partnerItemInfo->fuid);
        const auto used = std::ranges::count_if(kind | std::views::take(partner->getJinJie()), [](const auto* info) {
            const auto advance = partnerInfoData.getAdvanceDataByCount(*info);
            return advance && advance->is_myself;
        });
        if (used) price += rebirthPrice(*partner->partnerItemInfo);
        twins += used;
    }
    return twins ? fmt::format("进阶用掉的{}位同名伙伴，去炼化炉花{}元宝重生才能拿回。", twins, price) : "";
}

void XianJiScene::offer() {
    std::vector<std::int64_t> partnerIDs;
    PartnerAry partners;
    bool precious = false, risen = false;
    for (const std::int64_t partnerID : now_->offerings) {
        const auto partner = playerInfo.getPartner(partnerID);
        if (!partner) continue;
        partnerIDs.push_back(partnerID);
        partners.push_back(partner);
        precious |= qualityOf(*partner) >= PartnerQuality::silver;
        risen |= partner->getJinJie() > 0;
    }
    if (partnerIDs.empty()) return;
    std::string question = nameLosses(partnerIDs);
    const std::string advances = nameAdvances(partners) + (risen ? "再用道魂修炼，要花同样多的铜钱。" : "");
    if (!precious && question.empty() && advances.empty()) return immolate(partnerIDs, false);
    question += advances +
                (precious && advances.empty() ? GameString::XianJi_XianJiQuality : GameString::XianJi_XianJiXianYuan);
    alert.show(question, Alert::OK_And_CANCEL, whileOpen([=, this] { immolate(partnerIDs, false); }));
}

// Of each kind that an active bond needs, the best stays, and so does who fights in a trial or could help out.
std::vector<std::int64_t> XianJiScene::cheapOnes() const {
    std::vector<std::int64_t> partnerIDs;
    for (const auto& partner : mayBeOffered() | std::views::reverse) {
        if (!isCheap(*partner) || obstacleOf(*partner) || formationData.fightsInTrial(partner->partnerID)) continue;
        partnerIDs.push_back(partner->partnerID);
        if (!juXianTaiData.bondsLost(partnerIDs).empty() || helperAmong(partnerIDs)) partnerIDs.pop_back();
    }
    return partnerIDs;
}

std::string XianJiScene::whyNotOfferCheap() const {
    if (!cheapOnes().empty()) return "";
    return mayBeOffered().empty() ? GameString::XianJi_YiJianXianJi1 : GameString::XianJi_StillWanted;
}

void XianJiScene::offerAllCheap() {
    const std::vector<std::int64_t> partnerIDs = cheapOnes();
    alert.show(format(GameString::XianJi_YiJianXianJi2, worthOf(partnerIDs)), Alert::OK_And_CANCEL,
               whileOpen([=, this] { immolate(partnerIDs, true); }));
}

void XianJiScene::immolate(const std::vector<std::int64_t>& partnerIDs, bool all) {
    // They have gone before the answer comes, so the animation is made ready now.
    for (std::size_t seat = 0; seat < now_->offerings.size(); ++seat) {
        const auto partner = playerInfo.getPartner(now_->offerings[seat]);
        get(fmt::format("dianjinodePartner{}", seat + 1))->setVisible(partner != nullptr);
        if (partner)
            get<Sprite>(fmt::format("imgPartnerHead{}", seat + 1))
                ->setFrame(actionManage.createAvatarFrame(partner->partnerItemInfo->image));
    }
    const auto answered = [this, all](std::uint32_t daoHun) {
        now_->offerings = {};
        now_->daoHun = daoHun;
        if (all) return alert.show(format(GameString::XianJi_GetHun, daoHun));
        get("animationxianji")->setVisible(true);
        get<Layout>("animationxianji")->run("tl_xianji");
    };
    xianJiData.sendImmolatePartner({partnerIDs.begin(), partnerIDs.end()}, whileOpen(answered));
}
