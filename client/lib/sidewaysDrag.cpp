#include "client/lib/sidewaysDrag.h"

#include <cmath>
#include <memory>

#include "client/guide/guideWindow.h"

TouchHandler sidewaysDrag(SidewaysDrag scene) {
    constexpr float fast = 5;  // points at once
    struct Finger {
        Point start, last;
        bool drags = false;
    };
    const auto finger = std::make_shared<Finger>();
    return {.began =
                [finger](Point point) {
                    *finger = {point, point};
                    return true;
                },
            .moved =
                [finger, dragged = std::move(scene.dragged)](Point point) {
                    if (guideWindow.getWindow()) return;
                    const float step = point.x - finger->last.x;
                    finger->last = point;
                    if (std::fabs(step) > fast) finger->drags = true;
                    dragged(step);
                },
            .ended =
                [finger, released = std::move(scene.released), tapped = std::move(scene.tapped)](Point point) {
                    if (finger->drags)
                        released(point.x - finger->start.x);
                    else
                        tapped(point);
                }};
}
