/*
 * Turns recipe texts into pictures made of layers, and those pictures into SVG on request. The
 * constructor loads the drawings and splits each text into lines; `readNames` then collects
 * colours and figures, and `readPictures` expands the remaining lines through `addPictures` and
 * `addPicture` into `outputs_`, filling `tables_` on the way. Names have to be complete before
 * pictures are read, because expansion looks them up. Later, `svg` walks a picture's layers with
 * `draw`, which calls `drawFigure` for a whole figure, and that calls `draw` again for its parts.
 * Failures while reading are collected in `errors_`, whereas `svg` throws.
 */
#include "tools/recipes.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <set>
#include <stdexcept>
#include <utility>

#include "tools/bending.h"
#include "tools/words.h"

namespace art {
namespace {

// Where and how a layer is drawn; everything else in its settings is for the part.
const std::set<std::string> placing{"at", "scale", "grow", "rotate", "flip", "opacity", "along", "hang", "wide"};

// Splits at the first "=", so a value may hold more of them. A word without one comes back as both
// key and value: "trim" gives {"trim", "trim"}. Callers rely on the key being right in that case.
std::pair<std::string, std::string> splitSetting(const std::string& word) {
    const std::size_t equals = word.find('=');
    // Without "=" `equals` is npos, and npos + 1 wraps round to 0, so the second piece is the
    // whole word.
    return {word.substr(0, equals), word.substr(equals + 1)};
}

// Returns its own argument, not a copy, so the result must not outlive the string that was passed
// in.
const std::string& twoNumbers(const std::string& value) {
    if (numbers(value).size() != 2) throw std::runtime_error(fmt::format("\"{}\" isn't two numbers", value));
    return value;
}

// What a line may say of its picture, before the parts. Any other word there stands for several pictures.
using Setter = void (*)(Picture&, const std::string&);
// The keys also decide how a line is read: `addPictures` doesn't expand these words, and
// `addPicture` takes them as part of the head, before the layers. A new setting needs an entry
// here to be recognised by both.
const std::map<std::string, Setter> pictureSettings{
    {"insets", [](Picture& picture, const std::string& value) { picture.insets = value; }},
    {"glyph", [](Picture& picture, const std::string& value) { picture.glyph = value; }},
    {"gap", [](Picture& picture, const std::string& value) { picture.gap = value; }},
    {"zoom", [](Picture& picture, const std::string& value) { picture.zoom = number(value); }},
    {"centre",
     [](Picture& picture, const std::string& value) {
         const auto centre = numbers(twoNumbers(value));
         picture.centreX = centre[0];
         picture.centreY = centre[1];
     }},
    {"sheet", [](Picture& picture, const std::string& value) { picture.sheet = value; }},
    {"origin", [](Picture& picture, const std::string& value) { picture.origin = twoNumbers(value); }},
    {"pivot", [](Picture& picture, const std::string& value) { picture.pivot = twoNumbers(value); }},
    {"moves", [](Picture& picture, const std::string& value) { picture.moves = value; }},
    {"swing", [](Picture& picture, const std::string& value) { picture.swing = twoNumbers(value); }},
    {"trim", [](Picture& picture, const std::string&) { picture.trim = true; }},
    {"white", [](Picture& picture, const std::string&) { picture.white = true; }},
};

bool isTag(const std::string& word) { return word.ends_with(':'); }

// What is said wins, but a colour alone leaves the usual style, and a style the usual colour.
void addUsual(Settings& settings, const std::string& key, const std::string& usual) {
    // `emplace` leaves an existing entry alone, and `said` then points to it. With "#1d1a26" said
    // and "topknot:#000000" usual, the result is "topknot:#1d1a26".
    const auto [said, isNew] = settings.emplace(key, usual);
    if (isNew) return;
    const std::string style = styleOf(said->second).empty() ? styleOf(usual) : styleOf(said->second);
    const std::string colour = colourOf(said->second).empty() ? colourOf(usual) : colourOf(said->second);
    said->second = style + (style.empty() || colour.empty() ? "" : ":") + colour;
}

// The "=" has to come before any slash, brace or space. Otherwise it belongs to a part's name or
// to text that is still to be filled in.
bool isSetting(const std::string& word) {
    const std::size_t equals = word.find('=');
    return equals != std::string::npos && word.find_first_of("/{ ") > equals;
}

// A key that is present with an empty value returns the empty text, not `usual`.
std::string setting(const Settings& settings, const char* key, const char* usual = "") {
    const auto found = settings.find(key);
    return found == settings.end() ? usual : found->second;
}

// How much larger a layer becomes without its outlines.
double growth(const Settings& settings) { return number(setting(settings, "grow", "1")); }

// Puts a drawing where its settings want it.
std::string placed(const Settings& settings, const std::string& drawing) {
    // SVG applies the rightmost transform to the drawing first. So a layer is mirrored, then
    // enlarged, then turned, and moved last, which keeps "at" in the units of its surroundings,
    // whatever the layer's own scale and angle.
    std::string place;
    for (const auto& [key, moves] :
         {std::pair{"at", "translate"}, {"rotate", "rotate"}, {"scale", "scale"}, {"grow", "scale"}})
        if (const std::string value = setting(settings, key); !value.empty())
            place += fmt::format("{}({}) ", moves, value);
    // Any text that isn't empty mirrors the layer, "0" included.
    if (!setting(settings, "flip").empty()) place += "scale(-1,1) ";
    if (!place.empty()) place = fmt::format(" transform=\"{}\"", place);
    // Has to follow the line that wraps `place` in the transform attribute, or the opacity would
    // end up inside its quotes.
    if (const std::string opacity = setting(settings, "opacity"); !opacity.empty())
        place += fmt::format(" opacity=\"{}\"", opacity);
    return place.empty() ? drawing : "<g" + place + ">" + drawing + "</g>";
}

}  // namespace

Recipes::Recipes(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> texts;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.path().extension() == ".txt") texts.push_back(entry.path());
        // A drawing that can't be loaded is noted, and the others are still read.
        if (entry.path().extension() == ".svg") try {
                parts_.load(entry.path());
            } catch (const std::exception& error) {
                errors_.push_back(error.what());
            }
    }
    // A directory is listed in no particular order. Sorting fixes the order of outputs and errors,
    // and which file wins when two define the same colour: the later one.
    std::sort(texts.begin(), texts.end());
    std::vector<std::vector<Line>> all;
    for (const auto& path : texts) {
        std::ifstream in(path);
        std::vector<Line> lines;
        std::string text;
        bool inFigure = false;
        for (int number = 1; std::getline(in, text); ++number) {
            // Indentation is taken from the raw text, before it is split into words. The source is
            // kept with the line, because every later message about it is built from that.
            Line line{fmt::format("{}:{}", path.string(), number), text.starts_with(' ') || text.starts_with('\t'), {}};
            line.words = splitWords(text);
            if (line.words.empty()) continue;
            if (!line.indented) inFigure = line.words[0] == "figure";
            // Inside a figure each indented line keeps its own meaning, so only those outside one
            // are joined. "hero 64x64 body/a" followed by an indented "weapon/sword" becomes one
            // line, "hero 64x64 body/a + weapon/sword", under the first line's source.
            if (line.indented && !inFigure && !lines.empty()) {
                // More layers for the picture of the line above.
                lines.back().words.push_back("+");
                for (std::string& word : line.words) lines.back().words.push_back(std::move(word));
                continue;
            }
            lines.push_back(std::move(line));
        }
        all.push_back(std::move(lines));
    }
    // Colours and figures of one file serve all files.
    for (const auto& lines : all) readNames(lines);
    for (const auto& lines : all) readPictures(lines);
    // The game finds a sheet's picture by its name alone.
    std::map<std::string, const Picture*> known;
    // Only pictures in sheets are compared; those written singly may share a name. The pointers in
    // `known` hold because `outputs_` doesn't change during this loop.
    for (const Output& output : outputs_)
        for (const Picture& picture : output.pictures)
            if (output.sheet)
                if (const auto [other, isNew] = known.emplace(picture.name, &picture); !isNew)
                    errors_.push_back(fmt::format("{}: {} is the name of another picture as well, in {}",
                                                  picture.source, picture.name, other->second->source));
}

