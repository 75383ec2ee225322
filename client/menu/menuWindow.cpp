/*
 * Runs the ring menu from the opening of the gourd to its closing. pushWindow starts the first
 * timeline; its end creates the entries and starts the second, whose end lets touches in and shows
 * newly opened systems. An entry's slot is the truth about where it belongs: dragging only moves
 * the pictures, and after a change of slots settle brings them into place. Two flags hold touches
 * off: animating during opening and leaving, resting while a window is open or a lock is being
 * taken away.
 */
#include "client/menu/menuWindow.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/guide/guideWindow.h"
#include "client/lib/commonLib.h"
#include "client/menu/menuData.h"
#include "client/menu/ringItem.h"
#include "client/menu/wayIn.h"
#include "client/text/gameString.h"
#include "engine/actions.h"
#include "engine/director.h"
#include "engine/log.h"
#include "engine/sprite.h"

MenuWindow menuWindow;

namespace {

// Slots reach depths from 350 to 600, all above the layout at 300. The dark at 590 therefore
// covers every settled entry but the front one, and the unlocking animation at 595 lies between
// the two.
constexpr int layoutDepth = 300, darkDepth = 590, unlockDepth = 595, itemDepth = 600, windowDepth = 1000;
constexpr float moveSeconds = 0.2f;
constexpr float tapDistance = 15;

// From the front to the right.
constexpr int entries[] = {SysytemID::BuZhen,  SysytemID::BeiBao,  SysytemID::MingJiang, SysytemID::YouJian,
                           SysytemID::HeCheng, SysytemID::BaGuaLu, SysytemID::XianYuan,  SysytemID::JuXianTai};

// A system without a waits function has no hint, nor has one that the player's level does not
// reach yet, whatever its function would say.
bool anythingWaitsAt(int system) {
    const auto waits = WayIn::toRingEntry(system).waits;
    return waits && !opensLater(system) && waits();
}

// A place on the ring, `turn` slots from the front to the right.
struct Place {
    Point point;
    float scale;
    int depth;
};
// An angle of 4.71 is three quarters of a circle, so turn 0 lands at (width / 2, height / 2 - 190)
// in full size. Turn 2 adds a quarter: 400 to the right of the centre, scale 0.85. Turn 4 is
// opposite the front, at scale 0.7. Fractions are allowed, for a ring in the middle of a drag.
Place placeOnRing(float turn) {
    const Size window = director.size();
    const float angle = 4.71f + 6.28f / 8 * turn;
    // The slot at the back is the fifth.
    const float away = std::fabs(turn <= 4 ? turn : 8 - turn);
    // No two slots share a depth, so neighbours that overlap have a fixed order: 600, 537, 475,
    // 412 and 350 for slots 0 to 4, then 375, 437 and 500 for slots 5 to 7.
    const float depth = turn <= 4 ? 600 - 62.5f * turn : 62.5f * (turn + 1);
    return {{window.width / 2 + 400 * std::cos(angle), window.height / 2 + 190 * std::sin(angle)},
            1 - 0.6f / 8 * away,
            static_cast<int>(depth)};
}

}  // namespace

void MenuWindow::pushWindow() {
    if (!open("menu")) return;
    layout().setDepth(layoutDepth);
    root_->setTouchHandler({.began = [this](Point point) { return touchBegan(point); },
                            .moved = [this](Point point) { touchMoved(point); },
                            .ended = [this](Point point) { touchEnded(point); },
                            .cancelled = whileOpen([this](Point) { settle(); }),
                            .priority = -129});
    // At 999 the button is above the entries but below the shields and the windows, which are put
    // at 1000.
    auto* close = root_->add(make<MenuItem>("info_huludown.png"), windowDepth - 1);
    close->setName("btnClose");
    close->setSound("com_click");
    close->setPosition(director.size().width - close->size().width / 2, close->size().height / 2);
    onTap(close, [this] { leave(); });
    layout().run("hulu");
}

// Other timelines pass through without effect, among them the one that leave plays: there a delay,
// not the timeline's end, closes the window.
void MenuWindow::timelineEnded(const std::string& timeline) {
    if (timeline == "hulu") createMenuItem();
    if (timeline != "gaigaizi") return;
    now_->animating = false;
    now_->shield->removeFromParent();
    if (!menuData.newOpenSystems().empty()) showNewSystem();
}

