/*
 * Draws a sprite's picture in proportion to a percentage, and builds timed changes that move that
 * percentage. The setter keeps the value between 0 and 100, so the drawing code can divide by 100
 * and rely on a share from 0 to 1. Drawing leaves at once when nothing would show, then goes to
 * the sweep or to one of two ways of drawing a bar. The timed changes go through the same setter,
 * so they can't leave the range either.
 */
#include "engine/progressTimer.h"

#include <numbers>

namespace engine {

void ProgressTimer::setPercentage(float percentage) {
    percentage_ = percentage > 0 ? std::min(percentage, 100.f) : 0;  // not a number is not above 0
}

void ProgressTimer::draw(Canvas& canvas, const Transform& toScreen, float opacity) {
    const float share = percentage_ / 100;
    if (!frame() || share == 0) return;
    if (type_ == Type::radial) return drawSweep(canvas, toScreen, opacity);
    const float width = size_.width * share;
    // A bar that may be stretched keeps its round ends.
    if (frame()->insets != SpriteFrame::Insets{})
        return drawStretched(canvas, {flipped() ? size_.width - width : 0, 0, width, size_.height}, {}, toScreen,
                             opacity);
    // The negative width reads the picture backwards. With a width of 200 at 25 percent, a flipped
    // bar covers 150 to 200 and runs through the picture from 0.25 back to 0.
    const Rect part = flipped() ? Rect{share, 0, -share, 1} : Rect{0, 0, share, 1};
    canvas.picturePart(*shown(), part, {flipped() ? size_.width - width : 0, 0, width, size_.height}, toScreen, color_,
                       opacity, blend());
}

// A fan around the middle, clockwise from the top, with a triangle for each corner that it passes.
void ProgressTimer::drawSweep(Canvas& canvas, const Transform& toScreen, float opacity) const {
    const SpriteFrame& picture = *shown();
    if (!picture.texture) return;
    const auto shade = [&](float value) { return static_cast<std::uint8_t>(value * opacity + 0.5f); };
    const auto vertex = [&](Point place) {
        const float across = flipped() ? 1 - place.x : place.x;
        return Vertex{
            toScreen.apply({place.x * size_.width, place.y * size_.height}),
            {(picture.pixels.x + picture.pixels.width * across) / static_cast<float>(picture.texture->width),
             (picture.pixels.y + picture.pixels.height * (1 - place.y)) / static_cast<float>(picture.texture->height)},
            shade(color_.red),
            shade(color_.green),
            shade(color_.blue),
            shade(255)};
    };
    // Goes from the middle in the direction of the turn until the longer of x and y reaches 0.5,
    // which is the square's edge. A turn of 0 gives (0.5, 1), the top; 0.125 gives the corner (1,
    // 1).
    const auto onEdge = [&](float turn) {
        const float angle = turn * 2 * std::numbers::pi_v<float>;
        const float x = std::sin(angle), y = std::cos(angle), reach = 0.5f / std::max(std::fabs(x), std::fabs(y));
        return Point{0.5f + (flipped() ? -x : x) * reach, 0.5f + y * reach};
    };
    const float end = percentage_ / 100;
    Vertex vertices[15];
    std::size_t count = 0;
    float from = 0;
    // At 30 percent this makes two triangles, 0 to 0.125 and 0.125 to 0.3, then stops. A full
    // sweep makes five, which fill the 15 vertices.
    for (const float corner : {0.125f, 0.375f, 0.625f, 0.875f, 1.f}) {
        const float to = std::min(corner, end);
        for (const Point place : {Point{0.5f, 0.5f}, onEdge(from), onEdge(to)}) vertices[count++] = vertex(place);
        from = to;
        if (to == end) break;
    }
    canvas.triangles(picture.texture, vertices, count, blend());
}

TimedPointer progressTo(float seconds, float percentage) {
    return change(seconds, [percentage](Node& node) {
        auto* timer = dynamic_cast<ProgressTimer*>(&node);
        return [from = timer ? timer->percentage() : 0, percentage](Node& filled, float t) {
            if (auto* bar = dynamic_cast<ProgressTimer*>(&filled)) bar->setPercentage(std::lerp(from, percentage, t));
        };
    });
}

TimedPointer progressFromTo(float seconds, float from, float to) {
    return change(seconds, [from, to](Node&) {
        return [from, to](Node& filled, float t) {
            if (auto* bar = dynamic_cast<ProgressTimer*>(&filled)) bar->setPercentage(std::lerp(from, to, t));
        };
    });
}

}  // namespace engine
