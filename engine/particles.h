#pragma once
#include "engine/sprite.h"

namespace engine {

// Sparks that rise from the lower part of the node's size and fade: the glow around something precious. Shown and
// hidden like any node; each spark turns from the first colour into the second.
class Particles : public Node {
public:
    // All from 0 to 1.
    struct Tone {
        float red = 1, green = 1, blue = 1, alpha = 1;
    };

    Particles();

    void setStartColor(Tone tone) { start_ = tone; }
    void setEndColor(Tone tone) { end_ = tone; }
    // How many there are at a time.
    void setCount(int count) { count_ = std::clamp(count, 0, 1000); }

protected:
    void draw(Canvas& canvas, const Transform& toScreen, float opacity) override;

private:
    Tone start_{1, 0.9f, 0.5f, 1}, end_{1, 0.4f, 0.1f, 0};
    int count_ = 30;
    std::uint32_t seed_;  // or all would move alike
};

}  // namespace engine
