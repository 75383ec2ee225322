/*
 * Reads layout files and the theme into trees of LayoutElement and keeps them by name. A name is
 * resolved to a path, the document is loaded, and a Reader walks its XML: it fills in parameters,
 * repeats and samples, adds what the matching looks of the theme say, and collects timelines in
 * the element around them. Looks are written out by further Readers that take the element as their
 * parameters. Theme, cache, places and read counts are shared by all calls and are dropped
 * together.
 */
#include "engine/layoutFile.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <sstream>

#include "engine/files.h"
#include "engine/theme.h"

namespace engine {

namespace {
// Made by the first layoutFile() after a start or a forgetting; Reader::element() needs it to be
// there.
std::shared_ptr<const Theme> theme;
// Keyed by the name asked for, so "mailwin" and "mail/mailwin" may each have an entry.
std::map<std::string, std::shared_ptr<const LayoutElement>, std::less<>> cache;
std::multimap<std::string, std::string, std::less<>> places;  // "mailwin" is "mail/mailwin"
std::map<std::string, std::size_t, std::less<>> timesRead;    // by a preview, whose rows show different samples

// Writes the elements of one document out. Styles of the theme are read by the same code, with the attributes of the
// element that uses them as parameters.
class Reader {
public:
    // `turn` is the part of samples that shows.
    Reader(const LayoutDocument& document, const LayoutElement* parameters, std::size_t turn)
        : document_(document), parameters_(parameters), turn_(turn) {}

    LayoutElement element(const pugi::xml_node& xml);
    void children(const pugi::xml_node& xml, LayoutElement& parent);

private:
    // Fills in the part of a sample whose turn it is, "{i}" of repeats and "$name" of styles. False when the value
    // names a parameter that wasn't given, and says nothing else: the attribute then falls away.
    bool fill(std::string& value) const;
    void repeat(const pugi::xml_node& xml, LayoutElement& parent);
    void timeline(const pugi::xml_node& xml, LayoutElement& parent);
    std::string filled(const pugi::xml_attribute& attribute) const {
        std::string value = attribute.value();
        fill(value);
        return value;
    }

