#include "engine/figure.h"

#include <algorithm>
#include <cmath>

#include "engine/pictures.h"
#include "engine/turned.h"

namespace engine {

namespace {
constexpr float tall = 230;   // a figure's height, over which it bends
constexpr float front = 170;  // from the hind feet to the nose of a beast, over which it rears
constexpr int mostStrips = 8;

// How many straight pieces a part of the curve needs to stay within half a point of it. `lean` is how far the whole
// curve goes aside, `share` how much of its length the part has. Fighters are most of what a frame of a battle draws.
int strips(float lean, float share) {
    return std::clamp(static_cast<int>(std::ceil(std::sqrt(std::fabs(lean) / 2) * share)), 1, mostStrips);
}
}  // namespace

void Figure::setFigure(const std::string& name) {
    pictures.loadSheet("fighter/" + name);
    const auto frame = [&](const char* part) { return pictures.frame("fighter_" + name + part + ".png"); };
    body_ = frame("");
    arm_ = frame("_arm");
    whiteBody_ = frame("_white");
    whiteArm_ = frame("_arm_white");
}

void Figure::part(Canvas& canvas, const SpriteFrame& frame, float degrees, const Transform& toScreen, Color color,
                  float opacity) const {
    const Transform turn = turned(degrees);
    const Point foot{size_.width / 2, 0};
    const auto fromFeet = [&](float x, float y) {  // a place of the frame, from its lower left
        Point at = turn.apply(Point{x, y} - frame.pivot) + frame.pivot - frame.origin;
        const float high = std::max(0.f, at.y) / tall;
        at.x += pose.bend * high * high;
        at.y -= std::fabs(pose.bend) * 0.12f * high * high;
        if (pose.rear != 0) {
            const float ahead = std::max(0.f, at.x + front / 2) / front;
            at.y += pose.rear * ahead * ahead;
        }
        return at;
    };
    const float width = static_cast<float>(frame.texture->width), height = static_cast<float>(frame.texture->height);
    const float left = frame.pixels.x / width, right = (frame.pixels.x + frame.pixels.width) / width;
    const int rows = strips(std::max(std::fabs(pose.bend), std::fabs(pose.rear)), frame.size.height / tall);
    const int columns = strips(pose.rear, frame.size.width / front);
    Vertex corners[mostStrips * mostStrips * 6];
    Vertex* at = corners;
    for (int strip = 0; strip < rows; ++strip)
        for (int column = 0; column < columns; ++column, at += 6) {
            const auto vertex = [&](int across, int up) {
                const float x = static_cast<float>(across) / static_cast<float>(columns);
                const float y = static_cast<float>(up) / static_cast<float>(rows);
                const Point spot = fromFeet(x * frame.size.width, y * frame.size.height);
                const auto shade = [&](float value) {
                    return static_cast<std::uint8_t>(std::lerp(value, 255.f, std::clamp(spot.y / tall, 0.f, 1.f)) *
                                                     opacity);
                };
                return Vertex{toScreen.apply(foot + spot),
                              {std::lerp(left, right, x), (frame.pixels.y + frame.pixels.height * (1 - y)) / height},
                              shade(color.red),
                              shade(color.green),
                              shade(color.blue),
                              shade(255)};
            };
            at[0] = at[3] = vertex(column, strip);
            at[1] = vertex(column + 1, strip);
            at[2] = at[4] = vertex(column + 1, strip + 1);
            at[5] = vertex(column, strip + 1);
        }
    frame.texture->keepSmooth();
    canvas.triangles(frame.texture, corners, static_cast<std::size_t>(at - corners));
}

void Figure::draw(Canvas& canvas, const Transform& toScreen, float opacity) {
    // The arm's silhouette turns as the arm does.
    const float swing = arm_ ? -std::fabs(pose.arm) / 100 * (pose.arm < 0 ? arm_->back : arm_->struck) : 0;
    const auto whole = [&](const SpriteFramePointer& body, const SpriteFramePointer& arm, const Transform& place,
                           Color color, float shown) {
        if (body) part(canvas, *body, 0, place, color, shown);
        if (arm) part(canvas, *arm, swing, place, color, shown);
    };
    for (int shadow = 3; shadow > 0 && pose.trail > 0; --shadow) {
        const auto behind = static_cast<float>(shadow);
        whole(body_, arm_, toScreen * moved({-46 * behind * pose.trail, 0}), color_,
              opacity * pose.trail * (0.56f - 0.14f * behind));
    }
    whole(body_, arm_, toScreen, color_, opacity);
    if (pose.flash > 0) whole(whiteBody_, whiteArm_, toScreen, {}, opacity * std::min(1.f, pose.flash));
}

}  // namespace engine
