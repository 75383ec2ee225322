/*
 * Draws a cloud of glowing sparks by working each of them out afresh. `draw` takes the age of a
 * spark from the director's clock, and `chance` turns the spark's number into its place, speed and
 * size. The same number gives the same values, so a spark moves smoothly from one draw to the
 * next. Nodes of this class share one spot picture and differ by `seed_`.
 */
#include "engine/particles.h"

#include <cmath>

#include "engine/director.h"
#include "engine/sharedPage.h"

namespace engine {

namespace {
constexpr float life = 1.8f, largest = 30;  // of one spark, in seconds and points

// A soft round spot, on the page that all of the interface shares.
const SpriteFramePointer& spot() {
    static const SpriteFramePointer frame = [] {
        constexpr int size = 32;
        Pixels pixels{size, size, std::vector<std::uint8_t>(4 * size * size)};
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x) {
                const float away =
                    std::hypot(static_cast<float>(x) + 0.5f - size / 2, static_cast<float>(y) + 0.5f - size / 2);
                const float light = std::max(0.f, 1 - away / (size / 2));
                // All four bytes are equal, which is white already multiplied by its alpha. At
                // light 0.5 that is 255 * 0.25 * 1, cut to 63.
                std::fill_n(pixels.at(x, y), 4,
                            static_cast<std::uint8_t>(255 * light * light * std::min(1.f, 0.5f + light)));
            }
        return sharedPage().add(pixels, 1, true);
    }();
    return frame;
}

// Between 0 and 1, always the same for the same spark.
float chance(std::uint32_t spark, std::uint32_t what) {
    std::uint32_t value = spark * 2654435761u + what * 40503u + 12345u;
    value = (value ^ (value >> 15)) * 2246822519u;
    value = (value ^ (value >> 13)) * 3266489917u;
    // The shift leaves 24 bits, which a float holds exactly, so the result never reaches 1.
    return static_cast<float>((value ^ (value >> 16)) >> 8) / static_cast<float>(1 << 24);
}
}  // namespace

Particles::Particles() {
    anchor_ = {0.5f, 0.5f};
    setSize(100, 100);
    static std::uint32_t made = 0;
    seed_ = ++made * 7919u;
}

void Particles::draw(Canvas& canvas, const Transform& toScreen, float opacity) {
    if (!spot()) return;
    // Where a spark is follows from the time alone, so none needs to be kept.
    for (int index = 0; index < count_; ++index) {
        // The fraction spreads births evenly over a life. At 2.7 seconds, index 3 of 30 has 1.5 +
        // 0.1 = 1.6 lives: one is over and the age is 0.6. The next whole life gets another number
        // below, and so another place.
        const double lives = director.time() / life + static_cast<double>(index) / count_;
        const double whole = std::floor(lives);
        const auto age = static_cast<float>(lives - whole);
        const auto spark = seed_ + static_cast<std::uint32_t>(whole) * 977u + static_cast<std::uint32_t>(index);
        const float sway = std::sin((age + chance(spark, 0)) * 6) * 0.04f;
        const float x = 0.05f + 0.9f * chance(spark, 1) + sway;
        const float y = 0.4f * chance(spark, 2) + age * (0.35f + 0.35f * chance(spark, 3));
        // Grows during the first fifth of its life and shrinks to nothing at age 1, so the jump to
        // a new place isn't seen.
        const float size = largest * (0.4f + 0.6f * chance(spark, 4)) * std::min(1.f, 5 * age) * std::sqrt(1 - age);
        const auto mixed = [&](float from, float to) { return std::clamp(std::lerp(from, to, age), 0.f, 1.f); };
        const auto shade = [&](float from, float to) { return static_cast<std::uint8_t>(255 * mixed(from, to)); };
        canvas.picture(*spot(), {x * size_.width - size / 2, y * size_.height - size / 2, size, size}, toScreen,
                       {shade(start_.red, end_.red), shade(start_.green, end_.green), shade(start_.blue, end_.blue)},
                       opacity * mixed(start_.alpha, end_.alpha), Blend::add);
    }
}

}  // namespace engine
