#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/font.h"
#include "engine/keyboard.h"
#include "engine/node.h"

namespace engine {

class ColorLayer;
class NineSlice;
class TextLabel;

enum class EditEvent { began, changed, ended };

// What the player writes into: EditBox has one line, KXTextArea several. A tap opens the keyboard. Placed by its
// anchor.
class TextField : public Node {
public:
    // A single line that isn't a password loses the blanks around it when the player leaves the field.
    const std::string& text() const { return text_; }
    void setText(std::string_view text);
    // Shown pale while the field is empty.
    void setPlaceholder(std::string_view text);
    // How many characters can be typed; 0 is no limit.
    void setMaxLength(int characters) { maxLength_ = characters; }
    void setFont(std::string_view name, float size = 0);
    void setFontSize(float size);
    // Shows dots.
    void setPassword(bool password);
    void onEdit(std::function<void(EditEvent)> handler) { edited_ = std::move(handler); }
    // For a field of one line: Enter closes the keyboard, and does this.
    void onEnter(std::function<void()> handler) { entered_ = std::move(handler); }

    // The colour of the text.
    void setColor(Color color) override;
    void setSize(Size size) override;
    using Node::setSize;
    // Where taps open the keyboard, around the field's middle; as large as the field unless set.
    void setTouchSize(Size size) { touchSize_ = size; }
    bool touches(Point screenPoint) const;

    // --- for the keyboard
    void setFocused(bool focused);
    void type(std::string_view text);
    // What an input method is still at, and the caret in it, in characters.
    void compose(std::string_view text, int caret);
    void press(Key key);

protected:
    TextField(Size size, bool severalLines, Size margin);
    void setBackground(std::string_view picture);
    void exited() override;

private:
    class Blinking;

    void refresh();
    void change();
    TextField* fieldAfter();
    std::string clean(std::string_view text) const;
    // The text as it shows: with what is being composed, masked.
    std::string shown() const;
    std::size_t inShown(std::size_t place) const;
    // Top left corner of the caret before a byte of the shown text, in the label, y down; and the way back.
    Point caretPlace(std::string_view shown, std::size_t at) const;
    std::size_t nearest(std::string_view shown, Point place) const;
    void moveTo(Point place);
    float lineStep() const;

    std::string text_, placeholder_, composed_;
    std::size_t caret_ = 0, composedCaret_ = 0;  // in bytes
    std::function<void(EditEvent)> edited_;
    std::function<void()> entered_;
    Size margin_, touchSize_;
    Node* window_ = nullptr;
    TextLabel* label_ = nullptr;
    NineSlice* background_ = nullptr;
    ColorLayer* caretLine_ = nullptr;
    ColorLayer* underline_ = nullptr;
    std::shared_ptr<Blinking> blinking_;
    int maxLength_ = 0;
    bool severalLines_, password_ = false, focused_ = false;
};

}  // namespace engine
