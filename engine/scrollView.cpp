/*
 * Moves a container about inside a view along one axis, by finger, wheel or call. One number,
 * `way_`, says how far it is scrolled from its start; only `setWay` changes it, and `place`
 * derives the container's position from it. Touches and `scrollTo` set `state_` and wake a Motion,
 * which drives `step` until the view rests. Depending on the state, `step` measures the finger's
 * speed, lets the contents run out or glides them to a goal, and then tells the scroll handler and
 * `cameToRest`.
 */
#include "engine/scrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/action.h"
#include "engine/error.h"
#include "engine/menu.h"
#include "engine/touch.h"

namespace engine {

namespace {
constexpr float slop = 10;          // points that a tap may wander
// Speed falls by a factor of e^-2.5 in a second, so a list let go at 1000 points a second runs
// about 390 points before it is slower than `slowest`.
constexpr float friction = 2.5f;    // of a list that runs out
constexpr float edgeFriction = 18;  // beyond the end
constexpr float slowest = 30;       // points a second
constexpr float homeward = 0.25f;   // seconds back to the end, or to a page
}  // namespace

// Moves the contents on while the view shows.
class ScrollView::Motion : public Action {
public:
    void start(Node&) override {}
    float step(Node& node, float seconds) override {
        auto& view = static_cast<ScrollView&>(node);
        // A motion that `wake` has replaced ends here, so that no two drive the view.
        if (view.motion_.get() != this) return 0;
        if (view.step(seconds)) return -1;
        view.motion_.reset();
        return 0;
    }
    void stop() override { stopped = true; }
    bool stopped = false;
};

ScrollView::ScrollView() {
    anchor_ = {0.5f, 0.5f};
    setContainer(make<Node>());
    setTouchHandler({
        .began = [this](Point point) { return touchBegan(point); },
        .moved = [this](Point point) { touchMoved(point); },
        .ended = [this](Point) { touchEnded(); },
        .cancelled = [this](Point) { touchEnded(); },
        .priority = KXMenu::defaultPriority,
        .seesInside = true,
    });
}

ScrollView::~ScrollView() = default;

void ScrollView::putInCorner(Node& row, Point corner) {
    // Plain layers, which rows from layouts are, stand by their corner anyway.
    const bool layer = row.placedByCorner();
    row.setPosition(layer ? corner
                          : corner + Point{row.anchor().x * row.size().width, row.anchor().y * row.size().height});
}

void ScrollView::setTouchPriority(int priority) { touchHandler()->priority = priority; }

void ScrollView::setDirection(Direction direction) {
    direction_ = direction;
    place();
}

// The container must not be null. The parameter keeps it alive while it leaves its old parent.
void ScrollView::setContainer(std::shared_ptr<Node> container) {
    if (container_) container_->removeFromParent();
    container->removeFromParent(false);
    container->setAnchor(0, 0);
    container_ = container;
    contentSize_ = container->size();
    addChild(container);
    place();
}

void ScrollView::setContentSize(Size size) {
    contentSize_ = size;
    if (!list_) container_->setSize(size);
    place();
    // What was taken away may have been what showed, or what was to show.
    to_ = std::min(to_, wayToGo());
    // In a view 400 high, contents cut from 1000 to 600 leave 200 to go, so a way of 500 jumps to
    // 200.
    if (way_ > wayToGo()) scrollTo(wayToGo(), 0);
}

void ScrollView::setSize(Size size) {
    Node::setSize(size);
    place();
}

// Draws only the children that reach into the view.
class ScrollView::Strip : public Node {
public:
    void visit(Canvas& canvas, const Transform& above, float opacityAbove) override {
        if (!visible() || !parent()) return;
        constexpr float over = 40;  // a mark may stand out over its row
        const Transform transform = above * toParent();
        // The container stands by its lower left corner, so the view's corner lies at minus its
        // position: at y -300, a view 400 high spans 260 to 740, margin included.
        const Rect view{-position().x - over, -position().y - over, parent()->size().width + 2 * over,
                        parent()->size().height + 2 * over};
        for (const auto& child : children()) {
            const Rect shared = child->boundingBox().intersection(view);
            if (shared.width > 0 && shared.height > 0)
                child->visit(canvas, transform, opacityAbove * static_cast<float>(opacity()) / 255);
        }
    }
};

void ScrollView::becomeList() {
    // Set first, because `setContainer` places the new container by it. Rows are added after this
    // call, since the old container leaves with what it holds.
    list_ = true;
    setContainer(make<Strip>());
}

void ScrollView::place() {
    const Point offset = getContentOffset();
    // For a vertical list the contents' height cancels out: a view 400 high, scrolled by 50, has
    // its container at 450 however many rows hang below.
    container_->setPosition(offset.x, offset.y + (list_ ? contentSize_.height : 0));
    moved();
}

float ScrollView::wayToGo() const { return std::max(0.f, along(contentSize_) - viewLength()); }

Point ScrollView::getContentOffset() const {
    const float top = size_.height - contentSize_.height;
    // With a view 400 high and contents of 1000, y runs from -600 at way 0 to 0 at way 600.
    return direction_ == Direction::vertical ? Point{0, top + way_} : Point{-way_, top};
}

void ScrollView::setContentOffsetInDuration(Point offset, float seconds) {
    scrollTo(direction_ == Direction::vertical ? offset.y - size_.height + contentSize_.height : -offset.x, seconds);
}

void ScrollView::scrollTo(float way, float seconds) {
    if (list_) way = std::clamp(way, 0.f, wayToGo());
    if (seconds <= 0) {
        if (state_ != held && state_ != dragged) state_ = resting;
        // Needs the old `way_`, so it comes before `setWay`.
        touchedWay_ += way - way_;  // a finger keeps what it holds
        setWay(way);
        return;
    }
    // This also ends a finger's hold: `touchMoved` and `touchEnded` ignore it from here on.
    state_ = going;
    from_ = way_;
    to_ = way;
    time_ = 0;
    duration_ = seconds;
    wake();
}

bool ScrollView::turn(float notches, float aside) {
    constexpr float notch = 80, seconds = 0.15f, flick = 1000, pause = 0.15f;
    // Notches that come during a glide add to its goal, not to where it is now: without pages,
    // three quick ones go 240 points.
    const float end = wayToGo(), from = state_ == going ? to_ : way_;
    if (direction_ == Direction::horizontal && std::fabs(aside) > std::fabs(notches)) notches = aside;
    if (end <= 0 || notches == 0) return false;
    // One swipe comes in many small steps, and turns one page.
    const bool goesOn = scheduler.running(swipe_);
    scheduler.remove(swipe_);
    // The timer's function is empty; only whether it still runs matters.
    swipe_ = scheduler.after(pause, [] {});
    if (goesOn && restingPlace(0) >= 0) return true;
    // Pages turn when they have left their place.
    const float ahead = notches < 0 ? 1 : -1;
    setWay(std::clamp(way_ + ahead, 0.f, end));
    const float page = restingPlace(ahead * flick);
    scrollTo(page >= 0 ? page : std::clamp(from - notches * notch, 0.f, end), page >= 0 ? homeward : seconds);
    return true;
}

void ScrollView::setWay(float way) {
    if (way == way_) return;
    way_ = way;
    told_ = false;
    place();
    wake();
}

void ScrollView::wake() {
    if (motion_ && !motion_->stopped) return;
    motion_ = std::make_shared<Motion>();
    runAction(motion_);
}

bool ScrollView::step(float seconds) {
    const float end = wayToGo();
    if (state_ == held || state_ == dragged) {
        // A running average: from rest, 10 points in 0.02 seconds (500 a second) give 300, the
        // same again 420. A finger that stops before it lets go thus soon throws nothing.
        if (seconds > 0) speed_ += 0.6f * ((way_ - lastWay_) / seconds - speed_);
    } else if (state_ == running) {
        const bool outside = way_ < 0 || way_ > end;
        setWay(way_ + speed_ * seconds);
        // The exponential makes the loss over a second the same at any frame rate.
        speed_ *= std::exp(-(outside ? edgeFriction : friction) * seconds);
        if (std::fabs(speed_) < slowest) {
            state_ = resting;
            if (way_ < 0 || way_ > end) scrollTo(std::clamp(way_, 0.f, end), homeward);
        }
    } else if (state_ == going) {
        time_ += seconds;
        const float left = 1 - std::min(1.f, time_ / duration_);
        // The cube slows the glide towards its goal: from 0 to 100, half the time brings it to
        // 87.5.
        setWay(to_ + (from_ - to_) * left * left * left);
        if (left <= 0) state_ = resting;
    }
    lastWay_ = way_;
    if (!told_) {
        // Set before the call: a handler that scrolls on clears it again, is told in the next step
        // too, and puts off `cameToRest`.
        told_ = true;
        if (const auto handler = scrolled_) guarded(handler);
    }
    if (state_ == resting && told_) cameToRest();
    // Asked anew, because `cameToRest` may have set off another movement.
    return state_ != resting || !told_;
}

bool ScrollView::touchBegan(Point point) {
    if (!screenBox().contains(point)) return false;
    // A list that runs is caught; the tap does nothing else.
    const bool caught = state_ == running && std::fabs(speed_) > 2 * slowest;
    state_ = caught ? dragged : held;
    touched_ = toNodeSpace(point);
    touchedWay_ = lastWay_ = way_;
    speed_ = 0;
    wake();
    if (caught) touch.takeOver(this);
    return true;
}

void ScrollView::touchMoved(Point point) {
    if (state_ != held && state_ != dragged) return;
    const Point now = toNodeSpace(point), by = now - touched_;
    const float ahead = direction_ == Direction::vertical ? by.y : -by.x;
    if (state_ == held) {
        const float aside = direction_ == Direction::vertical ? by.x : by.y;
        if (std::fabs(ahead) < slop || std::fabs(ahead) < std::fabs(aside) || wayToGo() <= 0) return;
        state_ = dragged;
        // Counts from here, or the contents would jump by the slop.
        touched_ = now;
        touchedWay_ = way_;
        touch.takeOver(this);
        return;
    }
    // Beyond the end the contents follow half as far.
    const float way = touchedWay_ + ahead, end = wayToGo();
    // With an end of 600, a way of 640 becomes 620, and one of -40 becomes -20.
    setWay(way < 0 ? way / 2 : way > end ? end + (way - end) / 2 : way);
}

void ScrollView::touchEnded() {
    if (state_ != held && state_ != dragged) return;
    const float place = restingPlace(state_ == dragged ? speed_ : 0);
    // A tap ends here too: with hardly any speed, the next step brings it to rest, or sends it
    // home from beyond an end.
    state_ = running;
    if (place >= 0) scrollTo(place, homeward);
}

}  // namespace engine