void MenuWindow::createMenuItem() {
    auto* const start = get<Node>("imgMenuItem");
    start->setVisible(false);
    for (int slot = count - 1; slot >= 0; --slot) {
        auto item = make<RingItem>(entries[slot]);
        item->slot = slot;
        // All entries start at the centre of the hidden placeholder and in its scale, so that
        // settle makes them fly out from there.
        item->setPosition(start->toScreenSpace({start->size().width / 2, start->size().height / 2}));
        item->setScale(start->scaleX());
        now_->items[static_cast<std::size_t>(slot)] = root_->add(item, itemDepth);
    }
    showData();
    // Nothing can be tapped before the lid is on again, and the tutorial waits.
    auto* const shield = root_->add(make<Layer>(), windowDepth);
    addMaskLayer(*shield, false);
    now_->shield = shield;
    settle();
    layout().run("gaigaizi");
}

// Every entry goes to its slot.
void MenuWindow::settle(std::function<void()> arrived) {
    for (RingItem* const item : now_->items) {
        const Place place = placeOnRing(static_cast<float>(item->slot));
        // A new settle replaces a move that is still running, together with the depth it would
        // have set on arrival.
        item->stopAllActions();
        item->runAction(sequence(spawn(moveTo(moveSeconds, place.point), scaleTo(moveSeconds, place.scale)),
                                 call([item, place] { item->setDepth(place.depth); })));
    }
    // The callback waits 0.4 seconds, twice the time of the move. It runs on the root, so stopping
    // the entries' actions does not cancel it.
    if (arrived) root_->runAction(sequence(delay(2 * moveSeconds), call(std::move(arrived))));
}

// A finger that crosses the whole window turns the ring by one slot.
void MenuWindow::showTurned(float dx) {
    for (RingItem* const item : now_->items) {
        // count is added because fmod keeps the sign of a negative number: slot 0 dragged left by
        // half a window gives 0 - 0.5 + 8 = 7.5, between the last slot and the front. The slot
        // itself stays unchanged until the finger lifts.
        const float turn = std::fmod(static_cast<float>(item->slot) + dx / director.size().width + count, count);
        const Place place = placeOnRing(turn);
        item->setPosition(place.point);
        item->setScale(place.scale);
    }
}

void MenuWindow::moveMenuItemPos(int system, std::function<void()> arrived) {
    int chosen = 0;
    // Counting down lets the lowest index win if a system stands on the ring twice. A system that
    // is not on it leaves chosen at 0, so the first entry comes to the front.
    for (int index = count - 1; index >= 0; --index)
        if (now_->items[static_cast<std::size_t>(index)]->system() == system) chosen = index;
    // With index 3 chosen, entry 3 gets slot 0, entry 4 gets slot 1 and entry 2 gets (2 - 3 + 8) %
    // 8 = 7, so the order around the ring is kept.
    for (int index = 0; index < count; ++index)
        now_->items[static_cast<std::size_t>(index)]->slot = (index - chosen + count) % count;
    settle(std::move(arrived));
}

bool MenuWindow::touchBegan(Point point) {
    if (now_->animating || now_->resting) return false;
    now_->touchStart = point;
    now_->dragged = false;
    return true;
}

void MenuWindow::touchMoved(Point point) {
    const Point way = point - now_->touchStart;
    if (now_->animating || guideWindow.getWindow()) return;
    // Once set, this holds until the next touch begins: a finger that returns to its start does
    // not become a tap again.
    if (std::fabs(way.x) > tapDistance || std::fabs(way.y) > tapDistance) now_->dragged = true;
    if (now_->dragged) showTurned(way.x);
}

