/*
 * Turns a text script into commands and plays them against the running game, frame by frame.
 * Reading makes each line a callable that holds its parsed words and its own progress. Each step
 * calls the current one, and the string it returns decides what follows: empty moves on, `goOn`
 * calls it again, and other text is a reason that is tried again until the line's patience ends.
 * Commands that need a node search the director's running scene for what shows, and taps and drags
 * go through the same touch object. The registries are filled by static objects, so they have to
 * work before main begins.
 */
#include "engine/script.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>
#include <fstream>
#include <map>
#include <optional>
#include <stdexcept>
#include <utility>

#include "engine/bitmapLabel.h"
#include "engine/dataList.h"
#include "engine/director.h"
#include "engine/display.h"
#include "engine/keyboard.h"
#include "engine/lookUp.h"
#include "engine/menu.h"
#include "engine/preview.h"
#include "engine/tableView.h"
#include "engine/textLabel.h"
#include "engine/touch.h"

namespace engine {

namespace {
using Words = std::vector<std::string>;
// Told apart from a reason by its text alone, so no reason may read the same.
const std::string goOn = "goes on";
// Shared by all scripts and set by the constructor before it reads its lines, because `play` and
// `gallery` use them while they are being read.
std::filesystem::path scriptFolder, pictureFolder;

// The map is made at the first call. Static objects in other files can therefore register in
// whatever order they are constructed; a plain global map might not exist yet.
std::map<std::string, std::function<void()>>& sampleWindows() {
    static std::map<std::string, std::function<void()>> windows;
    return windows;
}
std::map<std::string, std::function<void(const Words&)>>& serverWords() {
    static std::map<std::string, std::function<void(const Words&)>> words;
    return words;
}
struct LentCommand {
    std::string meaning;
    std::function<void()> obey;
};
std::map<std::string, LentCommand>& lentCommands() {
    static std::map<std::string, LentCommand> commands;
    return commands;
}

// --- reading

// Words stand apart by spaces; "..." holds some together, and # begins a remark.
Words split(const std::string& text) {
    const auto isSpace = [](char letter) { return letter == ' ' || letter == '\t' || letter == '\r'; };
    Words words;
    for (std::size_t at = 0; at < text.size();) {
        if (isSpace(text[at])) {
            ++at;
            continue;
        }
        // Only where a word would begin: in a#b the sign is part of the word.
        if (text[at] == '#') break;
        std::string word;
        if (text[at] == '"') {
            for (++at; at < text.size() && text[at] != '"'; ++at) {
                // A backslash takes the next letter as it stands, so \" puts a quotation mark into
                // the word.
                if (text[at] == '\\' && at + 1 < text.size()) ++at;
                word += text[at];
            }
            // At the end of the text no closing mark was found. Otherwise the increment steps over
            // that mark. The word is kept even if it is empty, so "" counts as a word.
            if (at++ == text.size()) throw std::runtime_error("a quotation mark is missing");
        } else {
            while (at < text.size() && !isSpace(text[at])) word += text[at++];
        }
        words.push_back(std::move(word));
    }
    return words;
}

// Puts one space between words, whatever stood there in the script: wider gaps survive only inside
// quotation marks. Gives an empty text when no words are left.
std::string joined(const Words& words, std::size_t from) {
    std::string text;
    for (std::size_t index = from; index < words.size(); ++index) text += (index > from ? " " : "") + words[index];
    return text;
}

// The whole word has to be used up: "3x" gives nothing, and so does "+3", since from_chars takes
// no plus sign.
std::optional<float> number(const std::string& word) {
    float value = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
    if (error != std::errc{} || end != word.data() + word.size()) return std::nullopt;
    return value;
}

float needNumber(const std::string& word) {
    if (const auto value = number(word)) return *value;
    throw std::runtime_error(fmt::format("\"{}\" is no number", word));
}

// --- looking

std::string textOf(const Node& node) {
    if (const auto* label = dynamic_cast<const TextLabel*>(&node)) return label->text();
    if (const auto* label = dynamic_cast<const BitmapLabel*>(&node)) return label->text();
    return {};
}

// The part of the screen where a node shows: nothing when it is hidden, scrolled away or outside the screen.
std::optional<Rect> shownPart(const Node& node) {
    if (!node.running() || !node.visibleOnScreen()) return std::nullopt;
    Rect part = node.screenBox();
    const auto cut = [&](const Rect& window) {
        const Rect left = part.intersection(window);
        // A container without a size shows if its place does.
        const bool shows = left.width > 0 && left.height > 0;
        if (!shows && !(part.width * part.height == 0 && window.contains({part.x, part.y}))) return false;
        part = left;
        return true;
    };
    // Starts with the node itself, and each clipping node above narrows the part further. A node
    // from x 80 to 120 in a window from 0 to 100 keeps 80 to 100, so a tap on its middle goes to
    // 90 and not to the hidden edge.
    for (const Node* above = &node; above; above = above->parent()) {
        if (above->opacity() == 0) return std::nullopt;
        if (above->clips() && !cut(above->screenBox())) return std::nullopt;
    }
    if (!cut({0, 0, director.size().width, director.size().height})) return std::nullopt;
    return part;
}

// Visits a node before its children and leaves out a hidden node with all that is in it. What is
// found later stands later in the tree, which pressNamed relies on when it begins at the back.
void walk(Node& node, int depth, const std::function<void(Node&, int depth)>& see) {
    if (!node.visible()) return;
    see(node, depth);
    const auto children = node.children();
    for (const auto& child : children) walk(*child, depth + 1, see);
}

// The list whose row a node is or stands in.
const Node* listAround(const Node* node) {
    while (node && !dynamic_cast<const KXDataList*>(node) && !dynamic_cast<const TableView*>(node))
        node = node->parent();
    return node;
}

// Rows count from 1 here and from 0 in the lists. The number must not be 0, or the subtraction
// would wrap around; shownNodes calls this only for a row of at least 1.
const Node* rowOf(const Node& list, std::size_t number) {
    if (const auto* dataList = dynamic_cast<const KXDataList*>(&list)) return dataList->item(number - 1);
    if (const auto* table = dynamic_cast<const TableView*>(&list)) return table->cellAtIndex(number - 1);
    return nullptr;
}

bool isInside(const Node* node, const Node* container) {
    while (node && node != container) node = node->parent();
    return node != nullptr;
}

// NAME, or ROW/NAME for what stands in a list's row.
std::vector<Node*> shownNodes(const std::string& address) {
    // 2/icon means "icon" in the second row. In shop/icon the part before the slash is no number,
    // so the whole address is taken as the name.
    std::string name = address;
    std::size_t row = 0;
    if (const std::size_t slash = address.find('/'); slash != address.npos)
        if (const auto before = number(address.substr(0, slash)); before && *before >= 1) {
            row = static_cast<std::size_t>(*before);
            name = address.substr(slash + 1);
        }
    std::vector<Node*> found;
    if (Node* scene = director.runningScene())
        walk(*scene, 0, [&](Node& node, int) {
            if (node.name() != name || !shownPart(node)) return;
            const Node* list = row ? listAround(&node) : nullptr;
            const Node* place = list ? rowOf(*list, row) : nullptr;
            // With a row given, a node outside a list never matches, even if its name does.
            if (row == 0 || (place && isInside(&node, place))) found.push_back(&node);
        });
    return found;
}

// The texts of a node and of all that shows inside it.
std::string textsIn(Node& node) {
    std::string texts;
    walk(node, 0, [&](Node& inside, int) {
        const std::string text = textOf(inside);
        if (!text.empty() && shownPart(inside)) texts += (texts.empty() ? "" : " ") + text;
    });
    return texts;
}

void printTree() {
    if (Node* scene = director.runningScene())
        walk(*scene, 0, [](Node& node, int depth) {
            const std::string text = textOf(node);
            const auto part = shownPart(node);
            // Only the line is left out: the walk still goes into the node's children. Their
            // indentation counts the skipped levels too.
            if ((node.name().empty() && text.empty()) || !part) return;
            fmt::print("{:{}}{}{}  {:.0f} {:.0f} {:.0f}x{:.0f}\n", "", depth * 2,
                       node.name().empty() ? "-" : node.name(), text.empty() ? "" : " \"" + text + "\"", part->x,
                       part->y, part->width, part->height);
        });
    std::fflush(stdout);
}

// --- tapping

std::string called(const Node* node) {
    for (; node; node = node->parent())
        if (!node->name().empty()) return "\"" + node->name() + "\"";
    return "something without a name";
}

bool hasTouchHandler(Node& node) {
    bool found = false;
    walk(node, 0, [&](Node& inside, int) { found = found || (inside.touchEnabled() && inside.touchHandler()); });
    return found;
}

// The name of a button that can be seen and tapped, and does nothing.
std::string deafButton() {
    // When several buttons are deaf, the last one in the walk is named. While a layout is
    // previewed the answer stays empty.
    std::string name;
    Node* const scene = director.runningScene();
    if (!scene || previewing()) return name;
    walk(*scene, 0, [&](Node& node, int) {
        const auto* button = dynamic_cast<const MenuItem*>(&node);
        if (button && !node.name().empty() && node.touchEnabled() && button->enabled() && !button->answers() &&
            shownPart(node))
            name = called(&node);
    });
    return name;
}

// Puts the finger on a node. Answers why it doesn't reach it, and then takes the finger away again.
std::string press(Node& target, Point point) {
    // Handlers called by the touch may remove the target. What is needed from it is therefore read
    // before, and afterwards it is reached only through the weak pointer.
    const Weak<Node> node(&target);
    const bool takesTaps = hasTouchHandler(target);
    touch.began(point);
    const Node* taker = nullptr;
    for (const auto& claimer : touch.claimers()) {
        if (!claimer) continue;
        // A mask behind the node keeps touches from what lies behind, not from who took it for the node.
        if (taker && claimer->touchHandler()->modal && node && touch.reaches(*node, point)) break;
        // The first claimer counts as the taker for now. A later one replaces it if it swallows
        // the touch or answers for the node, and that ends the search.
        if (!taker) taker = claimer.get();
        // Whoever claims it around a node that takes no taps itself may well answer for that node.
        const bool answers = node && !takesTaps && isInside(node.get(), claimer.get());
        if (!claimer->touchHandler()->swallows && !answers) continue;
        taker = claimer.get();
        break;
    }
    std::string reason;
    const auto* button = dynamic_cast<const MenuItem*>(taker);
    // A taker inside the node is fine, such as a button in a named row. A taker around it is fine
    // only if the node takes no taps itself. Any other taker covers the node.
    if (!taker)
        reason = "nothing there takes a tap";
    else if (node && !isInside(taker, node.get()) && (takesTaps || !isInside(node.get(), taker)))
        reason = "it is covered by " + called(taker);
    else if (button && !button->enabled())
        reason = "it is disabled";
    else if (button && !button->answers())
        reason = "nobody listens to it";
    // With a reason, the finger is lifted here, so that another try can put it down anew. Without
    // one it stays down, and the caller has to end the touch.
    if (!reason.empty()) touch.cancelled();
    return reason;
}

std::string pressNamed(const std::string& name, Point& point) {
    const auto nodes = shownNodes(name);
    if (nodes.empty()) return "no visible node has this name";
    // Under a popup the same name may show again: what a finger can reach counts.
    std::string reason;
    // Goes from the last node found to the first and stops at the first that takes the finger. If
    // none does, the reason given is that of the last node, which was tried first.
    for (auto node = nodes.rbegin(); node != nodes.rend(); ++node) {
        const Node* const list = listAround(*node);
        // Two neighbouring matches in the same list leave open which row is meant, so the script
        // has to say it. A reason from an earlier try goes before this message.
        if (list && std::next(node) != nodes.rend() && list == listAround(*std::next(node)))
            return reason.empty() ? "several rows have one: say which, as in 2/" + name : reason;
        const Rect part = *shownPart(**node);
        point = {part.x + part.width / 2, part.y + part.height / 2};
        const std::string why = press(**node, point);
        if (why.empty()) return {};
        if (reason.empty()) reason = why;
    }
    return reason;
}

// The second of two quick taps goes where the first one went, whatever lies there by then.
auto readTap(const Words& words) -> std::function<std::string(float)> {
    // Three words are either a name with "twice" or two coordinates. In `tap big button` the
    // second word is no number, which points to missing quotation marks.
    const bool twice = words.size() == 3 && words[2] == "twice", atPlace = words.size() == 3 && !twice;
    if (words.size() > 3 || (atPlace && !number(words[1])))
        throw std::runtime_error("a name with spaces needs quotation marks");
    // Spreads over frames: one call puts the finger down, the next lifts it. With "twice", the
    // second call also puts it down again and the third lifts it for good. As long as the node
    // can't be pressed, `down` stays false, so each new try starts from the beginning.
    return [=, again = twice, point = Point{}, down = false](float) mutable -> std::string {
        if (down) {
            touch.ended(point);
            if (!std::exchange(again, false)) return {};
            touch.began(point, true);
            return goOn;
        }
        if (atPlace) {
            point = {needNumber(words[1]), needNumber(words[2])};
            touch.began(point);
        } else if (const std::string reason = pressNamed(words[1], point); !reason.empty()) {
            return reason;
        }
        down = true;
        return goOn;
    };
}

auto readDrag(const Words& words) -> std::function<std::string(float)> {
    if (words.size() != 6 && words.size() != 7) throw std::runtime_error("five or six numbers are needed");
    const Point from{needNumber(words[1]), needNumber(words[2])}, to{needNumber(words[3]), needNumber(words[4])};
    const float ways = words.size() == 7 ? needNumber(words[6]) : 1;
    // A negative `elapsed` means that the finger isn't down yet. The first call only puts it down;
    // time counts from the second.
    return [=, duration = needNumber(words[5]), elapsed = -1.f](float seconds) mutable -> std::string {
        if (elapsed < 0) {
            elapsed = 0;
            touch.began(from);
            return goOn;
        }
        elapsed += seconds;
        // Counts in lengths of the path, and the fold at 2 turns every second one around. With 2
        // seconds and 3 times, 2.5 seconds give 1.25, which is a quarter of the way back, at 0.75.
        // An even number of times ends where the drag began. A duration of 0 goes straight to the
        // end.
        const float way = duration > 0 ? std::min(elapsed / duration, ways) : ways;
        const float there = std::fmod(way, 2.f);
        const Point place = from + (to - from) * (there > 1 ? 2 - there : there);
        touch.moved(place);
        // The cap above makes `way` exactly `ways` at the end, so the finger is lifted at the
        // final place.
        if (way < ways) return goOn;
        touch.ended(place);
        return {};
    };
}

std::string listed(const auto& registry) {
    std::string names;
    for (const auto& [name, function] : registry) names += " " + name;
    return names.empty() ? " none" : names;
}
}  // namespace

// A name that is registered again replaces the earlier function; the same holds for the two
// registries below.
SampleWindow::SampleWindow(std::string name, std::function<void()> open) {
    sampleWindows()[std::move(name)] = std::move(open);
}

ServerWord::ServerWord(std::string name, std::function<void(const Words&)> obey) {
    serverWords()[std::move(name)] = std::move(obey);
}

ScriptWord::ScriptWord(std::string name, std::string meaning, std::function<void()> obey) {
    lentCommands()[std::move(name)] = {std::move(meaning), std::move(obey)};
}

const std::vector<Script::Kind>& Script::kinds() {
    // A tap or a check that comes a little early, while a window opens or an answer is on its way, tries again for a
    // second.
    static const std::vector<Kind> all{
        {"tap", "NAME [twice] | X Y", "taps a node, 2/NAME in a list's second row, or a place", 1, readTap},
        {"drag", "X Y X Y SECONDS [TIMES]", "moves a finger from one place to another, and to and fro", 0, readDrag},
        {"type", "TEXT", "types into the text field that was tapped last", 1,
         [](const Words& words) -> Command {
             return [text = joined(words, 1)](float) {
                 if (!keyboard.focused()) return "no text field is open";
                 keyboard.type(text);
                 return "";
             };
         }},
        {"wait", "SECONDS", "lets the game go on", 0,
         [](const Words& words) -> Command {
             return [left = needNumber(words[1])](float seconds) mutable {
                 left -= seconds;
                 return left > 0 ? goOn : "";
             };
         }},
        {"until", "NAME", "waits for a visible node, at most 30 seconds", 30,
         [](const Words& words) -> Command {
             return [name = joined(words, 1)](float) {
                 return shownNodes(name).empty() ? "no visible node has this name" : "";
             };
         }},
        {"expect", "NAME TEXT", "checks what a visible node says", 1,
         [](const Words& words) -> Command {
             // One matching node is enough. The text has to equal all the visible texts inside the
             // node, joined by spaces: a title "Mail" with a counter "3" says "Mail 3". Without a
             // text, the command expects a node that says nothing.
             return [name = words[1], text = joined(words, 2)](float) -> std::string {
                 std::string seen;
                 for (Node* node : shownNodes(name)) {
                     const std::string says = textsIn(*node);
                     if (says == text) return {};
                     seen += fmt::format("{}\"{}\"", seen.empty() ? "it says " : " and ", says);
                 }
                 return seen.empty() ? "no visible node has this name" : seen;
             };
         }},
        {"play", "FILE", "plays another script, which lies beside this one", 0,
         [](const Words& words) -> Command {
             // Read together with the outer script, so a mistake in the inner file shows before
             // play begins. The pointer is shared because the command gets copied, and all copies
             // have to move the same run on.
             const auto script = std::make_shared<Script>(scriptFolder / words[1], pictureFolder);
             return [script](float seconds) { return script->step(seconds) ? goOn : ""; };
         }},
        {"shot", "FILE.png", "saves a picture, on which each button has to do something", 0,
         [](const Words& words) -> Command {
             return [file = joined(words, 1)](float) -> std::string {
                 // Asked before saving: a deaf button leaves no picture behind.
                 if (const std::string button = deafButton(); !button.empty()) return "nobody listens to " + button;
                 Node* scene = director.runningScene();
                 return scene && display.save(*scene, pictureFolder / file) ? "" : "the file can't be written";
             };
         }},
        {"tree", "", "prints the visible nodes: names, texts, places", 0,
         [](const Words&) -> Command {
             return [](float) {
                 printTree();
                 return "";
             };
         }},
        {"open", "NAME", "opens a popup with sample data", 0,
         [](const Words& words) -> Command {
             return [name = joined(words, 1)](float) -> std::string {
                 const auto window = sampleWindows().find(name);
                 if (window == sampleWindows().end()) return "there are only:" + listed(sampleWindows());
                 window->second();
                 return {};
             };
         }},
        {"preview", "[NAME]", "shows a layout with its samples; without a name, takes it away", 0,
         [](const Words& words) -> Command {
             return [name = joined(words, 1)](float) {
                 preview(name);
                 return "";
             };
         }},
        {"gallery", "FOLDER [PART PARTS]", "saves a picture of every layout with its samples", 0,
         [](const Words& words) -> Command {
             const float part = words.size() == 4 ? needNumber(words[2]) : 1;
             const float parts = words.size() == 4 ? needNumber(words[3]) : 1;
             if (part < 1 || parts < part) throw std::runtime_error("a part is a number up to that of all parts");
             return [gallery = std::make_shared<Gallery>(pictureFolder / words[1], static_cast<std::size_t>(part),
                                                         static_cast<std::size_t>(parts))](float seconds) {
                 return gallery->step(seconds) ? goOn : "";
             };
         }},
        {"server", "WORDS", "tells the small server something", 0,
         [](const Words& words) -> Command {
             // There is at least one word after the command, since `read` refuses the line
             // otherwise; `rest[0]` relies on that.
             return [rest = Words(words.begin() + 1, words.end())](float) -> std::string {
                 const auto word = serverWords().find(rest[0]);
                 if (word == serverWords().end()) return "it knows only:" + listed(serverWords());
                 word->second(Words(rest.begin() + 1, rest.end()));
                 return {};
             };
         }},
    };
    return all;
}

std::string Script::help() {
    std::string text;
    for (const Kind& kind : kinds())
        text += fmt::format("  {:32}{}\n", fmt::format("{} {}", kind.name, kind.words), kind.meaning);
    for (const auto& [name, command] : lentCommands()) text += fmt::format("  {:32}{}\n", name, command.meaning);
    return text;
}

Script::Line Script::read(const std::string& text) {
    const Words words = split(text);
    if (words.empty()) return {};
    for (const Kind& kind : kinds()) {
        if (kind.name != words[0]) continue;
        // Checks only that something follows the command. Kinds whose words are empty or begin
        // with a bracket may stand alone; what the words have to be is up to `kind.read`.
        if (words.size() < 2 && *kind.words && *kind.words != '[')
            throw std::runtime_error(fmt::format("{} is missing", kind.words));
        return {text, kind.read(words), kind.patience};
    }
    // Comes after the built-in kinds, so those win when a name is the same. The pointer may be
    // kept because a map's elements stay where they are when others are added. The patience stays
    // 0.
    if (const LentCommand* const command = lookUp(lentCommands(), words[0]))
        return {text, [command](float) {
                    command->obey();
                    return "";
                }};
    throw std::runtime_error(fmt::format("there is no such command. There are:\n{}", help()));
}

Script::Script(const std::filesystem::path& path, const std::filesystem::path& folder) {
    scriptFolder = path.parent_path();
    pictureFolder = folder;
    std::ifstream file(path);
    // Opening a folder as a stream succeeds on some systems, so the kind of file is checked as
    // well.
    if (!file || !std::filesystem::is_regular_file(path)) throw std::runtime_error(path.string() + ": can't be read");
    std::string text;
    for (int number = 1; std::getline(file, text); ++number) {
        // Made before reading, so that a mistake is reported with file, number and text, as in
        // "run.txt:3: tap ok". It also becomes the line's text, which `step` puts before its own
        // errors.
        const std::string place = fmt::format("{}:{}: {}", path.filename().string(), number, text);
        try {
            if (Line line = read(text); line.command) lines_.push_back({place, line.command, line.patience});
        } catch (const std::exception& error) {
            throw std::runtime_error(fmt::format("{}: {}", place, error.what()));
        }
    }
}

bool Script::step(float seconds) {
    if (next_ == lines_.size()) return false;
    Line& line = lines_[next_];
    // Pauses count as waiting too, so patience is measured in game frames' seconds and not in
    // tries.
    waited_ += seconds;
    pause_ -= seconds;
    if (pause_ > 0) return true;
    std::string answer;
    try {
        answer = line.command(seconds);
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("{}: {}", line.text, error.what()));
    }
    if (answer == goOn) return true;
    // The next line gets its turn in the next frame, so the game can react in between. Each
    // command starts with its full patience.
    if (answer.empty()) {
        ++next_;
        // A patience of 0 fails at the first reason once any time has passed. With 1, the command
        // is tried about every tenth of a second until more than a second is over.
        waited_ = 0;
    } else if (waited_ > line.patience) {
        throw std::runtime_error(fmt::format("{}: {}", line.text, answer));
    } else {
        pause_ = 0.1f;
    }
    return true;
}

}  // namespace engine
