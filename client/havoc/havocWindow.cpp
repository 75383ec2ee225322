/*
 * Gives the game windows their common steps: opening with a touch handler, finding what was
 * tapped, and putting a fight or a prize before the rest of the game. That rest is passed as then;
 * it runs at once if there is nothing to wait for, otherwise when the battle or the reward frame
 * ends, followed by dataChanged.
 */
#include "client/havoc/havocWindow.h"

#include <fmt/format.h>

#include <cmath>

#include "client/battle/battleScene.h"
#include "client/common/alert.h"
#include "client/common/rewardFrame.h"
#include "client/common/sceneManage.h"
#include "client/havoc/daNaoTianGongData.h"
#include "engine/menu.h"

bool HavocWindow::openGame(std::string_view file) {
    if (!open(file)) return false;
    if (Node* const panel = layout().find("nodeLeft")) offsetNodeByDirection(*panel, 1);
    offsetNodeByDirection(*get("nodeRight"), 2);
    // Shared by both handlers, which outlive this call.
    const auto began = std::make_shared<Point>();
    layout().setTouchHandler({.began =
                                  [began](Point point) {
                                      *began = point;
                                      return true;
                                  },
                              .ended =
                                  [this, began](Point point) {
                                      // A finger that moves further than this on either axis is
                                      // dragging: 25 across and 28 down is still a tap, 31 across
                                      // is not.
                                      constexpr float still = 30;
                                      if (std::abs(point.x - began->x) > still || std::abs(point.y - began->y) > still)
                                          return;
                                      dataChanged();
                                      tapped(point);
                                  },
                              .priority = KXMenu::defaultPriority});  // a button keeps its taps
    return true;
}

int HavocWindow::tappedOf(const char* name, int count, Point point) const {
    // Where nodes overlap, the lowest number wins; 0 means that none was hit.
    for (int number = 1; number <= count; ++number) {
        const Node* const each = get(fmt::format("{}{}", name, number));
        if (each->visible() && each->covers(point)) return number;
    }
    return 0;
}

// Goes by way of the screen, so the two nodes need not share a parent.
Point HavocWindow::middleOf(const Node& node, const Node& in) {
    const Rect box = node.screenBox();
    return in.toNodeSpace({box.x + box.width / 2, box.y + box.height / 2});
}

void HavocWindow::afterFight(bool fights, std::function<void()> then) {
    if (!fights) return then();
    // The result is ignored: the game goes on after a defeat too.
    battleScene.setBattleSource(BattleSource::DNTG, whileOpen([then = std::move(then)](BattleResult::Value, bool) {
                                    then();
                                    dataChanged();
                                }),
                                havocGuards, {.map = daNaoTianGongData.getDaNaoWarCurScence()});
}

void HavocWindow::showPrize(const std::vector<Reward>& rewards, std::function<void()> then) {
    if (rewards.empty()) return then();
    rewardFrame.setEndFun(whileOpen([then = std::move(then)] {
        then();
        dataChanged();
    }));
    openOver(getWindow(), rewardFrame, rewards);
}

void HavocWindow::sayItIsOver(const char* text) {
    alert.show(text, Alert::OK, whileOpen([this] { close(); }));
}
