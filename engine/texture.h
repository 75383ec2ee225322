#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/geometry.h"
#include "engine/pixels.h"

struct SDL_Texture;

namespace engine {

// A picture in the graphics memory.
class Texture {
public:
    explicit Texture(const Pixels& pixels);
    // One to draw into.
    Texture(int width, int height);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    void update(int x, int y, int width, int height, const std::uint8_t* bytes, int bytesInARow);
    // To be called when the picture is drawn far smaller than it is: otherwise its lines look jagged.
    void keepSmooth() {
        if (!smooth_) addSmallerSizes();
    }

    // Counts up whenever any texture looks different from now on: pictures that show it have to be drawn again.
    static inline unsigned changes = 0;

    SDL_Texture* handle = nullptr;
    int width = 0, height = 0;

private:
    void addSmallerSizes();
    bool smooth_ = false;
};

// A named part of a texture, as sprites show it.
struct SpriteFrame {
    std::shared_ptr<Texture> texture;
    Rect pixels;  // in the texture, from its top left
    Size size;    // in points
    // How far the parts that nine-slices keep unstretched reach inwards, in points; all 0 when nobody said.
    struct Insets {
        float left = 0, top = 0, right = 0, bottom = 0;
        bool operator==(const Insets&) const = default;
    } insets;
    std::string name;
    // Points that a figure's pictures share, from the lower left, in points: where it stands, and where a part turns.
    Point origin, pivot;
    // Of a figure: how it moves ("pounce"), and how many degrees its arm turns to reach back and to strike.
    std::string moves;
    float back = 0, struck = 0;
};
using SpriteFramePointer = std::shared_ptr<const SpriteFrame>;

}  // namespace engine
