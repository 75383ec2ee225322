#include "client/guide/guideMask.h"

#include <array>
#include <cmath>
#include <limits>
#include <numbers>
#include <utility>
#include <vector>

#include "engine/actions.h"
#include "engine/director.h"
#include "engine/layout.h"
#include "engine/menu.h"
#include "engine/textLabel.h"
#include "engine/touch.h"

namespace {

constexpr int priority = -150;  // before all screens
// Where the guide has nothing to say, the player looks at what he has just got.
constexpr std::uint8_t darkness = 165, shade = 60;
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

struct Seen {
    Rect box;
    float detour;  // that the bubble makes for each square point
};
// Texts, icons and buttons: whatever is too small for scenery. What the guide speaks of counts most.
void findWorthSeeing(const Node& node, const Node* subject, float detour, std::vector<Seen>& found) {
    constexpr float scenery = 20000, importance = 10;
    if (!node.visible()) return;
    if (&node == subject) detour *= importance;
    for (const auto& child : node.children()) findWorthSeeing(*child, subject, detour, found);
    const Rect box = node.screenBox();
    if (node.children().empty() && box.width * box.height < scenery) found.push_back({box, detour});
}

// The row of a list in which the target stands, for example; nothing if it belongs to the whole screen.
const Node* subjectOf(const Node& target, const Node& screen) {
    const Node* node = &target;
    while (node != &screen && !dynamic_cast<const Layout*>(node)) node = node->parent();
    return node == &screen ? nullptr : node;
}

float commonArea(const Rect& one, const Rect& other) {
    const Rect common = one.intersection(other);
    return common.width * common.height;
}

}  // namespace

GuideMask::GuideMask(std::string_view tip, std::function<void()> tapped) : darkness_(tip.empty() ? shade : darkness) {
    setName("guideMask");
    for (Node*& strip : strips_) {
        strip = add(make<ColorLayer>(Color{0, 0, 0}, darkness_));
        strip->setTouchHandler({.began =
                                    [this, strip](Point point) {
                                        if (!strip->screenBox().contains(point)) return false;
                                        pointOut();
                                        return true;
                                    },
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

// For whoever taps beside it: it gets darker there, and the frame closes in on the lit place.
void GuideMask::pointOut() {
    constexpr float closing = 0.4f, staying = 0.8f, wide = 3;
    constexpr std::uint8_t night = 205;
    for (Node* const strip : strips_) {
        strip->stopAllActions();
        strip->runAction(sequence(fadeTo(closing / 2, night), delay(staying), fadeTo(closing, darkness_)));
    }
    edge_->stopAllActions();
    edge_->setScale(wide);
    edge_->runAction(easeSineOut(scaleTo(closing, 1)));
}

void GuideMask::setHole(const Node& target, const Node& screen) {
    const Rect hole = target.screenBox();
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
    placeTip(target, screen);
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
void GuideMask::placeTip(const Node& target, const Node& screen) {
    constexpr float step = 20, detour = 0.08f;
    const Size window = director.size(), size = tip_->size();
    const Point wrist = finger_->toScreenSpace({0, -fingerLength});
    const float left = std::min(hole_.x, wrist.x - handWidth / 2), bottom = std::min(hole_.y, wrist.y - handWidth / 2),
                right = std::max(hole_.x + hole_.width, wrist.x + handWidth / 2),
                top = std::max(hole_.y + hole_.height, wrist.y + handWidth / 2);
    const Rect taken{left - gap, bottom - gap, right - left + 2 * gap, top - bottom + 2 * gap};
    const Point middle{hole_.x + hole_.width / 2, hole_.y + hole_.height / 2};
    std::vector<Seen> seen;
    findWorthSeeing(screen, subjectOf(target, screen), detour, seen);
    // The guide stands on the left of what she says.
    tip_->setPosition(0, 0);
    const std::array parts{tip_->find("girl")->screenBox(), tip_->find("bubble")->screenBox()};

    float nearest = std::numeric_limits<float>::max();
    Point best;
    for (float x = gap; x <= window.width - size.width - gap; x += step)
        for (float y = gap; y <= window.height - size.height - gap; y += step) {
            float distance = std::hypot(x + size.width / 2 - middle.x, y + size.height / 2 - middle.y);
            if (distance >= nearest || commonArea({x, y, size.width, size.height}, taken) > 0) continue;
            for (const Rect& part : parts)
                for (const Seen& each : seen)
                    distance += each.detour * commonArea({x + part.x, y + part.y, part.width, part.height}, each.box);
            if (distance >= nearest) continue;
            nearest = distance;
            best = {x, y};
        }
    tip_->setPosition(best.x, best.y);
}
