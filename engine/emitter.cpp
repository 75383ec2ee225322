/*
 * Draws a cloud of picture copies without keeping anything for a single copy. Each draw() takes
 * the time since start_ and works out age, place, size, angle, colour and opacity of every copy
 * anew, with chance values from a Luck seeded by emitter, copy and flight. start_ is set at the
 * first draw and cleared by setVisible() when the emitter shows again, so that the next draw
 * begins anew.
 */
#include "engine/emitter.h"

#include <cmath>

#include "engine/director.h"
#include "engine/pictures.h"
#include "engine/sharedPage.h"
#include "engine/turned.h"

namespace engine {

namespace {
// A soft round spot, on the page that all of the interface shares.
const SpriteFramePointer& spot() {
    // Made at the first call and kept; the constructor gives it to every emitter until
    // setPicture() replaces it.
    static const SpriteFramePointer frame = [] {
        constexpr int size = 32;
        Pixels pixels{size, size, std::vector<std::uint8_t>(4 * size * size)};
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x) {
                const float away =
                    std::hypot(static_cast<float>(x) + 0.5f - size / 2, static_cast<float>(y) + 0.5f - size / 2);
                const float light = std::max(0.f, 1 - away / (size / 2));
                // All four bytes get one value: white already multiplied by its opacity. Halfway
                // out, light is 0.5 and the value 63.
                std::fill_n(pixels.at(x, y), 4,
                            static_cast<std::uint8_t>(255 * light * light * std::min(1.f, 0.5f + light)));
            }
        return sharedPage().add(pixels, 1, true);
    }();
    return frame;
}

// The same copy is always as lucky, so that nothing about it has to be kept.
class Luck {
public:
    explicit Luck(std::uint32_t copy) : state_(copy) {}
    float between(float from, float to) {
        // Each call moves the state on, so the order of calls in draw() decides which value each
        // property gets. A call added in between changes all that follow.
        state_ = state_ * 747796405u + 2891336453u;
        std::uint32_t value = ((state_ >> ((state_ >> 28) + 4)) ^ state_) * 277803737u;
        value ^= value >> 22;
        // The upper 24 bits fit a float exactly, so the part is at least 0 and below 1.
        return std::lerp(from, to, static_cast<float>(value >> 8) / static_cast<float>(1 << 24));
    }
    float between(Emitter::Range range) { return between(range.from, range.to); }

private:
    std::uint32_t state_;
};

Color mixed(Color from, Color to, float part) {
    const auto shade = [&](std::uint8_t first, std::uint8_t last) {
        return static_cast<std::uint8_t>(std::lerp(static_cast<float>(first), static_cast<float>(last), part));
    };
    return {shade(from.red, to.red), shade(from.green, to.green), shade(from.blue, to.blue)};
}
}  // namespace

Emitter::Emitter() : frame_(spot()) {
    anchor_ = {0.5f, 0.5f};
    static std::uint32_t made = 0;
    // Emitters with the same look still differ, as each has its own number.
    seed_ = ++made * 7919u;
}

void Emitter::setPicture(std::string_view picture) { frame_ = pictures.find(picture); }

void Emitter::setVisible(bool visible) {
    if (visible && !this->visible()) start_.reset();
    Node::setVisible(visible);
}

void Emitter::draw(Canvas& canvas, const Transform& toScreen, float opacity) {
    if (!frame_) return;
    const float cycle = std::max({look.spread, look.life, 0.01f});
    // While a looping emitter rests, now_ keeps its last value and the copies stand still.
    if (!look.loop)
        now_ = director.time();
    else if (!resting())
        now_ = director.sceneryTime();
    // What goes on for ever has begun before anybody looks.
    if (!start_) start_ = now_ - (look.loop ? 2 * cycle : 0);
    const auto time = static_cast<float>(now_ - *start_);
    for (int index = 0; index < look.count; ++index) {
        const auto number = static_cast<std::uint32_t>(index);
        // Copies start in the middle of equal slices: 4 over 2 seconds start at 0.25, 0.75, 1.25
        // and 1.75.
        float age = time - look.spread * (static_cast<float>(index) + 0.5f) / static_cast<float>(look.count);
        if (age < 0) continue;
        // Each time that it returns it flies another way.
        const float flights = look.loop ? std::floor(age / cycle) : 0;
        age -= flights * cycle;
        Luck luck(seed_ + number * 31u + static_cast<std::uint32_t>(flights) * 977u);
        const float part = age / (look.life * luck.between(0.65f, 1));
        // Written this way round, it also skips the NaN of 0 / 0 when life is 0.
        if (!(part < 1)) continue;

        const Transform way = turned(luck.between(look.direction));
        const float speed = luck.between(look.speed), slowed = std::exp(-look.drag * age);
        // Distance under fading speed: 200 points a second with drag 2 gives about 63 points after
        // half a second, not 100.
        const float flown = speed * (look.drag > 0 ? (1 - slowed) / look.drag : age);
        const Point start{luck.between(-0.5f, 0.5f) * size_.width, luck.between(-0.5f, 0.5f) * size_.height};
        const Point fallen{0, -look.gravity * age * age / 2};
        const Point place = turned(look.swirl * age).apply(start + way.apply({flown, 0}) + fallen);

        const float size = luck.between(0.7f, 1.3f) * std::lerp(look.size.from, look.size.to, part);
        const bool turns = look.turn.from != look.turn.to;
        float angle = luck.between(0, turns ? 360.f : 0.f) + luck.between(look.turn) * age;
        if (look.follows) {
            const Point heading = way.apply({speed * slowed, 0}) + Point{0, -look.gravity * age};
            angle = std::atan2(heading.y, heading.x) * 180 / std::numbers::pi_v<float>;
        }
        const Transform own = moved(place + Point{size_.width / 2, size_.height / 2}) * turned(angle);
        const Size whole{frame_->size.width * size, frame_->size.height * size};
        // With fadeIn 0.1 a copy is half visible at part 0.05; it begins to fade at about 0.55.
        const float shown = std::min({1.f, part / std::max(0.001f, look.fadeIn), 2.2f * (1 - part)});
        canvas.picture(*frame_, {-whole.width / 2, -whole.height / 2, whole.width, whole.height}, toScreen * own,
                       mixed(look.from, look.to, part), opacity * shown, look.blend);
    }
}

}  // namespace engine
