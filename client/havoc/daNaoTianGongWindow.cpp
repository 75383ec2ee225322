/*
 * Shows the five games as stations on a road and opens the one that the player has reached. The
 * number from getCurGuanQia divides them: those below it are done, the one equal to it is open,
 * those above are closed. The window doesn't move the player on by itself: it asks for the state
 * on opening and again when a game ends, and draws what the data then holds.
 */
#include "client/havoc/daNaoTianGongWindow.h"

#include <fmt/format.h>

#include "client/common/alert.h"
#include "client/common/getItemNotice.h"
#include "client/common/sceneManage.h"
#include "client/havoc/daNaoTianGongData.h"
#include "client/havoc/douShuaiGongWindow.h"
#include "client/havoc/lingXiaoBaoDianWindow.h"
#include "client/havoc/panTaoYuanWindow.h"
#include "client/havoc/yaoChiWindow.h"
#include "client/havoc/yuMaJianWindow.h"
#include "client/text/gameString.h"
#include "engine/script.h"
#include "engine/sprite.h"

DaNaoTianGongWindow daNaoTianGongWindow;

// In the order in which they are played.
constexpr const char* stations[] = {"btnStables", "btnPeaches", "btnPool", "btnAlchemy", "btnThrone"};

void DaNaoTianGongWindow::pushWindow() {
    if (!open("daNaoTianGong")) return;
    offsetNodeByDirection(*get("nodeLeft"), 1);
    offsetNodeByDirection(*get("nodeRight"), 2);
    for (int guanQia = 1; const char* const station : stations) {
        // Captures the number by value, since the loop goes on counting and its variable is gone
        // when a button is tapped.
        onTap(station, [this, guanQia] { enter(guanQia); });
        ++guanQia;
    }
    daNaoTianGongData.sendQueryDNTG_info();
}

void DaNaoTianGongWindow::showData() {
    const int now = daNaoTianGongData.getCurGuanQia();
    for (int guanQia = 1; const char* const station : stations) {
        // An image that isn't a Sprite is left as it is. With game 3 reached, stations 4 and 5
        // turn grey, and 4 gets its colour back once it is reached.
        if (auto* const picture = dynamic_cast<Sprite*>(get<MenuItem>(station)->normalImage()))
            picture->setGrey(guanQia > now);
        Layout& sign = *get<Layout>(fmt::format("stage{}", guanQia));
        sign.get("imgDone")->setVisible(guanQia < now);
        sign.get("here")->setVisible(guanQia == now);
        sign.get("imgClosed")->setVisible(guanQia > now);
        ++guanQia;
    }
}

void DaNaoTianGongWindow::enter(int guanQia) {
    const int now = daNaoTianGongData.getCurGuanQia();
    if (guanQia > now) return alert.show(GameString::DNTG_CurGuanQiaNotOpen);
    if (guanQia < now) return alert.show(GameString::DNTG_GuanQiaAlreadyEnd);
    // Whoever has played one to its end finds the next one open.
    const auto play = [this](auto& game) {
        game.setEndFun(whileOpen([] { daNaoTianGongData.sendQueryDNTG_info(); }));
        openOver(getWindow(), game);
    };
    // Only the present game gets this far. The order of stations has to match the numbers in
    // HavocGame, or a button would open another station's game.
    switch (guanQia) {
        case HavocGame::Stables:
            return play(yuMaJianWindow);
        case HavocGame::PeachGarden:
            return play(panTaoYuanWindow);
        case HavocGame::JadePool:
            return play(yaoChiWindow);
        case HavocGame::Alchemy:
            return play(douShuaiGongWindow);
        case HavocGame::ThroneHall:
            return play(lingXiaoBaoDianWindow);
    }
}

static const TellsGains tellsGains{daNaoTianGongWindow};
static const SampleWindow daNaoTianGongSample("daNaoTianGongWindow",
                                              [] { openOver(sceneManage.getCurrScene(), daNaoTianGongWindow); });
