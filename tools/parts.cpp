/*
 * Loads SVG files, keeps each element with an id as text, and puts a single part together again
 * with other colours, texts and outline widths. load does the work on the XML tree once: it marks
 * outlines, takes settings and joints from the data attributes and prints the elements. draw then
 * works on text alone: it gathers what the part refers to, replaces ids and settings in one pass
 * and finally turns the marks into widths. Parts are named as file, slash and id, and a file has
 * to be loaded before its parts are asked for.
 */
#include "tools/parts.h"

#include <fmt/format.h>

#include <algorithm>
#include <pugixml.hpp>
#include <set>
#include <sstream>
#include <stdexcept>
#include <vector>

#include "tools/colour.h"
#include "tools/words.h"

namespace art {
namespace {

// Put behind a stroke width by markOutlines and taken away by withOutlines. The stored texts carry
// it, so they are no valid SVG until draw has finished with them.
constexpr char outlineMark = '~';

// Where the colour starts in a value that ends in one, or npos: 5 for "silk:#aa3311". The # must
// be followed by exactly six hex digits and then the end.
std::size_t hash(const std::string& value) {
    const std::size_t at = value.rfind('#');
    if (at == std::string::npos || value.size() != at + 7) return std::string::npos;
    return value.find_first_not_of("0123456789abcdefABCDEF", at + 1) == std::string::npos ? at : std::string::npos;
}

std::string text(const pugi::xml_node& node) {
    std::ostringstream out;
    node.print(out, "", pugi::format_raw);
    return out.str();
}

// Lets pugixml write the value as a text node, so that it is spelled the way it appears in the
// printed elements, where replaceAll has to find it.
std::string escaped(const std::string& value) {
    pugi::xml_document document;
    document.append_child(pugi::node_pcdata).set_value(value.c_str());
    std::ostringstream out;
    document.print(out, "", pugi::format_raw);
    return out.str();
}

// Ids that a piece of SVG refers to.
std::vector<std::string> references(const std::string& svg) {
    // An id that is used twice is listed twice; draw sorts that out.
    std::vector<std::string> found;
    for (const std::string start : {"url(#", "href=\"#"})
        for (std::size_t at = 0; (at = svg.find(start, at)) != std::string::npos;) {
            at += start.size();
            found.push_back(svg.substr(at, svg.find_first_of(")\"", at) - at));
        }
    return found;
}

// All at once, so that a replaced colour is never replaced again.
std::string replaceAll(const std::string& svg, const std::vector<std::pair<std::string, std::string>>& pairs) {
    std::string out, beginnings;
    // Only places where one of the pairs could begin are looked at. Without pairs the text comes
    // back unchanged.
    for (const auto& [from, to] : pairs) beginnings += from.substr(0, 1);
    std::size_t copied = 0;
    for (std::size_t at = 0; (at = svg.find_first_of(beginnings, at)) != std::string::npos;) {
        // The first pair that matches wins, so the order of the pairs counts when one text begins
        // like another.
        const auto pair = std::find_if(pairs.begin(), pairs.end(), [&](const auto& each) {
            return svg.compare(at, each.first.size(), each.first) == 0;
        });
        if (pair == pairs.end()) {
            ++at;
            continue;
        }
        out += svg.substr(copied, at - copied) + pair->second;
        // Goes on behind the original text, never inside the replacement. That is why two colours
        // can trade places in one call.
        copied = at += pair->first.size();
    }
    return out + svg.substr(copied);
}

// Marks the widths of outlines, which are all strokes in the file's own colour.
void markOutlines(pugi::xml_node node, const std::string& colour, bool outline) {
    // A stroke holds for everything inside the element until another one is named, as in SVG
    // itself. An element with a width but no stroke therefore follows its parent.
    if (const auto stroke = node.attribute("stroke")) outline = stroke.value() == colour;
    if (auto width = node.attribute("stroke-width"); width && outline)
        width = (std::string(width.value()) + outlineMark).c_str();
    for (auto child : node.children()) markOutlines(child, colour, outline);
}

// A wide stroke is a band of the outline's colour that another one covers but for its edges.
std::string withOutlines(const std::string& svg, double grown) {
    // At most 4.4 of a width counts as edge and is divided by grown; the rest stays. With grown at
    // 2, a width of 10 becomes 10 - 4.4 + 2.2 = 7.8, and a width of 3 becomes 1.5.
    constexpr double edges = 4.4;
    std::string out;
    std::size_t from = 0;
    // Texts may hold the mark as well, but it ends no attribute of theirs.
    const std::string marked{outlineMark, '"'};
    for (std::size_t at; (at = svg.find(marked, from)) != std::string::npos; from = at + 1) {
        // The nearest quote before the mark opens the attribute, so the width lies between the
        // two. The search goes on behind the mark, which is how it disappears.
        const std::size_t start = svg.rfind('"', at) + 1;
        const double width = number(svg.substr(start, at - start)), edge = std::min(width, edges);
        out += svg.substr(from, start - from) + fmt::format("{:.4g}", width - edge + edge / grown);
    }
    return out + svg.substr(from);
}

}  // namespace

// What stands before the colour, without the colon between them: "silk" for "silk:#aa3311" as well
// as for "silk" alone, and nothing for a bare colour.
std::string styleOf(const std::string& value) {
    const std::size_t at = hash(value);
    return value.substr(0, at != std::string::npos && at > 0 && value[at - 1] == ':' ? at - 1 : at);
}
std::string colourOf(const std::string& value) {
    const std::size_t at = hash(value);
    return at == std::string::npos ? "" : value.substr(at);
}

// What load learns from one file. The texts in byId have their outlines marked and their parts
// moved to the origin, and an element inside another one is there twice: by its own id and within
// the outer text.
struct Parts::File {
    pugi::xml_document document;
    Settings replaceable;
    std::string look;  // the root's own attributes, such as its stroke
    std::map<std::string, std::string> byId;
    std::map<std::string, Settings> joints;
};

// These stand below File because destroying a unique_ptr to it needs the complete type.
Parts::Parts() = default;
Parts::~Parts() = default;

// Files are known by their name without folder and extension, so two folders can't both hold a
// figure.svg. The file is stored only at the very end, and one that fails to load leaves nothing
// behind.
void Parts::load(const std::filesystem::path& path) {
    const std::string name = path.stem().string();
    if (files_.contains(name)) throw std::runtime_error(fmt::format("{}: two files have this name", path.string()));
    auto file = std::make_unique<File>();
    const auto result = file->document.load_file(path.c_str());
    if (!result) throw std::runtime_error(fmt::format("{}: {}", path.string(), result.description()));
    auto root = file->document.document_element();
    // This has to come before the root's attributes are copied and the elements printed, or the
    // marks would be missing from the texts. A root without a stroke gets no marks.
    if (const std::string colour = root.attribute("stroke").value(); !colour.empty()) markOutlines(root, colour, true);
    static const std::set<std::string> ofThePage{"width", "height", "viewBox", "version", "id"};
    // The root's attributes go three ways: data attributes become replaceable settings without
    // their prefix, those about the page and its namespaces are dropped, and the others are kept
    // for the group that draw puts around a part.
    for (const auto& attribute : root.attributes()) {
        const std::string key = attribute.name();
        if (key.starts_with("data-"))
            file->replaceable[key.substr(5)] = attribute.value();
        else if (!ofThePage.contains(key) && key.find(':') == std::string::npos && key != "xmlns")
            file->look += fmt::format(" {}=\"{}\"", key, escaped(attribute.value()));
    }
    // Parts stand side by side on the page; drawn, each lies at its own origin.
    for (auto part : root.children("g")) {
        part.remove_attribute("transform");
        for (const auto& attribute : part.attributes())
            if (const std::string key = attribute.name(); key.starts_with("data-"))
                file->joints[part.attribute("id").value()][key.substr(5)] = attribute.value();
    }
    struct Collect : pugi::xml_tree_walker {
        File* file = nullptr;
        std::string twice;
        bool for_each(pugi::xml_node& node) override {
            if (const auto id = node.attribute("id"))
                if (!file->byId.emplace(id.value(), text(node)).second) twice = id.value();
            return true;
        }
    } collect;
    // Prints every element below the root that has an id, after the changes to the tree above. The
    // walk can't throw its own message with the path, so it notes a repeated id and the check
    // follows it.
    collect.file = file.get();
    root.traverse(collect);
    if (!collect.twice.empty())
        throw std::runtime_error(fmt::format("{}: two things are called {}", path.string(), collect.twice));
    files_[name] = std::move(file);
}

// The one question that may be asked about unknown names: a missing slash, file or id gives false.
bool Parts::has(const std::string& part) const {
    const std::size_t slash = part.find('/');
    const auto file = files_.find(part.substr(0, slash));
    return slash != std::string::npos && file != files_.end() && file->second->byId.contains(part.substr(slash + 1));
}

// A part without joints gives empty settings, and so does an unknown id, but a file that isn't
// loaded throws.
Settings Parts::joints(const std::string& part) const {
    const std::size_t slash = part.find('/');
    const auto& joints = files_.at(part.substr(0, slash))->joints;
    const auto found = joints.find(part.substr(slash + 1));
    return found == joints.end() ? Settings() : found->second;
}

// Throws if the file or the part is unknown, or if something it refers to is missing. The loaded
// file stays as it is, so a part can be drawn again with other settings.
std::string Parts::draw(const std::string& part, const Settings& settings, int copy, double grown) const {
    const std::size_t slash = part.find('/');
    const File& file = *files_.at(part.substr(0, slash));

    std::string svg = file.byId.at(part.substr(slash + 1)), pieces;
    std::set<std::string> known;
    std::vector<std::string> wanted = references(svg);
    // Follows references to their end, such as a gradient that takes its colours from another one.
    // Each id is taken once, so things that refer to each other don't keep the loop going.
    while (!wanted.empty()) {
        const std::string id = wanted.back();
        wanted.pop_back();
        if (!known.insert(id).second) continue;
        const auto found = file.byId.find(id);
        if (found == file.byId.end()) throw std::runtime_error(fmt::format("{} refers to a missing #{}", part, id));
        pieces += found->second;
        for (const std::string& more : references(found->second)) wanted.push_back(more);
    }
    if (!pieces.empty()) svg = "<defs>" + pieces + "</defs>" + svg;

    std::vector<std::pair<std::string, std::string>> pairs;
    // Gives the ids a number of their own for each copy: with copy 2, "glow" becomes "glow2" where
    // it is defined and where it is used. The characters around the id keep "glow" from matching
    // inside "glowing".
    for (const std::string& id : known)
        for (const std::string around : {"url(#{}{})", "href=\"#{}{}\"", "id=\"{}{}\""})
            pairs.emplace_back(fmt::format(fmt::runtime(around), id, ""), fmt::format(fmt::runtime(around), id, copy));
    // A setting for the key itself comes first. Otherwise "robe-dark" follows a change of "robe",
    // the part before the first hyphen. Without either, or when the setting holds no colour, the
    // original stays.
    for (const auto& [key, original] : file.replaceable) {
        const std::string base = key.substr(0, key.find('-'));
        if (const auto set = settings.find(key); set != settings.end()) {
            const std::string colour = colourOf(set->second);
            // An original that doesn't end in a colour is a text, and is replaced as a whole.
            if (hash(original) == std::string::npos)
                pairs.emplace_back(escaped(original), escaped(set->second));
            else if (!colour.empty())
                pairs.emplace_back(original, colour);
        } else if (const auto changed = settings.find(base); base != key && changed != settings.end()) {
            // The base must be among the root's settings too, and both originals must be bare
            // colours, since follow reads its digits from fixed places.
            const std::string colour = colourOf(changed->second);
            if (!colour.empty()) pairs.emplace_back(original, follow(file.replaceable.at(base), original, colour));
        }
    }
    // The root's own stroke width may be marked as well, so withOutlines has to run over the
    // finished group and not just over the part.
    return withOutlines("<g" + file.look + ">" + replaceAll(svg, pairs) + "</g>", grown);
}

}  // namespace art
