/*
 * Lets the player pick one foe by touch and stroke over him for hits while a clock runs, then
 * reports that foe's position and the count. Touches pass through aim(), which fixes the target
 * once, and moved(), which counts; finish() closes the input and may play a last timeline. The
 * clock, that timeline and endFaBaoQTE() all lead to release(), which clears up and calls back a
 * single time. Nothing counts until the timeline chuXian has ended, though the clock already runs
 * meanwhile.
 */
#include "client/battle/battleQTE.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "client/bag/itemTemplateData.h"
#include "client/battle/battlePlayer.h"
#include "client/battle/battleQTEPlayer.h"
#include "client/battle/fighterLooks.h"
#include "client/common/actionManage.h"
#include "client/lib/ownTimer.h"
#include "engine/actions.h"
#include "engine/director.h"
#include "engine/progressTimer.h"
#include "engine/sprite.h"

namespace {

constexpr float seconds = 5, tick = 0.1f;
constexpr int mostHits = 30;
// Below those of buttons: speed and automatic release can still be tapped.
constexpr int touchPriority = -127;

class QuickTimeEvent : public Layer {
public:
    using Released = std::function<void(std::uint8_t, int)>;
    QuickTimeEvent(BattleMap& map, const Mobile& attacker, std::uint16_t faBaoID, int bosses, Released released)
        : map_(map), bosses_(bosses), released_(std::move(released)) {
        // endFaBaoQTE() finds the layer by this name.
        setName("qtenew");
        if (BattlePlayer* const view = map.player(attacker.Pos)) view->setVisible(false);
        layout_ = add(Layout::read("qtenew"));
        layout_->setPosition(director.size().width / 2, director.size().height / 2 + 76);
        if (const ItemTemplate* const treasure = itemTemplateData.getItemTemplate(faBaoID))
            layout_->get<Sprite>("imgFaBao")->setFrame(actionManage.createItemIconFrame(treasure->image));
        if (const auto looks = looksOf(attacker))
            layout_->get<Sprite>("imgPlayer")->setFrame(actionManage.createAvatarFrame(looks->image));
        showHits();
        layout_->onTimelineEnd([this](const std::string& timeline) {
            if (timeline == "chuXian")
                open_ = true;
            else
                release();
        });
        setTouchHandler({.began =
                             [this](Point point) {
                                 // With no direction yet, the first movement of a touch counts as
                                 // a turn and can hit at once.
                                 stroke_ = Stroke::none;
                                 struck_ = false;
                                 last_ = point;
                                 aim(point);
                                 return true;
                             },
                         .moved = [this](Point point) { moved(point); },
                         .ended = [this](Point) { finish(); },
                         .priority = touchPriority,
                         .swallows = true});
        timer_ = scheduler.every(tick, [this] { count(); });
        layout_->run("chuXian");
    }

    // Taking the callback out first makes any later call return at the top. Position and hits go
    // into locals because removeFromParent() may destroy this layer, so no member is touched after
    // it. Without a target it reports 0 and 0.
    void release() {
        if (!released_) return;
        const auto released = std::exchange(released_, nullptr);
        const std::uint8_t pos = target_ ? target_->getMobile()->Pos : 0;
        const int hits = target_ ? hits_ : 0;
        map_.tidy();
        removeFromParent();
        released(pos, hits);
    }

private:
    enum class Stroke : std::uint8_t { none, right, left };

    void count() {
        passed_ += tick;
        // After 2.5 seconds the bar stands at 50 percent. When the time is up, release() follows
        // directly, without a closing timeline, and the hits made so far count.
        layout_->get<ProgressTimer>("progress")->setPercentage(100 * (1 - passed_ / seconds));
        if (passed_ >= seconds) release();
    }

    // Runs at the touch and at each movement, so a finger that lands beside the foes can still
    // slide onto one. Once set, the target stays for the rest of the event.
    void aim(Point point) {
        if (!open_ || target_) return;
        BattlePlayer* nearest = nullptr;  // whoever stands in front of the others
        for (int pos = 7; pos <= 12; ++pos) {
            BattlePlayer* const foe = map_.player(pos);
            if (!foe || foe->isDie() || !foe->touchNode()->covers(point)) continue;
            if (!nearest || foe->depth() > nearest->depth()) nearest = foe;
        }
        if (!nearest) return;
        target_ = layout_->add(make<BattleQTEPlayer>(nearest->getMobile(), bosses_), 1);
        target_->setPosition(nearest->position() - layout_->position());
        for (int pos = 7; pos <= 12; ++pos)
            if (BattlePlayer* const foe = map_.player(pos)) foe->setVisible(false);
        layout_->get("bgLayer")->setVisible(true);
    }

