/*
 * Fills currency displays with a sign and an amount, and marks prices that the player can't pay.
 * The points are read at the call, so a display must be filled again after they change.
 */
#include "client/common/money.h"

#include "client/common/actionManage.h"
#include "client/lib/colorLib.h"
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
    showPrice(money->get<BitmapLabel>("number"), pointType, price);
}

void showPrice(BitmapLabel* number, int pointType, std::uint32_t price) {
    // The red lies in the text from redDigits, so no label colour has to be put back later.
    number->setText(playerInfo.isPointEnough(pointType, price) ? std::to_string(price) : redDigits(price));
}

Color priceInk(int pointType, std::uint64_t price) {
    return playerInfo.isPointEnough(pointType, price) ? getInkByQuality(1) : colorLib::BadInk;
}
