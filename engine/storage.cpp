/*
 * Holds settings as text in a map that mirrors one file. Reads and changes both go through
 * values(), which loads the file when the writable root differs from the folder loaded last. A
 * change goes into the map first, then the whole map is written out anew in the order of its keys.
 * Integers are kept as digits and parsed at each read.
 */
#include "engine/storage.h"

#include <charconv>
#include <map>

#include "engine/files.h"
#include "engine/utils.h"

namespace engine {

namespace {
constexpr char fileName[] = "settings.txt";

// A line is key, tab, value. What would end one early is written as two characters.
constexpr std::pair<char, char> escapes[] = {{'\\', '\\'}, {'\n', 'n'}, {'\t', 't'}};

void appendEscaped(std::string& file, std::string_view text) {
    for (const char letter : text) {
        char written = 0;
        for (const auto& [plain, code] : escapes)
            if (letter == plain) written = code;
        if (written) file += '\\';
        file += written ? written : letter;
    }
}

std::string unescaped(std::string_view text) {
    std::string plainText;
    for (std::size_t i = 0; i < text.size(); ++i) {
        char letter = text[i];
        // A backslash at the very end has no code after it and stands for itself.
        if (letter == '\\' && i + 1 < text.size()) {
            ++i;
            for (const auto& [plain, code] : escapes)
                if (text[i] == code) letter = plain;
        }
        plainText += letter;
    }
    return plainText;
}

using Values = std::map<std::string, std::string, std::less<>>;

// What the writable root holds; read anew when that is another folder.
Values& values() {
    static std::string folder;
    static Values values;
    if (folder == files.GetRootPath()) return values;
    folder = files.GetRootPath();
    values.clear();
    // Lines without a tab are passed over, and of two lines with the same key the later one
    // counts.
    for (const std::string& line : split(readFile(folder + fileName).value_or(""), '\n'))
        if (const std::size_t tab = line.find('\t'); tab != line.npos)
            values[unescaped(line.substr(0, tab))] = unescaped(line.substr(tab + 1));
    return values;
}
}  // namespace

std::string Storage::getString(std::string_view key) const {
    const auto found = values().find(key);
    return found == values().end() ? std::string() : found->second;
}

std::int64_t Storage::getInteger(std::string_view key) const {
    const std::string text = getString(key);
    std::int64_t value = 0;
    // Text that doesn't start with a number, or one beyond 64 bits, leaves the 0, while "12ab"
    // gives 12.
    std::from_chars(text.data(), text.data() + text.size(), value);
    return value;
}

void Storage::setString(std::string_view key, std::string_view value) {
    const auto found = values().find(key);
    if (found != values().end() && found->second == value) return;
    values().insert_or_assign(std::string(key), std::string(value));
    // The map has the new value already, so getString answers it until another folder is loaded,
    // even if nothing is written.
    if (!files.keeps()) return;  // another game may keep its own there
    std::string file;
    for (const auto& [name, text] : values()) {
        appendEscaped(file, name);
        file += '\t';
        appendEscaped(file, text);
        file += '\n';
    }
    files.write(fileName, file);
}

}  // namespace engine