    void moved(Point point) {
        aim(point);
        // A movement without any change in x counts as left.
        const Stroke way = point.x > last_.x ? Stroke::right : Stroke::left;
        last_ = point;
        // Each stroke over the foe is one hit; the next one begins where the finger turns.
        if (std::exchange(stroke_, way) != way) struck_ = false;
        // A stroke to the right over the foe hits once, however many movements it consists of;
        // turning back to the left over him gives the second hit. A turn beside him counts as soon
        // as that stroke reaches him.
        if (!open_ || !target_ || struck_ || !target_->takes(point)) return;
        struck_ = true;
        way == Stroke::right ? target_->rightAction() : target_->leftAction();
        ++hits_;
        // The hit after the thirtieth ends the event without a new mark, so finish() sees 31.
        if (hits_ > mostHits) return finish();
        mark();
    }

    // How many it were, at the foe's feet, and a star that flies to the treasure.
    void mark() {
        // The marker has to move first, as the star below takes its new place for a goal.
        showHits();
        const auto combo = Layout::read("QTElianji");
        combo->setPosition(0, -40);
        combo->get("imgNum1")->setVisible(hits_ >= 10);
        // 23 hits show a 2 and a 3; with 7 the tens stay hidden.
        combo->get<Sprite>("imgNum1")->setPicture(fmt::format("number_lianji_{}.png", hits_ / 10));
        combo->get<Sprite>("imgNum2")->setPicture(fmt::format("number_lianji_{}.png", hits_ % 10));
        // The handler belongs to the combo itself, so it holds a plain pointer: an owning one
        // would keep the combo alive.
        combo->onTimelineEnd([combo = combo.get()](const std::string&) { combo->removeFromParent(); });
        target_->addChild(combo);
        combo->run("max");
        const auto star = make<Sprite>("fx_glint.png");
        // The combo must already hang under target_, or its screen position would lack the
        // parents' offsets. Going through screen space joins nodes that have different parents.
        star->setPosition(toNodeSpace(combo->toScreenSpace({150, 80})));
        const Point place = toNodeSpace(layout_->get("glowMarker")->toScreenSpace({}));
        star->runAction(sequence(spawn(moveTo(0.2f, place), scaleTo(0.2f, 0.2f)),
                                 callNode([](Node& node) { node.removeFromParent(); })));
        addChild(star, 2);
    }

    void showHits() {
        // 15 hits fill half the bar and put the marker at 80 + 225 = 305.
        layout_->get<ProgressTimer>("fabaotiao")->setPercentage(100 * static_cast<float>(hits_) / mostHits);
        Node* const marker = layout_->get("glowMarker");
        marker->setPosition(80 + 450 * static_cast<float>(hits_) / mostHits, marker->position().y);
    }

    void finish() {
        // Lifting the finger before chuXian has ended does nothing, and a finished event can't
        // finish twice. Lifting it later ends the event even if no foe was touched.
        if (!std::exchange(open_, false)) return;
        timer_.stop();
        if (hits_ <= 10) return release();
        // 11 to 20 hits play 1x, 21 to 30 play 2x and 31 play max; the end of the timeline then
        // calls release().
        layout_->run(hits_ > 30 ? "max" : hits_ > 20 ? "2x" : "1x");
    }

    BattleMap& map_;
    int bosses_;
    Released released_;
    Layout* layout_;
    // Owned by layout_; null until aim() has found a foe.
    BattleQTEPlayer* target_ = nullptr;
    OwnTimer timer_;
    float passed_ = 0;
    bool open_ = false;
    int hits_ = 0;
    Stroke stroke_ = Stroke::none;
    bool struck_ = false;
    Point last_;
};

}  // namespace

void showFaBaoQTE(Node& parent, BattleMap& map, const Mobile& attacker, std::uint16_t faBaoID, int bosses,
                  std::function<void(std::uint8_t, int)> released) {
    parent.addChild(make<QuickTimeEvent>(map, attacker, faBaoID, bosses, std::move(released)), 1);
}

void endFaBaoQTE(Node& parent) {
    // With no event running the cast gives null and nothing happens. Otherwise the hits made so
    // far are reported at once.
    if (auto* const event = dynamic_cast<QuickTimeEvent*>(parent.find("qtenew"))) event->release();
}