// Goes through the lines twice: first for colours and figures, then for the lines that begin with
// a figure's name. So such a line may stand above its figure in the same file.
void Recipes::readNames(const std::vector<Line>& lines) {
    Figure* figure = nullptr;
    for (const Line& line : lines) {
        const Words& words = line.words;
        if (line.indented) {
            if (!figure) continue;
            // The order of these tests matters. "face=calm: eyes=round" would also pass the test
            // for a place, because its second word is a setting, so meanings are picked out first.
            // What fits nothing else is a row of layers.
            if (words[0] == "picture")
                figure->pictures.push_back(line);
            else if (words[0] == "table")
                figure->tables.push_back(line);
            else if (isTag(words[0]) && isSetting(words[0]))
                figure->meanings.push_back(line);
            else if (words.size() > 1 && isTag(words[0]) && isSetting(words[1]))
                figure->places[words[0]] = words;
            else {
                // "head: arm: ..." belongs to two groups.
                const auto first = std::find_if_not(words.begin(), words.end(), isTag);
                figure->rows.push_back({{words.begin(), first}, {first, words.end()}});
            }
            continue;
        }
        figure = nullptr;
        if (words[0] == "colour" && words.size() == 3) colours_["$" + words[1]] = words[2];
        if (words[0] == "figure" && words.size() > 1) {
            // A figure that is declared again continues the first one. `insert` then keeps the
            // value that was there first.
            figure = &figures_[words[1]];
            for (std::size_t at = 2; at < words.size(); ++at) figure->settings.insert(splitSetting(words[at]));
        }
    }
    for (const Line& line : lines)
        if (const auto found = figures_.find(line.words[0]); found != figures_.end() && line.words.size() > 1) {
            Settings settings;
            for (std::size_t at = 2; at < line.words.size(); ++at) settings.insert(splitSetting(line.words[at]));
            // Set after the loop, so the second word is the name even if the line has a "name=" of
            // its own.
            settings["name"] = line.words[1];
            figureLines_[line.words[0] + "/" + line.words[1]] = settings;
        }
}

