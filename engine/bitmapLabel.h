#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/node.h"
#include "engine/texture.h"

namespace engine {

struct BitmapFont;
class TextLabel;

// A text of pictures, one a character: digits, "/", "W" and whatever else its font has. It is as large as its text and
// placed by its anchor, so that the anchor says to which side a longer text grows.
class BitmapLabel : public Node {
public:
    // A font is a file, "common/gold" (with or without ".font"), or a pattern of frames: "number_sao_%d.png".
    explicit BitmapLabel(std::string_view font = {}, std::string_view text = {});

    void setFont(std::string_view font);
    void setText(std::string_view text);
    const std::string& text() const { return text_; }
    // Between two characters, in points, on top of the font's own; below 0 they move together.
    void setSpacing(float points);
    // A text that would be wider shrinks.
    void setMaxWidth(float points);

protected:
    void draw(Canvas& canvas, const Transform& toScreen, float opacity) override;

private:
    void layOut();

    std::string text_;
    const BitmapFont* font_ = nullptr;
    std::vector<SpriteFramePointer> characters_;
    // Shows the text while the font is missing.
    TextLabel* instead_ = nullptr;
    float spacing_ = 0, gap_ = 0, maxWidth_ = 0, shrink_ = 1;
};

}  // namespace engine
