/*
 * Draws the change from one scene to another out of two pictures. begin takes the picture of the
 * old scene, takePicture makes or renews that of the new one, and draw combines them according to
 * the type and the time that step has added up. Until both pictures exist draw does nothing, and
 * step lets go of them at the end, so begin has to come first each time. The helpers build
 * triangles in the scene's coordinates, where y points up, while the pictures are read with 1 - y.
 */
#include "engine/transitions.h"

#include <numbers>
#include <numeric>
#include <random>

#include "engine/canvas.h"
#include "engine/director.h"
#include "engine/display.h"
#include "engine/sharedPage.h"

namespace engine {

namespace {
constexpr float pi = std::numbers::pi_v<float>;

// Adding 0.5 rounds to the nearest number. The value must lie between 0 and 1, or it won't fit
// into a byte.
std::uint8_t shade(float value) { return static_cast<std::uint8_t>(value * 255 + 0.5f); }

struct Spot {
    Point place;      // on the screen
    float light = 1;  // 0 is black
};

// Two triangles that share the diagonal from corner 0 to corner 2, so the corners must be given in
// order around the quad. Light and tint multiply: light 0.5 on a red of 244 gives 122.
void quad(std::vector<Vertex>& triangles, const Spot (&spots)[4], const Point (&inTexture)[4], Color tint = {}) {
    for (const int corner : {0, 1, 2, 0, 2, 3}) {
        const Spot& spot = spots[corner];
        triangles.push_back({spot.place, inTexture[corner], shade(spot.light * tint.red / 255),
                             shade(spot.light * tint.green / 255), shade(spot.light * tint.blue / 255), 255});
    }
}

void wholePicture(Canvas& canvas, const std::shared_ptr<Texture>& picture, Size size, float opacity = 1) {
    // The colours are scaled along with the alpha, as for premultiplied blending: opacity 0.25
    // writes 64 into all four.
    const std::uint8_t light = shade(opacity);
    const auto corner = [&](float x, float y) {
        return Vertex{{x * size.width, y * size.height}, {x, 1 - y}, light, light, light, light};
    };
    const Vertex vertices[] = {corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 0), corner(1, 1), corner(0, 1)};
    canvas.triangles(picture, vertices, 6);
}

// A card that turns around its middle: the old scene on its front, the new one on its back. `over` points to the side
// that comes up towards the player.
void drawFlip(Canvas& canvas, const std::shared_ptr<Texture>& picture, Size size, Point over, bool zooms, float t) {
    constexpr int cells = 16;  // triangles know no perspective, so the card consists of small ones
    // Turns from 0 to 90 degrees, then from -90 back to 0, so that the second picture is never
    // seen mirrored. The jump falls where the card stands on its edge and has no width.
    const float angle = t < 0.5f ? t * pi : (t - 1) * pi;
    const float sine = std::sin(angle), cosine = std::cos(angle);
    // The eye is one and a half widths away. It must be farther than any point of the card comes
    // forward, or the division below would reach 0. With zoom the card shrinks to half its size in
    // the middle of the turn.
    const float scale = zooms ? 1 - 0.5f * std::sin(t * pi) : 1, eye = size.width * 1.5f;
    const auto spot = [&](int column, int row) {
        const Point place{(static_cast<float>(column) / cells - 0.5f) * size.width,
                          (static_cast<float>(row) / cells - 0.5f) * size.height};
        // How far the point lies from the axis. This part alone shrinks with the cosine, the part
        // along the axis stays.
        const float reach = place.x * over.x + place.y * over.y;
        const Point turned = place - over * (reach * (1 - cosine));
        // Perspective: what comes towards the eye grows. At width 1000, turning over the right,
        // the right edge lies 500 from the axis; at 45 degrees that becomes 354, and 354 * 1500 /
        // (1500 - 354) puts it at about 463.
        const Point seen = turned * (scale * eye / (eye - reach * sine));
        // Full light when flat, 0.4 when on its edge.
        return Spot{seen + Point{size.width / 2, size.height / 2}, 0.4f + 0.6f * cosine};
    };
    std::vector<Vertex> triangles;
    triangles.reserve(6 * cells * cells);
    for (int row = 0; row < cells; ++row)
        for (int column = 0; column < cells; ++column) {
            const float left = static_cast<float>(column) / cells, right = static_cast<float>(column + 1) / cells;
            // The picture's rows run the other way, so the lower edge of a cell has the greater
            // number.
            const float low = 1 - static_cast<float>(row) / cells, high = 1 - static_cast<float>(row + 1) / cells;
            quad(triangles,
                 {spot(column, row), spot(column + 1, row), spot(column + 1, row + 1), spot(column, row + 1)},
                 {{left, low}, {right, low}, {right, high}, {left, high}});
        }
    canvas.triangles(picture, triangles.data(), triangles.size());
}

// A sheet of paper that rolls up from its lower right corner. `t` is how much of it has been turned.
void drawPage(Canvas& canvas, const std::shared_ptr<Texture>& picture, Size size, float t) {
    constexpr int columns = 64, rows = 48;
    const float radius = size.width * 0.08f;
    const Point away{std::cos(0.35f), -std::sin(0.35f)};  // to where the page lifts first
    // How far a point lies beyond the line at which the paper leaves the table.
    const float first = away.x * size.width, last = away.y * size.height - radius;
    const float line = first + (last - first) * t;
    const auto beyond = [&](Point place) { return place.x * away.x + place.y * away.y - line; };
    const auto lifted = [&](Point place) {
        const float distance = beyond(place);
        if (distance <= 0) return Spot{place, 1};
        // The paper follows a cylinder for half a turn at most. With radius 80, a point 40 beyond
        // the line has angle 0.5 and lands 38 beyond it. One 300 beyond has used up 251 on the
        // curve, and the remaining 49 lead back across the line.
        const float angle = std::min(distance / radius, pi);
        const float rest = distance - angle * radius;  // what has come round lies flat, upside down
        const float moved = radius * std::sin(angle) - rest;
        // Darkest where the paper stands upright.
        return Spot{place + away * (moved - distance), 0.7f + 0.3f * std::fabs(std::cos(angle))};
    };
    const auto place = [&](int column, int row) {
        return Point{static_cast<float>(column) / columns * size.width, static_cast<float>(row) / rows * size.height};
    };
    // Cells farther along the paper are drawn later, because the rolled part lies over the rest.
    // The flat ones all count as 0 and keep their order.
    std::vector<int> order(columns * rows);
    std::iota(order.begin(), order.end(), 0);
    const auto height = [&](int cell) { return std::max(0.f, beyond(place(cell % columns, cell / columns))); };
    std::stable_sort(order.begin(), order.end(), [&](int left, int right) { return height(left) < height(right); });

    const SpriteFramePointer white = sharedPage().white();
    // The middle of the white area, used for all four corners, so that the back of the paper gets
    // one even colour from its tint.
    const Point blank{(white->pixels.x + white->pixels.width / 2) / static_cast<float>(white->texture->width),
                      (white->pixels.y + white->pixels.height / 2) / static_cast<float>(white->texture->height)};
    std::vector<Vertex> front, back;
    for (const int cell : order) {
        const int column = cell % columns, row = cell / columns;
        const Point corners[] = {place(column, row), place(column + 1, row), place(column + 1, row + 1),
                                 place(column, row + 1)};
        const Spot spots[] = {lifted(corners[0]), lifted(corners[1]), lifted(corners[2]), lifted(corners[3])};
        const auto texture = [&](int corner) {
            return Point{corners[corner].x / size.width, 1 - corners[corner].y / size.height};
        };
        // Past a quarter of a turn the back of the paper faces the player. The first corner
        // decides for the whole cell.
        if (beyond(corners[0]) < radius * pi / 2)
            quad(front, spots, {texture(0), texture(1), texture(2), texture(3)});
        else
            quad(back, spots, {blank, blank, blank, blank}, {244, 232, 206});
    }
    // The two sides use different textures and need two calls. The back comes second, since it
    // lies over the front.
    canvas.triangles(picture, front.data(), front.size());
    canvas.triangles(white->texture, back.data(), back.size());
}

void drawTiles(Canvas& canvas, const std::shared_ptr<Texture>& picture, Size size, float t) {
    constexpr int columns = 16, rows = 12;
    std::vector<int> order(columns * rows);
    std::iota(order.begin(), order.end(), 0);
    std::shuffle(order.begin(), order.end(), std::minstd_rand(7));  // the same order in every frame
    std::vector<Vertex> triangles;
    // Skips the tiles that are already gone: at 0.25 the first 48 of 192 in the shuffled order are
    // missing, at 1 all of them.
    for (auto index = static_cast<std::size_t>(t * static_cast<float>(order.size())); index < order.size(); ++index) {
        const float left = static_cast<float>(order[index] % columns) / columns, right = left + 1.f / columns;
        const float low = static_cast<float>(order[index] / columns) / rows, high = low + 1.f / rows;
        const auto spot = [&](float x, float y) { return Spot{{x * size.width, y * size.height}}; };
        quad(triangles, {spot(left, low), spot(right, low), spot(right, high), spot(left, high)},
             {{left, 1 - low}, {right, 1 - low}, {right, 1 - high}, {left, 1 - high}});
    }
    canvas.triangles(picture, triangles.data(), triangles.size());
}
}  // namespace

