/*
 * Shows the inn with its three kinds of incense and turns a tap on one of them into a draw.
 * YuanBao288 opens a window of its own; the other two must pass canDraw and then burn, and draw is
 * called only when the burning has ended. showData fills in the purses and tokens and, for the two
 * kinds that can be free, the price with the time left or the free sign.
 */
#include "client/inn/immortalHotelWindow.h"

#include <fmt/format.h>

#include "client/common/countDown.h"
#include "client/common/money.h"
#include "client/common/sceneManage.h"
#include "client/common/timesCDConfigData.h"
#include "client/inn/draws.h"
#include "client/inn/incense.h"
#include "client/inn/jinXianWindows.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "engine/textLabel.h"

using namespace XianGuanHuoBanType;

ImmortalHotelWindow immortalHotelWindow;

void ImmortalHotelWindow::pushWindow() {
    if (!open("xianGuan")) return;
    offsetNodeByDirection(*get("nodeRight"), 2);
    // Where a finger leaves the screen counts, not where it came down.
    layout().setTouchHandler({.began = [](Point) { return true; },
                              .ended =
                                  [this](Point point) {
                                      for (const int kind : {ZhaoMuLing, YuanBao88, YuanBao288})
                                          if (get(fmt::format("img{}", kind))->covers(point)) return light(kind);
                                  },
                              .priority = -129});
}

void ImmortalHotelWindow::showData() {
    showPurse(get("coins"), PlayerPoint::PT_GameToken);
    showPurse(get("ingots"), PlayerPoint::PT_YuanBao);
    showPurse(get("jade"), PlayerPoint::PT_YuPai);
    setText("labToken", std::to_string(recruitTokens()));
    // Without a token the button is switched off, so the count and the button have to be refreshed
    // together.
    get<MenuItem>("btnToken")->setEnabled(recruitTokens() > 0);
    showFreeDraw(YuanBao88, "priceSuHeXiang", "labSuHeXiang");
    showFreeDraw(YuanBao288, "priceTianMuXiang", "labTianMuXiang");
    const bool first = playerInfo.getTianMuXiang() == 1;
    get("nodeFirst")->setVisible(first);
    get("nodeLater")->setVisible(!first);
}

void ImmortalHotelWindow::showFreeDraw(int kind, const char* price, const char* label) {
    showPrice(get(price), PlayerPoint::PT_YuanBao, drawPrice(kind));
    auto* const text = get<TextLabel>(label);
    const bool free = drawIsFree(kind);
    get(fmt::format("paid{}", kind))->setVisible(!free);
    get(fmt::format("free{}", kind))->setVisible(free);
    text->setVisible(true);
    if (free) {
        // A count from an earlier call could still be running on this label and would write over
        // the text.
        stopCountDown(text);
        return text->setText("本馆奉送");
    }
    // Any kind but YuanBao88 gets the second counter, so only the two kinds that can be free may
    // be passed in.
    const int counter = kind == YuanBao88 ? TimesCDType::TCDT_SuHeXiang : TimesCDType::TCDT_TianMuXiang;
    countDown(text, secondsLeft(timesCDConfigData.getCDTime(counter)), dataChanged, "%s后免费");
}

void ImmortalHotelWindow::light(int kind) {
    sceneManage.playBtnClick();
    if (kind == YuanBao288) return openOver(getWindow(), jinXianWindows);
    if (!canDraw(kind)) return;
    // kind is captured by value, because the function runs after light has returned.
    burn(*get<Layout>(fmt::format("incense{}", kind)), *getWindow(), [kind] { draw(kind); });
}

// A draw is free, or a token is there to pay it.
static bool innWaits() { return recruitTokens() > 0 || drawIsFree(YuanBao88) || drawIsFree(YuanBao288); }
// waits is handed over as a function, because tokens and free draws change while the game runs.
static const WayIn wayIn(
    {.system = SysytemID::XianGuan, .door = opens(immortalHotelWindow), .waits = innWaits, .hidesHub = true});
