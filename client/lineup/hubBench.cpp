// The hub's bench, and the bonds of all who fight.
#include <fmt/format.h>

#include <algorithm>

#include "client/bonds/juXianTaiData.h"
#include "client/common/actionManage.h"
#include "client/common/rewardSlot.h"
#include "client/lib/colorLib.h"
#include "client/lineup/formationData.h"
#include "client/lineup/juXianTaiWindow.h"
#include "client/lineup/xianYuanInFormation.h"
#include "client/partner/lookAfter.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/traits.h"
#include "client/player/playerInfo.h"
#include "engine/dataList.h"
#include "engine/sprite.h"
#include "model/formationRules.h"

void JuXianTaiWindow::showBench() {
    // The layout is read and hooked up once and kept in now_; later calls only fill it again. A
    // second copy would lie over the first.
    if (!now_->bench) {
        const auto bench = Layout::read("smallPartner");
        onTap(bench->get<MenuItem>("btnChaKan"), [this] { openOver(getWindow(), xianYuanInFormation); });
        layout().addChild(bench);
        now_->bench = bench;
    }
    Layout& bench = *now_->bench;
    // Hides the figure where nobody stands, so that a picture from an earlier call does not stay.
    // The frame is only set for a partner who exists, as it comes from his template.
    const auto showFigure = [&](int place, std::int64_t partnerID) {
        auto* const picture = bench.get<Sprite>(fmt::format("imgPartner{}", place));
        const auto partner = playerInfo.getPartner(partnerID);
        picture->setVisible(partner != nullptr);
        if (partner) picture->setFrame(actionManage.createAvatarFrame(partner->partnerItemInfo->image));
    };
    const auto fighters = formationData.getFormationInfoAry();
    // Looks a place up without adding it, since the map is const. A missing place gives 0, the
    // same as one that holds nobody.
    const auto held = [](const FormationDataModule::Formation& places, int place) {
        const auto found = places.find(place);
        return found == places.end() ? 0 : found->second;
    };
    for (int place = 1; place <= FormationSlotCount; ++place) showFigure(place, held(fighters, place));
    // The assistant is not in the line-up's map, so playerInfo is asked for him and he has a
    // figure number of his own.
    showFigure(assistantHead, playerInfo.getXianYuanPartnerID());

    const auto sitting = formationData.getSmallPartnerAry();
    for (int place = 1; place <= FormationSlotCount; ++place) {
        const auto name = [place](const char* node) { return fmt::format("{}{}", node, place); };
        const int level = benchLevels[place - 1];
        // Levels are stored from index 0, so place 1 reads benchLevels[0]. The seat opens on
        // reaching exactly that level.
        const bool open = playerInfo.getPlayerLv() >= level;
        const auto partner = playerInfo.getPartner(held(sitting, place));
        // The handler keeps the value of open from this call. A seat that opens with a new level
        // therefore reacts to taps only after showBench has run again.
        showReward(bench.get(name("imgGrid")),
                   partner ? Reward{GetGameItemType::Partner, partner->MobileItemID, 1} : Reward{},
                   [this, place, open] {
                       if (open) tapBench(place);
                   });
        bench.get(name("imgFree"))->setVisible(open && !partner);
        bench.get(name("imgSuo"))->setVisible(!open);
        bench.setText(name("openLv"), fmt::format("{}级", level));
    }
}

// Place is copied into both nested callbacks, which run after this method has returned. The 0 says
// that the newcomer comes from outside the bench.
void JuXianTaiWindow::tapBench(int place) {
    const auto choose = [this, place] {
        choosePartner([place](const std::shared_ptr<Partner>& newcomer) {
            formationData.sendChageSmallPartner(0, place, static_cast<std::uint32_t>(newcomer->partnerID));
        });
    };
    // The bench is read at the moment of the tap and not remembered from showBench, since somebody
    // may have sat down or left in between.
    const auto places = formationData.getSmallPartnerAry();
    const auto held = places.find(place);
    const auto partner = held == places.end() ? nullptr : playerInfo.getPartner(held->second);
    // For a taken seat lookAfter receives the choice as a callback, so that he can be replaced
    // from there. An empty seat has nobody to look after and goes straight to the choice.
    if (partner)
        lookAfter(getWindow(), partner, choose);
    else
        choose();
}

// Builds the list once, on opening: a heading for each partner who fights, followed by a row for
// each of his bonds. The map is ordered by place, and so is the list.
void XianYuanInFormation::pushWindow() {
    if (!open("xianYuanInFormation")) return;
    auto* const list = get<KXDataList>("scrollInfo");
    for (const auto& [place, partnerID] : formationData.getFormationInfoAry()) {
        const auto partner = playerInfo.getPartner(partnerID);
        // An empty place gives no partner and gets no heading.
        if (!partner) continue;
        // The heading's count and the rows below come from this one list, so they agree with each
        // other.
        const auto traits = bondsOf(*partner);
        const auto name = Layout::read("xianYuanNameItem");
        showReward(name->get("head"), {GetGameItemType::Partner, partner->MobileItemID, 1}, nullptr);
        name->setText("labPartnerName", partner->partnerItemInfo->name);
        name->get("labPartnerName")->setColor(getColorByQuality(partner->partnerItemInfo->quality));
        // Counts the bonds whose works is true against all of them: 2 of 5 reads 2/5.
        name->setText("labCount", fmt::format("{}/{}", std::ranges::count(traits, true, &Trait::works), traits.size()));
        list->addDataItem(name);
        for (const Trait& trait : traits) {
            const auto row = Layout::read("partnertipwinitem");
            showTrait(*row, trait);
            list->addDataItem(row);
        }
    }
}
