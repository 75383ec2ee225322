/*
 * Feeds made-up SDL events to events.pump() and notes what reaches the scene or its buttons. The
 * first test follows single fingers through touches, a switch to another program and the end of
 * the program. The second moves the clock by director.frame() and finds out how soon a button with
 * new words may be tapped. Both need a scene on the director before they pump, and drop all scenes
 * before SDL_Quit.
 */
#include "engine/events.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <utility>

#include "engine/director.h"
#include "engine/menu.h"
#include "engine/textLabel.h"

using namespace engine;

namespace {
void push(std::uint32_t type, SDL_FingerID finger, float x) {
    SDL_Event event{};
    event.type = type;
    event.tfinger.fingerId = finger;
    event.tfinger.x = x;
    // SDL measures fingers in parts of the window, from its top. At 0.5 and 0.25 this is heard as
    // 512,576, in a scene of 1024 by 768 whose y grows upwards.
    event.tfinger.y = 0.25f;
    SDL_PushEvent(&event);
    // The system tells of every finger as a mouse too.
    event = {};
    event.type = type == SDL_FINGERDOWN ? SDL_MOUSEBUTTONDOWN : SDL_MOUSEBUTTONUP;
    // Marks the mouse event as made from a touch. If pump() took it for a click of its own, each
    // press would be heard twice.
    event.button.which = SDL_TOUCH_MOUSEID;
    event.button.button = SDL_BUTTON_LEFT;
    if (type != SDL_FINGERMOTION) SDL_PushEvent(&event);
}
}  // namespace

TEST(Events, OneFingerAtATime) {
    SDL_Init(SDL_INIT_EVENTS);
    std::string heard;
    const auto note = [&](const char* what) {
        return [&heard, what](Point point) {
            heard += what + std::to_string(std::lround(point.x)) + "," + std::to_string(std::lround(point.y)) + " ";
            return true;
        };
    };
    auto scene = make<Scene>();
    scene->setTouchHandler({.began = note("began "), .moved = note("moved "), .ended = note("ended ")});
    director.pushScene(scene);
    push(SDL_FINGERDOWN, 1, 0.5f);
    // Finger 1 is still down, so nothing of finger 2 may be heard: not its start, its move or its
    // end.
    push(SDL_FINGERDOWN, 2, 0);
    push(SDL_FINGERMOTION, 2, 0);
    push(SDL_FINGERMOTION, 1, 0.25f);
    push(SDL_FINGERUP, 2, 0);
    push(SDL_FINGERUP, 1, 0.25f);
    EXPECT_TRUE(events.pump());
    EXPECT_EQ(heard, "began 512,576 moved 256,576 ended 256,576 ");
    // A finger that was down when the phone went to another program is never told to have left.
    heard.clear();
    push(SDL_FINGERDOWN, 1, 0.5f);
    events.pump();
    SDL_Event background{.type = SDL_APP_WILLENTERBACKGROUND};
    SDL_PushEvent(&background);
    // Finger 1 never left, yet finger 3 is heard at once: going to the background gave the touch
    // up, without an "ended".
    push(SDL_FINGERDOWN, 3, 0.25f);
    events.pump();
    EXPECT_EQ(heard, "began 512,576 began 256,576 ");
    SDL_Event quit{.type = SDL_QUIT};
    SDL_PushEvent(&quit);
    EXPECT_FALSE(events.pump());
    director.forgetAllScenes();
    SDL_Quit();
}

TEST(Events, ADoubleClickNeverReachesWhatItsFirstHalfHasBrought) {
    SDL_Init(SDL_INIT_EVENTS);
    auto scene = make<Scene>();
    director.pushScene(scene);
    std::string heard;
    const auto button = [&](const char* words) {
        auto text = make<TextLabel>();
        auto* item = scene->add(make<MenuItem>(make<Layer>()));  // as large as the scene
        item->setLabel(text);
        text->setText(words);
        // Reads the words at the moment of the tap, so that the note shows what the button said by
        // then.
        item->onTap([&heard, text = text.get()](auto, auto*) { heard += text->text() + " "; });
        item->setPosition(512, 384);
        return text.get();
    };
    const auto tapAfter = [&](float seconds) {
        // Time moves before the finger comes down, so the seconds count from the previous tap to
        // this one.
        director.frame(seconds);
        push(SDL_FINGERDOWN, 1, 0.5f);
        push(SDL_FINGERUP, 1, 0.5f);
        events.pump();
        return std::exchange(heard, "");
    };
    // One button takes taps as fast as they come, whatever it costs by then.
    TextLabel* const text = button("raise:9");
    EXPECT_EQ(tapAfter(0), "raise:9 ");
    text->setText("raise:10");
    EXPECT_EQ(tapAfter(0.1f), "raise:10 ");
    text->setText("undo");
    // The same button with other words counts as new: 0.1 and 0.45 seconds after the change are
    // too early, 0.65 is enough.
    EXPECT_EQ(tapAfter(0.1f), "");
    EXPECT_EQ(tapAfter(0.35f), "") << "many a double click takes half a second";
    EXPECT_EQ(tapAfter(0.2f), "undo ");
    button("pay");
    EXPECT_EQ(tapAfter(0.1f), "");
    EXPECT_EQ(tapAfter(0.1f), "");
    // The wait runs from when the button came, not from the last refused tap: that was 0.45
    // seconds ago, but "pay" has stood for 0.65.
    EXPECT_EQ(tapAfter(0.45f), "pay ") << "who goes on tapping isn't held off";
    // A door takes its time to open, an answer too: what they bring is as new.
    director.frame(0);
    director.frame(0.25f);
    // This button comes 0.25 seconds after the last tap. It refuses a tap 0.1 seconds after its
    // own coming and takes one at 0.65.
    button("burn");
    EXPECT_EQ(tapAfter(0.1f), "");
    EXPECT_EQ(tapAfter(0.55f), "burn ");
    director.forgetAllScenes();
    SDL_Quit();
}
