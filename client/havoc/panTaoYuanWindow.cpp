/*
 * Runs turns of peach picking against a countdown. Two timers drive a turn: one counts the
 * seconds, the other lets peaches grow into the free places of the grid. A tap on a tree asks the
 * server, whose answer gives the new total and may bring a fight before the peach flies to the
 * basket. When the time is up or the player leaves, endTurn stops both timers and reports to the
 * server, and pay then clears the grid and shows the prize.
 */
#include "client/havoc/panTaoYuanWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/havoc/daNaoTianGongData.h"
#include "client/text/gameString.h"
#include "engine/actions.h"
#include "engine/clock.h"
#include "engine/digital.h"
#include "engine/random.h"

PanTaoYuanWindow panTaoYuanWindow;

constexpr int turnLasts = 40, betweenPeaches = 10;

static std::string peachAt(int tree, int place) { return fmt::format("peach{}_{}", tree + 1, place + 1); }

void PanTaoYuanWindow::pushWindow() {
    if (!openGame("daNaoPanTaoYuan")) return;
    now_->turns = daNaoTianGongData.getCurFinishTime(HavocGame::PeachGarden);
    onTap("btnStart", [this] { start(); });
    onTap("btnClose", [this] { leave(); });
}

void PanTaoYuanWindow::showData() {
    get("start")->setVisible(!now_->plays);
    get("picking")->setVisible(now_->plays);
    get<Digital>("digitalSeconds")->SetNumber(now_->secondsLeft);
    // Counts down to the next growth: 39 seconds left show 9, 31 show 1, and 30 show 0.
    get<Digital>("digital_TaoZiTime")->SetNumber(now_->secondsLeft % betweenPeaches);
    get<Digital>("digitalPeaches")->SetNumber(now_->peaches);
    get<Digital>("digitalTurns")->SetNumber(peachTurns - now_->turns);
    for (int tree = 0; tree < trees; ++tree)
        for (int place = 0; place < places; ++place)
            get(peachAt(tree, place))->setVisible(now_->grid[tree][place] == Peach::ripe);
}

bool PanTaoYuanWindow::isOver() {
    if (now_->turns < peachTurns) return false;
    sayItIsOver(GameString::DNTG_OpenYaoChi);
    return true;
}

// ---- A turn

void PanTaoYuanWindow::start() {
    if (isOver() || now_->plays) return;
    now_->plays = true;
    now_->peaches = 0;
    // The turn is used up as soon as it starts, so leaving early doesn't give it back.
    daNaoTianGongData.setCurFinishTime(++now_->turns);
    now_->secondsLeft = turnLasts;
    now_->seconds = scheduler.every(1, [this] { tick(); });
    // Later growths come with about 30, 20 and 10 seconds left, and the one near the end may be a
    // quick one.
    now_->growth = scheduler.every(betweenPeaches, [this] { grow(now_->secondsLeft <= betweenPeaches); });
    daNaoTianGongData.sendDNTG_KaiShiTouTao();
    grow(true);
}

void PanTaoYuanWindow::tick() {
    now_->secondsLeft = std::max(0, now_->secondsLeft - 1);
    dataChanged();
    if (now_->secondsLeft == 0) endTurn();
}

void PanTaoYuanWindow::grow(bool quickly) {
    for (int tree = 0; tree < trees; ++tree) {
        const auto& peaches = now_->grid[tree];
        // Only the first empty place of a tree is tried. A picked place isn't empty, so it bears
        // nothing more until pay clears the grid. The chance is three in four when quick, else two
        // in four.
        const auto free = std::ranges::find(peaches, Peach::none);
        if (free != peaches.end() && chance.between(1, 4) <= (quickly ? 3 : 2))
            ripen(tree, static_cast<int>(free - peaches.begin()));
    }
}

void PanTaoYuanWindow::ripen(int tree, int place) {
    const Point middle = middleOf(*get(peachAt(tree, place)), *getWindow());
    actionManage.createCCBAction("danaotiangong_taozi", getWindow(), middle, whileOpen([this, tree, place] {
                                     // The animation may end after the turn has. Without this
                                     // check a peach would then ripen on a tree that nobody may
                                     // pick from.
                                     if (!now_->growth.running()) return;
                                     now_->grid[tree][place] = Peach::ripe;
                                     dataChanged();
                                 }));
}

