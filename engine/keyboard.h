#pragma once
#include <cstdint>
#include <string_view>

#include "engine/node.h"

union SDL_Event;

namespace engine {

class TextField;

enum class Key : std::uint8_t { backspace, forwardDelete, left, right, up, down, home, end, enter, tab, escape };

// The keyboard writes into one text field at a time. On phones it is on the screen for as long as there is one.
class Keyboard {
public:
    // What the window reports. True when a text field has used it.
    bool handle(const SDL_Event& event);

    // Opens the keyboard for a field, or closes it.
    void focus(TextField* field);
    // Nothing when the field is gone or hidden.
    TextField* focused() const;
    // A finger anywhere but on the field closes the keyboard.
    void touched(Point screenPoint);

    // As the player would: for scripts, and for what is pasted.
    void type(std::string_view text);
    void press(Key key);

    // Input methods show their choice beside the caret.
    void caretMoved(const Rect& onScreen);

private:
    Weak<TextField> field_;
};
extern Keyboard keyboard;

}  // namespace engine
