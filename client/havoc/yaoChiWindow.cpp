/*
 * Runs a catching game in which things fall from the top and the hero moves sideways with the
 * finger. One timer counts the seconds, and a faster one lets things fall and looks for catches,
 * which drag does as well. A fixed set of sprites is used again and again, each with an entry that
 * tells whether it is still falling and of what kind. The catches are counted by kind, and endTurn
 * sends these counts to the server and shows what it pays.
 */
#include "client/havoc/yaoChiWindow.h"

#include <fmt/format.h>

#include <cmath>

#include "client/common/actionManage.h"
#include "client/common/getItemNotice.h"
#include "client/common/sceneManage.h"
#include "client/havoc/daNaoTianGongData.h"
#include "client/text/gameString.h"
#include "engine/actions.h"
#include "engine/digital.h"
#include "engine/menu.h"
#include "engine/random.h"
#include "engine/sprite.h"

YaoChiWindow yaoChiWindow;

constexpr int fightLasts = 35;

void YaoChiWindow::pushWindow() {
    if (!open("daNaoYaoChi")) return;
    now_->turns = daNaoTianGongData.getCurFinishTime(HavocGame::JadePool);
    offsetNodeByDirection(*get("nodeLeft"), 1);
    offsetNodeByDirection(*get("nodeRight"), 2);
    onTap("btnStart", [this] { start(); });
    // The touch is taken only during a turn; before and after it, began returns false and nothing
    // can be dragged.
    layout().setTouchHandler({.began = [this](Point) { return now_->dragged = now_->plays; },
                              .moved = [this](Point point) { drag(point); },
                              .ended = [this](Point) { now_->dragged = false; },
                              .priority = KXMenu::defaultPriority - 1});
}

void YaoChiWindow::showData() {
    for (const char* const part : {"title", "start", "btnClose"}) get(part)->setVisible(!now_->plays);
    get("nodeLeft")->setVisible(now_->plays);
    get<Digital>("digitalSeconds")->SetNumber(now_->secondsLeft);
    get<Digital>("digitalTurns")->SetNumber(poolTurns - now_->turns);
}

bool YaoChiWindow::isOver() {
    if (now_->turns < poolTurns) return false;
    sayItIsOver(GameString::DNTG_OpenDouShuaiGong);
    return true;
}

void YaoChiWindow::start() {
    if (isOver() || now_->plays) return;
    daNaoTianGongData.setCurFinishTime(++now_->turns);
    now_->plays = true;
    now_->secondsLeft = fightLasts;
    // One counter for each kind, all back at 0, since the counts sent at the end are for this turn
    // alone.
    now_->catches.assign(daNaoTianGongData.poolKinds->size(), 0);
    now_->seconds = scheduler.every(1, [this] { tick(); });
    now_->drops = scheduler.every(0.1f, [this] { drop(); });
    daNaoTianGongData.sendDNTG_KaiShiYaoChi();
}

void YaoChiWindow::tick() {
    --now_->secondsLeft;
    dataChanged();
    if (now_->secondsLeft <= 0) endTurn();
}

void YaoChiWindow::drop() {
    // A place is drawn by lot ten times a second, and if its thing is still falling, nothing new
    // falls this time.
    const auto free = static_cast<std::size_t>(chance.between(0, most - 1));
    const auto& kinds = *daNaoTianGongData.poolKinds;
    // One time in five it is kind 1, else kind 0, so only the first two rows of the pool's kinds
    // ever fall. A kind that has reached its maximum falls no more.
    const auto kind = static_cast<std::size_t>(chance.between(1, 5) == 1);
    if (!now_->things[free].falls && kind < kinds.size() && now_->catches[kind] < kinds[kind].maxNum) {
        now_->things[free] = {true, static_cast<int>(kind)};
        auto* const thing = get<Sprite>(fmt::format("item{}", free + 1));
        actionManage.createPlayerPointIcon(thing, kinds[kind].item_id);
        const Size room = layout().size();
        const Point from{static_cast<float>(chance.between(20, static_cast<std::int64_t>(room.width) - 60)),
                         room.height - static_cast<float>(chance.between(50, 100))};
        thing->setPosition(from);
        thing->setScale(kind ? 2 : 1.2f);
        thing->setVisible(true);
        const float rest = 0.2f * static_cast<float>(chance.between(1, 6));
        // The place stays taken through the fall and a rest of 0.2 to 1.2 seconds, even if the
        // thing has been caught. Freed earlier, its sprite would get a second movement while the
        // first still runs.
        thing->runAction(sequence(moveTo(kind ? 1 : 1.5f, {from.x, -100}), delay(rest),
                                  call(whileOpen([this, free] { now_->things[free].falls = false; }))));
    }
    catchThings();
}

// The hero follows a finger that stays near him.
void YaoChiWindow::drag(Point point) {
    if (!now_->dragged) return;
    Node* const hero = get("hero");
    const Point finger = hero->parent()->toNodeSpace(point);
    constexpr float near = 100, edge = 70;
    // Only the height counts here: a finger more than 100 above or below the hero doesn't move
    // him, but one far to his side makes him jump there.
    if (std::abs(finger.y - hero->position().y) > near) return;
    hero->setPosition({std::clamp(finger.x, edge, layout().size().width - edge), hero->position().y});
    catchThings();
}

void YaoChiWindow::catchThings() {
    const Point hero = get("hero")->position();
    // He reaches farther when no finger holds him: a thing 120 to his side at the same height is
    // caught at rest, but not while he is dragged.
    const float reach = now_->dragged ? 100 : 150;
    for (std::size_t i = 0; i < most; ++i) {
        Node* const thing = get(fmt::format("item{}", i + 1));
        const Point way = thing->position() - hero;
        if (!thing->visible() || std::abs(way.x) > reach || std::abs(way.y) > reach) continue;
        const auto kind = static_cast<std::size_t>(now_->things[i].kind);
        const YaoChiRow& row = (*daNaoTianGongData.poolKinds)[kind];
        // A thing over the maximum stays visible and falls past him.
        if (now_->catches[kind] == row.maxNum) continue;  // more of it isn't paid
        ++now_->catches[kind];
        // Hiding it also keeps the next look from counting it twice, since hidden things are
        // passed over.
        thing->setVisible(false);
        getItemNotice.tell({GetGameItemType::Point, row.item_id, row.BeiShu},
                           layout().toScreenSpace(hero + Point{100, 100}));
    }
}

void YaoChiWindow::endTurn() {
    now_->plays = now_->dragged = false;
    now_->seconds.stop();
    now_->drops.stop();
    // Their movements run on unseen, and each one still frees its place when it ends.
    for (int i = 1; i <= most; ++i) get(fmt::format("item{}", i))->setVisible(false);
    get("hero")->setPosition({layout().size().width / 2, get("hero")->position().y});
    // The prize comes first. Only then does isOver look whether this was the last turn, and say
    // so.
    daNaoTianGongData.sendDNTG_YaoChi(
        now_->catches, whileOpen([this](const std::vector<Reward>& paid) { showPrize(paid, [this] { isOver(); }); }));
}
