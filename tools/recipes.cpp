#include "tools/recipes.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <set>
#include <stdexcept>

#include "tools/words.h"

namespace art {
namespace {

// Where and how a layer is drawn; everything else in its settings is for the part.
const std::set<std::string> placing{"at", "scale", "rotate", "flip", "opacity"};

std::pair<std::string, std::string> splitSetting(const std::string& word) {
    const std::size_t equals = word.find('=');
    return {word.substr(0, equals), word.substr(equals + 1)};
}

bool isSetting(const std::string& word) {
    const std::size_t equals = word.find('=');
    return equals != std::string::npos && word.find_first_of("/{ ") > equals;
}

}  // namespace

Recipes::Recipes(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> texts;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.path().extension() == ".txt") texts.push_back(entry.path());
        if (entry.path().extension() == ".svg") try {
                parts_.load(entry.path());
            } catch (const std::exception& error) {
                errors_.push_back(error.what());
            }
    }
    std::sort(texts.begin(), texts.end());
    std::vector<std::vector<Line>> all;
    for (const auto& path : texts) {
        std::ifstream in(path);
        std::vector<Line> lines;
        std::string text;
        bool inFigure = false;
        for (int number = 1; std::getline(in, text); ++number) {
            Line line{fmt::format("{}:{}", path.string(), number), text.starts_with(' ') || text.starts_with('\t'), {}};
            line.words = splitWords(text);
            if (line.words.empty()) continue;
            if (!line.indented) inFigure = line.words[0] == "figure";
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
}

void Recipes::readNames(const std::vector<Line>& lines) {
    Figure* figure = nullptr;
    for (const Line& line : lines) {
        const Words& words = line.words;
        if (line.indented) {
            if (figure) (words[0] == "picture" ? figure->pictures : figure->layers).push_back(line);
            continue;
        }
        figure = nullptr;
        if (words[0] == "colour" && words.size() == 3) colours_["$" + words[1]] = words[2];
        if (words[0] == "figure" && words.size() > 1) {
            figure = &figures_[words[1]];
            for (std::size_t at = 2; at < words.size(); ++at) figure->settings.insert(splitSetting(words[at]));
        }
    }
    for (const Line& line : lines)
        if (const auto found = figures_.find(line.words[0]); found != figures_.end() && line.words.size() > 1) {
            Settings settings = found->second.settings;
            for (std::size_t at = 2; at < line.words.size(); ++at) {
                const auto [key, value] = splitSetting(line.words[at]);
                // A colour alone leaves the usual style.
                const std::string usual = settings.contains(key) ? styleOf(settings[key]) : "";
                settings[key] = styleOf(value).empty() && !usual.empty() ? usual + ":" + value : value;
            }
            settings["name"] = line.words[1];
            figureLines_[line.words[0] + "/" + line.words[1]] = settings;
        }
}

void Recipes::readPictures(const std::vector<Line>& lines) {
    bool single = true;
    double scale = 1;
    std::size_t sheet = 0;
    for (const Line& line : lines) try {
            const Words& words = line.words;
            if (line.indented || words[0] == "figure" || words[0] == "colour") continue;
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
                sheet = static_cast<std::size_t>(known - outputs_.begin());
                if (known == outputs_.end()) outputs_.push_back({words[1], true, scale, {}});
                continue;
            }
            std::vector<Output> made;
            std::swap(made, outputs_);
            addPictures(line, {}, scale);
            std::swap(made, outputs_);
            for (Output& output : made)
                if (single)
                    outputs_.push_back(std::move(output));
                else if (sheet < outputs_.size())
                    outputs_[sheet].pictures.push_back(std::move(output.pictures[0]));
        } catch (const std::exception& error) {
            errors_.push_back(fmt::format("{}: {}", line.source, error.what()));
        }
}

