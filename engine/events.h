#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "engine/geometry.h"

union SDL_Event;

namespace engine {

// What the player and the system do: mouse and fingers go to `touch`, one at a time.
class Events {
public:
    // Hands on all that came since the last call. False once the player has closed the game.
    bool pump();
    // As if the player had closed the game.
    void close() { closed_ = true; }

    // Told when a phone puts the game into the background (false) and brings it back (true).
    void onActive(std::function<void(bool active)> observer) { observers_.push_back(std::move(observer)); }

private:
    void handle(const SDL_Event& event);
    void tellMoved();
    static int watch(void* self, SDL_Event* event);

    std::vector<std::function<void(bool)>> observers_;
    std::optional<Point> moved_;
    std::int64_t finger_ = 0;
    bool fingerDown_ = false, watching_ = false, closed_ = false;
};
inline Events events;

}  // namespace engine
