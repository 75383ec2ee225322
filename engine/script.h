#pragma once
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

namespace engine {

// What a feature lends to scripted runs, by name, as a static object in one of its own files:
//   static const SampleWindow sample("mail", [] { mailWindow.pushWindow(); });
// `open mail` then shows a popup with sample data that play reaches late.
struct SampleWindow {
    SampleWindow(std::string name, std::function<void()> open);
};
// `server mail 3` tells the small server something: the words after the first one reach the function.
struct ServerWord {
    ServerWord(std::string name, std::function<void(const std::vector<std::string>& words)> obey);
};

// A command of the game's own that takes no words.
struct ScriptWord {
    ScriptWord(std::string name, std::string meaning, std::function<void()> obey);
};

// A scripted run: one command a line. It drives the game as a player would.
class Script {
public:
    // Pictures go to `folder`, unless a line says otherwise. Throws with line and reason when the file can't be read or
    // a line makes no sense.
    Script(const std::filesystem::path& path, const std::filesystem::path& folder);

    // Runs at the beginning of each frame. False once all lines are done. Throws with line, command and reason when
    // one can't be done.
    bool step(float seconds);

    // Each command with what it takes.
    static std::string help();

private:
    // Empty when a command is done, `goOn` while it runs, else why it can't be done yet: it then tries again until its
    // patience ends.
    using Command = std::function<std::string(float seconds)>;
    struct Kind {
        const char* name;
        const char* words;
        const char* meaning;
        float patience;
        Command (*read)(const std::vector<std::string>& words);
    };
    struct Line {
        std::string text;
        Command command;
        float patience = 0;
    };
    static const std::vector<Kind>& kinds();
    static Line read(const std::string& text);

    std::vector<Line> lines_;
    std::size_t next_ = 0;
    float waited_ = 0, pause_ = 0;
};

}  // namespace engine
