/*
 * Draws pictures whole, mirrored, grey or in nine parts, and layers of plain colour. A sprite
 * holds a frame and, when grey is asked for, its grey twin; both `draw` and `drawStretched` take
 * whichever `shown` picks. `NineSlice` sends its whole size through `drawStretched`, which cuts
 * the picture into a grid of three by three, keeps the corners and stretches or repeats the rest.
 */
#include "engine/sprite.h"

#include <cmath>

#include "engine/director.h"
#include "engine/pictures.h"

namespace engine {

Sprite::Sprite(std::string_view picture) : Sprite() { setPicture(picture); }

void Sprite::setFrame(SpriteFramePointer frame) {
    frame_ = std::move(frame);
    // Any size set before is lost, on a NineSlice too, so set the size after the picture. A null
    // frame leaves the size as it was.
    if (frame_) setSize(frame_->size);
    greyFrame_ = grey_ ? pictures.grey(frame_) : nullptr;
}

void Sprite::setPicture(std::string_view picture) { setFrame(pictures.find(picture)); }

void Sprite::setGrey(bool grey) {
    grey_ = grey;
    // The twin is made when first needed and kept when grey is turned off, so switching back costs
    // nothing until the frame changes.
    if (grey && frame_ && !greyFrame_) greyFrame_ = pictures.grey(frame_);
}

void Sprite::draw(Canvas& canvas, const Transform& toScreen, float opacity) {
    if (!frame_) return;
    Rect part{0, 0, 1, 1};
    // Starts at the right edge and runs back by the full width, which mirrors the picture.
    if (flipped_) part = {1, 0, -1, 1};
    canvas.picturePart(*shown(), part, {0, 0, size_.width, size_.height}, toScreen, color_, opacity, blend_);
}

void Sprite::drawStretched(Canvas& canvas, const Rect& target, SpriteFrame::Insets insets, const Transform& toScreen,
                           float opacity, bool repeated) const {
    if (!frame()) return;
    const SpriteFrame& picture = *shown();
    // Insets that are all zero count as none given.
    if (insets == SpriteFrame::Insets{}) insets = picture.insets;
    if (insets == SpriteFrame::Insets{})
        insets = {picture.size.width / 3, picture.size.height / 3, picture.size.width / 3, picture.size.height / 3};
    // A target smaller than the corners shrinks them.
    const float across = std::min(1.f, target.width / std::max(1.f, insets.left + insets.right));
    const float along = std::min(1.f, target.height / std::max(1.f, insets.top + insets.bottom));
    const float columns[] = {0, insets.left * across, target.width - insets.right * across, target.width};
    const float rows[] = {0, insets.bottom * along, target.height - insets.top * along, target.height};
    // The cuts in the picture, as fractions of it, use the full insets: shrunken corners still
    // show all of their picture.
    const float u[] = {0, insets.left / picture.size.width, 1 - insets.right / picture.size.width, 1};
    const float v[] = {0, insets.bottom / picture.size.height, 1 - insets.top / picture.size.height, 1};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            const Rect part{target.x + columns[column], target.y + rows[row], columns[column + 1] - columns[column],
                            rows[row + 1] - rows[row]};
            if (part.width <= 0 || part.height <= 0) continue;
            const Rect source{u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]};
            // Whole copies only, each a little longer or shorter than it was drawn. The middle always stretches.
            const auto copies = [&](bool edge, float length, float drawn) {
                // An edge 100 long whose piece was drawn 30 long gets 3 copies of 33.3 each. One
                // shorter than half a piece still gets one copy.
                return repeated && edge && drawn > 0 ? std::max(1, static_cast<int>(std::lround(length / drawn))) : 1;
            };
            // Only the top and bottom edges repeat across, and only the left and right ones
            // upwards; corners are always single.
            const int wide = copies(column == 1 && row != 1, part.width, source.width * picture.size.width);
            const int high = copies(row == 1 && column != 1, part.height, source.height * picture.size.height);
            const Size one{part.width / static_cast<float>(wide), part.height / static_cast<float>(high)};
            for (int x = 0; x < wide; ++x)
                for (int y = 0; y < high; ++y)
                    canvas.picturePart(picture, source,
                                       {part.x + static_cast<float>(x) * one.width,
                                        part.y + static_cast<float>(y) * one.height, one.width, one.height},
                                       toScreen, color_, opacity, blend());
        }
}

NineSlice::NineSlice(std::string_view picture, SpriteFrame::Insets insets) : Sprite(picture), insets_(insets) {}

void NineSlice::draw(Canvas& canvas, const Transform& toScreen, float opacity) {
    drawStretched(canvas, {0, 0, size_.width, size_.height}, insets_, toScreen, opacity, repeated_);
}

void ColorLayer::draw(Canvas& canvas, const Transform& toScreen, float opacity) {
    canvas.rectangle({0, 0, size_.width, size_.height}, toScreen, color_, opacity);
}

bool ColorLayer::veils() const {
    // Holds only for a layer that isn't fully transparent, has a modal touch handler and is
    // exactly as large as the director says. Where the layer stands isn't looked at.
    return opacity() > 0 && touchHandler() && touchHandler()->modal && size_ == director.size();
}

}  // namespace engine
