/*
 * Drives the text fields as SDL would: the fixture wraps plain text and key codes in SDL events
 * for the global keyboard, sends taps to the global touch, and the tests read back the text or the
 * focus. The keyboard hands input to the field that has the focus, so text typed before a field is
 * focused or tapped goes nowhere. Each test gets its own scene, which the director forgets
 * afterwards.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/director.h"
#include "engine/display.h"
#include "engine/editBox.h"
#include "engine/textArea.h"
#include "engine/touch.h"

using namespace engine;

namespace {

struct Writing : testing::Test {
    Writing() { director.pushScene(scene); }
    ~Writing() override { director.forgetAllScenes(); }

    static void compose(const char* text) {
        SDL_Event event{};
        event.type = SDL_TEXTEDITING;
        // The event holds a small fixed array, so a longer text would be cut here, yet still end
        // with a zero.
        SDL_strlcpy(event.edit.text, text, sizeof event.edit.text);
        keyboard.handle(event);
    }
    // Returns what the keyboard answers, which is false while no field has the focus.
    static bool key(SDL_Keycode code) {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = code;
        return keyboard.handle(event);
    }
    static void write(const char* text) {
        SDL_Event event{};
        event.type = SDL_TEXTINPUT;
        SDL_strlcpy(event.text.text, text, sizeof event.text.text);
        keyboard.handle(event);
    }
    static void tap(Point point) {
        touch.began(point);
        touch.ended(point);
    }

    // Members are initialised before the constructor body runs, so the scene exists by the time it
    // is pushed.
    std::shared_ptr<Scene> scene = make<Scene>();
};

}  // namespace

TEST_F(Writing, EditsWholeCharacters) {
    EditBox* box = scene->add(make<EditBox>(Size{280, 80}));
    write("x");
    EXPECT_EQ(box->text(), "");
    EXPECT_FALSE(key(SDLK_BACKSPACE));  // the keyboard belongs to nobody yet
    keyboard.focus(box);
    write("仙盟");
    key(SDLK_LEFT);
    // The caret stands between the two characters, and the newline arrives as a blank: 仙, a,
    // blank, caret, 盟. Of the four backspaces below, three remove the blank, a and 仙, and the
    // fourth finds nothing before the caret. The second delete likewise finds nothing after it.
    write("a\n");
    EXPECT_EQ(box->text(), "仙a 盟");  // one line stays one line
    key(SDLK_BACKSPACE);
    key(SDLK_BACKSPACE);
    key(SDLK_BACKSPACE);
    key(SDLK_BACKSPACE);
    EXPECT_EQ(box->text(), "盟");
    key(SDLK_DELETE);
    key(SDLK_DELETE);
    EXPECT_EQ(box->text(), "");
}

TEST_F(Writing, LimitsTypedCharactersOnly) {
    EditBox* box = scene->add(make<EditBox>(Size{280, 80}));
    box->setMaxLength(5);
    keyboard.focus(box);
    write("一二三");
    // Three characters are there and two more fit, so 六 is cut off. The limit counts characters,
    // not the three bytes that each takes in UTF-8.
    write("四五六");
    EXPECT_EQ(box->text(), "一二三四五");
    // Text set by the program may pass the limit of five. Typing then adds nothing, but doesn't
    // shorten what is there either.
    box->setText("青山散人的名字");
    EXPECT_EQ(box->text(), "青山散人的名字");
    write("x");
    EXPECT_EQ(box->text(), "青山散人的名字");
}

TEST_F(Writing, LeavesKeysToTheInputMethodWhileItComposes) {
    EditBox* box = scene->add(make<EditBox>(Size{280, 80}));
    keyboard.focus(box);
    write("好");
    compose("xian");
    // The backspace belongs to the unfinished "xian", so 好 must stay. Writing 仙 ends the
    // composition, and the next backspace edits the field again.
    key(SDLK_BACKSPACE);
    EXPECT_EQ(box->text(), "好");
    write("仙");
    EXPECT_EQ(box->text(), "好仙");
    key(SDLK_BACKSPACE);
    EXPECT_EQ(box->text(), "好");
}

TEST_F(Writing, TabLeadsThroughTheFieldsThatShow) {
    EditBox* account = scene->add(make<EditBox>(Size{100, 50}));
    // Tab has to skip this hidden field, and from the last field it goes round to the first.
    scene->add(make<EditBox>(Size{100, 50}))->setVisible(false);
    EditBox* password = scene->add(make<EditBox>(Size{100, 50}));
    keyboard.focus(account);
    key(SDLK_TAB);
    EXPECT_EQ(keyboard.focused(), password);
    key(SDLK_TAB);
    EXPECT_EQ(keyboard.focused(), account);
}

TEST_F(Writing, TellsWhatHappensAndClosesWithItsField) {
    EditBox* box = scene->add(make<EditBox>(Size{100, 50}));
    EditBox* other = scene->add(make<EditBox>(Size{100, 50}));
    box->setPosition(100, 100);
    other->setPosition(100, 300);
    std::string events;
    const auto name = [](EditEvent event) {
        return event == EditEvent::began ? "b" : event == EditEvent::changed ? "c" : "e";
    };
    box->onEdit([&](EditEvent event) { events += name(event); });
    tap({100, 100});
    write("a");
    // This point lies to the right of both fields, so the tap only takes the focus away and adds
    // the "e". The other field has no handler here, so its own focus leaves no letter in events.
    tap({400, 100});
    EXPECT_EQ(keyboard.focused(), nullptr);
    tap({100, 300});
    EXPECT_EQ(events, "bce");
    EXPECT_EQ(keyboard.focused(), other);
    other->setVisible(false);
    write("lost");
    EXPECT_EQ(other->text(), "");
    other->setVisible(true);
    // Removing the field must also clear the focus, or the keyboard would keep pointing at a node
    // that has left the scene.
    other->removeFromParent();
    EXPECT_EQ(keyboard.focused(), nullptr);
    tap({100, 100});
    key(SDLK_RETURN);
    EXPECT_EQ(keyboard.focused(), nullptr);
}

TEST_F(Writing, OneLineEndsWithoutTheBlanksAroundIt) {
    EditBox* box = scene->add(make<EditBox>(Size{280, 80}));
    // The blanks are checked after Return has ended the editing. Besides plain spaces they include
    // the newline typed as a blank, the wide ideographic space, the byte order mark and the
    // zero-width space; a text of nothing but blanks ends up empty. Blanks inside the text, as in
    // "FS 888", stay.
    for (const auto& [written, kept] :
         {std::pair{"FS 888\n", "FS 888"}, {" 　阿宝　 ", "阿宝"}, {"\uFEFF\u200B阿宝\u200B ", "阿宝"}, {" 　", ""}}) {
        box->setText("");
        keyboard.focus(box);
        write(written);
        key(SDLK_RETURN);
        EXPECT_EQ(box->text(), kept);
    }
}

TEST_F(Writing, ATapBringsBackAKeyboardThatWasPutAway) {
    display.openWindow("", 64, 48, true);
    EditBox* box = scene->add(make<EditBox>(Size{280, 80}));
    tap({0, 0});
    SDL_StopTextInput();  // as a phone's own button does
    // The field still has the focus, so this tap changes nothing there and must start SDL's text
    // input all the same.
    tap({0, 0});
    EXPECT_TRUE(SDL_IsTextInputActive());
    EXPECT_EQ(keyboard.focused(), box);
    display.close();
}

TEST_F(Writing, AreasHaveLines) {
    KXTextArea* area = scene->add(make<KXTextArea>("写点什么", "Helvetica", 20, Size{108, 200}));
    area->setMaxLength(50);
    keyboard.focus(area);
    write("一二三四五六七八");  // five to a line
    key(SDLK_RETURN);
    write("九十");
    EXPECT_EQ(area->getString(), "一二三四五六七八\n九十");
    // The rows are 一二三四五, 六七八 and 九十, with the caret after two characters of the last. Up leads to
    // the place after 七, where "a" goes in; the caret is then three characters along, so the next
    // Up leads to the place after 三.
    key(SDLK_UP);
    write("a");
    key(SDLK_UP);
    write("b");
    EXPECT_EQ(area->getString(), "一二三b四五六七a八\n九十");
    // A tap puts the caret between the characters it falls on.
    area->setPosition(100, 100);
    // The area is 108 wide around x = 100, so its left edge is at 100 - 54. Past a margin of 4, 22
    // is just beyond the first character of width 20, so the caret goes behind 一. Counted down
    // from the top edge at 200, 4 and 10 reach the middle of the first row.
    tap({100 - 54 + 4 + 22, 100 + 100 - 4 - 10});
    write("c");
    EXPECT_EQ(area->getString(), "一c二三b四五六七a八\n九十");
}

TEST_F(Writing, PasswordsShowNothingOfThemselves) {
    EditBox* box = scene->add(make<EditBox>(Size{280, 80}));
    box->setPassword(true);
    keyboard.focus(box);
    write("密a");
    key(SDLK_LEFT);
    write("b");
    // Only the display is masked: text() gives the real characters, and the caret moves by whole
    // characters as in an open field.
    EXPECT_EQ(box->text(), "密ba");
}
