#pragma once
#include <functional>
#include <memory>

#include "engine/texture.h"

namespace engine {

// The one texture that glyphs and the interface's pictures share, so that a whole window is drawn in one batch.
// What is added is uploaded once a frame, before drawing: updating a texture between draws that use it is slow.
class SharedPage {
public:
    static constexpr int side = 2048;

    // Finds room for a picture; nothing when the page is full. `keep` is for the interface's own pictures: glyphs
    // may be thrown out all together when the page is full, and are then drawn anew.
    SpriteFramePointer add(const Pixels& pixels, float pixelsInAPoint, bool keep);
    SpriteFramePointer white();
    // Counts up whenever the glyphs were thrown out: who keeps frames of glyphs must fetch them again.
    unsigned generation() const { return generation_; }
    void upload();

private:
    struct Shelf {
        int x = 0, y = 0, height = 0;
    };
    SharedPage();
    friend SharedPage& sharedPage();

    Pixels pixels_;
    std::shared_ptr<Texture> texture_;
    SpriteFramePointer white_;
    Shelf shelf_, shelfOfKept_;
    int changedLeft_ = side, changedTop_ = side, changedRight_ = 0, changedBottom_ = 0;
    unsigned generation_ = 0;
};
SharedPage& sharedPage();

}  // namespace engine
