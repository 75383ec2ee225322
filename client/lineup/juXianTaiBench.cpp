// Six more, who sit before those who fight.
#include <fmt/format.h>

#include "client/common/actionManage.h"
#include "client/common/rewardSlot.h"
#include "client/lib/commonLib.h"
#include "client/lineup/formationData.h"
#include "client/lineup/juXianTaiWindow.h"
#include "client/lineup/xianYuanInFormation.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "engine/sprite.h"
#include "model/formationRules.h"

void JuXianTaiWindow::showBench() {
    // Built on the first call and kept in now_, so that later calls only fill it.
    if (!now_->bench) {
        now_->bench = addLayout(layout(), "smallPartner");
        now_->bench->setPosition(0, 0);  // below the heads
        onTap(now_->bench->get<MenuItem>("btnChaKan"), [this] { openOver(getWindow(), xianYuanInFormation); });
    }
    Layout& bench = *now_->bench;
    const auto sitting = formationData.getSmallPartnerAry();
    std::uint32_t attack = 0, defence = 0, life = 0;  // that they lend to each who fights
    for (int place = 1; place <= FormationSlotCount; ++place) {
        const int level = benchLevels[place - 1];
        const bool isOpen = playerInfo.getPlayerLv() >= level;
        const auto held = sitting.find(place);
        // A locked seat counts as empty even if the bench names somebody for it: he is neither
        // shown nor added to the sums below.
        const auto partner = isOpen && held != sitting.end() ? playerInfo.getPartner(held->second) : nullptr;
        const Reward shown = partner ? Reward{GetGameItemType::Partner, partner->MobileItemID, 1} : Reward{};
        // A locked seat gets an empty function, so a tap on it has nothing to call.
        showReward(bench.get(fmt::format("imgGrid{}", place)), shown,
                   isOpen ? [=, this] { tapBench(place); } : std::function<void()>());
        bench.get(fmt::format("imgFree{}", place))->setVisible(isOpen && !partner);
        bench.get(fmt::format("imgSuo{}", place))->setVisible(!isOpen);
        bench.setText(fmt::format("openLv{}", place), fmt::format("{}级", level));
        if (!partner) continue;
        // The share is worked out for each partner and then added up. Taking it from the sum
        // instead could differ wherever lentFromBench rounds.
        attack += lentFromBench(partner->Attack);
        defence += lentFromBench(partner->Defense);
        life += lentFromBench(partner->HP);
    }
    bench.setText("labBench", fmt::format("每位替补为上阵伙伴添上自己{}%的攻击、防御和生命", benchPercent));
    // The attack sum alone decides whether the three sums are shown, so they stay hidden while the
    // bench is empty.
    bench.get("lent")->setVisible(attack > 0);
    bench.setText("labLentAttack", fmt::format("+{}", attack));
    bench.setText("labLentDefence", fmt::format("+{}", defence));
    bench.setText("labLentLife", fmt::format("+{}", life));

    // Those who fight stand by their places, the assistant after them.
    auto standing = formationData.getFormationInfoAry();
    // Only in this copy: with six places the assistant becomes number 7, which lets one loop draw
    // him like the others.
    standing[FormationSlotCount + 1] = playerInfo.getXianYuanPartnerID();
    for (int place = 1; place <= FormationSlotCount + 1; ++place) {
        // For a place that the copy lacks, the index adds one with the id 0, which reads as
        // nobody.
        const auto partner = playerInfo.getPartner(standing[place]);
        auto* const figure = bench.get<Sprite>(fmt::format("imgPartner{}", place));
        figure->setVisible(partner != nullptr);
        if (partner) figure->setFrame(actionManage.createAvatarFrame(partner->partnerItemInfo->image));
    }
}

void JuXianTaiWindow::tapBench(int place) {
    // Place is copied, as this runs only after the player has chosen. The 0 says that the partner
    // comes from outside the bench.
    const auto sit = [=](std::uint32_t partnerID) { formationData.sendChageSmallPartner(0, place, partnerID); };
    // The bench comes as a temporary copy, so indexing it gives 0 for an unused seat without
    // changing the real one. Whoever sits there is visited first, and visit takes sit along in
    // case he is to be replaced.
    if (const auto partner = playerInfo.getPartner(formationData.getSmallPartnerAry()[place]))
        return visit(partner, sit);
    choosePartner(sit);
}
