/*
 * Turns the words of the command line into a StartOptions by looking them up in one table, whose
 * rows pair a name with the form of its value, a help text and a function that checks and stores
 * the value. The reading goes from left to right and throws at the first word it cannot use, so a
 * caller gets a complete result or an error. The help text is made from the same table, so a new
 * option needs one new row and, if it stores something new, a field.
 */
#include "client/startOptions.h"

#include <fmt/format.h>

#include <charconv>
#include <stdexcept>

#include "engine/script.h"

StartOptions startOptions;

namespace {
// All of a text as a number within bounds.
template <class Number>
bool readNumber(std::string_view text, Number& number, Number least, Number most) {
    Number value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The end must be reached too: "80a" is read as 80 but refused. On failure the caller's number
    // stays as it was.
    if (error != std::errc{} || end != text.data() + text.size() || value < least || value > most) return false;
    number = value;
    return true;
}

bool readServer(const std::string& text, StartOptions& options) {
    // The last colon splits the text, so a host may contain colons itself: "::1:7000" gives host
    // "::1" and port 7000.
    const std::size_t colon = text.rfind(':');
    if (colon == std::string::npos || colon == 0) return false;
    options.serverHost = text.substr(0, colon);
    return readNumber<std::uint16_t>(std::string_view(text).substr(colon + 1), options.serverPort, 1, 65535);
}

bool readSize(std::string_view text, StartOptions& options) {
    const std::size_t times = text.find('x');
    return times != std::string::npos && readNumber(text.substr(0, times), options.width, 320, 7680) &&
           readNumber(text.substr(times + 1), options.height, 240, 4320);
}

bool readPath(const std::string& text, std::filesystem::path& path) {
    path = std::filesystem::absolute(text);
    return !text.empty();
}

struct Option {
    const char* name;
    // A switch has an empty text here, not a null pointer, because read() looks at the first
    // character.
    const char* value;  // nothing for a switch
    const char* meaning;
    bool (*read)(const std::string& value, StartOptions& options);
};
const Option all[] = {
    {"--server", "HOST:PORT", "plays on a game server elsewhere", readServer},
    {"--data", "FOLDER", "keeps the game there; an empty folder is a fresh install and a new world",
     [](const std::string& value, StartOptions& options) { return readPath(value, options.data); }},
    {"--size", "1366x768", "the window's size, else as large as the screen allows",
     [](const std::string& value, StartOptions& options) { return readSize(value, options); }},
    {"--script", "FILE", "plays by itself: one command a line, see below",
     [](const std::string& value, StartOptions& options) { return readPath(value, options.script); }},
    {"--tour", "", "saves a picture of every screen in build/tour",
     [](const std::string&, StartOptions& options) { return options.tour = true; }},
    {"--seed", "NUMBER", "makes chance repeat itself",
     [](const std::string& value, StartOptions& options) {
         // emplace() makes the seed present before the number is read, so a seed of 0 still
         // differs from no seed.
         return readNumber<std::uint32_t>(value, options.seed.emplace(), 0, 0xFFFFFFFF);
     }},
    {"--help", "", "prints this", [](const std::string&, StartOptions& options) { return options.help = true; }},
};
}  // namespace

StartOptions StartOptions::read(const std::vector<std::string>& arguments) {
    StartOptions options;
    for (std::size_t index = 0; index < arguments.size(); ++index) {
        const std::string& name = arguments[index];
        const auto* option =
            std::find_if(std::begin(all), std::end(all), [&](auto& each) { return each.name == name; });
        if (option == std::end(all)) throw std::runtime_error(fmt::format("{}: there is no such option", name));
        const bool needsValue = *option->value != 0;
        // Steps on to the value for options that take one; a switch leaves the index alone, so the
        // next word is read as an option.
        if (needsValue && ++index == arguments.size())
            throw std::runtime_error(fmt::format("{} needs {}", name, option->value));
        if (!option->read(needsValue ? arguments[index] : "", options))
            throw std::runtime_error(fmt::format("{} needs {}, not \"{}\"", name, option->value, arguments[index]));
    }
    return options;
}

std::string StartOptions::helpText() {
    std::string text = "./play [options]\n";
    for (const Option& option : all)
        text += fmt::format("  {:22}{}\n", fmt::format("{} {}", option.name, option.value), option.meaning);
    return text + "\nCommands of a script:\n" + engine::Script::help();
}
