#pragma once
#include <memory>
#include <vector>

#include "engine/geometry.h"
#include "engine/texture.h"

namespace engine {

enum class Blend : std::uint8_t { normal, add };

struct Vertex {
    Point place;                                                   // on the screen, in points
    Point texture;                                                 // in the texture, 0 to 1
    std::uint8_t red = 255, green = 255, blue = 255, alpha = 255;  // colours already multiplied by alpha
};

// Gathers what a frame draws and hands it on in as few batches as possible.
class Canvas {
public:
    // A frame of a sheet, stretched over a rectangle of the node.
    void picture(const SpriteFrame& frame, const Rect& target, const Transform& toScreen, Color color, float opacity,
                 Blend blend = Blend::normal);
    // The same with a part of the frame: a rectangle in fractions, from the lower left.
    void picturePart(const SpriteFrame& frame, const Rect& part, const Rect& target, const Transform& toScreen,
                     Color color, float opacity, Blend blend = Blend::normal);
    void rectangle(const Rect& target, const Transform& toScreen, Color color, float opacity);
    // Triangles of one's own: three vertices each.
    void triangles(const std::shared_ptr<Texture>& texture, const Vertex* vertices, std::size_t count,
                   Blend blend = Blend::normal);

    // What follows shows only inside this rectangle of the screen (and inside those around it).
    void pushClip(const Rect& screen);
    void popClip();
    // Whether something inside this rectangle of the screen could show: long lists have much that doesn't.
    bool shows(const Rect& screen) const {
        if (openClips_.empty()) return true;
        const Rect seen = screen.intersection(clips_[openClips_.back()]);
        return seen.width > 0 && seen.height > 0;
    }

    // Nothing reaches the screen before end(): glyphs that the frame needed are uploaded first.
    void begin(float pixelsInAPoint, float heightInPixels);
    // Draws only what lies inside this rectangle, in pixels from the upper left.
    void end(const Rect& part);
    std::size_t batches() const { return batches_.size(); }
    // Where it looks different from an earlier frame, in pixels from the upper left: nowhere when both gathered the
    // same, and no texture has changed.
    Rect changesSince(const Canvas& before) const;

private:
    struct Packed {
        float x, y;
        std::uint8_t red, green, blue, alpha;
        float u, v;
        bool operator==(const Packed&) const = default;
    };
    struct Batch {
        Texture* texture = nullptr;
        Blend blend = Blend::normal;
        int clip = -1;
        std::size_t firstVertex = 0, firstIndex = 0;
        bool operator==(const Batch&) const = default;
    };
    // Room for vertices in a batch that fits; answers the number of the first one within its batch.
    int room(const std::shared_ptr<Texture>& texture, Blend blend, std::size_t vertices);
    // Where the indices of a batch end.
    std::size_t endOf(std::size_t batch) const {
        return batch + 1 == batches_.size() ? indices_.size() : batches_[batch + 1].firstIndex;
    }

    std::vector<Packed> vertices_;
    std::vector<int> indices_;
    std::vector<Batch> batches_;
    std::vector<Rect> clips_;                         // all that the frame used
    std::vector<int> openClips_;                      // those that hold now, as places in clips_
    std::vector<std::shared_ptr<Texture>> textures_;  // kept until the frame is drawn
    float scale_ = 1, height_ = 0;
};

}  // namespace engine
