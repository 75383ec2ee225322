#include "client/lineup/xianYuanInFormation.h"

#include <fmt/format.h>

#include <algorithm>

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
        name->setText("labCount", fmt::format("{}/{}", std::ranges::count_if(traits, &Trait::works), traits.size()));
        list->addDataItem(name);
        for (const Trait& trait : traits) {
            const auto row = Layout::read("partnertipwinitem");
            showTrait(*row, trait);
            list->addDataItem(row);
        }
    }
}
