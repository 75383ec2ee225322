#include "client/common/money.h"

#include "client/common/actionManage.h"
#include "client/lib/commonLib.h"
#include "client/player/playerInfo.h"
#include "engine/bitmapLabel.h"
#include "engine/sprite.h"

void showMoney(Node* money, int pointType, std::uint32_t amount) {
    actionManage.createPlayerPointIcon(money->get<Sprite>("icon"), pointType);
    money->get<BitmapLabel>("number")->setText(std::to_string(amount));
}

void showPurse(Node* money, int pointType) {
    showMoney(money, pointType, playerInfo.getPlayerPointByPointType(pointType));
}

void showPrice(Node* money, int pointType, std::uint32_t price) {
    showMoney(money, pointType, price);
    if (!playerInfo.isPointEnough(pointType, price)) money->get<BitmapLabel>("number")->setText(redDigits(price));
}
