#pragma once
#include <functional>
#include <string>
#include <string_view>

namespace engine {

// One clear line about something that is wrong with the game's data or surroundings (file, line or name, what is
// wrong). It goes to the console and the log file; the game goes on with what it has.
void complain(std::string_view line);

// Runs one callback of the game. An exception ends that callback only: it is reported, and the frame goes on.
void guarded(const std::function<void()>& callback);

}  // namespace engine
