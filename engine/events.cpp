#include "engine/events.h"

#include <SDL.h>

#include <utility>

#include "engine/audio.h"
#include "engine/display.h"
#include "engine/error.h"
#include "engine/keyboard.h"
#include "engine/touch.h"

namespace engine {

namespace {
// Below the black bars there is nothing to touch, however far the scenery reaches.
void began(Point point) {
    if (Rect{0, 0, display.points().width, display.points().height}.contains(point)) touch.began(point, true);
}

Point mousePoint(int x, int y) { return display.toPoints({static_cast<float>(x), static_cast<float>(y)}); }
}  // namespace

bool Events::pump() {
    if (!watching_) SDL_AddEventWatch(watch, this);
    watching_ = true;
    SDL_Event event;
    while (SDL_PollEvent(&event)) handle(event);
    tellMoved();
    return !closed_;
}

// Phones may stop the game before it polls again, so this can't wait for pump().
int Events::watch(void* self, SDL_Event* event) {
    if (event->type != SDL_APP_WILLENTERBACKGROUND && event->type != SDL_APP_DIDENTERFOREGROUND) return 0;
    const bool active = event->type == SDL_APP_DIDENTERFOREGROUND;
    const auto& observers = static_cast<Events*>(self)->observers_;
    if (!active) {
        touch.cancelled();
        static_cast<Events*>(self)->fingerDown_ = false;  // nobody may tell that it was lifted
    }
    for (std::size_t index = 0; index < observers.size(); ++index) {
        const auto observer = observers[index];
        guarded([&] { observer(active); });
    }
    return 0;
}

// A mouse tells of each point it passes; the game hears of one way a frame, as from a finger.
void Events::tellMoved() {
    if (const auto point = std::exchange(moved_, std::nullopt)) touch.moved(*point);
}

void Events::handle(const SDL_Event& event) {
    if (event.type != SDL_MOUSEMOTION && event.type != SDL_FINGERMOTION) tellMoved();
    const auto fingerPoint = [&] {
        return display.toPoints({event.tfinger.x * display.size().width, event.tfinger.y * display.size().height});
    };
    const bool sameFinger = fingerDown_ && event.tfinger.fingerId == finger_;
    switch (event.type) {
        case SDL_QUIT:
            closed_ = true;
            break;
        case SDL_WINDOWEVENT:
            display.windowChanged();
            audio.setHeard(display.seen());
            break;
        case SDL_AUDIODEVICEREMOVED:
            // Others than the opened one have no number.
            if (event.adevice.which && !event.adevice.iscapture) audio.deviceGone();
            break;
        // Fingers come as mouse events too: those don't count.
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT && !fingerDown_)
                began(mousePoint(event.button.x, event.button.y));
            break;
        case SDL_MOUSEMOTION:
            if (event.motion.which != SDL_TOUCH_MOUSEID && (event.motion.state & SDL_BUTTON_LMASK) && !fingerDown_)
                moved_ = mousePoint(event.motion.x, event.motion.y);
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT && !fingerDown_)
                touch.ended(mousePoint(event.button.x, event.button.y));
            break;
        case SDL_MOUSEWHEEL:
            touch.wheel(mousePoint(event.wheel.mouseX, event.wheel.mouseY), event.wheel.preciseY,
                        -event.wheel.preciseX);
            break;
        case SDL_FINGERDOWN:
            if (fingerDown_) break;
            fingerDown_ = true;
            finger_ = event.tfinger.fingerId;
            began(fingerPoint());
            break;
        case SDL_FINGERMOTION:
            if (sameFinger) moved_ = fingerPoint();
            break;
        case SDL_FINGERUP:
            if (!sameFinger) break;
            fingerDown_ = false;
            touch.ended(fingerPoint());
            break;
        default:
            keyboard.handle(event);
    }
}

}  // namespace engine
