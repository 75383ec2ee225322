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
#include "client/garden/chanYuanData.h"
#include "client/lineup/formationData.h"
#include "client/partner/leaving.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/sprite.h"

namespace {

int qualityOf(const Partner& partner) { return partner.partnerItemInfo->quality; }

// Only iron or lower counts, and only without a bond that he may still enter.
bool isCheap(const Partner& partner) {
    return qualityOf(partner) <= PartnerQuality::iron && !juXianTaiData.mayStillBond(partner);
}

// Why he can't be offered as he is; nullptr if he can.
const char* obstacleOf(const Partner& partner) {
    // Only the first obstacle is told: who wears equipment and also meditates is refused for the
    // equipment, and for the meditation at the next try.
    if (partner.EquipmentBar.Count()) return GameString::XianJi_HadEquipment;
    if (chanYuanData.meditates(partner.partnerID)) return GameString::XianJi_ZuoChaning;
    return formationData.isDeployed(partner.partnerID) ? "他正坐在替补席上，不能献祭" : nullptr;
}

}  // namespace

// Partners with an obstacle stay in this list and are refused when tapped; only those in the
// formation or its support are left out. The order is that of the sorted list, which cheapOnes()
// reads backwards.
XianJiScene::PartnerAry XianJiScene::mayBeOffered() const {
    PartnerAry partners;
    for (const auto& partner : playerInfo.getSortPartnerAry())
        if (!formationData.partnerIsFormation(partner->partnerID) &&
            !formationData.partnerIsYuanZhu(partner->partnerID))
            partners.push_back(partner);
    return partners;
}

void XianJiScene::takeSeat(const Partner& partner) {
    // A seat with 0 is free, and the first free one is taken. With all seats full the tap does
    // nothing, not even name an obstacle. tapHead() sends nobody here who already sits, so no
    // partner takes two seats.
    const auto seat = std::ranges::find(now_->offerings, 0);
    if (seat == now_->offerings.end()) return;
    if (const char* const obstacle = obstacleOf(partner)) return alert.show(obstacle);
    *seat = partner.partnerID;
}

void XianJiScene::showOfferings() {
    for (std::size_t seat = 0; seat < now_->offerings.size(); ++seat) {
        // Seats count from 0 and the nodes from 1, so seat 0 is drawn in "imgHeadBg1".
        const auto part = [=](const char* name) { return fmt::format("{}{}", name, seat + 1); };
        const auto partner = playerInfo.getPartner(now_->offerings[seat]);
        for (const char* const name : {"imgHeadBgDi", "imgHeadBg", "imgXianJiPartner"})
            get(part(name))->setVisible(partner != nullptr);
        if (!partner) continue;
        get<MenuItem>(part("imgXianJiPartner"))
            ->setNormalImage(actionManage.createAvatarFrame(partner->partnerItemInfo->image));
        get<Sprite>(part("imgHeadBg"))->setPicture(cloudPicture(qualityOf(*partner)));
    }
}

void XianJiScene::offer() {
    std::vector<std::int64_t> partnerIDs;
    bool precious = false, risen = false;
    for (const std::int64_t partnerID : now_->offerings) {
        const auto partner = playerInfo.getPartner(partnerID);
        if (!partner) continue;
        partnerIDs.push_back(partnerID);
        precious |= qualityOf(*partner) >= PartnerQuality::silver;
        risen |= partner->getJinJie() > 0;
    }
    if (partnerIDs.empty()) return;
    // Lost bonds are named in front of whichever question follows. Of the questions only the
    // weightiest is asked: a silver partner who has also risen brings the one about quality.
    const std::string losses = nameLosses(partnerIDs);
    if (!precious && !risen && losses.empty()) return immolate(partnerIDs, false);
    const char* const question = precious ? GameString::XianJi_XianJiQuality
                                 : risen  ? GameString::XianJi_XianJiRisen
                                          : GameString::XianJi_XianJiXianYuan;
    // The IDs are captured by value, so what is offered after the answer is what the question was
    // about, even if the seats have changed.
    alert.show(losses + question, Alert::OK_And_CANCEL, whileOpen([=, this] { immolate(partnerIDs, false); }));
}

// Of each kind that an active bond needs, the best stays, and so does who fights in a trial.
std::vector<std::int64_t> XianJiScene::cheapOnes() const {
    std::vector<std::int64_t> partnerIDs;
    for (const auto& partner : mayBeOffered() | std::views::reverse) {
        // Nobody here passes through takeSeat(), so its obstacles have to be checked again.
        if (!isCheap(*partner) || obstacleOf(*partner) || formationData.fightsInTrial(partner->partnerID)) continue;
        partnerIDs.push_back(partner->partnerID);
        // Bonds are judged for the whole selection, since two partners may be harmless singly and
        // not together. If a bond needs one of two equals, the first is taken without loss; adding
        // the second would break it, so he is dropped again. Reading backwards makes those at the
        // front of the list the ones who stay.
        if (!juXianTaiData.bondsLost(partnerIDs).empty()) partnerIDs.pop_back();
    }
    return partnerIDs;
}

void XianJiScene::offerAllCheap() {
    const std::vector<std::int64_t> partnerIDs = cheapOnes();
    // The list is fixed before the question, and the same list is sent on consent.
    alert.show(GameString::XianJi_YiJianXianJi2, Alert::OK_And_CANCEL,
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
        // The seats are cleared after either kind of offering. The soul points are kept because
        // timelineEnded() tells them once the animation is over; offering all cheap ones skips the
        // animation and with it that message.
        now_->offerings = {};
        now_->daoHun = daoHun;
        if (all) return;
        get("animationxianji")->setVisible(true);
        get<Layout>("animationxianji")->run("tl_xianji");
    };
    // The IDs are converted from 64 to 32 bits here, the width that the request takes.
    xianJiData.sendImmolatePartner({partnerIDs.begin(), partnerIDs.end()}, whileOpen(answered));
}