void PanTaoYuanWindow::tapped(Point point) {
    const int tree = tappedOf("tree", trees, point);
    if (!tree) return;
    if (!now_->plays) return alert.show(GameString::DNTG_PanTaoYuanNotBegin);
    sceneManage.playBtnClick();
    // These three are kept for the answer: flyPeach takes its peach from this tree, and picked
    // reckons the length of a fight from this moment.
    now_->tree = tree - 1;
    now_->tappedAt = clock::now();
    now_->leftThen = now_->secondsLeft;
    // Nothing is asked for a tree without ripe peaches, nor within a second of the last request.
    if (!std::ranges::count(now_->grid[now_->tree], Peach::ripe) || now_->tappedAt - now_->pickedAt <= 1) return;
    now_->pickedAt = now_->tappedAt;
    daNaoTianGongData.sendDNTG_PanTao(whileOpen([this](bool fights, int peaches) { picked(fights, peaches); }));
}

// The time that a fight takes is taken off the turn.
void PanTaoYuanWindow::picked(bool fights, int peaches) {
    // The server sends the total, not the gain: after 4, an answer of 5 means one more peach, and
    // another 4 means none.
    const bool more = peaches > std::exchange(now_->peaches, peaches);
    if (fights) now_->seconds.stop();
    afterFight(fights, [this, fights, more] {
        if (more) flyPeach();
        if (!fights || !now_->plays) return;
        // With 25 seconds left at the tap and 8 gone since, 17 remain, and the tick below makes it
        // 16. If the fight outlasted the turn, 1 remains, so that same tick brings it to 0 and
        // ends the turn.
        now_->secondsLeft = std::max<int>(1, now_->leftThen - static_cast<int>(clock::now() - now_->tappedAt));
        now_->seconds = scheduler.every(1, [this] { tick(); });
        tick();
    });
}

void PanTaoYuanWindow::flyPeach() {
    auto& peaches = now_->grid[now_->tree];
    const auto ripe = std::ranges::find(peaches, Peach::ripe);
    if (ripe == peaches.end()) return;
    *ripe = Peach::picked;
    Node* const peach = get("movingPeach");
    const Node& area = *peach->parent();
    // One node serves for all flying peaches, so a flight still under way is cut off before the
    // next begins.
    peach->stopAllActions();
    peach->setPosition(middleOf(*get(peachAt(now_->tree, static_cast<int>(ripe - peaches.begin()))), area));
    peach->setScale(1);
    peach->setVisible(true);
    const Point basket = middleOf(*get("peachTotal"), area);
    const float way = now_->tree < 3 ? 1 : 1.5f;
    peach->runAction(sequence(spawn(moveTo(way, basket), scaleTo(way, 0.2f)), call(whileOpen([this, peach] {
                                  peach->setVisible(false);
                                  actionManage.createCCBAction("taoziguangxiao", getWindow(),
                                                               middleOf(*get("peachTotal"), *getWindow()));
                              }))));
}

void PanTaoYuanWindow::endTurn() {
    // Both the clock and the player's wish to leave end a turn. Whichever comes second stops here,
    // so the server is told once.
    if (!std::exchange(now_->plays, false)) return;
    now_->seconds.stop();
    now_->growth.stop();
    alert.closeHandler();  // whether he wants to leave is no question any more
    daNaoTianGongData.sendDNTG_JieShuTouTao(whileOpen([this] { pay(); }));
    dataChanged();
}

void PanTaoYuanWindow::pay() {
    now_->grid = {};
    std::vector<Reward> rewards;
    // Each award is paid per peach: 2 of an item for 7 peaches make 14. Without peaches the list
    // stays empty and showPrize goes on at once.
    for (const HavocAward& award : *daNaoTianGongData.peachAwards)
        if (now_->peaches)
            rewards.push_back({award.item_type, award.item_id, award.num * static_cast<std::uint32_t>(now_->peaches)});
    showPrize(rewards, [this] {
        now_->peaches = 0;
        // After the last turn isOver already leaves the game, so close is only for a player who
        // left earlier.
        if (!isOver() && now_->leaves) close();
    });
}

void PanTaoYuanWindow::leave() {
    if (!now_->plays) return close();
    alert.show("是否确定离开蟠桃园？", Alert::OK_And_CANCEL, whileOpen([this] {
                   now_->leaves = true;
                   endTurn();
               }));
}
