#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "engine/action.h"
#include "engine/easing.h"
#include "engine/node.h"

// What nodes do over time, in small pieces to put together:
//     node->runAction(sequence(delay(0.2f), spawn(moveTo(0.5f, {10, 20}), fadeOut(0.5f)), call([=] { ... })));
// Seconds come first. "To" names where the change ends, "By" how far it goes. What is left of a frame when one piece
// ends goes into the next one. An action object serves one node at a time.
namespace engine {

TimedPointer moveTo(float seconds, Point place);
TimedPointer moveBy(float seconds, Point offset);
TimedPointer scaleTo(float seconds, float x, float y);
TimedPointer scaleBy(float seconds, float x, float y);
inline TimedPointer scaleTo(float seconds, float factor) { return scaleTo(seconds, factor, factor); }
inline TimedPointer scaleBy(float seconds, float factor) { return scaleBy(seconds, factor, factor); }
TimedPointer rotateTo(float seconds, float degrees);  // the short way round
TimedPointer rotateBy(float seconds, float degrees);
TimedPointer skewTo(float seconds, Point degrees);
TimedPointer skewBy(float seconds, Point degrees);
TimedPointer jumpTo(float seconds, Point place, float height, int jumps);
TimedPointer jumpBy(float seconds, Point offset, float height, int jumps);

struct Bezier {
    Point control1, control2, end;
};
TimedPointer bezierTo(float seconds, Bezier curve);
TimedPointer bezierBy(float seconds, Bezier curve);
// Through all points, the first of which is where it starts. Tension 1 makes the way angular.
TimedPointer cardinalSplineTo(float seconds, std::vector<Point> points, float tension);
TimedPointer cardinalSplineBy(float seconds, std::vector<Point> points, float tension);
inline TimedPointer catmullRomTo(float seconds, std::vector<Point> points) {
    return cardinalSplineTo(seconds, std::move(points), 0);
}
inline TimedPointer catmullRomBy(float seconds, std::vector<Point> points) {
    return cardinalSplineBy(seconds, std::move(points), 0);
}

TimedPointer blink(float seconds, int times);
TimedPointer fadeTo(float seconds, std::uint8_t opacity);
TimedPointer fadeIn(float seconds);  // from nothing, or from where a fade stopped half-way
TimedPointer fadeOut(float seconds);
TimedPointer tintTo(float seconds, Color color);
TimedPointer tintBy(float seconds, int red, int green, int blue);

TimedPointer delay(float seconds);
ActionPointer call(std::function<void()> function);
ActionPointer callNode(std::function<void(Node&)> function);
// Runs the action on another node; ends when that node goes.
ActionPointer target(Weak<Node> node, ActionPointer action);

ActionPointer sequence(std::vector<ActionPointer> actions);
ActionPointer spawn(std::vector<ActionPointer> actions);  // all at once
template <class... Actions>
ActionPointer sequence(ActionPointer first, Actions... others) {
    return sequence(std::vector<ActionPointer>{std::move(first), std::move(others)...});
}
template <class... Actions>
ActionPointer spawn(ActionPointer first, Actions... others) {
    return spawn(std::vector<ActionPointer>{std::move(first), std::move(others)...});
}
ActionPointer repeat(ActionPointer action, int times);
ActionPointer forever(ActionPointer action);

}  // namespace engine
