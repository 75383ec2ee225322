#include "client/shops/goodsRow.h"

#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/rewardDetails.h"
#include "client/common/sceneManage.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/layout.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"
#include "model/enumerations.h"

void showGoods(Layout& shelf, const Reward& goods, int coinType, std::uint64_t price) {
    // Who buys pieces of somebody wants to know him.
    const bool pieces = goods.type == GetGameItemType::PartnerShred;
    showReward(shelf.get("item"), goods, [told = pieces ? Reward{GetGameItemType::Partner, goods.itemID} : goods] {
        showDetails(sceneManage.getCurrScene(), told);
    });
    shelf.setText("labName", rewardName(goods));
    actionManage.createPlayerPointIcon(shelf.get<Sprite>("imgHuoBi"), coinType);
    showInkPrice(shelf.get<TextLabel>("labPrice"), coinType, price);
}

void showInkPrice(TextLabel* label, int coinType, std::uint64_t price) {
    constexpr Color ink{90, 31, 18}, red{196, 48, 43};
    label->setText(std::to_string(price));
    label->setColor(playerInfo.isPointEnough(coinType, price) ? ink : red);
}

bool hasRoomToBuy() {
    if (!playerInfo.checkPartnerCount(1)) return false;
    if (!playerInfo.getBag().IsFull(1)) return true;
    alert.show(GameString::errorTip_bagIsFull);
    return false;
}
