/*
 * Makes the actions that move, turn, scale, fade and tint nodes, and those that combine other
 * actions. Most go through change: it looks at the node when the action starts, then sets it by
 * progress. The classes in between write their own step, which answers the seconds left over or -1
 * while running, so that what follows can use up the rest of the same frame. Since a step may call
 * code that stops the action or removes the node, the combining ones check for both after each
 * step.
 */
#include "engine/actions.h"

#include <algorithm>
#include <cmath>

#include "engine/error.h"

namespace engine {

namespace {
Point between(Point from, Point to, float t) { return {std::lerp(from.x, to.x, t), std::lerp(from.y, to.y, t)}; }

// Clamped before the cast, which couldn't hold other values: 300 becomes 255, -4 becomes 0, and
// 99.6 is rounded to 100.
std::uint8_t shade(float value) { return static_cast<std::uint8_t>(std::lround(std::clamp(value, 0.f, 255.f))); }

// Moves a node along a way that `makeWay` finds from where the node stands.
template <class MakeWay>
TimedPointer along(float seconds, MakeWay makeWay) {
    // The way is found at the start of the action, not when it is made, so a repeated action sets
    // out from wherever the node then stands. Each update overwrites the position, and with it the
    // moves of others.
    return change(seconds, [makeWay](Node& node) {
        return [way = makeWay(node.position())](Node& moved, float t) { moved.setPosition(way(t)); };
    });
}

// The same for ways that add to other moves of the node: `offset` answers how far it has come.
template <class Offset>
TimedPointer alongBy(float seconds, Offset offset) {
    return change(seconds, [offset](Node& node) {
        return [offset, from = node.position(), last = node.position()](Node& moved, float t) mutable {
            // Whatever others have moved the node since the last update is added to its origin.
            // Say it started at 0 and was put at 5, and another action took it to 8: the origin
            // becomes 3, and an offset of 6 then puts it at 9.
            from = from + (moved.position() - last);
            last = from + offset(t);
            moved.setPosition(last);
        };
    });
}

// `arc` runs from 0 to 1 within each jump, and 4 * arc * (1 - arc) peaks at 1 in its middle. With
// two jumps, t = 0.25 gives arc 0.5 and the full height; at t = 1 arc is 0 and the node is back on
// the ground.
Point jumped(Point offset, float height, int jumps, float t) {
    const float arc = std::fmod(t * static_cast<float>(jumps), 1.f);
    return {offset.x * t, offset.y * t + height * 4 * arc * (1 - arc)};
}

// A cubic curve: the four weights add up to 1, so it begins at `from` and ends at `end`, while the
// control points just pull it.
Point onBezier(Point from, const Bezier& curve, float t) {
    const float rest = 1 - t;
    return from * (rest * rest * rest) + curve.control1 * (3 * t * rest * rest) + curve.control2 * (3 * t * t * rest) +
           curve.end * (t * t * t);
}

Point onSpline(const std::vector<Point>& points, float tension, float t) {
    if (points.empty()) return {};
    const int last = static_cast<int>(points.size()) - 1;
    // Beyond either end the end point is used again, so the first and last stretch have neighbours
    // for their tangents.
    const auto point = [&](int index) { return points[std::clamp(index, 0, last)]; };
    // Each stretch between two points gets the same time, however long it is. With four points, t
    // = 0.5 gives place 1.5: halfway between points 1 and 2.
    const float place = t * static_cast<float>(last);
    // Held to the last stretch, so that t = 1 gives u = 1 there and hits the last point. With a
    // single point both index and u stay 0.
    const int index = std::clamp(static_cast<int>(place), 0, std::max(0, last - 1));
    const float u = place - static_cast<float>(index), square = u * u, cube = square * u;
    const Point from = point(index), to = point(index + 1);
    // A tension of 1 makes the tangents zero, so the node goes straight from point to point; at 0
    // they are half the way between the two neighbours.
    const Point tangentFrom = (to - point(index - 1)) * ((1 - tension) / 2);
    const Point tangentTo = (point(index + 2) - from) * ((1 - tension) / 2);
    return from * (2 * cube - 3 * square + 1) + tangentFrom * (cube - 2 * square + u) + to * (3 * square - 2 * cube) +
           tangentTo * (cube - square);
}

class Call final : public Action {
public:
    explicit Call(std::function<void(Node&)> function) : function_(std::move(function)) {}
    void start(Node&) override {}
    float step(Node& node, float seconds) override {
        // What it throws ends the call, not the sequence around it.
        guarded([&] { function_(node); });
        // A call takes no time, so the whole step is passed on to what comes next.
        return seconds;
    }

private:
    std::function<void(Node&)> function_;
};

// Runs an action on another node than the one it was given to. The weak pointer doesn't keep that
// node alive; once it is gone, the action counts as ended and hands all its seconds back.
class Target final : public Action {
public:
    Target(Weak<Node> node, ActionPointer action) : node_(std::move(node)), action_(std::move(action)) {}
    void start(Node&) override {
        if (node_) action_->start(*node_);
    }
    float step(Node&, float seconds) override { return node_ ? action_->step(*node_, seconds) : seconds; }
    void stop() override { action_->stop(); }

private:
    Weak<Node> node_;
    ActionPointer action_;
};

// Whether a step took its node off the screen: the rest then waits until the node is put back.
class Watch {
public:
    // Notes the state before the step. A node that wasn't running then can't count as having left.
    explicit Watch(const Node& node) : node_(node), running_(node.running()) {}
    bool left() const { return running_ && !node_.running(); }

private:
    const Node& node_;
    bool running_;
};

class Sequence final : public Action {
public:
    explicit Sequence(std::vector<ActionPointer> actions) : actions_(std::move(actions)) {}
    void start(Node& node) override {
        current_ = 0;
        stopped_ = false;
        // An empty sequence has nothing to start, and its step gives back all the seconds.
        if (!actions_.empty()) actions_.front()->start(node);
    }
    float step(Node& node, float seconds) override {
        const Watch watch(node);
        while (current_ < actions_.size()) {
            // Each action gets what the one before left over: in a step of 0.5 s a delay of 0.2 s
            // ends, and the next action starts with 0.3 s. Without this a sequence would lose time
            // at each change.
            seconds = actions_[current_]->step(node, seconds);
            // Comes before everything else, as a stopped sequence must not start its next action.
            if (stopped_) return 0;
            if (seconds < 0) return -1;
            // Started before the check for a missing node, so the next step finds the current
            // action begun when the node is back.
            if (++current_ < actions_.size()) actions_[current_]->start(node);
            if (watch.left()) return -1;
        }
        return seconds;
    }
    void stop() override {
        stopped_ = true;
        // Those before the current action have ended and those behind it haven't started, so one
        // stop is enough.
        if (current_ < actions_.size()) actions_[current_]->stop();
    }

private:
    std::vector<ActionPointer> actions_;
    std::size_t current_ = 0;
    bool stopped_ = false;
};

// Runs its actions side by side and ends with the one that takes longest.
class Spawn final : public Action {
public:
    explicit Spawn(std::vector<ActionPointer> actions) : actions_(std::move(actions)), ended_(actions_.size()) {}
    void start(Node& node) override {
        stopped_ = false;
        // Cleared at each start, so a spawn inside a repeat runs all its actions again.
        std::fill(ended_.begin(), ended_.end(), false);
        for (const auto& action : actions_) action->start(node);
    }
    float step(Node& node, float seconds) override {
        const Watch watch(node);
        // What is left is decided by the action that ends last: with 0.3 s and 0.1 s left over,
        // 0.1 s goes on to whatever follows.
        float leastLeft = seconds;
        bool running = false;
        for (std::size_t index = 0; index < actions_.size(); ++index) {
            // An ended action must not be stepped again, or it would apply its end, or make its
            // call, once more in each frame.
            if (ended_[index]) continue;
            const float left = actions_[index]->step(node, seconds);
            if (stopped_) return 0;
            ended_[index] = left >= 0;
            if (left < 0)
                running = true;
            else
                leastLeft = std::min(leastLeft, left);
            if (watch.left()) return -1;
        }
        return running ? -1 : leastLeft;
    }
    void stop() override {
        stopped_ = true;
        for (const auto& action : actions_) action->stop();
    }

private:
    std::vector<ActionPointer> actions_;
    std::vector<bool> ended_;
    bool stopped_ = false;
};

// Starts the same action anew for each round, so that action has to reset its state in start.
class Repeat final : public Action {
public:
    static constexpr int forEver = -1;
    Repeat(ActionPointer action, int times) : action_(std::move(action)), times_(times) {}
    void start(Node& node) override {
        done_ = 0;
        stopped_ = false;
        action_->start(node);
    }
    float step(Node& node, float seconds) override {
        const Watch watch(node);
        // With 0 times the action is started but not stepped, and all the seconds go back.
        while (times_ == forEver || done_ < times_) {
            const float left = action_->step(node, seconds);
            if (stopped_) return 0;
            if (left < 0) return -1;
            // After the last round the action isn't started again, and what is left goes to
            // whatever follows.
            if (times_ != forEver && ++done_ == times_) return left;
            action_->start(node);
            // What takes no time at all comes once a frame.
            if (watch.left() || (times_ == forEver && left >= seconds)) return -1;
            // The rest of the frame goes into the next round, so the rounds keep their pace at any
            // frame rate. With a fixed number of times even rounds without length follow each
            // other here: a call repeated three times is made three times in one step.
            seconds = left;
        }
        return seconds;
    }
    void stop() override {
        stopped_ = true;
        action_->stop();
    }
    bool endless() const override { return times_ == forEver; }

private:
    ActionPointer action_;
    int times_, done_ = 0;
    bool stopped_ = false;
};
}  // namespace

TimedPointer moveTo(float seconds, Point place) {
    return along(seconds, [place](Point from) { return [from, place](float t) { return between(from, place, t); }; });
}
// Built on alongBy, so it can run together with other moves of the node, which moveTo would
// overwrite.
TimedPointer moveBy(float seconds, Point offset) {
    return alongBy(seconds, [offset](float t) { return offset * t; });
}

TimedPointer scaleTo(float seconds, float x, float y) {
    return change(seconds, [to = Point{x, y}](Node& node) {
        return [from = Point{node.scaleX(), node.scaleY()}, to](Node& scaled, float t) {
            const Point scale = between(from, to, t);
            scaled.setScale(scale.x, scale.y);
        };
    });
}
// Multiplies the scale found at the start: from 0.5 by 2 it goes to 1. Started again, it goes on
// from there to 2.
TimedPointer scaleBy(float seconds, float x, float y) {
    return change(seconds, [x, y](Node& node) {
        const Point from{node.scaleX(), node.scaleY()};
        return [from, to = Point{from.x * x, from.y * y}](Node& scaled, float t) {
            const Point scale = between(from, to, t);
            scaled.setScale(scale.x, scale.y);
        };
    });
}

TimedPointer rotateTo(float seconds, float degrees) {
    return change(seconds, [degrees](Node& node) {
        // Takes the shorter way round by shifting the start by full turns. From 350 to 10 the
        // remainder of -340 is 20, so it turns from -10 up to 10 and not back through 340 degrees.
        const float from = degrees - std::remainder(degrees - node.rotation(), 360.f);
        return [from, degrees](Node& turned, float t) { turned.setRotation(std::lerp(from, degrees, t)); };
    });
}
// Turns by the full amount, so 720 makes two rounds, where rotateTo would shorten the way.
TimedPointer rotateBy(float seconds, float degrees) {
    return change(seconds, [degrees](Node& node) {
        return [from = node.rotation(), degrees](Node& turned, float t) { turned.setRotation(from + degrees * t); };
    });
}

TimedPointer skewTo(float seconds, Point degrees) {
    return change(seconds, [degrees](Node& node) {
        return [from = node.skew(), degrees](Node& skewed, float t) { skewed.setSkew(between(from, degrees, t)); };
    });
}
TimedPointer skewBy(float seconds, Point degrees) {
    return change(seconds, [degrees](Node& node) {
        return [from = node.skew(), degrees](Node& skewed, float t) { skewed.setSkew(from + degrees * t); };
    });
}

TimedPointer jumpTo(float seconds, Point place, float height, int jumps) {
    return along(seconds, [=](Point from) {
        // The end is answered exactly, because adding up the offset could miss it by a rounding
        // error.
        return [=](float t) { return t == 1 ? place : from + jumped(place - from, height, jumps, t); };
    });
}
TimedPointer jumpBy(float seconds, Point offset, float height, int jumps) {
    return alongBy(seconds, [=](float t) { return jumped(offset, height, jumps, t); });
}

TimedPointer bezierTo(float seconds, Bezier curve) {
    return along(seconds, [curve](Point from) { return [from, curve](float t) { return onBezier(from, curve, t); }; });
}
TimedPointer bezierBy(float seconds, Bezier curve) {
    // The curve starts at zero here, so its control points and its end count from where the node
    // stands.
    return alongBy(seconds, [curve](float t) { return onBezier({}, curve, t); });
}

TimedPointer cardinalSplineTo(float seconds, std::vector<Point> points, float tension) {
    return change(seconds, [points = std::move(points), tension](Node& node) {
        // Without points the node stays where it is. Otherwise the way begins at the first point,
        // wherever the node was before.
        const auto way = points.empty() ? std::vector{node.position()} : points;
        return [way, tension](Node& moved, float t) { moved.setPosition(onSpline(way, tension, t)); };
    });
}
TimedPointer cardinalSplineBy(float seconds, std::vector<Point> points, float tension) {
    // The points are offsets from the node's place. A first point other than zero shifts the node
    // at once.
    return alongBy(seconds, [points = std::move(points), tension](float t) { return onSpline(points, tension, t); });
}

TimedPointer blink(float seconds, int times) {
    return change(seconds, [times](Node& node) {
        return [visible = node.visible(), times](Node& blinking, float t) {
            // Each blink is hidden in its first half and shown in its second: with two blinks, t =
            // 0.1 hides and t = 0.25 shows. At the end the node is as visible as it was before.
            blinking.setVisible(t < 1 ? std::fmod(t * static_cast<float>(times), 1.f) >= 0.5f : visible);
        };
    });
}

TimedPointer fadeTo(float seconds, std::uint8_t opacity) {
    return change(seconds, [opacity](Node& node) {
        return [from = node.opacity(), opacity](Node& faded, float t) {
            faded.setOpacity(shade(std::lerp(static_cast<float>(from), static_cast<float>(opacity), t)));
        };
    });
}
TimedPointer fadeIn(float seconds) {
    return change(seconds, [](Node& node) {
        // A fully opaque node would have nothing to fade, so it begins at 0. One that is partly
        // faded goes on from its present opacity.
        if (node.opacity() == 255) node.setOpacity(0);
        return [from = node.opacity()](Node& faded, float t) {
            faded.setOpacity(shade(std::lerp(static_cast<float>(from), 255.f, t)));
        };
    });
}
TimedPointer fadeOut(float seconds) { return fadeTo(seconds, 0); }

namespace {
TimedPointer tint(float seconds, float red, float green, float blue, bool relative) {
    return change(seconds, [=](Node& node) {
        const Color from = node.color();
        const float factor = relative ? 0.f : 1.f;
        // Both kinds become a change for each channel. For tintTo the present color is taken off:
        // red from 200 to 50 is a change of -150, so 125 at half time. For tintBy the numbers stay
        // as given, and shade keeps the results between 0 and 255.
        const float steps[] = {red - factor * from.red, green - factor * from.green, blue - factor * from.blue};
        return [from, red = steps[0], green = steps[1], blue = steps[2]](Node& tinted, float t) {
            tinted.setColor({shade(from.red + red * t), shade(from.green + green * t), shade(from.blue + blue * t)});
        };
    });
}
}  // namespace
TimedPointer tintTo(float seconds, Color color) { return tint(seconds, color.red, color.green, color.blue, false); }
TimedPointer tintBy(float seconds, int red, int green, int blue) {
    return tint(seconds, static_cast<float>(red), static_cast<float>(green), static_cast<float>(blue), true);
}

TimedPointer delay(float seconds) {
    // The function does nothing, but the time is still counted, which is all that a sequence needs
    // for a pause.
    return change(seconds, [](Node&) { return [](Node&, float) {}; });
}
ActionPointer call(std::function<void()> function) {
    return callNode([function = std::move(function)](Node&) { function(); });
}
ActionPointer callNode(std::function<void(Node&)> function) { return std::make_shared<Call>(std::move(function)); }
ActionPointer target(Weak<Node> node, ActionPointer action) {
    return std::make_shared<Target>(std::move(node), std::move(action));
}
// The actions are shared, not copied, and carry their own progress. One that runs in two places at
// once would have that progress mixed up.
ActionPointer sequence(std::vector<ActionPointer> actions) { return std::make_shared<Sequence>(std::move(actions)); }
ActionPointer spawn(std::vector<ActionPointer> actions) { return std::make_shared<Spawn>(std::move(actions)); }
ActionPointer repeat(ActionPointer action, int times) { return std::make_shared<Repeat>(std::move(action), times); }
// This one doesn't end by itself, so what stands behind it in a sequence isn't reached.
ActionPointer forever(ActionPointer action) { return std::make_shared<Repeat>(std::move(action), Repeat::forEver); }

}  // namespace engine
