/*
 * Builds a list with one heading for each partner in the formation, followed by a row for each of
 * his traits. The heading carries his head, his name in the colour of his quality and a count of
 * his working bonds. Everything happens in one pass when the window opens, and the order in which
 * rows are added is the order in the list.
 */
#include "client/lineup/xianYuanInFormation.h"

#include <fmt/format.h>

#include <algorithm>
#include <span>

#include "client/common/rewardSlot.h"
#include "client/lib/colorLib.h"
#include "client/lineup/formationData.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/traits.h"
#include "client/player/playerInfo.h"
#include "engine/dataList.h"

XianYuanInFormation xianYuanInFormation;

void XianYuanInFormation::pushWindow() {
    if (!open("xianYuanInFormation")) return;
    auto* const list = get<KXDataList>("scrollInfo");
    for (const auto& [place, partnerID] : formationData.getFormationInfoAry()) {
        const auto partner = playerInfo.getPartner(partnerID);
        if (!partner) continue;
        const PartnerItemInfo& info = *partner->partnerItemInfo;
        const std::vector<Trait> traits = bondsOf(*partner);
        const auto name = Layout::read("xianYuanNameItem");
        showReward(name->get("head"), {GetGameItemType::Partner, info.itemID, 1}, nullptr);
        name->setText("labPartnerName", info.name);
        name->get("labPartnerName")->setColor(getColorByQuality(info.quality));
        // His own pieces come after the bonds, and don't count as such.
        const auto bonds = std::span(traits).first(info.XiaYuanTable->size());
        // With 6 entries in XiaYuanTable, and 2 of the first 6 traits working, this shows "2/6".
        // Traits behind those 6 get a row below but leave both numbers alone.
        name->setText("labCount", fmt::format("{}/{}", std::ranges::count_if(bonds, &Trait::works), bonds.size()));
        list->addDataItem(name);
        for (const Trait& trait : traits) {
            const auto row = Layout::read("partnertipwinitem");
            showTrait(*row, trait);
            list->addDataItem(row);
        }
    }
}
