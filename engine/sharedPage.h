#pragma once
#include <cstdint>
#include <cstdlib>
#include <memory>
#include <vector>

#include "engine/texture.h"

namespace engine {

// The one texture that glyphs and the interface's pictures share, so that a whole window is drawn in one batch.
// What is added is uploaded once a frame, before drawing: updating a texture between draws that use it is slow.
class SharedPage {
public:
    static constexpr int side = 2048;

    // Finds room for a picture; nothing when the page is full. `keep` is for the interface's own pictures: glyphs
    // may be thrown out all together when the page is full, and are then drawn anew. Only a frame that shows more of
    // them than the page holds gets further pages.
    SpriteFramePointer add(const Pixels& pixels, float pixelsInAPoint, bool keep);
    SpriteFramePointer white();
    // Counts up whenever the glyphs were thrown out: who keeps frames of glyphs must fetch them again.
    unsigned generation() const { return generation_; }
    void upload();
    // The glyphs go; whoever shows some has them drawn anew.
    void throwOutGlyphs();

private:
    struct Shelf {
        int x = 0, y = 0, height = 0;
    };
    struct Changed {
        void add(int x, int y, int width, int height);
        int left = side, top = side, right = 0, bottom = 0;
    };
    struct Free {
        void operator()(std::uint8_t* bytes) const { std::free(bytes); }
    };
    struct Page {
        std::uint8_t* at(int x, int y) { return &bytes[4 * (static_cast<std::size_t>(y) * side + x)]; }
        void put(const Pixels& picture, int x, int y, Changed& changed);

        std::shared_ptr<Texture> texture = std::make_shared<Texture>(side, side);
        // Rows that nobody has written take no memory yet.
        std::unique_ptr<std::uint8_t[], Free> bytes{
            static_cast<std::uint8_t*>(std::calloc(static_cast<std::size_t>(side) * side, 4))};
        Shelf glyphs{0, side, 0};
        Changed changedPictures, changedGlyphs;  // far apart
    };
    SharedPage();
    friend SharedPage& sharedPage();
    // The place for a glyph on the last page.
    bool findShelf(int width, int height);

    std::vector<Page> pages_{1};
    SpriteFramePointer white_;
    Shelf kept_;
    unsigned generation_ = 0;
    bool thrownOut_ = false;  // in this frame
};
SharedPage& sharedPage();

}  // namespace engine