// Uses `addUsual`, so a meaning fills gaps and never replaces a style or colour already in
// `settings`. Additions take effect at once: a later meaning can be triggered by what an earlier
// one added.
void Recipes::addMeanings(const Figure& figure, Settings& settings, const Settings& usual) {
    for (const Line& line : figure.meanings) {
        const auto [key, value] = splitSetting(line.words[0].substr(0, line.words[0].size() - 1));
        const auto said = settings.find(key);
        // A setting that holds only a colour has no style here, so the usual style decides which
        // meaning applies.
        std::string style = said == settings.end() ? "" : styleOf(said->second);
        if (const auto other = usual.find(key); style.empty() && other != usual.end()) style = styleOf(other->second);
        const auto words = choices(value);
        if (std::find(words.begin(), words.end(), style) == words.end()) continue;
        for (std::size_t at = 1; at < line.words.size(); ++at) {
            const auto [other, meant] = splitSetting(line.words[at]);
            addUsual(settings, other, meant);
        }
    }
}

// Whatever is added first wins, so the order of the steps is the order of precedence. With
// "face=fierce: eyes=narrow" in the figure, "face=fierce" in the picture and "eyes=round" in the
// figure's own line, eyes is already narrow when the own line is merged.
Settings Recipes::complete(const Figure& figure, const Settings& own, Settings settings) const {
    // "face=fierce" in a picture also replaces the eyes that the figure's own line mentions.
    addMeanings(figure, settings, {});
    for (const auto& [key, value] : own) addUsual(settings, key, value);
    // The usual settings are only looked at here, not yet added. A usual face can therefore bring
    // its eyes along before the figure's usual eyes are merged in the next step.
    addMeanings(figure, settings, figure.settings);
    for (const auto& [key, value] : figure.settings) addUsual(settings, key, value);
    for (auto& [key, value] : settings) value = withColours(value);
    return settings;
}

