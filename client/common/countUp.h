/*
 * Animates a digit display towards a number along a quadratic curve.
 */
#pragma once
#include "engine/action.h"
#include "engine/digital.h"

// Lets a number run up from 0, fast at first.
inline void countUp(engine::Digital& digits, std::uint32_t number, float seconds) {
    // The share shown is 1 - left * left: at half the time, 1000 reads 750.
    digits.SetNumber(0);
    digits.runAction(engine::change(seconds, [number](engine::Node&) {
        return [number](engine::Node& node, float progress) {
            const double left = 1 - static_cast<double>(progress);
            static_cast<engine::Digital&>(node).SetNumber(static_cast<std::uint32_t>(number * (1 - left * left)));
        };
    }));
}
