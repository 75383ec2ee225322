/*
 * Packs small pictures into large shared textures and hands out frames that point into them. `add`
 * finds a place on a shelf, copies the pixels into the page's bytes and notes the changed
 * rectangle; `upload` later sends those rectangles to the textures. Kept pictures live on the
 * first page only and stay, while glyphs may be thrown out together or spill onto further pages.
 */
#include "engine/sharedPage.h"

#include <cstring>

namespace engine {

namespace {
constexpr int gap = 1;
constexpr std::size_t mostPages = 8;
}  // namespace

SharedPage& sharedPage() {
    static SharedPage page;
    return page;
}

SharedPage::SharedPage() {
    Pixels spot{4, 4, std::vector<std::uint8_t>(4 * 4 * 4, 255)};
    const auto frame = add(spot, 1, true);
    auto inner = *frame;  // away from its edges, which are blended with what lies around
    // The inner frame covers 2 by 2 of the 4 by 4 white pixels.
    inner.pixels = {frame->pixels.x + 1, frame->pixels.y + 1, 2, 2};
    white_ = std::make_shared<SpriteFrame>(inner);
}

SpriteFramePointer SharedPage::white() { return white_; }

// The interface's pictures fill the first page from the top, glyphs from the bottom, both in shelves.
SpriteFramePointer SharedPage::add(const Pixels& pixels, float pixelsInAPoint, bool keep) {
    const int width = pixels.width + gap, height = pixels.height + gap;
    // The gap counts, so the largest picture is 2047 pixels on a side.
    if (width > side || height > side) return nullptr;
    Shelf* shelf = &kept_;
    if (keep) {
        if (kept_.x + width > side) kept_ = {0, kept_.y + kept_.height, 0};
        // Shelves of glyphs already there are not thrown out for a kept picture.
        if (kept_.y + height > pages_.front().glyphs.y) return nullptr;
        kept_.height = std::max(kept_.height, height);
    } else {
        if (!findShelf(width, height)) {
            // At most once between uploads, since glyphs placed for this frame would go as well.
            // After that, more pages are the way out.
            if (!thrownOut_) throwOutGlyphs();
            if (!findShelf(width, height)) {
                if (pages_.size() == mostPages) return nullptr;
                pages_.emplace_back();
                // Can't fail: an empty page takes any height let through above, even rounded up to
                // a multiple of 8.
                findShelf(width, height);
            }
        }
        shelf = &pages_.back().glyphs;
    }
    // Taken only now, because adding or dropping pages may move them in memory.
    Page& page = keep ? pages_.front() : pages_.back();
    page.put(pixels, shelf->x, shelf->y, keep ? page.changedPictures : page.changedGlyphs);
    SpriteFrame frame;
    frame.texture = page.texture;
    frame.pixels = {static_cast<float>(shelf->x), static_cast<float>(shelf->y), static_cast<float>(pixels.width),
                    static_cast<float>(pixels.height)};
    // In points: 40 pixels at 2 pixels in a point are 20.
    frame.size = {frame.pixels.width / pixelsInAPoint, frame.pixels.height / pixelsInAPoint};
    shelf->x += width;
    return std::make_shared<SpriteFrame>(std::move(frame));
}

bool SharedPage::findShelf(int width, int height) {
    Shelf& shelf = pages_.back().glyphs;
    if (shelf.x + width <= side && height <= shelf.height) return true;
    // A shelf of glyphs is as high as its first one, rounded up: sizes of text repeat.
    const int shelfHeight = (height + 7) / 8 * 8;
    // A height of 22 takes a shelf of 24, so the first one starts at 2048 - 24 = 2024. On the
    // first page shelves stop at the kept pictures. If there is no room, the current shelf stays
    // as it was.
    if (shelf.y - shelfHeight < (pages_.size() == 1 ? kept_.y + kept_.height : 0)) return false;
    shelf = {0, shelf.y - shelfHeight, shelfHeight};
    return true;
}

void SharedPage::throwOutGlyphs() {
    pages_.resize(1);
    const int bottom = kept_.y + kept_.height;
    Page& page = pages_.front();
    // `put` writes only the picture itself, so the gap beside a new glyph would otherwise hold
    // remains of old ones.
    if (bottom < side) std::memset(page.at(0, bottom), 0, static_cast<std::size_t>(side - bottom) * side * 4);
    page.glyphs = {0, side, 0};
    ++generation_;
    thrownOut_ = true;
}

void SharedPage::Changed::add(int x, int y, int width, int height) {
    // An unused rectangle starts inside out, with left at `side` and right at 0, so the first
    // picture sets all four edges.
    left = std::min(left, x);
    top = std::min(top, y);
    right = std::max(right, x + width);
    bottom = std::max(bottom, y + height);
}

void SharedPage::Page::put(const Pixels& picture, int x, int y, Changed& changed) {
    for (int row = 0; row < picture.height; ++row)
        std::memcpy(at(x, y + row), picture.at(0, row), static_cast<std::size_t>(picture.width) * 4);
    changed.add(x, y, picture.width, picture.height);
}

void SharedPage::upload() {
    thrownOut_ = false;
    for (Page& page : pages_)
        for (Changed* changed : {&page.changedPictures, &page.changedGlyphs}) {
            // Pictures and glyphs have a rectangle each, as one around both could span nearly the
            // whole page. Nothing added leaves right at 0, and is skipped.
            if (changed->right <= changed->left) continue;
            page.texture->update(changed->left, changed->top, changed->right - changed->left,
                                 changed->bottom - changed->top, page.at(changed->left, changed->top), side * 4);
            *changed = {};
        }
}

}  // namespace engine