void Recipes::readPictures(const std::vector<Line>& lines) {
    bool single = true;
    double scale = 1;
    std::size_t sheet = 0;
    for (const Line& line : lines) try {
            const Words& words = line.words;
            if (line.indented || words[0] == "figure" || words[0] == "colour") continue;
            // Either header also resets the scale to 1, so a scale never carries over from the
            // section before.
            if (words[0] == "sheet" || words[0] == "pictures") {
                single = words[0] == "pictures";
                scale = 1;
                sheet = outputs_.size();  // what follows a wrong line has none
                for (const std::string& word : words)
                    if (word.starts_with("scale=")) scale = number(word.substr(6));
                if (single) continue;
                if (words.size() < 2) throw std::runtime_error("a sheet needs a name");
                const auto known = std::find_if(outputs_.begin(), outputs_.end(),
                                                [&](const Output& output) { return output.name == words[1]; });
                // An index is kept because `outputs_` grows and may move its elements. If the name
                // is new, the index equals the size, which is just where the next line puts the
                // sheet.
                sheet = static_cast<std::size_t>(known - outputs_.begin());
                if (known == outputs_.end()) outputs_.push_back({words[1], true, scale, {}});
                continue;
            }
            std::vector<Output> made;
            std::swap(made, outputs_);
            addPictures(line, {}, scale);
            std::swap(made, outputs_);
            for (Output& output : made)
                if (const std::string name = output.pictures[0].sheet; !name.empty()) {
                    // A picture's own "sheet=" comes before the sheet of the section. One that
                    // doesn't exist yet is added at the end with the current scale, so earlier
                    // indices stay right.
                    auto own = std::find_if(outputs_.begin(), outputs_.end(),
                                            [&](const Output& other) { return other.sheet && other.name == name; });
                    if (own == outputs_.end()) own = outputs_.insert(own, {name, true, scale, {}});
                    own->pictures.push_back(std::move(output.pictures[0]));
                } else if (single)
                    outputs_.push_back(std::move(output));
                else if (sheet < outputs_.size())
                    outputs_[sheet].pictures.push_back(std::move(output.pictures[0]));
        } catch (const std::exception& error) {
            errors_.push_back(fmt::format("{}: {}", line.source, error.what()));
        }
}

// Expands one line into pictures by calling itself: a figure's line becomes its tables and picture
// templates, and a word with several choices becomes one line for each. It ends because every
// choice removes a word; two such words with two and three choices give six pictures.
void Recipes::addPictures(const Line& line, const Settings& values, double scale) {
    if (const auto figure = figures_.find(line.words[0]); figure != figures_.end()) {
        if (line.words.size() < 2) throw std::runtime_error("a figure needs a name");
        const std::string part = line.words[0] + "/" + line.words[1];
        for (const Line& table : figure->second.tables)
            addRow(table, complete(figure->second, figureLines_.at(part), {}));
        for (Line picture : figure->second.pictures) {
            // The template is a copy, so it can be changed for this figure alone. Messages should
            // name the line that asked for the figure, not the template.
            picture.source = line.source;
            // Drops the word "picture", so the picture's name comes first as on any other line.
            picture.words.erase(picture.words.begin());
            // The picture may say where it wants the figure. One without layers is a set of pictures that differ in
            // their settings only.
            const auto place = std::find(picture.words.begin() + 1, picture.words.end(), "figure");
            if (place != picture.words.end())
                *place = part;
            else if (!figure->second.rows.empty())
                picture.words.insert(picture.words.end(), {"+", part});
            addPictures(picture, complete(figure->second, figureLines_.at(part), {}), scale);
        }
        return;
    }
    // The first word that stands for several values makes a picture of each.
    for (std::size_t at = 1; at < line.words.size(); ++at) {
        const std::string& word = line.words[at];
        const auto [key, value] = splitSetting(word);
        if (isSize(word) || pictureSettings.contains(key)) continue;
        // The first word that is no setting begins the layers, whose own settings must not be
        // expanded.
        if (!isSetting(word)) break;
        Line rest = line;
        rest.words.erase(rest.words.begin() + static_cast<std::ptrdiff_t>(at));
        Settings with = values;
        for (const std::string& choice : choices(value)) {
            // Replaces any value of that key that came from the figure.
            with[key] = choice;
            addPictures(rest, with, scale);
        }
        return;
    }
    addPicture(line, values, scale);
}

