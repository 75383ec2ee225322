/*
 * Offers one draw or ten of the dearest incense, with prices and the draws left to a rare partner.
 * Both buttons end in draw, which other windows may call too.
 */
#include "client/inn/jinXianWindows.h"

#include "client/common/money.h"
#include "client/inn/draws.h"
#include "client/inn/incense.h"
#include "model/enumerations.h"

JinXianWindows jinXianWindows;

using XianGuanHuoBanType::YuanBao288;

void JinXianWindows::pushWindow() {
    if (!open("xianGuan_JinXianWin")) return;
    onTap("btn1", [this] { draw(1); });
    onTap("btn2", [this] { draw(10); });
}

void JinXianWindows::showData() {
    showPrice(get("price1"), PlayerPoint::PT_YuanBao, drawPrice(YuanBao288));
    get("price1")->setVisible(!drawIsFree(YuanBao288));
    get("free")->setVisible(drawIsFree(YuanBao288));
    showPrice(get("price2"), PlayerPoint::PT_YuanBao, drawPrice(YuanBao288, 10));
    setText("times", std::to_string(drawsToRare()));
}

void JinXianWindows::draw(int count) {
    if (!canDraw(YuanBao288, count)) return;
    // A closed window has no incense to burn, so the draw goes out at once. The :: reaches the
    // free function, which the member of the same name hides.
    if (!isOpen()) return ::draw(YuanBao288, count);
    burn(*get<Layout>("incense"), *getWindow(), [count] { ::draw(YuanBao288, count); });
}
