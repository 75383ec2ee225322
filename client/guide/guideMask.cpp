#include "client/guide/guideMask.h"

#include <cmath>
#include <limits>
#include <numbers>
#include <utility>

#include "engine/actions.h"
#include "engine/director.h"
#include "engine/layout.h"
#include "engine/menu.h"
#include "engine/textLabel.h"
#include "engine/touch.h"

namespace {

constexpr int priority = -150;  // before all screens
// Where the guide has nothing to say, the player looks at what he has just got.
constexpr std::uint8_t darkness = 165, shade = 50;
constexpr float edgeWidth = 30;      // of the picture around the hole
constexpr float fingerLength = 125;  // with its way when it taps
constexpr float handWidth = 80;
constexpr float gap = 16;

// Whether what has claimed the touch will act on it: the tap of a button that is disabled, or that the finger has left,
// does nothing, nor does one on a window's mask while the window itself doesn't listen yet.
bool tapCounts(const Node* self) {
    bool taken = false;
    for (const auto& claimer : touch.claimers()) {
        if (!claimer || claimer.get() == self || claimer->touchHandler()->modal) continue;
        if (const auto* button = dynamic_cast<const MenuItem*>(claimer.get())) return button->pressed();
        taken = true;
    }
    return taken;
}

// How much of a place is taken by texts, icons and buttons: by whatever is too small for scenery.
float worthSeeing(const Node& node, const Rect& place) {
    constexpr float scenery = 20000;
    if (!node.visible()) return 0;
    float area = 0;
    for (const auto& child : node.children()) area += worthSeeing(*child, place);
    const Rect box = node.screenBox(), common = box.intersection(place);
    if (node.children().empty() && box.width * box.height < scenery) area += common.width * common.height;
    return area;
}

}  // namespace

GuideMask::GuideMask(std::string_view tip, std::function<void()> tapped) {
    setName("guideMask");
    for (Node*& strip : strips_) {
        strip = add(make<ColorLayer>(Color{0, 0, 0}, tip.empty() ? shade : darkness));
        strip->setTouchHandler({.began = [strip](Point point) { return strip->screenBox().contains(point); },
                                .priority = priority,
                                .swallows = true,
                                .modal = true});
    }
    setTouchHandler({.began = [this](Point point) { return hole_.contains(point); },
                     .ended =
                         [this, tapped = std::move(tapped)](Point point) {
                             if (hole_.contains(point) && tapCounts(this)) tapped();
                         },
                     .priority = priority});

    const auto layout = Layout::read("xinShouYinDao2");
    addChild(layout);
    edge_ = layout->get("guideTarget");
    finger_ = layout->get("finger");
    tip_ = layout->get("tip");
    tip_->setVisible(!tip.empty());
    layout->get<TextLabel>("labTip")->setText(tip);
}

void GuideMask::entered() {
    setOpacity(0);
    runAction(fadeTo(0.2f, 255));
}

void GuideMask::setHole(const Rect& hole, const Node& screen) {
    if (hole == hole_) return;
    hole_ = hole;
    const Size window = director.size();
    const float right = hole.x + hole.width, top = hole.y + hole.height;
    const Rect dark[] = {{0, 0, hole.x, window.height},
                         {hole.x, 0, hole.width, hole.y},
                         {hole.x, top, hole.width, window.height - top},
                         {right, 0, window.width - right, window.height}};
    for (std::size_t index = 0; index < strips_.size(); ++index) {
        strips_[index]->setPosition(dark[index].x, dark[index].y);
        strips_[index]->setSize(std::max(0.f, dark[index].width), std::max(0.f, dark[index].height));
    }
    edge_->setPosition(hole.x + hole.width / 2, hole.y + hole.height / 2);
    edge_->setSize(hole.width + 2 * edgeWidth, hole.height + 2 * edgeWidth);
    placeFinger();
    // What the guide says stays readable while the target floats.
    if (std::hypot(hole.x - tipFor_.x, hole.y - tipFor_.y) < 30) return;
    tipFor_ = hole;
    placeTip(screen);
}

// The hand comes from below on the right, or from where there is room for it, and leaves the middle free.
void GuideMask::placeFinger() {
    const Size window = director.size();
    const Point middle{hole_.x + hole_.width / 2, hole_.y + hole_.height / 2};
    for (const float turn : {-35.f, 35.f, -145.f, 145.f}) {
        finger_->setPosition(middle);
        finger_->setRotation(turn);
        finger_->setPosition(finger_->toScreenSpace({0, -std::min(hole_.width, hole_.height) / 6}));
        const Point wrist = finger_->toScreenSpace({0, -fingerLength});
        if (wrist.x > 0 && wrist.x < window.width && wrist.y > 0 && wrist.y < window.height) return;
    }
}

// As near as it gets without covering the hole, the hand or what the player should read.
void GuideMask::placeTip(const Node& screen) {
    constexpr float detour = 0.03f, furthest = 130;  // for each square point that it would cover, and for all of them
    const Size window = director.size(), size = tip_->size();
    const Point wrist = finger_->toScreenSpace({0, -fingerLength});
    const float left = std::min(hole_.x, wrist.x - handWidth / 2), bottom = std::min(hole_.y, wrist.y - handWidth / 2),
                right = std::max(hole_.x + hole_.width, wrist.x + handWidth / 2),
                top = std::max(hole_.y + hole_.height, wrist.y + handWidth / 2);
    const Rect taken{left, bottom, right - left, top - bottom};
    const Point middle{hole_.x + hole_.width / 2, hole_.y + hole_.height / 2};
    float nearest = std::numeric_limits<float>::max();
    for (const float x : {left - gap - size.width, middle.x - size.width / 2, right + gap})
        for (const float y : {top + gap, middle.y - size.height / 2, bottom - gap - size.height}) {
            const Rect place{std::clamp(x, gap, window.width - size.width - gap),
                             std::clamp(y, gap, window.height - size.height - gap), size.width, size.height};
            const Rect common = place.intersection(taken);
            const float distance =
                std::hypot(place.x + size.width / 2 - middle.x, place.y + size.height / 2 - middle.y) +
                std::min(furthest, detour * worthSeeing(screen, place));
            if ((common.width > 0 && common.height > 0) || distance >= nearest) continue;
            nearest = distance;
            tip_->setPosition(place.x, place.y);
        }
}
