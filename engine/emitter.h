#pragma once
#include <optional>

#include "engine/sprite.h"

namespace engine {

// Many copies of one picture that fly off, fall, turn and fade: sparks, petals, smoke. Without a picture they are soft
// spots of light. Where each one is follows from the time alone.
class Emitter : public Node {
public:
    struct Range {
        float from = 0, to = 0;
    };
    struct Look {
        int count = 20;
        float life = 0.6f;            // seconds of each
        float spread = 0;             // seconds over which they start; 0: all at once
        bool loop = false;            // goes on for ever
        Range speed{120, 260};        // points a second
        Range direction{0, 360};      // degrees, 0 is to the right, 90 up
        float gravity = 0, drag = 0;  // how much faster it falls, and the part of its speed that it loses, a second
        Range size{1, 0};             // scale at the beginning and the end
        Range turn;                   // degrees a second
        bool follows = false;         // points where it flies
        float swirl = 0;              // degrees a second round the middle
        Color from, to;
        float fadeIn = 0.1f;  // the part of its life in which it appears
        Blend blend = Blend::add;
    } look;

    Emitter();
    void setPicture(std::string_view picture);
    // Begins anew when it shows again.
    void setVisible(bool visible) override;

protected:
    void draw(Canvas& canvas, const Transform& toScreen, float opacity) override;

private:
    SpriteFramePointer frame_;
    std::optional<double> start_;  // when it was first drawn
    double now_ = 0;
    std::uint32_t seed_;
};

}  // namespace engine