// Word 1 names the table and the words after it are columns. A value that can't be filled in
// becomes empty text rather than an error. Rows of several figures add up under one name, without
// an enclosing element.
void Recipes::addRow(const Line& line, const Settings& values) {
    std::string row = "<row";
    for (std::size_t at = 2; at < line.words.size(); ++at) {
        const auto [column, value] = splitSetting(line.words[at]);
        row += fmt::format(" {}=\"{}\"", column, fill(value, values).value_or(""));
    }
    tables_[line.words.at(1)] += row + "/>\n";
}

void Recipes::addPicture(const Line& line, const Settings& values, double scale) {
    const auto filled = [&](const std::string& word) {
        const auto result = fill(word, values);
        if (!result) throw std::runtime_error(fmt::format("nothing gives {} a value", word));
        return *result;
    };
    Picture picture;
    picture.name = filled(line.words[0]);
    picture.source = line.source;
    std::size_t at = 1;
    for (; at < line.words.size(); ++at) {
        const std::string word = filled(line.words[at]);
        if (isSize(word)) {
            // "64x48" gives a width of 64 and a height of 48.
            picture.width = number(word.substr(0, word.find('x')));
            picture.height = number(word.substr(word.find('x') + 1));
        } else if (const auto setting = pictureSettings.find(splitSetting(word).first);
                   setting != pictureSettings.end()) {
            setting->second(picture, splitSetting(word).second);
        } else {
            break;
        }
    }
    // The layers are passed on unfilled, because `layers` treats a missing value differently: it
    // drops the setting or the layer where `filled` would throw.
    picture.layers = layers({line.words.begin() + static_cast<std::ptrdiff_t>(at), line.words.end()}, values);
    // Each call adds exactly one output with one picture, which is why `readPictures` can take
    // `pictures[0]`. It also decides whether the picture moves to a sheet.
    outputs_.push_back({picture.name, false, scale, {picture}});
}

std::string Recipes::withColours(std::string value) const {
    // The longest name first: "$jadeDark" is not "$jade" with more text.
    for (auto colour = colours_.rbegin(); colour != colours_.rend(); ++colour)
        if (const std::size_t at = value.find(colour->first); at != std::string::npos)
            value.replace(at, colour->first.size(), colour->second);
    return value;
}

// Reads "part key=value ... + part ...": the first word and each word after a "+" name a part, and
// the others are settings of the part before them.
std::vector<Layer> Recipes::layers(const Words& words, const Settings& values) const {
    std::vector<Layer> made;
    bool next = true;
    for (const std::string& word : words) {
        if (word == "+") {
            next = true;
            continue;
        }
        if (next) {
            made.push_back({word, {}});
            next = false;
            continue;
        }
        auto [key, value] = splitSetting(word);
        // A bare word is a switch: "flip" becomes flip=1. `splitSetting` would have returned
        // "flip" as its value.
        if (word.find('=') == std::string::npos) value = "1";
        // A setting without a value is left out, so the usual one can apply later. Colours come
        // after filling, since the filled text may itself name one.
        if (const auto filled = fill(value, values)) made.back().settings[key] = withColours(*filled);
    }
    // Of "topknot:#1d1a26" only the style is part of a part's name; a colour alone stands for the plain style.
    Settings styles = values;
    for (auto& [key, value] : styles) value = styleOf(value).empty() ? "plain" : styleOf(value);
    // With "none" gone from the values, a part whose name depends on it can't be filled in, and
    // its layer disappears below.
    std::erase_if(styles, [](const auto& style) { return style.second == "none"; });
    std::erase_if(made, [&](Layer& layer) {
        // A "?" lets a layer vanish if there is no such part. Without it the layer stays, and
        // `draw` throws when it finds neither a part nor a figure.
        const bool optional = layer.part.starts_with('?');
        const auto part = fill(layer.part.substr(optional ? 1 : 0), styles);
        if (!part || part->ends_with('/')) return true;
        layer.part = *part;
        return optional && !parts_.has(*part);
    });
    return made;
}

