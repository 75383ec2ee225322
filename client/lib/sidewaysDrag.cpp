/*
 * Tells a sideways drag from a tap by speed. The three handlers share one record of the finger:
 * coming down resets it, moving reports steps and may mark it as dragging, and lifting it calls
 * either `released` or `tapped`.
 */
#include "client/lib/sidewaysDrag.h"

#include <cmath>
#include <memory>
#include <utility>

#include "client/guide/guideWindow.h"
#include "engine/clock.h"

TouchHandler sidewaysDrag(SidewaysDrag scene) {
    // However many pictures a second there are.
    constexpr float fast = 5;            // points
    constexpr double atOnce = 1.0 / 60;  // seconds
    struct Finger {
        Point start, last;
        float from = 0;  // where it was when it was last looked at
        double since = 0;
        bool drags = false;
    };
    const auto finger = std::make_shared<Finger>();
    return {.began =
                [finger](Point point) {
                    *finger = {point, point, point.x, clock::seconds()};
                    return true;
                },
            .moved =
                [finger, dragged = std::move(scene.dragged)](Point point) {
                    // Nothing is recorded meanwhile, so a finger that comes down now stays a tap.
                    if (guideWindow.getWindow()) return;
                    // Measures over about a sixtieth of a second instead of from call to call. At
                    // 240 moves a second, steps of 2 points make 6 by the third and count as a
                    // drag; steps of 1 don't get beyond 5.
                    if (const double now = clock::seconds(); now - finger->since >= atOnce) {
                        finger->from = finger->last.x;
                        finger->since = now;
                    }
                    // Once set, this holds until the next touch, even if the finger slows down.
                    if (std::fabs(point.x - finger->from) > fast) finger->drags = true;
                    dragged(point.x - std::exchange(finger->last, point).x);
                },
            .ended =
                [finger, released = std::move(scene.released), tapped = std::move(scene.tapped)](Point point) {
                    if (finger->drags)
                        released(point.x - finger->start.x);
                    else
                        tapped(point);
                }};
}
