#pragma once
#include "engine/action.h"

namespace engine {

// Change the pace of an action: "in" starts gently, "out" ends gently, "in-out" does both.
// With a rate r, in runs at progress t to the power of r and out at t to the power of 1/r.
TimedPointer easeIn(TimedPointer action, float rate);
TimedPointer easeOut(TimedPointer action, float rate);
TimedPointer easeInOut(TimedPointer action, float rate);
TimedPointer easeExponentialIn(TimedPointer action);
TimedPointer easeExponentialOut(TimedPointer action);
TimedPointer easeExponentialInOut(TimedPointer action);
TimedPointer easeSineIn(TimedPointer action);
TimedPointer easeSineOut(TimedPointer action);
TimedPointer easeSineInOut(TimedPointer action);
// Swings like a spring; the period is a part of the whole length.
TimedPointer easeElasticIn(TimedPointer action, float period = 0.3f);
TimedPointer easeElasticOut(TimedPointer action, float period = 0.3f);
TimedPointer easeElasticInOut(TimedPointer action, float period = 0.45f);
TimedPointer easeBounceIn(TimedPointer action);
TimedPointer easeBounceOut(TimedPointer action);
TimedPointer easeBounceInOut(TimedPointer action);
// Goes back a little before it starts, or beyond the end.
TimedPointer easeBackIn(TimedPointer action);
TimedPointer easeBackOut(TimedPointer action);
TimedPointer easeBackInOut(TimedPointer action);

}  // namespace engine
