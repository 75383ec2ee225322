/*
 * Lets the player pick gourds until gourdsToOpen are opened. A tap counts the gourd and plays its
 * opening, whose end sends the request; the answer leads through a fight, if there is one, and the
 * prize to the next choice or the closing message.
 */
#include "client/havoc/douShuaiGongWindow.h"

#include <fmt/format.h>

#include "client/common/actionManage.h"
#include "client/common/sceneManage.h"
#include "client/havoc/daNaoTianGongData.h"
#include "client/text/gameString.h"
#include "engine/digital.h"
#include "engine/sprite.h"

DouShuaiGongWindow douShuaiGongWindow;

constexpr int gourds = 8;

void DouShuaiGongWindow::pushWindow() {
    if (!openGame("daNaoDouShuaiGong")) return;
    now_->opened = daNaoTianGongData.getCurFinishTime(HavocGame::Alchemy);
}

void DouShuaiGongWindow::showData() { get<Digital>("digital_Num")->SetNumber(gourdsToOpen - now_->opened); }

void DouShuaiGongWindow::showGourds(bool shown) {
    for (int number = 1; number <= gourds; ++number) get(fmt::format("gourd{}", number))->setVisible(shown);
    if (shown) layout().run("Default Timeline");
}

// Also shows the closing message, so call it only where that may appear.
bool DouShuaiGongWindow::isOver() {
    if (now_->opened < gourdsToOpen) return false;
    sayItIsOver(GameString::DNTG_OpenLingXiaoBaoDian);
    return true;
}

void DouShuaiGongWindow::tapped(Point point) {
    const int chosen = now_->waits ? 0 : tappedOf("gourd", gourds, point);
    if (!chosen || isOver()) return;
    sceneManage.playBtnClick();
    now_->waits = true;
    daNaoTianGongData.setCurFinishTime(++now_->opened);
    showGourds(false);
    // Three gourds share a picture: 1 to 3 give huLu_1, 4 to 6 huLu_2, 7 and 8 huLu_3.
    actionManage
        .createCCBAction("doushuaigong_hulu", getWindow(), {}, whileOpen([this] {
                             daNaoTianGongData.sendDNTG_DouShuaiGong(
                                 whileOpen([this](bool fights, int award) { opened(fights, award); }));
                         }))
        ->get<Sprite>("gourd")
        ->setPicture(fmt::format("huLu_{}.png", (chosen + 2) / 3));
}

void DouShuaiGongWindow::opened(bool fights, int award) {
    // Taps still find nothing until showGourds(true), as tappedOf passes over hidden gourds.
    now_->waits = false;
    afterFight(fights, [this, award] {
        showPrize(daNaoTianGongData.awardAt(HavocGame::Alchemy, award), [this] {
            if (!isOver()) showGourds(true);
        });
    });
}
