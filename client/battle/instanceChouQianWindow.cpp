/*
 * Runs the drawing of one lot out of five. A tap or the end of the countdown leads to draw(),
 * which fixes the lot and shows the ways out; showData() turns the lots as soon as both the lot
 * and the prize are known, whichever comes last. The state of one opening lies in `now_`, while
 * the wish for another raid is kept in `again_` until the end function takes it.
 */
#include "client/battle/instanceChouQianWindow.h"

#include <fmt/format.h>

#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/actions.h"
#include "engine/random.h"

InstanceChouQianWindow instanceChouQianWindow;

void InstanceChouQianWindow::setEndFun(std::function<void(bool again)> endFun) {
    again_ = false;
    Window::setEndFun([this, endFun = std::move(endFun)] {
        // The exchange hands the wish over once and resets it, so the next closing starts from
        // false.
        if (endFun) endFun(std::exchange(again_, false));
    });
}

void InstanceChouQianWindow::pushWindow(const LotDraw& draw) {
    if (!open("chouqian")) return;
    now_->draw = draw;
    setText("digital1", fmt::to_string(now_->secondsLeft));
    get("leave")->setVisible(false);
    onTap("btnConfirm", [this] { close(); });
    onTap("btnDuoBaoAgain", [this] {
        again_ = true;
        close();
    });
    get("snatchGroup")->setVisible(draw.raid != nullptr);
    if (draw.raid) showRaid(draw.raid());
    for (int lot = 1; lot <= lots; ++lot) {
        Node* const cover = get(fmt::format("imgQian{}", lot));
        // Press and release must both lie on the cover: who slides off before letting go draws
        // nothing.
        cover->setTouchHandler({.began = [cover](Point point) { return cover->covers(point); },
                                .ended =
                                    [this, cover, lot](Point point) {
                                        if (!cover->covers(point)) return;
                                        sceneManage.playBtnClick();
                                        this->draw(lot);
                                    },
                                .priority = KXMenu::defaultPriority,
                                .swallows = true});
    }
}

// After a lost raid the button for another one appears, and "leave" gives way by 130. That button
// stays disabled until leadOut(), so nobody leaves for a new raid before drawing.
void InstanceChouQianWindow::showRaid(const LotDraw::Raid& raid) {
    setText("labDuoBaoInfo", raid.won ? "抢到" + raid.shard : "由于对手太狡猾,没抢到灵件");
    get("again")->setVisible(!raid.won);
    Node* const leave = get("leave");
    if (!raid.won) leave->setPosition(leave->position().x - 130, leave->position().y);  // both share the middle
    get<MenuItem>("btnDuoBaoAgain")->setEnabled(false);
}

// The seconds count from the end of the opening animation, not from the opening itself.
void InstanceChouQianWindow::timelineEnded(const std::string& timeline) {
    if (timeline == "Default Timeline") countDown();
    Window::timelineEnded(timeline);
}

void InstanceChouQianWindow::countDown() {
    // Each call waits one second and starts the next, from 9 down to 0, where chance picks the
    // lot. A lot drawn meanwhile ends the chain at its next step.
    layout().runAction(sequence(delay(1), call([this] {
                                    if (now_->drawn) return;
                                    setText("digital1", fmt::to_string(--now_->secondsLeft));
                                    if (now_->secondsLeft > 0) return countDown();
                                    draw(static_cast<int>(chance.between(1, lots)));
                                })));
}

void InstanceChouQianWindow::draw(int lot) {
    if (now_->drawn) return;
    // With a full bag `drawn` stays 0: the player may leave, or tap a lot again, and a running
    // countdown goes on.
    if (playerInfo.getBag().IsFull()) {
        alert.show(GameString::errorTip_bagIsFull);
        return leadOut();
    }
    // Set before showData(), which does nothing without a drawn lot.
    now_->drawn = lot;
    get("ask")->setVisible(false);
    get(fmt::format("chosen{}", lot))->setVisible(true);
    leadOut();
    showData();
}

void InstanceChouQianWindow::leadOut() {
    get("leave")->setVisible(true);
    get<MenuItem>("btnDuoBaoAgain")->setEnabled(true);
}

// The lots turn once it is known what the drawn one holds.
void InstanceChouQianWindow::showData() {
    const LotDraw& draw = now_->draw;
    // Can be entered repeatedly while the prize is still unknown; `turned` makes sure that the
    // lots turn once.
    if (!now_->drawn || now_->turned || !draw.prize) return;
    const std::optional<Reward> prize = draw.prize();
    if (!prize) return;
    now_->turned = true;
    setText("won", "恭喜获得 " + rewardName(*prize));
    get("won")->runAction(sequence(delay(0.4f), callNode([](Node& label) { label.setVisible(true); })));
    turn(now_->drawn, *prize, 0.1f);
    // The drawn lot turns at 0.1 s, the other four at 0.9, 1.0, 1.1 and 1.2 s, each fading a
    // little afterwards. Their contents are picked independently, so the same prize may show
    // twice; with no `prizes` they stay face down.
    float wait = 0.9f;
    for (int lot = 1; lot <= lots && !draw.prizes.empty(); ++lot) {
        if (lot == now_->drawn) continue;
        turn(lot, chance.pick(draw.prizes), wait);
        get(fmt::format("lot{}", lot))->runAction(sequence(delay(wait + 0.3f), fadeTo(0.3f, 170)));
        wait += 0.1f;
    }
}

// The prize is laid under the cover beforehand. The lot shrinks to no width, loses its cover at
// that moment, when the change can't be seen, and widens again; the drawn one ends 8% larger than
// the rest.
void InstanceChouQianWindow::turn(int lot, const Reward& prize, float wait) {
    showReward(get(fmt::format("prize{}", lot)), prize);
    const bool drawn = lot == now_->drawn;
    Node* const cover = get(fmt::format("imgQian{}", lot));
    get(fmt::format("lot{}", lot))
        ->runAction(sequence(delay(wait), scaleTo(0.12f, 0, 1), call([this, cover, lot, drawn] {
                                 cover->setVisible(false);
                                 if (!drawn) return;
                                 get(fmt::format("light{}", lot))->setVisible(true);
                                 sceneManage.playSkillEffect("star");
                             }),
                             easeBackOut(scaleTo(0.25f, drawn ? 1.08f : 1))));
}