    const LayoutDocument& document_;
    const LayoutElement* parameters_;
    // Goes up during a repeat and is set back after it, so that siblings of the repeat see the
    // turn they would have without it.
    std::size_t turn_;
    // The repeats around the current element, the outermost first. A Reader made for a look starts
    // without any.
    std::vector<std::pair<std::string, int>> repeats_;
    // Shared by all Readers, because a look that contains itself is met again by a new Reader
    // further down.
    static inline std::vector<const Theme::Look*> open_;  // those that are being written out
};

bool Reader::fill(std::string& value) const {
    Samples::choose(value, turn_);
    // The outermost repeat is filled in first, so nested ones need different names in `as`, or it
    // takes the places of both.
    for (const auto& [name, number] : repeats_) {
        const std::string place = "{" + name + "}";
        for (std::size_t at = value.find(place); at != std::string::npos; at = value.find(place, at))
            value.replace(at, place.size(), std::to_string(number));
    }
    if (!parameters_ || value.find('$') == std::string::npos) return true;
    std::string result;
    bool given = false, other = false;
    for (std::size_t at = 0; at < value.size();) {
        std::size_t end = at + 1;
        if (value[at] == '$') {
            const auto name = parameterAt(value, at);
            end += name.size();
            // Looking the parameter up also marks it as used on the element that gave it.
            const auto parameter = parameters_->text(name);
            given = given || !parameter.empty();
            result += parameter;
        } else {
            other = true;
            result += value[at];
        }
        at = end;
    }
    value = std::move(result);
    // With no `kind` given, "$kind" is dropped, while "button$kind" stays as "button". An
    // attribute that is empty in the file has no "$" and is kept.
    return given || other;
}

LayoutElement Reader::element(const pugi::xml_node& xml) {
    LayoutElement element;
    element.type = xml.name();
    element.file = *document_.path();
    element.line = document_.line(xml);
    for (const auto& attribute : xml.attributes()) {
        std::string value = attribute.value();
        if (fill(value)) element.attributes.push_back({attribute.name(), std::move(value), element.line});
    }
    const auto looks = theme->looks(element);
    element.themed = !looks.empty();
    // From the last look to the first, adding only what is still missing: the element's own
    // attributes win over all looks, and a later look wins over an earlier one.
    for (auto look = looks.rbegin(); look != looks.rend(); ++look) {
        const int line = (*look)->document->line((*look)->xml);
        for (const auto& attribute : (*look)->xml.attributes())
            if (const std::string_view name = attribute.name(); name != "with" && !element.has(name))
                element.attributes.push_back({attribute.name(), attribute.value(), line, (*look)->document->path()});
    }
    // The element serves as its own parameters here, once all attributes are gathered, so that a
    // look can build on what the layout says. With kind="Jade", the theme's "button$kind" becomes
    // "buttonJade".
    const Reader own(document_, &element, turn_);
    for (auto& attribute : element.attributes) {
        // "button$kind" in the theme: an attribute made of others.
        if (attribute.theme) own.fill(attribute.value);
        // What a look could use is no mistake, even if the part that shows it falls away.
        if (theme->hasParameter(element.type, attribute.name)) attribute.used = true;
    }
    // The looks' children and timelines come before the element's own, which lets the element
    // replace a look's timeline below.
    for (const auto* look : looks) {
        // Without this a look that uses its own type would be written out without end. Only its
        // children are left out; its attributes are already in.
        if (std::find(open_.begin(), open_.end(), look) != open_.end()) {
            document_.complain(xml, fmt::format("<{}> stands within itself", element.type));
            continue;
        }
        open_.push_back(look);
        Reader(*look->document, &element, turn_).children(look->xml, element);
        open_.pop_back();
    }
    children(xml, element);
    return element;
}

void Reader::children(const pugi::xml_node& xml, LayoutElement& parent) {
    for (const auto& child : xml.children()) {
        const std::string_view name = child.name();
        if (child.type() == pugi::node_pcdata) {
            document_.complain(xml, "text stands in an attribute, not between elements");
        } else if (child.type() != pugi::node_element) {
            continue;
        } else if (const auto condition = child.attribute("if"); condition && filled(condition).empty()) {
            continue;
        } else if (name == "repeat") {
            repeat(child, parent);
        } else if (name == "timeline") {
            timeline(child, parent);
        } else {
            parent.children.push_back(element(child));
            // No type asks for `if`, so check() would report it.
            std::erase_if(parent.children.back().attributes, [](const auto& other) { return other.name == "if"; });
        }
    }
}

void Reader::repeat(const pugi::xml_node& xml, LayoutElement& parent) {
    // `from` is taken as it stands, while `count` may be a parameter of a look. Text that is no
    // number counts as 0 and is refused below.
    const int first = xml.attribute("from").as_int(1), count = std::atoi(filled(xml.attribute("count")).c_str());
    if (count <= 0 || count > 1000) return document_.complain(xml, "<repeat> needs a count, at most 1000");
    repeats_.emplace_back(xml.attribute("as").as_string("i"), 0);
    for (int number = first; number < first + count; ++number) {
        repeats_.back().second = number;
        // The children go straight into the parent, without a node for the repeat. From 2 with a
        // count of 3, "{i}" gives 2, 3 and 4.
        children(xml, parent);
        // A preview thus shows the next part of each sample: with two parts, three rows show the
        // first, the second and the first again.
        ++turn_;
    }
    turn_ -= static_cast<std::size_t>(count);
    repeats_.pop_back();
}

// Gathers a timeline for the element around it. Each attribute of a <track> besides `node` and
// `easing` is a property with keys of its own, so one <track> may become several tracks. A track
// that can't be read is left out and the others stay.
void Reader::timeline(const pugi::xml_node& xml, LayoutElement& parent) {
    auto timeline = std::make_shared<Timeline>();
    timeline->name = filled(xml.attribute("name"));
    if (timeline->name.empty()) document_.complain(xml, "a timeline needs a name");
    std::istringstream kinds(filled(xml.attribute("for")));
    for (std::string kind; kinds >> kind;) timeline->kinds.push_back(kind);
    timeline->loops = xml.attribute("loop").as_bool();
    timeline->sound = filled(xml.attribute("sound"));
    for (const auto& child : xml.children("track")) {
        float (*curve)(float) = nullptr;
        if (const auto name = child.attribute("easing")) {
            curve = timelineEasing(name.value());
            // The track is kept, without a curve.
            if (!curve) document_.complain(child, fmt::format("there is no easing \"{}\"", name.value()));
        }
        for (const auto& attribute : child.attributes()) {
            const std::string_view name = attribute.name();
            if (name == "node" || name == "easing") continue;
            Timeline::Track track;
            track.node = filled(child.attribute("node"));
            track.easing = curve;
            const auto* property = timelineProperty(name);
            if (!property) {
                document_.complain(child, fmt::format("a track can't move \"{}\"", name));
                continue;
            }
            track.property = *property;
            if (!readKeys(filled(attribute), track)) {
                document_.complain(child, fmt::format("{}=\"{}\" is not a list of time:value, in the order of time",
                                                      name, attribute.value()));
                continue;
            }
            // Needs readKeys() to have left at least one key. Tracks that end at 0.5 and 1.2 make
            // the timeline 1.2 long.
            timeline->length = std::max(timeline->length, track.keys.back().time);
            timeline->tracks.push_back(std::move(track));
        }
    }
    // A length in the file wins over the one from the keys, even if it is shorter; below zero it
    // counts as 0.
    if (const std::string length = filled(xml.attribute("length")); !length.empty())
        timeline->length = std::max(0.f, std::strtof(length.c_str(), nullptr));
    if (timeline->loops && timeline->length <= 0) {
        document_.complain(xml, "a timeline that loops needs a length");
        timeline->loops = false;
    }
    // A later timeline with the same name and the same kinds takes the place of the earlier one.
    std::erase_if(parent.timelines,
                  [&](const auto& other) { return other->name == timeline->name && other->kinds == timeline->kinds; });
    parent.timelines.push_back(std::move(timeline));
}

std::string pathOf(std::string_view name) {
    const std::string path = fmt::format("layout/{}.xml", name);
    // The exact path comes first, so a layout directly in layout/ wins over one of the same name
    // in a folder.
    if (files.exists(path)) return path;
    if (places.empty())
        for (const std::string& folder : layoutNames()) places.emplace(folder.substr(folder.find('/') + 1), folder);
    const auto [first, last] = places.equal_range(name);
    // The path that doesn't exist goes back, for the caller to fail on and name in its complaint.
    if (first == last) return path;
    if (std::next(first) != last)
        complainOnce(fmt::format("there are two layouts {}: {} and {}", name, first->second, std::next(first)->second));
    return fmt::format("layout/{}.xml", first->second);
}
}  // namespace

std::shared_ptr<const LayoutElement> layoutFile(std::string_view name) {
    // A preview reads anew each time, or every row would show the same samples.
    if (const auto found = cache.find(name); found != cache.end() && !Samples::shown()) return found->second;
    if (!theme) theme = std::make_shared<Theme>();
    LayoutDocument document;
    auto root = std::make_shared<LayoutElement>();
    if (const std::string path = pathOf(name); !document.load(path))
        complainOnce(fmt::format("there is no layout {}", path));
    else if (document.root())
        *root = Reader(document, nullptr, timesRead[std::string(name)]++).element(document.root());
    // A missing or empty file gives a bare "layout" element, so the answer is never null. The path
    // is known even then, as load() notes it before it reads.
    if (root->type.empty()) {
        root->type = "layout";
        root->file = *document.path();
    }
    // The bare element is kept as well, so a missing file is not looked for again.
    cache.insert_or_assign(std::string(name), root);
    return root;
}

std::vector<std::string> layoutNames() {
    constexpr std::string_view folder = "layout/", ending = ".xml";
    std::vector<std::string> names;
    // Theme files stand in the same folders but are no layouts. "layout/mail/mailwin.xml" becomes
    // "mail/mailwin".
    for (const std::string& path : files.below("layout"))
        if (path.ends_with(ending) && !path.ends_with("/theme.xml"))
            names.push_back(path.substr(folder.size(), path.size() - folder.size() - ending.size()));
    return names;
}

void forgetLayoutFiles() {
    // Elements still held by others live on; only the next reading starts afresh.
    cache.clear();
    places.clear();
    theme.reset();
    timesRead.clear();
    forgetComplaints();
}

}  // namespace engine
