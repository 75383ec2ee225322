/*
 * Shows whether a meal is waiting and lets the player eat it. Opening asks for the meal's state,
 * and the end of the countdown asks again, so a new serving is noticed while the window is open.
 */
#include "client/guild/xianMengZhaiFanWindow.h"

#include "client/common/countDown.h"
#include "client/common/sceneManage.h"
#include "client/festival/festivalData.h"
#include "client/lib/askFor.h"
#include "client/player/playerInfo.h"
#include "engine/digital.h"
#include "engine/script.h"
#include "engine/textLabel.h"
#include "model/festivalRules.h"

XianMengZhaiFanWindow xianMengZhaiFanWindow;

void XianMengZhaiFanWindow::pushWindow() {
    if (!open("xianMengZhaiFan")) return;
    onTap("btnShiYong", [] { festivalData.sendChiZhai(); });
    askFor(layout(), [] { festivalData.sendZhaiFanInfo(); });
}

void XianMengZhaiFanWindow::showData() {
    get<Digital>("digital1")->SetNumber(playerInfo.getTiLi());
    const auto& meal = festivalData.getMeal();
    // Both fields are moments: a meal served at 1000 and last eaten at 900 is still to be had.
    // Before the meal is known the button stays off.
    get<MenuItem>("btnShiYong")->setEnabled(meal && meal->eaten < meal->served);
    if (meal)
        countDown(get<TextLabel>("labTime"), secondsLeft(meal->served) + mealPeriod,
                  [] { festivalData.sendZhaiFanInfo(); });
}

static const SampleWindow xianMengZhaiFanSample("xianMengZhaiFanWindow",
                                                [] { openOver(sceneManage.getCurrScene(), xianMengZhaiFanWindow); });