void Recipes::addPictures(const Line& line, const Settings& values, double scale) {
    if (const auto figure = figures_.find(line.words[0]); figure != figures_.end()) {
        if (line.words.size() < 2) throw std::runtime_error("a figure needs a name");
        const std::string part = line.words[0] + "/" + line.words[1];
        for (Line picture : figure->second.pictures) {
            picture.source = line.source;
            picture.words.erase(picture.words.begin());
            // The picture may say where it wants the figure. One without layers is a set of pictures that differ in
            // their settings only.
            const auto place = std::find(picture.words.begin() + 1, picture.words.end(), "figure");
            if (place != picture.words.end())
                *place = part;
            else if (!figure->second.layers.empty())
                picture.words.insert(picture.words.end(), {"+", part});
            addPictures(picture, figureLines_.at(part), scale);
        }
        return;
    }
    // The first word that stands for several values makes a picture of each.
    static const std::set<std::string> own{"insets", "glyph", "gap", "centre", "zoom"};
    for (std::size_t at = 1; at < line.words.size() && (isSetting(line.words[at]) || isSize(line.words[at])); ++at) {
        if (isSize(line.words[at])) continue;
        const auto [key, value] = splitSetting(line.words[at]);
        if (own.contains(key)) continue;
        Line rest = line;
        rest.words.erase(rest.words.begin() + static_cast<std::ptrdiff_t>(at));
        Settings with = values;
        for (const std::string& choice : choices(value)) {
            with[key] = choice;
            addPictures(rest, with, scale);
        }
        return;
    }
    addPicture(line, values, scale);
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
            picture.width = number(word.substr(0, word.find('x')));
            picture.height = number(word.substr(word.find('x') + 1));
        } else if (isSetting(word)) {
            const auto [key, value] = splitSetting(word);
            if (key == "insets") picture.insets = value;
            if (key == "glyph") picture.glyph = value;
            if (key == "gap") picture.gap = value;
            if (key == "zoom") picture.zoom = number(value);
            if (key == "centre") {
                const auto centre = numbers(value);
                picture.centreX = centre.at(0);
                picture.centreY = centre.at(1);
            }
        } else {
            break;
        }
    }
    picture.layers = layers({line.words.begin() + static_cast<std::ptrdiff_t>(at), line.words.end()}, values);
    outputs_.push_back({picture.name, false, scale, {picture}});
}

std::string Recipes::withColours(std::string value) const {
    // The longest name first: "$jadeDark" is not "$jade" with more text.
    for (auto colour = colours_.rbegin(); colour != colours_.rend(); ++colour)
        if (const std::size_t at = value.find(colour->first); at != std::string::npos)
            value.replace(at, colour->first.size(), colour->second);
    return value;
}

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
        if (word.find('=') == std::string::npos) value = "1";
        if (const auto filled = fill(value, values)) made.back().settings[key] = withColours(*filled);
    }
    // Of "topknot:#1d1a26" only the style is part of a part's name; a colour alone stands for the plain style.
    Settings styles = values;
    for (auto& [key, value] : styles) value = styleOf(value).empty() ? "plain" : styleOf(value);
    std::erase_if(styles, [](const auto& style) { return style.second == "none"; });
    std::erase_if(made, [&](Layer& layer) {
        const bool optional = layer.part.starts_with('?');
        const auto part = fill(layer.part.substr(optional ? 1 : 0), styles);
        if (!part || part->ends_with('/')) return true;
        layer.part = *part;
        return optional && !parts_.has(*part);
    });
    return made;
}

std::string Recipes::draw(const Layer& layer, int& copies) const {
    std::string place, inside;
    const auto setting = [&](const char* key) {
        const auto found = layer.settings.find(key);
        return found == layer.settings.end() ? std::string() : found->second;
    };
    if (const std::string at = setting("at"); !at.empty()) place += fmt::format("translate({}) ", at);
    if (const std::string angle = setting("rotate"); !angle.empty()) place += fmt::format("rotate({}) ", angle);
    if (const std::string scale = setting("scale"); !scale.empty()) place += fmt::format("scale({}) ", scale);
    if (!setting("flip").empty()) place += "scale(-1,1) ";
    if (!place.empty()) place = fmt::format(" transform=\"{}\"", place);
    if (const std::string opacity = setting("opacity"); !opacity.empty())
        place += fmt::format(" opacity=\"{}\"", opacity);

    if (parts_.has(layer.part)) {
        inside = parts_.draw(layer.part, layer.settings, ++copies);
    } else if (const auto line = figureLines_.find(layer.part); line != figureLines_.end()) {
        Settings settings = line->second;
        for (auto& [key, value] : settings) value = withColours(value);
        for (const auto& [key, value] : layer.settings)
            if (!placing.contains(key)) settings[key] = value;
        for (const Line& row : figures_.at(layer.part.substr(0, layer.part.find('/'))).layers)
            for (Layer& part : layers(row.words, settings)) {
                for (const auto& [key, value] : settings)
                    if (!placing.contains(key)) part.settings.try_emplace(key, value);
                inside += draw(part, copies);
            }
    } else {
        throw std::runtime_error(fmt::format("there is no part {}", layer.part));
    }
    return place.empty() ? inside : "<g" + place + ">" + inside + "</g>";
}

std::string Recipes::svg(const Picture& picture) const {
    // A picture that is as large as its contents is drawn on a large page and cut out.
    const double width = picture.width > 0 ? picture.width : 1000, height = picture.height > 0 ? picture.height : 500;
    std::string inside;
    int copies = 0;
    for (const Layer& layer : picture.layers) inside += draw(layer, copies);
    return fmt::format(
        "<svg xmlns=\"http://www.w3.org/2000/svg\" xmlns:xlink=\"http://www.w3.org/1999/xlink\" "
        "width=\"{}\" height=\"{}\" viewBox=\"{} {} {} {}\">{}</svg>",
        width, height, picture.centreX - width / picture.zoom / 2, picture.centreY - height / picture.zoom / 2,
        width / picture.zoom, height / picture.zoom, inside);
}

}  // namespace art
