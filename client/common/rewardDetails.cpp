/*
 * Chooses which window tells more about a reward, and fills the small tip for the rest.
 * showDetails is the way in: it drops rewards without a name first, so describe can look up the
 * item or partner without testing for null. The name comes from rewardName, which is empty for an
 * id that the tables don't hold.
 */
#include "client/common/rewardDetails.h"

#include "client/bag/itemDetailedWindow.h"
#include "client/bag/itemTemplateData.h"
#include "client/bag/whereFrom.h"
#include "client/lib/colorLib.h"
#include "client/partner/partnerDetailedWindow.h"
#include "client/partner/partnerInfoData.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "model/growthRules.h"

ItemEasyDesTip itemEasyDesTip;

bool hasDetails(const Reward& reward) { return !rewardName(reward).empty(); }

void showDetails(Node* over, const Reward& reward) {
    if (!hasDetails(reward)) return;
    if (reward.type == GetGameItemType::Partner) return openOver(over, partnerDetailedWindow, reward.itemID);
    // Whoever refines a treasure from its details has these open below.
    if (reward.type == GetGameItemType::Item && !itemDetailedWindow.isOpen())
        return openOver(over, itemDetailedWindow, reward.itemID);
    // Points and shreds end here, and so does an item while itemDetailedWindow is open, which thus
    // keeps the item it shows.
    openOver(over, itemEasyDesTip, reward);
}

static std::string describe(const Reward& reward) {
    if (reward.type == GetGameItemType::Item) return itemTemplateData.getItemTemplate(reward.itemID)->des;
    if (reward.type == GetGameItemType::Point) return GameString::PlayerPointDes[reward.itemID];
    // A shred is left here: showDetails sends whole partners to partnerDetailedWindow.
    const PartnerItemInfo& partner = *partnerInfoData.getPartnerItemInfo(reward.itemID);
    return format(GameString::itemEasyDesTip_shred, shredsNeeded(partner), partner.name);
}

void ItemEasyDesTip::pushWindow(const Reward& reward) {
    if (!open("itemtipwinnew")) return;
    showReward(get("imgItemIcon"), reward, nullptr);
    get("imgItemIcon")->get("count")->setVisible(false);
    setText("labItemName", rewardName(reward));
    get("labItemName")->setColor(getColorByQuality(rewardQuality(reward)));
    setText("labItemDes", describe(reward));
    setText("labSource", tellSource(reward));
}
