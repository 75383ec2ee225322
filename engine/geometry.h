#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine {

// Points of the design area: x to the right, y upwards, origin at the bottom left.
struct Point {
    float x = 0, y = 0;
    Point operator+(Point other) const { return {x + other.x, y + other.y}; }
    Point operator-(Point other) const { return {x - other.x, y - other.y}; }
    Point operator*(float factor) const { return {x * factor, y * factor}; }
    bool operator==(const Point&) const = default;
};

struct Size {
    float width = 0, height = 0;
    bool operator==(const Size&) const = default;
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    bool contains(Point point) const {
        return point.x >= x && point.y >= y && point.x <= x + width && point.y <= y + height;
    }
    Rect intersection(const Rect& other) const {
        const float left = std::max(x, other.x), bottom = std::max(y, other.y);
        return {left, bottom, std::max(0.f, std::min(x + width, other.x + other.width) - left),
                std::max(0.f, std::min(y + height, other.y + other.height) - bottom)};
    }
    bool operator==(const Rect&) const = default;
};

struct Color {
    std::uint8_t red = 255, green = 255, blue = 255;
    bool operator==(const Color&) const = default;
};

// Maps (x, y) to (a x + c y + x0, b x + d y + y0).
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, x = 0, y = 0;

    Point apply(Point point) const { return {a * point.x + c * point.y + x, b * point.x + d * point.y + y}; }
    // First `inner`, then this one.
    Transform operator*(const Transform& inner) const {
        const Point origin = apply({inner.x, inner.y});
        return {a * inner.a + c * inner.b,
                b * inner.a + d * inner.b,
                a * inner.c + c * inner.d,
                b * inner.c + d * inner.d,
                origin.x,
                origin.y};
    }
    // A transform without area (a scale of 0) has no inverse: everything lands far outside any node.
    Transform inverse() const {
        const float area = a * d - b * c;
        if (std::fabs(area) < 1e-9f) return {0, 0, 0, 0, -1e9f, -1e9f};
        const Transform turned{d / area, -b / area, -c / area, a / area, 0, 0};
        const Point origin = turned.apply({x, y});
        return {turned.a, turned.b, turned.c, turned.d, -origin.x, -origin.y};
    }
    // The smallest upright rectangle around a rectangle carried over.
    Rect bounds(const Rect& rect) const {
        const Point corners[] = {apply({rect.x, rect.y}), apply({rect.x + rect.width, rect.y}),
                                 apply({rect.x, rect.y + rect.height}),
                                 apply({rect.x + rect.width, rect.y + rect.height})};
        Point low = corners[0], high = corners[0];
        for (const Point corner : corners) {
            low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
            high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
        }
        return {low.x, low.y, high.x - low.x, high.y - low.y};
    }
};

}  // namespace engine