void Transition::begin(Node& before) {
    elapsed_ = 0;
    before_ = display.toTexture(before, size());
}

bool Transition::step(float seconds) {
    elapsed_ += seconds;
    if (elapsed_ < seconds_) return true;
    // Frees both pictures; the transition can still begin again with its scene.
    before_ = after_ = nullptr;
    return false;
}

void Transition::takePicture() {
    // The window may have another size by now.
    if (!after_ || after_->height != static_cast<int>(display.pixels().height))
        after_ = display.toTexture(*scene_, size());
    else
        display.drawInto(*after_, *scene_);
}

void Transition::draw(Canvas& canvas, const Transform& toScreen, float) {
    using namespace SceneTransitionType;
    if (!before_ || !after_) return;
    // The eased time starts and stops gently: 0.25 becomes about 0.16. Both reach 0.5 together.
    const float linear = std::clamp(elapsed_ / seconds_, 0.f, 1.f), t = linear * linear * (3 - 2 * linear);
    const float slant = std::numbers::sqrt2_v<float> / 2;
    constexpr Point left{-1, 0}, right{1, 0}, up{0, 1}, down{0, -1};
    const auto flip = [&](Point over, bool zooms = false) {
        // The pictures change at the same moment at which drawFlip jumps to the other side of the
        // card.
        drawFlip(canvas, t < 0.5f ? before_ : after_, size_, over, zooms, t);
    };
    switch (type_) {
        case PageTransitionBackward:
            wholePicture(canvas, before_, size_);
            // The same page turn played backwards: the new scene rolls down over the old one.
            return drawPage(canvas, after_, size_, 1 - t);
        case PageTransitionForward:
            wholePicture(canvas, after_, size_);
            return drawPage(canvas, before_, size_, t);
        case FlipXLeftOver:
            return flip(left);
        case FlipXRightOver:
            return flip(right);
        case FlipYUpOver:
            return flip(up);
        case FlipYDownOver:
            return flip(down);
        case FlipAngularLeftOver:
            return flip({-slant, slant});
        case FlipAngularRightOver:
            return flip({slant, slant});
        case ZoomFlipXLeftOver:
            return flip(left, true);
        case ZoomFlipXRightOver:
            return flip(right, true);
        case ZoomFlipYUpOver:
            return flip(up, true);
        case ZoomFlipYDownOver:
            return flip(down, true);
        case ZoomFlipAngularLeftOver:
            return flip({-slant, slant}, true);
        case ZoomFlipAngularRightOver:
            return flip({slant, slant}, true);
        case FadeWhiteTransition:
            wholePicture(canvas, linear < 0.5f ? before_ : after_, size_);
            // The cover is complete at one half, which hides the change of pictures beneath it; at
            // 0.25 and 0.75 it is half transparent.
            return canvas.rectangle({0, 0, size_.width, size_.height}, toScreen, {}, 1 - std::fabs(2 * linear - 1));
        case TurnOffTiles:
            wholePicture(canvas, after_, size_);
            return drawTiles(canvas, before_, size_, linear);
        case CrossFade:
            wholePicture(canvas, after_, size_);
            // The new picture lies beneath at full strength while the old one fades, so the
            // background never shines through.
            return wholePicture(canvas, before_, size_, 1 - linear);
    }
}

std::shared_ptr<Transition> transitionScene(int type, float seconds, std::shared_ptr<Node> scene) {
    // Compares with the first and the last type, so the numbers between them must have no gaps.
    if (type < SceneTransitionType::PageTransitionBackward || type > SceneTransitionType::CrossFade || !scene)
        return nullptr;
    return make<Transition>(static_cast<SceneTransitionType::Value>(type), seconds, std::move(scene));
}

}  // namespace engine
