#pragma once
#include "engine/action.h"
#include "engine/sprite.h"

namespace engine {

// Shows a part of its picture: a bar that fills from the left (from the right when flipped), or a clock's sweep.
class ProgressTimer : public Sprite {
public:
    enum class Type : std::uint8_t { radial, bar };  // as numbered in the widgets

    using Sprite::Sprite;

    float percentage() const { return percentage_; }
    // Takes anything that a division brings: what lies outside counts as empty or full, 0 / 0 as empty.
    void setPercentage(float percentage);
    Type type() const { return type_; }
    void setType(Type type) { type_ = type; }

protected:
    void draw(Canvas& canvas, const Transform& toScreen, float opacity) override;

private:
    void drawSweep(Canvas& canvas, const Transform& toScreen, float opacity) const;

    float percentage_ = 0;
    Type type_ = Type::bar;
};

// For progress timers; other nodes don't change.
TimedPointer progressTo(float seconds, float percentage);
TimedPointer progressFromTo(float seconds, float from, float to);

}  // namespace engine
