/*
 * Wraps a timed action in another that bends its progress, so that the motion speeds up, slows
 * down, swings or bounces within the same duration. Each curve describes only a gentle start; the
 * forms for the end and for both ends are mirrored from it. The functions at the bottom pair a
 * curve with a form and, where it takes one, a parameter.
 */
#include "engine/easing.h"

#include <array>
#include <cmath>
#include <numbers>

namespace engine {

namespace {
constexpr float pi = std::numbers::pi_v<float>;

// Gentle starts; the other two forms follow from each.
float power(float t, float rate) { return std::pow(t, rate); }
// Gives 1/1024 at t = 0 instead of 0, which does no harm as Eased::update() doesn't bend the ends.
float exponential(float t, float) { return std::pow(2.f, 10 * (t - 1)); }
float sine(float t, float) { return 1 - std::cos(t * pi / 2); }
// Swings around 0 that double with every tenth of the time and reach 1 at the end. The period is a
// divisor, so it must not be 0.
float elastic(float t, float period) {
    return -std::pow(2.f, 10 * (t - 1)) * std::sin((t - 1 - period / 4) * 2 * pi / period);
}
// Goes below 0 first, to about -0.09 at t = 0.5, and crosses 0 near t = 0.63.
float back(float t, float) { return t * t * (2.70158f * t - 1.70158f); }
float bounce(float t, float) {
    // A ball that falls, seen backwards: arcs that get higher.
    float rest = 1 - t;
    // Each row has the end of an arc, its middle and its offset there. For t = 0.5, rest is 0.5
    // and falls in the second row: 7.5625 * 0.04545² + 0.75 is 0.7656, so the result is 0.2344.
    for (const auto& [until, middle, low] : {std::array{1 / 2.75f, 0.f, 0.f},
                                             {2 / 2.75f, 1.5f / 2.75f, 0.75f},
                                             {2.5f / 2.75f, 2.25f / 2.75f, 0.9375f},
                                             {2.f, 2.625f / 2.75f, 0.984375f}})
        if (rest < until) return 1 - (7.5625f * (rest - middle) * (rest - middle) + low);
    return 0;
}

enum class Form { in, out, inOut };

class Eased final : public Timed {
public:
    using Curve = float (*)(float, float);
    // The base is initialised first, so `action` can still be asked for its seconds before it is
    // moved.
    Eased(TimedPointer action, Curve curve, Form form, float parameter)
        : Timed(action->seconds()), action_(std::move(action)), curve_(curve), form_(form), parameter_(parameter) {}
    void begin(Node& node) override { action_->start(node); }
    // Start and end go through unbent, so the action ends exactly where it would without easing.
    void update(Node& node, float t) override { action_->update(node, t <= 0 || t >= 1 ? t : eased(t)); }

private:
    // `out` is the curve turned round in time and value. `inOut` runs it at half height and double
    // speed, then mirrored: with power and a rate of 2, 0.25 gives 0.125 and 0.75 gives 0.875.
    float eased(float t) const {
        if (form_ == Form::in) return curve_(t, parameter_);
        if (form_ == Form::out) return 1 - curve_(1 - t, parameter_);
        return t < 0.5f ? curve_(2 * t, parameter_) / 2 : 1 - curve_(2 - 2 * t, parameter_) / 2;
    }

    TimedPointer action_;
    Curve curve_;
    Form form_;
    float parameter_;
};

TimedPointer ease(TimedPointer action, Eased::Curve curve, Form form, float parameter = 0) {
    return std::make_shared<Eased>(std::move(action), curve, form, parameter);
}
}  // namespace

TimedPointer easeIn(TimedPointer action, float rate) { return ease(std::move(action), power, Form::in, rate); }
// Uses the inverse power instead of the mirrored form: a rate of 2 takes 0.25 to 0.5, where
// Form::out would give 0.4375. The rate must not be 0.
TimedPointer easeOut(TimedPointer action, float rate) { return ease(std::move(action), power, Form::in, 1 / rate); }
TimedPointer easeInOut(TimedPointer action, float rate) { return ease(std::move(action), power, Form::inOut, rate); }
TimedPointer easeExponentialIn(TimedPointer action) { return ease(std::move(action), exponential, Form::in); }
TimedPointer easeExponentialOut(TimedPointer action) { return ease(std::move(action), exponential, Form::out); }
TimedPointer easeExponentialInOut(TimedPointer action) { return ease(std::move(action), exponential, Form::inOut); }
TimedPointer easeSineIn(TimedPointer action) { return ease(std::move(action), sine, Form::in); }
TimedPointer easeSineOut(TimedPointer action) { return ease(std::move(action), sine, Form::out); }
TimedPointer easeSineInOut(TimedPointer action) { return ease(std::move(action), sine, Form::inOut); }
// The period is a share of the whole duration; a shorter one gives more swings.
TimedPointer easeElasticIn(TimedPointer action, float period) {
    return ease(std::move(action), elastic, Form::in, period);
}
TimedPointer easeElasticOut(TimedPointer action, float period) {
    return ease(std::move(action), elastic, Form::out, period);
}
TimedPointer easeElasticInOut(TimedPointer action, float period) {
    return ease(std::move(action), elastic, Form::inOut, period);
}
TimedPointer easeBounceIn(TimedPointer action) { return ease(std::move(action), bounce, Form::in); }
TimedPointer easeBounceOut(TimedPointer action) { return ease(std::move(action), bounce, Form::out); }
TimedPointer easeBounceInOut(TimedPointer action) { return ease(std::move(action), bounce, Form::inOut); }
TimedPointer easeBackIn(TimedPointer action) { return ease(std::move(action), back, Form::in); }
TimedPointer easeBackOut(TimedPointer action) { return ease(std::move(action), back, Form::out); }
TimedPointer easeBackInOut(TimedPointer action) { return ease(std::move(action), back, Form::inOut); }

}  // namespace engine
