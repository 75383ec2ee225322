/*
 * Works out what eaten treasures bring and cost, judges which may be taken without the player
 * naming them, and sends the request. The sums over several pieces build on rules for a single
 * one. feedTreasure goes through the obstacles first, then through partWith, and gathers the
 * places in the bag only once that lets it go on. The judgement of isEatenUnasked is also used
 * there, to decide whether to ask.
 */
#include "client/forge/feeding.h"

#include <algorithm>
#include <utility>

#include "client/bag/itemData.h"
#include "client/bag/itemTemplateData.h"
#include "client/bag/playerItem.h"
#include "client/bag/whereFrom.h"
#include "client/common/alert.h"
#include "client/forge/partWith.h"
#include "client/forge/strengthening.h"
#include "client/forge/xiLianJingLianData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "model/enumerations.h"
#include "model/forgeRules.h"

std::uint32_t materialExp(const PlayerItem& treasure) {
    return materialExp(treasure.ItemTemplateInfo, treasure.StrengthenLv, treasure.StrengthenExp);
}

std::uint32_t materialExp(const Treasures& treasures) {
    std::uint32_t exp = 0;
    for (const auto& treasure : treasures) exp += materialExp(*treasure);
    return exp;
}

std::uint32_t feedingPrice(const PlayerItem& treasure, const Treasures& eaten) {
    std::uint32_t price = 0;
    // Each piece is priced at the level the eater has now, even if the pieces before it would
    // already lift it, so their order doesn't change the sum.
    for (const auto& each : eaten)
        price += feedingPrice(treasure.ItemTemplateInfo, treasure.StrengthenLv, materialExp(*each));
    return price;
}

int levelAfter(const PlayerItem& treasure, const Treasures& eaten) {
    if (eaten.empty()) return treasure.StrengthenLv + 1;
    // The experience already gathered counts too. The sum is made in 64 bits, so adding it can't
    // wrap around.
    return grownBy(std::uint64_t{materialExp(eaten)} + treasure.StrengthenExp, treasure.StrengthenLv,
                   highestStrengthening(playerInfo.getPlayerLv()))
        .level;
}

bool refinesOthers(const PlayerItem& treasure) {
    constexpr std::uint16_t forRefining[] = {104, 112};
    return std::ranges::count(forRefining, treasure.ItemTemplateID) > 0;
}

// Nothing is refined with what the player has strengthened.
static bool willRefine(const PlayerItem& twin, const PlayerItem& treasure) {
    // The twin must be untouched, and a further step must exist: a treasure refined 3 times looks
    // for step 4. Without such a step its twins aren't held back.
    return twin.ItemTemplateID == treasure.ItemTemplateID && !twin.StrengthenLv && !twin.StrengthenExp &&
           xiLianJingLianData.getBaoWuJingLian(treasure, xiLianJingLianData.recordOf(treasure).jinglianNum + 1);
}

bool isTwinOfWorn(const PlayerItem& treasure) {
    return std::ranges::any_of(playerInfo.getSortPartnerAry(), [&](const auto& partner) {
        // The subtype serves as the position in the equipment bar. A partner with nothing there
        // doesn't count.
        const auto worn = partner->EquipmentBar.getPlayerItemByPos(treasure.ItemTemplateInfo.subType);
        return worn && willRefine(treasure, *worn);
    });
}

bool isEatenUnasked(const PlayerItem& treasure, const PlayerItem& eater) {
    const ItemTemplate& info = treasure.ItemTemplateInfo;
    // This alone is enough: quality, pinji and the other conditions aren't looked at then.
    const bool madeForIt = info.getPointCount > 0;
    // The eater is checked by willRefine separately, because isStillWanted looks for twins of worn
    // treasures, and the eater may lie in the bag.
    return madeForIt || (info.quality < PartnerQuality::silver && info.pinji <= eater.ItemTemplateInfo.pinji &&
                         !refinesOthers(treasure) && !willRefine(treasure, eater) && !isStillWanted(treasure));
}

std::string noFoodFor(const PlayerItem& treasure) {
    constexpr std::uint16_t copper = 103, page = 111;  // what the activity stages bring for it
    const bool scripture = treasure.ItemTemplateInfo.subType == EquipmentType::JingShu;
    return tellWhere(GameString::baGuaLuWindow_noHaveCostFaBao, {GetGameItemType::Item, scripture ? page : copper});
}

void feedTreasure(const PlayerItem& treasure, const Treasures& eaten,
                  std::function<void(std::uint32_t itemID, int)> answered) {
    if (!playerInfo.isPointEnough(PlayerPoint::PT_GameToken, feedingPrice(treasure, eaten), true)) return;
    if (const std::string why = whyNotHigher(treasure); !why.empty()) return alert.show(why);
    if (eaten.empty()) return alert.show(GameString::zhuangBeiQiangHuaWindow_weiXuanZe);
    // Without an entry for the next level it stops here, with no message.
    if (!strengthExpInfoAry.find(treasure.StrengthenLv + 1u)) return;
    // This may run later, after the player has answered. It therefore takes the ID of the eater,
    // not the reference, and copies of the shared pointers.
    const auto feed = [=, itemID = treasure.ItemID] {
        const auto eater = itemData.findItem(itemID);
        // Places are read at the moment of sending. Pieces that have left the bag in the meantime
        // are skipped, and the others are still eaten.
        std::vector<std::uint8_t> places;
        for (const auto& item : eaten)
            if (playerInfo.getBag().getPlayerItemByID(item->ItemID))
                places.push_back(static_cast<std::uint8_t>(item->Pos));
        if (eater) itemData.sendStrengthenFaBao(*eater, places, answered);
    };
    // One piece that needs asking is enough for the question. With an empty one partWith may still
    // ask on its own account.
    const bool plain = std::ranges::all_of(eaten, [&](const auto& item) { return isEatenUnasked(*item, treasure); });
    partWith(eaten, feed, plain ? "" : "其中有珍贵或还用得上的宝物，吃掉后无法找回，确定继续？");
}
