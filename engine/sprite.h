#pragma once
#include <string_view>

#include "engine/canvas.h"
#include "engine/node.h"

namespace engine {

// A picture, placed by its anchor (the middle, unless another is set).
class Sprite : public Node {
public:
    Sprite() { anchor_ = {0.5f, 0.5f}; }
    explicit Sprite(SpriteFramePointer frame) : Sprite() { setFrame(std::move(frame)); }
    // A frame of a sheet or a picture file.
    explicit Sprite(std::string_view picture);

    const SpriteFramePointer& frame() const { return frame_; }
    // Takes on the frame's size. Without one it shows nothing.
    void setFrame(SpriteFramePointer frame);
    void setPicture(std::string_view picture);
    void setFlipped(bool flipped) { flipped_ = flipped; }
    bool flipped() const { return flipped_; }
    // In shades of grey: what is missing or locked.
    void setGrey(bool grey);
    bool grey() const { return grey_; }
    void setBlend(Blend blend) { blend_ = blend; }
    Blend blend() const { return blend_; }

protected:
    void draw(Canvas& canvas, const Transform& toScreen, float opacity) override;
    // Fills a part of the node and keeps the corners' size. Without insets those of the frame count.
    void drawStretched(Canvas& canvas, const Rect& target, SpriteFrame::Insets insets, const Transform& toScreen,
                       float opacity, bool repeated = false) const;
    // What is drawn: the frame, or its grey twin.
    const SpriteFramePointer& shown() const { return grey_ && greyFrame_ ? greyFrame_ : frame_; }

private:
    SpriteFramePointer frame_, greyFrame_;
    Blend blend_ = Blend::normal;
    bool flipped_ = false, grey_ = false;
};

// A picture whose corners keep their size while the middle stretches. Any size can be set.
class NineSlice : public Sprite {
public:
    NineSlice() = default;
    // Without insets those of the frame count, and if it has none, a third from each side.
    explicit NineSlice(std::string_view picture, SpriteFrame::Insets insets = {});
    // Edges show copies side by side instead of one that is stretched: bamboo with its joints, rows of rivets.
    void setRepeated(bool repeated) { repeated_ = repeated; }

protected:
    void draw(Canvas& canvas, const Transform& toScreen, float opacity) override;

private:
    SpriteFrame::Insets insets_;
    bool repeated_ = false;
};

// One colour all over its size; a plain layer in all else.
class ColorLayer : public Layer {
public:
    explicit ColorLayer(Color color, std::uint8_t opacity = 255) {
        setColor(color);
        setOpacity(opacity);
    }

protected:
    void draw(Canvas& canvas, const Transform& toScreen, float opacity) override;
    bool veils() const override;
};

// Shows of what lies below it only what falls inside its own rectangle.
class ClippingLayer : public Layer {
public:
    bool clips() const override { return true; }
};

}  // namespace engine
