#pragma once
#include <numbers>

#include "engine/geometry.h"

namespace engine {

// Round the origin, to the left.
inline Transform turned(float degrees) {
    const float angle = degrees * std::numbers::pi_v<float> / 180, sine = std::sin(angle), cosine = std::cos(angle);
    return {cosine, sine, -sine, cosine, 0, 0};
}

inline Transform moved(Point way) { return {1, 0, 0, 1, way.x, way.y}; }

}  // namespace engine