// `grown` multiplies on the way down: a part with grow=2 in a figure with grow=1.5 is drawn for 3.
// "scale" isn't counted, so it does change the weight of outlines. `copies` is shared by the whole
// picture and goes up with each part, which gives every part its own number.
std::string Recipes::draw(const Layer& layer, int& copies, double grown) const {
    grown *= growth(layer.settings);
    std::string drawing;
    if (parts_.has(layer.part)) {
        drawing = parts_.draw(layer.part, layer.settings, ++copies, grown);
        for (const bool hangs : {false, true})
            if (const std::string curve = setting(layer.settings, hangs ? "hang" : "along"); !curve.empty())
                drawing = bent(drawing, numbers(curve), number(setting(layer.settings, "wide", "1")), hangs);
    } else if (figureLines_.contains(layer.part)) {
        drawing = drawFigure(layer, copies, grown);
    } else {
        throw std::runtime_error(fmt::format("there is no part {}", layer.part));
    }
    return placed(layer.settings, drawing);
}

std::string Recipes::drawFigure(const Layer& layer, int& copies, double grown) const {
    const Figure& figure = figures_.at(layer.part.substr(0, layer.part.find('/')));
    // `draw` places the figure as a whole. If its parts kept these settings, each would be moved
    // and scaled once more.
    const auto forParts = [](Settings settings) {
        std::erase_if(settings, [](const auto& said) { return placing.contains(said.first); });
        return settings;
    };
    Settings settings = complete(figure, figureLines_.at(layer.part), forParts(layer.settings));
    // Joints are gathered from all rows before anything is drawn, so a row can use what a later
    // row's part says. `merge` keeps existing keys: settings beat joints, and the first part beats
    // those after it.
    for (const Row& row : figure.rows)
        for (const Layer& part : layers(row.words, settings))
            if (parts_.has(part.part)) settings.merge(parts_.joints(part.part));
    // Filtered again, because the figure's settings, its line or the joints may have brought
    // placing keys back.
    const Settings common = forParts(settings);
    // Some pictures show only one group of rows, or all but one.
    const std::string only = setting(settings, "only"), without = setting(settings, "without");
    std::string drawing;
    for (const Row& row : figure.rows) {
        const auto has = [&](const std::string& group) {
            return std::find(row.tags.begin(), row.tags.end(), group + ":") != row.tags.end();
        };
        if ((!only.empty() && !has(only)) || has(without)) continue;
        std::vector<Settings> places;
        double rowGrown = grown;
        for (const std::string& tag : row.tags)
            if (const auto place = figure.places.find(tag); place != figure.places.end()) {
                // A place such as "head: at=0,-40" has the shape of a layer, so `layers` can read
                // it. "head:" is taken for the part's name and ignored; only the settings count.
                places.push_back(layers(place->second, settings).at(0).settings);
                rowGrown *= growth(places.back());
            }
        std::string drawn;
        for (Layer& part : layers(row.words, settings)) {
            // `insert` keeps what the layer says itself and adds only what it doesn't mention.
            part.settings.insert(common.begin(), common.end());
            drawn += draw(part, copies, rowGrown);
        }
        if (drawn.empty()) continue;
        // The first tag is the outermost place.
        for (auto place = places.rbegin(); place != places.rend(); ++place) drawn = placed(*place, drawn);
        drawing += drawn;
    }
    return drawing;
}

std::string Recipes::svg(const Picture& picture) const {
    // A picture that is as large as its contents is drawn on a large page and cut out.
    const double width = picture.width > 0 ? picture.width : 1000, height = picture.height > 0 ? picture.height : 500;
    std::string inside;
    // Counting starts afresh for each picture, so its SVG doesn't depend on which pictures were
    // drawn before.
    int copies = 0;
    for (const Layer& layer : picture.layers) inside += draw(layer, copies);
    // The centre is the middle of the view, and zoom shrinks what is seen, not the page. At 64 by
    // 64 with zoom 2 and centre 0,0 the view box is "-16 -16 32 32".
    return fmt::format(
        "<svg xmlns=\"http://www.w3.org/2000/svg\" xmlns:xlink=\"http://www.w3.org/1999/xlink\" "
        "width=\"{}\" height=\"{}\" viewBox=\"{} {} {} {}\">{}</svg>",
        width, height, picture.centreX - width / picture.zoom / 2, picture.centreY - height / picture.zoom / 2,
        width / picture.zoom, height / picture.zoom, inside);
}

}  // namespace art
