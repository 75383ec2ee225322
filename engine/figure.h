#pragma once
#include "engine/sprite.h"

namespace engine {

// Somebody who moves: a body that bends from its feet, and an arm that swings at the shoulder. Both are frames of the
// sheet "fighter/NAME"; a creature without an arm has a body only. Its place is where it stands, and its colour the
// light there: the ground throws it back, so that feet have all of it, and faces little.
class Figure : public Node {
public:
    struct Pose {
        float bend = 0;   // how far the head leans forward, in points
        float rear = 0;   // how far the front rises while the hind feet stay, in points
        float arm = 0;    // -100: drawn back, 100: has struck; each arm's sheet knows how far that is
        float flash = 0;  // 0 to 1: covered with white
        float trail = 0;  // 0 to 1: shadows that it leaves behind
    } pose;

    Figure() { anchor_ = {0.5f, 0}; }
    void setFigure(const std::string& name);
    // Its kind of movement, as its sheet says: timelines may be for some kinds only.
    std::string_view moves() const { return body_ ? std::string_view(body_->moves) : std::string_view(); }

protected:
    void draw(Canvas& canvas, const Transform& toScreen, float opacity) override;

private:
    void part(Canvas& canvas, const SpriteFrame& frame, float degrees, const Transform& toScreen, Color color,
              float opacity) const;

    SpriteFramePointer body_, arm_, whiteBody_, whiteArm_;
};

}  // namespace engine
