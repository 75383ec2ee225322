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
    inner.pixels = {frame->pixels.x + 1, frame->pixels.y + 1, 2, 2};
    white_ = std::make_shared<SpriteFrame>(inner);
}

SpriteFramePointer SharedPage::white() { return white_; }

// The interface's pictures fill the first page from the top, glyphs from the bottom, both in shelves.
SpriteFramePointer SharedPage::add(const Pixels& pixels, float pixelsInAPoint, bool keep) {
    const int width = pixels.width + gap, height = pixels.height + gap;
    if (width > side || height > side) return nullptr;
    Shelf* shelf = &kept_;
    if (keep) {
        if (kept_.x + width > side) kept_ = {0, kept_.y + kept_.height, 0};
        if (kept_.y + height > pages_.front().glyphs.y) return nullptr;
        kept_.height = std::max(kept_.height, height);
    } else {
        if (!findShelf(width, height)) {
            if (!thrownOut_) throwOutGlyphs();
            if (!findShelf(width, height)) {
                if (pages_.size() == mostPages) return nullptr;
                pages_.emplace_back();
                findShelf(width, height);
            }
        }
        shelf = &pages_.back().glyphs;
    }
    Page& page = keep ? pages_.front() : pages_.back();
    page.put(pixels, shelf->x, shelf->y);
    SpriteFrame frame;
    frame.texture = page.texture;
    frame.pixels = {static_cast<float>(shelf->x), static_cast<float>(shelf->y), static_cast<float>(pixels.width),
                    static_cast<float>(pixels.height)};
    frame.size = {frame.pixels.width / pixelsInAPoint, frame.pixels.height / pixelsInAPoint};
    shelf->x += width;
    return std::make_shared<SpriteFrame>(std::move(frame));
}

bool SharedPage::findShelf(int width, int height) {
    Shelf& shelf = pages_.back().glyphs;
    if (shelf.x + width <= side && height <= shelf.height) return true;
    // A shelf of glyphs is as high as its first one, rounded up: sizes of text repeat.
    const int shelfHeight = (height + 7) / 8 * 8;
    if (shelf.y - shelfHeight < (pages_.size() == 1 ? kept_.y + kept_.height : 0)) return false;
    shelf = {0, shelf.y - shelfHeight, shelfHeight};
    return true;
}

void SharedPage::throwOutGlyphs() {
    pages_.resize(1);
    const int bottom = kept_.y + kept_.height;
    Page& page = pages_.front();
    if (bottom < side) std::memset(page.pixels.at(0, bottom), 0, static_cast<std::size_t>(side - bottom) * side * 4);
    page.glyphs = {0, side, 0};
    ++generation_;
    thrownOut_ = true;
}

SharedPage::Page::Page() : texture(std::make_shared<Texture>(side, side)) {
    pixels.width = pixels.height = side;
    pixels.bytes.resize(static_cast<std::size_t>(side) * side * 4);
}

void SharedPage::Page::put(const Pixels& picture, int x, int y) {
    for (int row = 0; row < picture.height; ++row)
        std::memcpy(pixels.at(x, y + row), picture.at(0, row), static_cast<std::size_t>(picture.width) * 4);
    changedLeft = std::min(changedLeft, x);
    changedTop = std::min(changedTop, y);
    changedRight = std::max(changedRight, x + picture.width);
    changedBottom = std::max(changedBottom, y + picture.height);
}

void SharedPage::upload() {
    thrownOut_ = false;
    for (Page& page : pages_) {
        if (page.changedRight <= page.changedLeft) continue;
        page.texture->update(page.changedLeft, page.changedTop, page.changedRight - page.changedLeft,
                             page.changedBottom - page.changedTop, page.pixels.at(page.changedLeft, page.changedTop),
                             side * 4);
        page.changedLeft = page.changedTop = side;
        page.changedRight = page.changedBottom = 0;
    }
}

}  // namespace engine
