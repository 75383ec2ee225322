#include "engine/sharedPage.h"

#include <cstring>

namespace engine {

namespace {
constexpr int gap = 1;
}

SharedPage& sharedPage() {
    static SharedPage page;
    return page;
}

SharedPage::SharedPage() {
    pixels_.width = pixels_.height = side;
    pixels_.bytes.resize(static_cast<std::size_t>(side) * side * 4);
    texture_ = std::make_shared<Texture>(side, side);
    shelf_.y = side;
    Pixels spot{4, 4, std::vector<std::uint8_t>(4 * 4 * 4, 255)};
    const auto frame = add(spot, 1, true);
    auto inner = *frame;  // away from its edges, which are blended with what lies around
    inner.pixels = {frame->pixels.x + 1, frame->pixels.y + 1, 2, 2};
    white_ = std::make_shared<SpriteFrame>(inner);
}

SpriteFramePointer SharedPage::white() { return white_; }

// The interface's pictures fill the page from the top, glyphs from the bottom, both in shelves.
SpriteFramePointer SharedPage::add(const Pixels& pixels, float pixelsInAPoint, bool keep) {
    const int width = pixels.width + gap, height = pixels.height + gap;
    if (width > side || height > side) return nullptr;
    int x = 0, y = 0;
    if (keep) {
        if (shelfOfKept_.x + width > side)
            shelfOfKept_ = {0, shelfOfKept_.y + shelfOfKept_.height, 0};
        if (shelfOfKept_.y + height > shelf_.y) return nullptr;
        x = shelfOfKept_.x;
        y = shelfOfKept_.y;
        shelfOfKept_.x += width;
        shelfOfKept_.height = std::max(shelfOfKept_.height, height);
    } else {
        // A shelf of glyphs is as high as its first one, rounded up: sizes of text repeat.
        if (shelf_.x + width > side || height > shelf_.height) {
            const int shelfHeight = (height + 7) / 8 * 8;
            const int bottom = shelfOfKept_.y + shelfOfKept_.height;
            if (shelf_.y - shelfHeight < bottom) {
                if (side - shelfHeight < bottom) return nullptr;
                std::memset(pixels_.at(0, bottom), 0, static_cast<std::size_t>(side - bottom) * side * 4);
                shelf_ = {0, side, 0};
                ++generation_;
            }
            shelf_ = {0, shelf_.y - shelfHeight, shelfHeight};
        }
        x = shelf_.x;
        y = shelf_.y;
        shelf_.x += width;
    }
    for (int row = 0; row < pixels.height; ++row)
        std::memcpy(pixels_.at(x, y + row), pixels.at(0, row), static_cast<std::size_t>(pixels.width) * 4);
    changedLeft_ = std::min(changedLeft_, x);
    changedTop_ = std::min(changedTop_, y);
    changedRight_ = std::max(changedRight_, x + pixels.width);
    changedBottom_ = std::max(changedBottom_, y + pixels.height);
    SpriteFrame frame;
    frame.texture = texture_;
    frame.pixels = {static_cast<float>(x), static_cast<float>(y), static_cast<float>(pixels.width),
                    static_cast<float>(pixels.height)};
    frame.size = {frame.pixels.width / pixelsInAPoint, frame.pixels.height / pixelsInAPoint};
    return std::make_shared<SpriteFrame>(std::move(frame));
}

void SharedPage::upload() {
    if (changedRight_ <= changedLeft_) return;
    texture_->update(changedLeft_, changedTop_, changedRight_ - changedLeft_, changedBottom_ - changedTop_,
                     pixels_.at(changedLeft_, changedTop_), side * 4);
    changedLeft_ = changedTop_ = side;
    changedRight_ = changedBottom_ = 0;
}

}  // namespace engine
