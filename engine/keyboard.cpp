/*
 * Routes SDL's keyboard events to the one text field that has the focus. The field is held weakly,
 * and input looks it up afresh through `focused`, so one that was destroyed or hidden gets
 * nothing. Focus changes also start and stop SDL's text input, which on phones shows and hides the
 * keyboard.
 */
#include "engine/keyboard.h"

#include <SDL.h>

#include "engine/display.h"
#include "engine/textField.h"

namespace engine {

Keyboard keyboard;

namespace {

constexpr struct {
    SDL_Keycode code;
    Key key;
} keys[] = {
    {SDLK_BACKSPACE, Key::backspace},
    {SDLK_DELETE, Key::forwardDelete},
    {SDLK_LEFT, Key::left},
    {SDLK_RIGHT, Key::right},
    {SDLK_UP, Key::up},
    {SDLK_DOWN, Key::down},
    {SDLK_HOME, Key::home},
    {SDLK_END, Key::end},
    {SDLK_RETURN, Key::enter},
    {SDLK_KP_ENTER, Key::enter},
    {SDLK_TAB, Key::tab},
    {SDLK_ESCAPE, Key::escape},
    {SDLK_AC_BACK, Key::escape},
};

}  // namespace

bool Keyboard::handle(const SDL_Event& event) {
    TextField* field = focused();
    switch (event.type) {
        case SDL_TEXTINPUT:
            type(event.text.text);
            return field;
        case SDL_TEXTEDITING:
            if (field) field->compose(event.edit.text, event.edit.start);
            return field;
        case SDL_TEXTEDITING_EXT:
            if (field) field->compose(event.editExt.text, event.editExt.start);
            // SDL leaves this text to the receiver, so it is freed even when no field takes it.
            SDL_free(event.editExt.text);
            return field;
        case SDL_KEYDOWN:
            if (!field) return false;
            if (event.key.keysym.sym == SDLK_v && (event.key.keysym.mod & (KMOD_CTRL | KMOD_GUI))) {
                char* text = SDL_GetClipboardText();
                type(text);
                SDL_free(text);
                return true;
            }
            for (const auto& known : keys)
                if (known.code == event.key.keysym.sym) press(known.key);
            // While a field has the focus, keys missing from the table are reported as used too;
            // what they write arrives as SDL_TEXTINPUT.
            return true;
        default:
            return false;
    }
}

void Keyboard::focus(TextField* field) {
    // field_ is overwritten next, but the old field must still be told, if it exists by then.
    const Weak<TextField> before = field_;
    const bool stays = field && before.get() == field;
    field_ = field;
    // The player may have put a phone's keyboard away: another tap on the field brings it back.
    if (display.open() && !(stays && SDL_IsTextInputActive())) {
        SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
        // A phone moves the picture up until its keyboard covers nothing of this.
        if (field) caretMoved(field->screenBox());
        field ? SDL_StartTextInput() : SDL_StopTextInput();
    }
    if (stays) return;
    if (before) before->setFocused(false);
    // The other field's handler may have changed anything.
    if (field && field_.get() == field) field->setFocused(true);
}

// A hidden field stays in field_, so it gets input again once it is visible.
TextField* Keyboard::focused() const {
    TextField* field = field_.get();
    return field && field->running() && field->visibleOnScreen() ? field : nullptr;
}

// Asks field_ itself, not `focused`, so that a tap elsewhere can also release a field that is
// hidden for now.
void Keyboard::touched(Point screenPoint) {
    if (const TextField* field = field_.get(); field && !field->touches(screenPoint)) focus(nullptr);
}

void Keyboard::type(std::string_view text) {
    if (TextField* field = focused()) field->type(text);
}

void Keyboard::press(Key key) {
    if (TextField* field = focused()) field->press(key);
}

void Keyboard::caretMoved(const Rect& onScreen) {
    if (!display.open()) return;
    const Rect place = display.toWindow(onScreen);
    // The casts cut off fractions; the 1 added turns a caret 0.4 wide into a rectangle of width 1,
    // not 0.
    const SDL_Rect rect{static_cast<int>(place.x), static_cast<int>(place.y), static_cast<int>(place.width) + 1,
                        static_cast<int>(place.height)};
    SDL_SetTextInputRect(&rect);
}

}  // namespace engine