void MenuWindow::touchEnded(Point point) {
    if (now_->animating) return;
    const float dx = point.x - now_->touchStart.x;
    if (now_->dragged) {
        // Up to 100 the ring springs back; beyond that it turns by exactly one slot. Left is count
        // - 1 instead of -1, which keeps the sum positive for the remainder: slot 0 goes to 7.
        const int turn = std::fabs(dx) <= 100 ? 0 : dx > 0 ? 1 : count - 1;
        for (RingItem* const item : now_->items) item->slot = (item->slot + turn) % count;
        return settle();
    }
    // While the tutorial's window is open touchMoved marks no drag, so a wide swipe has to be kept
    // from counting as a tap here.
    if (std::fabs(dx) >= 40) return;
    for (const RingItem* const item : now_->items) {
        if (!item->isContainsPoint(point)) continue;
        if (!menuData.locked(item->system())) return gotoWindow(item->system());
        // Not null, since locked is true only for systems that have a row in the table.
        const OpenSystemInfo* const opening = menuData.getOpenSystemInfo(item->system());
        if (opening->openCondition == 1) alert.show(fmt::format("{}级开启{}", opening->openValue, opening->des));
    }
}

// The ring rests only if the door reports that something opened; resetMenuWindow, passed along as
// closed, ends the rest.
void MenuWindow::gotoWindow(int system) {
    sceneManage.playMenuOpen();
    debugLog("gotoWindow%d", system);
    const bool opened = go(WayIn::toRingEntry(system).door,
                           {.parent = root_.get(), .depth = windowDepth, .closed = [this] { resetMenuWindow(); }});
    // The way there may lead away from the ring.
    if (isOpen()) now_->resting = opened;
}

// The tutorial may lead on below the ring.
void MenuWindow::resetMenuWindow() {
    if (!isOpen()) return;
    now_->resting = false;
    if (guideWindow.screen() == "homeScene" || guideWindow.screen() == "instanceScene") leave();
}

void MenuWindow::showData() {
    // The array holds null pointers until createMenuItem has run.
    for (RingItem* const item : now_->items)
        if (item) item->showTiShi(anythingWaitsAt(item->system()));
}

// Asks the table and not the items, so it can answer while the ring is closed.
bool MenuWindow::anythingWaits() const { return std::ranges::any_of(entries, anythingWaitsAt); }

// The first of the newly opened systems that the ring has comes to the front and loses its lock.
void MenuWindow::showNewSystem() {
    RingItem* item = nullptr;
    for (RingItem* const other : now_->items)
        if (!item && menuData.newOpenSystems().contains(other->system())) item = other;
    // This must come before the loop below: locked also counts newly opened systems, and those
    // would keep their locks.
    menuData.newOpenSystems().clear();
    for (RingItem* const other : now_->items)
        if (other != item && !menuData.locked(other->system())) other->unlock();
    if (!item) return;
    now_->resting = true;
    // The entry has to be in front first, because only there does it stand above the dark.
    moveMenuItemPos(item->system(), [this, item] {
        auto* const dark = root_->add(make<ColorLayer>(Color{0, 0, 0}, 225), darkDepth);
        // Nothing can be tapped meanwhile, and the tutorial waits.
        auto* const shield = root_->add(make<Layer>(), windowDepth);
        addMaskLayer(*shield, false);
        const auto animation = Layout::read("menuAnimation");
        animation->setPosition(item->position());
        animation->onTimelineEnd([this, dark, shield, shown = animation.get()](const std::string&) {
            dark->removeFromParent();
            shield->removeFromParent();
            shown->removeFromParent();
            now_->resting = false;
        });
        item->unlock();
        root_->addChild(animation, unlockDepth);
        animation->run("open");
    });
}

// The entries fly away, and the gourd after them.
void MenuWindow::leave() {
    // animating starts out true, so leaving is refused until the opening has finished, and a
    // second call does nothing. It stays set from here on, which keeps touches off until the
    // window has closed.
    if (std::exchange(now_->animating, true)) return;
    const float scale = get<Node>("imgMenuItem")->scaleX();
    for (RingItem* const item : now_->items) {
        item->stopAllActions();
        item->runAction(spawn(moveTo(moveSeconds, {director.size().width / 2, 850}), scaleTo(moveSeconds, scale)));
    }
    get<Node>("imgYuan")->setVisible(false);
    layout().run("shouhulu");
    root_->runAction(sequence(delay(2 * moveSeconds), call([this] { popWindow(); })));
}
