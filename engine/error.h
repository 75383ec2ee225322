#pragma once
#include <exception>
#include <string_view>

namespace engine {

// One clear line about something that is wrong with the game's data or surroundings (file, line or name, what is
// wrong). It goes to the console and the log file; the game goes on with what it has.
void complain(std::string_view line);

// What a callback threw, between two lines of dashes. The same error from every frame, or from every row of a list, is
// told once a second.
void reportError(std::string_view error);

// Runs one callback of the game. An exception ends that callback only: it is reported, and the frame goes on.
template <class Callback>
void guarded(const Callback& callback) {
    try {
        callback();
    } catch (const std::exception& error) {
        reportError(error.what());
    } catch (...) {
        reportError("unknown");
    }
}

}  // namespace engine
