// The altar's inheritance.
#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "client/altar/xianJiData.h"
#include "client/altar/xianJiScene.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/money.h"
#include "client/garden/chanYuanData.h"
#include "client/lib/colorLib.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/portrait.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "engine/lookUp.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"
#include "model/altarRules.h"
#include "model/growthRules.h"

namespace {

using Family = std::vector<std::shared_ptr<Partner>>;

int gradeOf(const std::shared_ptr<Partner>& partner) { return partner->partnerItemInfo->quality; }

// Partners of one name whom the player owns in several qualities. Of equals that come first, the last one counts.
std::map<std::uint32_t, Family> families() {
    // `first` remembers one partner for each fuid, and a family arises only when a second quality
    // turns up. Qualities 2, 2, 3, 3 in list order give a family of the second 2 and both 3s.
    std::map<std::uint32_t, Family> found;
    std::map<std::uint32_t, std::shared_ptr<Partner>> first;
    for (const auto& partner : playerInfo.getSortPartnerAry()) {
        const std::uint32_t kind = partner->partnerItemInfo->fuid;
        auto& before = first[kind];
        if (before && gradeOf(before) != gradeOf(partner)) {
            // An entry in `found` is made only here, where two partners follow at once. So no
            // family is empty, and the results of min_element and max_element can be dereferenced
            // without a check.
            if (found[kind].empty()) found[kind].push_back(before);
            found[kind].push_back(partner);
        } else {
            before = partner;
        }
    }
    return found;
}

// The best of the heir's family, the first of them if several are equal; nullptr if the player has
// no other quality of him. It expects an heir from mayInherit(), since for the best one himself it
// would return that same partner.
std::shared_ptr<Partner> donorFor(const Partner& heir) {
    const auto all = families();
    const Family* const family = lookUp(all, std::uint32_t{heir.partnerItemInfo->fuid});
    return family ? *std::ranges::max_element(*family, {}, gradeOf) : nullptr;
}

// Whoever has learned nothing leaves nothing that could be saved.
std::uint32_t priceOfKeeping(const Partner& donor) { return savedExp(donor.totalExp) ? keepingPrice : 0; }

}  // namespace

// One heir for each family, its lowest quality. They come in ascending order of fuid, as the map
// holds them, and not in that of the sorted list.
XianJiScene::PartnerAry XianJiScene::mayInherit() const {
    PartnerAry heirs;
    for (const auto& [kind, family] : families()) heirs.push_back(*std::ranges::min_element(family, {}, gradeOf));
    return heirs;
}

// The heir on the left, and on the right who gives him all that he is.
void XianJiScene::showInheritance() {
    get<ToggleMenuItem>("btnCheck1")->setSelectedIndex(now_->keeps ? 1 : 0);
    const auto show = [this](int side, const std::shared_ptr<Partner>& partner) {
        get(fmt::format("nodePartner{}", side))->setVisible(partner != nullptr);
        if (!partner) return;
        const PartnerItemInfo& info = *partner->partnerItemInfo;
        get<Sprite>(fmt::format("imgPartner{}", side))->setFrame(actionManage.createAvatarFrame(info.image));
        auto* const name = get<TextLabel>(fmt::format("labPartnerName{}", side));
        name->setText(info.jinjie ? fmt::format("{} +{}", info.name, info.jinjie) : info.name);
        name->setColor(getColorByQuality(info.quality));
    };
    // showData() calls this on every tab. Away from ChuanCheng the chosen ID belongs to another
    // list, so heir stays null and both sides are hidden.
    const auto heir = now_->tab == ChuanCheng ? playerInfo.getPartner(now_->chosenID) : nullptr;
    show(1, heir);
    const auto donor = heir ? donorFor(*heir) : nullptr;
    show(2, donor);
    // The price stands there whether or not the box is ticked; inherit() asks for it only if it
    // is.
    showPrice(get("paid"), PlayerPoint::PT_YuanBao, donor ? priceOfKeeping(*donor) : keepingPrice);
    if (heir) setText("labPartnerLv", std::to_string(heir->level));
}

void XianJiScene::inherit() {
    const auto heir = playerInfo.getPartner(now_->chosenID);
    const auto donor = heir ? donorFor(*heir) : nullptr;
    if (!donor) return;
    if (now_->keeps && !playerInfo.isPointEnough(PlayerPoint::PT_YuanBao, priceOfKeeping(*donor), true)) return;
    // receiveChuanCheng() removes the donor, so his equipment has to come off first. The heir
    // stays, and his isn't looked at.
    if (donor->EquipmentBar.Count()) return alert.show(GameString::XianJi_ChuanCheng);
    if (chanYuanData.meditates(donor->partnerID) || chanYuanData.meditates(now_->chosenID))
        return alert.show(GameString::XianJi_ChuanCheng1);
    // The heir's state is noted just before sending, because receiveChuanCheng() changes this same
    // partner before it calls back. Afterwards there would be nothing left to compare with in
    // timelineEnded().
    const auto send = whileOpen([=, this] {
        now_->before = PartnerMoment(*heir);
        xianJiData.sendChuanCheng(static_cast<std::uint32_t>(donor->partnerID),
                                  static_cast<std::uint32_t>(heir->partnerID), now_->keeps,
                                  whileOpen([=, this] { showRisen(heir->partnerID); }));
    });
    // A donor of level 1 and an heir who never rose have nothing to warn of, so the request goes
    // out unasked. A donor of level 1 with an heir at +2 still raises the question, as the heir
    // takes over the donor's template.
    const bool risen = heir->getJinJie() > 0;
    if (donor->level <= 1 && !risen) return send();
    alert.show((risen ? "受传伙伴自己的进阶会作废。\n" : "") +
                   format(GameString::XianJi_TrainedDonor, donor->level, heir->level),
               Alert::OK_And_CANCEL, send);
}

// Runs once the heir has his new template, so the portrait already shows what he has become.
// risenID is kept for timelineEnded(), which opens the comparison when the animation is over.
void XianJiScene::showRisen(std::int64_t heirID) {
    const auto heir = playerInfo.getPartner(heirID);
    if (!heir) return;
    now_->chosenID = 0;
    now_->risenID = heirID;
    auto* const animation = get<Layout>("animationJinJie");
    showPortrait(*animation, "card", "imgPartner", *heir->partnerItemInfo);
    animation->setVisible(true);
    animation->run("tl_jinjie");
}
