/*
 * Lets horses out one at a time. A tap hides the horse, counts it at once and sends a running one
 * off the screen; only when that has gone is the server asked. Its answer may bring a fight, then
 * the prize, and goOn at last allows the next tap.
 */
#include "client/havoc/yuMaJianWindow.h"

#include <fmt/format.h>

#include "client/common/sceneManage.h"
#include "client/havoc/daNaoTianGongData.h"
#include "client/text/gameString.h"
#include "engine/actions.h"
#include "engine/sprite.h"

YuMaJianWindow yuMaJianWindow;

static std::string horse(int number) { return fmt::format("horse{}", number); }

// The last ones of the row have gone first.
void YuMaJianWindow::pushWindow() {
    if (!openGame("daNaoYuMaJian")) return;
    now_->released = daNaoTianGongData.getCurFinishTime(HavocGame::Stables);
    // Only the number of released horses is kept, not which ones: with 3 of 10 gone, horses 1 to 7
    // show, whichever were tapped before.
    for (int number = 1; number <= horses; ++number) get(horse(number))->setVisible(number <= horses - now_->released);
}

void YuMaJianWindow::tapped(Point point) {
    // While an earlier horse is still being dealt with, every tap counts as a miss.
    const int chosen = now_->waits ? 0 : tappedOf("horse", horses, point);
    if (!chosen) return;
    sceneManage.playBtnClick();
    now_->waits = true;
    daNaoTianGongData.setCurFinishTime(++now_->released);
    Node* const still = get(horse(chosen));
    still->setVisible(false);
    auto* const running = get<Sprite>("movingHorse");
    constexpr int colours[] = {1, 2, 3, 4, 5, 3, 4, 5, 1, 2};
    // Horses count from 1 and the table from 0: horse 6 reads entry 5 and runs as horseRun_3.png.
    running->setPicture(fmt::format("horseRun_{}.png", colours[chosen - 1]));
    running->setPosition(still->position());
    running->setVisible(true);
    running->runAction(sequence(moveTo(0.6f, {1500, still->position().y}), call(whileOpen([this, running] {
                                    running->setVisible(false);
                                    daNaoTianGongData.sendDNTG_YuMa(
                                        whileOpen([this](bool fights, int award) { released(fights, award); }));
                                }))));
}

void YuMaJianWindow::released(bool fights, int award) {
    afterFight(fights,
               [this, award] { showPrize(daNaoTianGongData.awardAt(HavocGame::Stables, award), [this] { goOn(); }); });
}

void YuMaJianWindow::goOn() {
    // Set free only here, at the end of the chain, so two horses can't share the one running
    // sprite.
    now_->waits = false;
    if (now_->released >= horses) sayItIsOver(GameString::DNTG_OpenPanTaoYuan);
}
