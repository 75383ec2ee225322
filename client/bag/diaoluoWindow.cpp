#include "client/bag/diaoluoWindow.h"

#include <fmt/format.h>

#include "client/bag/itemRows.h"
#include "client/bag/itemTemplateData.h"
#include "client/lib/colorLib.h"
#include "client/partner/partnerInfoData.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "engine/sprite.h"
#include "model/growthRules.h"

namespace {

// A stage of the campaign where pieces may be won.
struct Place {
    std::uint16_t stageID = 0;
    std::string name;
    int chapter = 0;
    bool reached = false;
};
constexpr std::size_t mostPlaces = 3;

// The campaign's drops come here, in the order of their table.
std::vector<Place> placesOf(const Reward& /*shred*/) { return {}; }

}  // namespace

void DiaoluoWindow::pushWindow(const Reward& shred) {
    if (open("chaKanDiaoLuo")) now_->shred = shred;
}

void DiaoluoWindow::showData() {
    const Reward& shred = now_->shred;
    showReward(get("imgHead"), shred, nullptr);
    setText("labName", rewardName(shred));
    get("labName")->setColor(getColorByQuality(rewardQuality(shred)));
    if (shred.type == GetGameItemType::PartnerShred) {
        const PartnerItemInfo& partner = *partnerInfoData.getPartnerItemInfo(shred.itemID);
        setText("labKind", GameString::PartnerType[partner.type]);
        setText("img", "资质");
        setText("digitalPinJi", std::to_string(partner.zizhi));
        setText("labDes", format(GameString::itemEasyDesTip_shred, shredsNeeded(partner), partner.name));
    } else {
        const ItemTemplate& item = *itemTemplateData.getItemTemplate(shred.itemID);
        setText("labKind", GameString::itemDetailedWindow_EquipType[item.subType]);
        setText("img", "品级");
        setText("digitalPinJi", std::to_string(item.pinji));
        setText("labDes", describeShred(item));
    }
    showPlaces();
}

void DiaoluoWindow::showPlaces() {
    const auto places = placesOf(now_->shred);
    get("nowhere")->setVisible(places.empty());
    for (std::size_t index = 0; index < mostPlaces; ++index) {
        const std::size_t number = index + 1;
        Node* const card = get(fmt::format("imgInstance{}", number));
        card->setVisible(index < places.size());
        if (!card->visible()) continue;
        const Place& place = places[index];
        get<Sprite>(fmt::format("imgLand{}", number))
            ->setPicture(fmt::format("instance_sceneID_{}.png", place.chapter));
        setText(fmt::format("labInstance{}", number), place.name);
        get(fmt::format("btnQianWang{}", number))->setVisible(place.reached);
        get(fmt::format("labClose{}", number))->setVisible(!place.reached);
    }
}
