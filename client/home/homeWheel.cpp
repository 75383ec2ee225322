// Turning the hub's wheel, and entering a building.
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <ranges>
#include <vector>

#include "client/battle/levelUpWindow.h"
#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/home/homeScene.h"
#include "client/lib/sidewaysDrag.h"
#include "client/menu/menuData.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "client/text/gameString.h"
#include "engine/actions.h"
#include "engine/director.h"
#include "engine/format.h"
#include "engine/log.h"
#include "engine/menu.h"
#include "engine/sprite.h"

namespace {
constexpr int furthestLeft = -60, furthestRight = 55;  // degrees
constexpr float pointsPerDegree = 15, swipePerDegree = 20;
constexpr float flingSeconds = 0.5f;

// Of the first one, how much lies on the second.
float share(const Rect& box, const Rect& on) {
    const Rect both = box.intersection(on);
    return both.width * both.height / (box.width * box.height);
}

void findButtons(const Node& node, std::vector<Rect>& found) {
    for (const auto& child : node.children()) {
        if (!child->visible() || child->name() == "wheel") continue;
        if (dynamic_cast<const MenuItem*>(child.get())) found.push_back(child->screenBox());
        findButtons(*child, found);
    }
}

// The nearest angle at which the way west hides no building, and no button lies on the one that is to be seen.
int freeAngle(const Layout& hub, float wanted, const Node* seen = nullptr) {
    constexpr int beyond = 10;                 // degrees past where the player can turn it
    constexpr float drawn = 0.8f;              // of a building's picture
    constexpr float west = 30, onSeen = 1500;  // so many degrees is it worth to free a whole one
    Node& wheel = *hub.get("wheel");
    const Rect wayWest = hub.get("btnXiTianQuJing")->screenBox();
    std::vector<Rect> buttons;
    findButtons(hub, buttons);

    const auto boxOf = [&](const Node& building) {
        const Size picture = building.children().front()->size();
        const Size size{picture.width * building.scaleX() * drawn, picture.height * building.scaleY() * drawn};
        const Point middle = wheel.toScreenSpace(building.position());
        return Rect{middle.x - size.width / 2, middle.y - size.height / 2, size.width, size.height};
    };
    const auto badness = [&](int turned) {
        const auto angle = static_cast<float>(turned);
        wheel.setRotation(angle);
        float sum = std::abs(angle - wanted);
        for (const auto& building : wheel.children()) sum += west * share(wayWest, boxOf(*building));
        if (seen)
            for (const Rect& button : buttons) sum += onSeen * share(boxOf(*seen), button);
        return sum;
    };
    return std::ranges::min(std::views::iota(furthestLeft - beyond, furthestRight + beyond), {}, badness);
}
}  // namespace

void HomeScene::buildWheel() {
    now_->wheel = layout().get("wheel");
    turnWheelTo(static_cast<float>(freeAngle(layout(), now_->wheel->rotation())));
    layout().setTouchHandler(sidewaysDrag({.dragged = [this](float step) { dragWheel(step); },
                                           .released = [this](float way) { flingWheel(way); },
                                           .tapped = [this](Point point) { tapBuilding(point); }}));
    for (const int system : buildings)
        get<Layout>(fmt::format("homeScene_menu_{}", system))->onTimelineEnd([this, system](const std::string&) {
            // Of two quick taps the last one counts.
            if (now_->tappedSlot == system) enterBuilding(system);
        });
}

static bool wheelMayTurn(float way, float angle) {
    return (way < 0 && angle > furthestLeft) || (way > 0 && angle < furthestRight);
}

void HomeScene::dragWheel(float step) {
    Node& wheel = *now_->wheel;
    wheel.stopAllActions();
    if (wheelMayTurn(step, wheel.rotation())) wheel.setRotation(wheel.rotation() + step / pointsPerDegree);
}

void HomeScene::flingWheel(float way) {
    Node& wheel = *now_->wheel;
    wheel.stopAllActions();
    const float degrees = way / swipePerDegree;
    if (wheelMayTurn(way, wheel.rotation() + degrees)) wheel.runAction(easeSineOut(rotateBy(flingSeconds, degrees)));
}

void HomeScene::turnWheelTo(float angle) {
    now_->wheel->stopAllActions();
    now_->wheel->setRotation(angle);
}

// Turns the wheel until the building stands near the middle of the screen.
void HomeScene::showBuilding(int system) {
    const Node* const building = get(fmt::format("homeScene_menu_{}", system));
    const Point place = building->position();
    const float upright = -std::atan2(place.x, place.y) * 180 / std::numbers::pi_v<float>;
    turnWheelTo(static_cast<float>(freeAngle(layout(), upright, building)));
}

// Pictures overlap: above a roof they are empty, at their foot hangs the sign. So the one whose foot is nearest wins.
void HomeScene::tapBuilding(Point point) {
    now_->tappedSlot = 0;
    float lowest = 0;
    for (const int system : buildings) {
        const Node& picture = *get<Node>(fmt::format("homeScene_img_{}", system));
        const float height = picture.toNodeSpace(point).y;
        if (!picture.covers(point) || (now_->tappedSlot && height >= lowest)) continue;
        now_->tappedSlot = system;
        lowest = height;
    }
    if (!now_->tappedSlot) return;
    debugLog("homeScene clickFlag:%d", now_->tappedSlot);
    get<Layout>(fmt::format("homeScene_menu_{}", now_->tappedSlot))
        ->run(fmt::format("homeScene_menu_{}_tl", now_->tappedSlot));
}

void HomeScene::enterBuilding(int system) {
    now_->tappedSlot = 0;
    const OpenSystemInfo* const opening = menuData.getOpenSystemInfo(system);
    if (opening && playerInfo.getPlayerLv() < opening->openValue)
        return alert.show(fillIn(GameString::homeScene_PlayerOpenLv, {opening->openValue}));
    // It shows its lock until the animation has taken it away.
    if (menuData.locked(system)) return;
    sceneManage.playMenuOpen();
    visit(WayIn::to(system));
}

void HomeScene::refreshSystems() {
    for (const int system : buildings) showLock(system);
    checkTiShi();
    // What has happened while a window covers the hub waits until it closes.
    if (!isUncovered()) return;
    if (playerInfoData.isLevelUp()) return tellLevelUp();
    refreshGuide();
}

void HomeScene::showLock(int system) {
    const OpenSystemInfo* const opening = menuData.getOpenSystemInfo(system);
    if (!opening) return;
    const int tens = opening->openValue / 10 % 10;
    get<Sprite>(fmt::format("homeScene_OpenLvGe{}", system))
        ->setPicture(fmt::format("homeScene_yellow_{}.png", opening->openValue % 10));
    auto* const tensDigit = get<Sprite>(fmt::format("homeScene_OpenLvShi{}", system));
    tensDigit->setPicture(fmt::format("homeScene_yellow_{}.png", tens));
    tensDigit->setVisible(tens > 0);
    setLocked(system, menuData.locked(system));
}

void HomeScene::setLocked(int system, bool locked) {
    // It sleeps in the dusk until it opens.
    get<Sprite>(fmt::format("homeScene_img_{}", system))->setColor(locked ? Color{188, 172, 226} : Color{});
    get<Node>(fmt::format("homeScene_frame{}", system))->setVisible(locked);
    if (auto* const life = layout().find(fmt::format("homeScene_life{}", system))) life->setVisible(!locked);
}
