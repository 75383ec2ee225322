#include "engine/layoutFile.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>
#include <map>

#include "engine/error.h"
#include "engine/files.h"
#include "engine/pictures.h"
#include "engine/utils.h"
#include "engine/xml.h"

namespace engine {

namespace {
constexpr std::string_view themePath = "layout/theme.xml";

bool space(char letter) { return letter == ' ' || letter == '\t' || letter == '\n' || letter == '\r'; }

std::vector<std::string_view> wordsOf(std::string_view text) {
    std::vector<std::string_view> found;
    std::size_t from = 0;
    while (from < text.size()) {
        if (space(text[from])) {
            ++from;
            continue;
        }
        std::size_t to = from;
        while (to < text.size() && !space(text[to])) ++to;
        found.push_back(text.substr(from, to - from));
        from = to;
    }
    return found;
}

// Reads a number at the front and takes it off the text.
bool takeNumber(std::string_view& text, float& number) {
    if (text.starts_with('+')) text.remove_prefix(1);
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc{} || !std::isfinite(number)) return false;
    text.remove_prefix(static_cast<std::size_t>(end - text.data()));
    return true;
}
// "870 150", and nothing else.
bool readPair(std::string_view text, float& first, float& second) {
    if (!takeNumber(text, first) || !text.starts_with(' ')) return false;
    text.remove_prefix(1);
    return takeNumber(text, second) && text.empty();
}

struct Document {
    std::string path;
    pugi::xml_document xml;
    std::vector<std::ptrdiff_t> lineStarts;

    int line(const pugi::xml_node& node) const {
        const auto after = std::upper_bound(lineStarts.begin(), lineStarts.end(), node.offset_debug());
        return static_cast<int>(after - lineStarts.begin());
    }
    void complain(const pugi::xml_node& node, std::string_view what) const {
        engine::complain(fmt::format("{}:{}: {}", path, line(node), what));
    }
};

// False when there is no such file. What stands before an error is kept.
bool load(Document& document, std::string_view path) {
    document.path = path;
    const auto text = files.read(path);
    if (!text) return false;
    document.lineStarts = {0};
    for (std::size_t place = 0; place < text->size(); ++place)
        if ((*text)[place] == '\n') document.lineStarts.push_back(static_cast<std::ptrdiff_t>(place) + 1);
    parseXml(*text, path, document.xml);
    return true;
}

// The looks: for each type and style the element that says what a layout leaves out.
struct Theme {
    Document document;
    std::map<std::pair<std::string, std::string>, pugi::xml_node, std::less<>> styles;

    Theme() {
        if (!load(document, themePath)) complain(fmt::format("{} is missing", themePath));
        for (const auto name : wordsOf(document.xml.document_element().attribute("sheets").value()))
            pictures.loadSheet(name, true);
        for (const auto& style : document.xml.document_element().children()) {
            if (style.type() != pugi::node_element) continue;
            if (!styles.try_emplace({style.name(), style.attribute("style").value()}, style).second)
                document.complain(style, "this style is there already");
        }
    }
    pugi::xml_node find(const std::string& type, std::string_view style) const {
        // A text with markup looks like any other.
        const auto found = styles.find(std::pair(type == "richtext" ? "label" : type, std::string(style)));
        return found == styles.end() ? pugi::xml_node{} : found->second;
    }
};

std::shared_ptr<const Theme> theme;
std::map<std::string, std::shared_ptr<const LayoutElement>, std::less<>> cache;

// Writes the elements of one document out. Styles of the theme are read by the same code, with the attributes of the
// element that uses them as parameters.
class Reader {
public:
    Reader(const Document& document, const LayoutElement* parameters) : document_(document), parameters_(parameters) {}

    LayoutElement element(const pugi::xml_node& xml);
    void children(const pugi::xml_node& xml, LayoutElement& parent);

private:
    // Fills in "{i}" of repeats and "$name" of styles. False when the value names a parameter that wasn't given, and
    // says nothing else: the attribute then falls away.
    bool fill(std::string& value) const;
    void repeat(const pugi::xml_node& xml, LayoutElement& parent);
    void timeline(const pugi::xml_node& xml, LayoutElement& parent);
    std::string filled(const pugi::xml_attribute& attribute) const {
        std::string value = attribute.value();
        fill(value);
        return value;
    }

    const Document& document_;
    const LayoutElement* parameters_;
    std::vector<std::pair<std::string, int>> repeats_;
    static inline std::vector<pugi::xml_node> open_;  // the styles that are being written out
};

bool Reader::fill(std::string& value) const {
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
            while (end < value.size() && std::isalnum(static_cast<unsigned char>(value[end]))) ++end;
            const auto parameter = parameters_->text(std::string_view(value).substr(at + 1, end - at - 1));
            given = given || !parameter.empty();
            result += parameter;
        } else {
            other = true;
            result += value[at];
        }
        at = end;
    }
    value = std::move(result);
    return given || other;
}

LayoutElement Reader::element(const pugi::xml_node& xml) {
    LayoutElement element;
    element.type = xml.name();
    element.file = document_.path;
    element.line = document_.line(xml);
    for (const auto& attribute : xml.attributes()) {
        std::string value = attribute.value();
        if (fill(value)) element.attributes.push_back({attribute.name(), std::move(value), false, element.line});
    }
    // The later style wins over the earlier one, and all over what the theme says for every element of the type.
    const std::string styles(element.text("style"));
    std::vector<pugi::xml_node> looks;
    if (const auto common = theme->find(element.type, "")) looks.push_back(common);
    for (const auto style : wordsOf(styles)) {
        if (const auto look = theme->find(element.type, style))
            looks.push_back(look);
        else
            document_.complain(xml, fmt::format("the theme has no <{} style=\"{}\">", element.type, style));
    }
    element.themed = !looks.empty();
    for (auto look = looks.rbegin(); look != looks.rend(); ++look)
        for (const auto& attribute : look->attributes())
            if (!element.has(attribute.name()))
                element.attributes.push_back({attribute.name(), attribute.value(), true, theme->document.line(*look)});
    // "button$kind" in the theme: an attribute made of others.
    const Reader own(theme->document, &element);
    for (auto& attribute : element.attributes)
        if (attribute.fromTheme) own.fill(attribute.value);
    // One that the layout says otherwise still knows what it is made of.
    for (const auto& look : looks)
        for (const auto& attribute : look.attributes()) own.filled(attribute);
    for (const auto& look : looks) {
        if (std::find(open_.begin(), open_.end(), look) != open_.end()) {
            document_.complain(xml, fmt::format("<{}> stands within itself", element.type));
            continue;
        }
        open_.push_back(look);
        Reader(theme->document, &element).children(look, element);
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
            std::erase_if(parent.children.back().attributes, [](const auto& other) { return other.name == "if"; });
        }
    }
}

void Reader::repeat(const pugi::xml_node& xml, LayoutElement& parent) {
    const int first = xml.attribute("from").as_int(1), count = std::atoi(filled(xml.attribute("count")).c_str());
    if (count <= 0 || count > 1000) return document_.complain(xml, "<repeat> needs a count, at most 1000");
    repeats_.emplace_back(xml.attribute("as").as_string("i"), 0);
    for (int number = first; number < first + count; ++number) {
        repeats_.back().second = number;
        children(xml, parent);
    }
    repeats_.pop_back();
}

void Reader::timeline(const pugi::xml_node& xml, LayoutElement& parent) {
    auto timeline = std::make_shared<Timeline>();
    timeline->name = filled(xml.attribute("name"));
    if (timeline->name.empty()) document_.complain(xml, "a timeline needs a name");
    timeline->loops = xml.attribute("loop").as_bool();
    for (const auto& child : xml.children("track")) {
        float (*curve)(float) = nullptr;
        if (const auto name = child.attribute("easing")) {
            curve = timelineEasing(name.value());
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
            timeline->length = std::max(timeline->length, track.keys.back().time);
            timeline->tracks.push_back(std::move(track));
        }
    }
    timeline->length = xml.attribute("length").as_float(timeline->length);
    if (timeline->loops && timeline->length <= 0) {
        document_.complain(xml, "a timeline that loops needs a length");
        timeline->loops = false;
    }
    std::erase_if(parent.timelines, [&](const auto& other) { return other->name == timeline->name; });
    parent.timelines.push_back(std::move(timeline));
}
}  // namespace

std::shared_ptr<const LayoutElement> layoutFile(std::string_view name) {
    const auto found = cache.find(name);
    if (found != cache.end()) return found->second;
    if (!theme) theme = std::make_shared<Theme>();
    Document document;
    auto root = std::make_shared<LayoutElement>();
    if (!load(document, fmt::format("layout/{}.xml", name)))
        complain(fmt::format("there is no layout {}", document.path));
    else if (const auto outermost = document.xml.document_element())
        *root = Reader(document, nullptr).element(outermost);
    if (root->type.empty()) {
        root->type = "layout";
        root->file = document.path;
    }
    cache.emplace(name, root);
    return root;
}

void forgetLayoutFiles() {
    cache.clear();
    theme.reset();
}

// --- reading attributes
const LayoutElement::Attribute* LayoutElement::find(std::string_view name) const {
    for (const auto& attribute : attributes)
        if (attribute.name == name) {
            attribute.used = true;
            return &attribute;
        }
    return nullptr;
}

bool LayoutElement::has(std::string_view name) const {
    return std::any_of(attributes.begin(), attributes.end(), [&](const auto& other) { return other.name == name; });
}

std::string_view LayoutElement::text(std::string_view name, std::string_view otherwise) const {
    const auto* attribute = find(name);
    return attribute ? std::string_view(attribute->value) : otherwise;
}

std::vector<std::string_view> LayoutElement::words(std::string_view name) const { return wordsOf(text(name)); }

float LayoutElement::number(std::string_view name, float otherwise) const {
    const auto* attribute = find(name);
    if (!attribute) return otherwise;
    std::string_view value = attribute->value;
    float number = 0;
    if (takeNumber(value, number) && value.empty()) return number;
    badValue(*attribute, "a number");
    return otherwise;
}

std::int64_t LayoutElement::integer(std::string_view name, std::int64_t otherwise) const {
    const auto* attribute = find(name);
    if (!attribute) return otherwise;
    const char* end = attribute->value.data() + attribute->value.size();
    std::int64_t number = 0;
    const auto result = std::from_chars(attribute->value.data(), end, number);
    if (result.ec == std::errc{} && result.ptr == end) return number;
    badValue(*attribute, "a whole number");
    return otherwise;
}

bool LayoutElement::flag(std::string_view name, bool otherwise) const {
    const auto* attribute = find(name);
    if (!attribute) return otherwise;
    if (attribute->value == "yes") return true;
    if (attribute->value == "no") return false;
    badValue(*attribute, "yes or no");
    return otherwise;
}

Color LayoutElement::color(std::string_view name, Color otherwise) const {
    const auto* attribute = find(name);
    if (!attribute) return otherwise;
    Color color;
    if (parseColor(attribute->value, color)) return color;
    badValue(*attribute, "a colour like #5a1f12");
    return otherwise;
}

float LayoutElement::length(std::string_view name, float whole, float otherwise) const {
    const auto* attribute = find(name);
    if (!attribute) return otherwise;
    std::string_view value = attribute->value;
    float number = 0, more = 0;
    bool good = takeNumber(value, number);
    if (good && value.starts_with('%')) {
        value.remove_prefix(1);
        number *= whole / 100;
        if (!value.empty()) good = (value[0] == '+' || value[0] == '-') && takeNumber(value, more);
    }
    if (good && value.empty()) return number + more;
    badValue(*attribute, "a length like 120, 50% or 100%-20");
    return otherwise;
}

Size LayoutElement::size(std::string_view name, Size otherwise) const {
    const auto* attribute = find(name);
    if (!attribute) return otherwise;
    Size size;
    if (readPair(attribute->value, size.width, size.height)) return size;
    badValue(*attribute, "two numbers like \"870 150\"");
    return otherwise;
}

Point LayoutElement::anchor(std::string_view name, Point otherwise) const {
    const auto* attribute = find(name);
    if (!attribute) return otherwise;
    Point point;
    if (readPair(attribute->value, point.x, point.y)) return point;
    point = {0.5f, 0.5f};
    bool good = true;
    for (const auto word : wordsOf(attribute->value)) {
        if (word == "left" || word == "right")
            point.x = word == "left" ? 0.f : 1.f;
        else if (word == "bottom" || word == "top")
            point.y = word == "bottom" ? 0.f : 1.f;
        else if (word != "center")
            good = false;
    }
    if (good) return point;
    badValue(*attribute, "a side or corner like left or \"top right\"");
    return otherwise;
}

int LayoutElement::choice(std::string_view name, std::initializer_list<std::string_view> choices, int otherwise) const {
    const auto* attribute = find(name);
    if (!attribute) return otherwise;
    const auto found = std::find(choices.begin(), choices.end(), attribute->value);
    if (found != choices.end()) return static_cast<int>(found - choices.begin());
    badValue(*attribute, fmt::format("one of {}", fmt::join(choices, ", ")));
    return otherwise;
}

void LayoutElement::complain(std::string_view what) const {
    if (!checked_) engine::complain(fmt::format("{}:{}: {}", file, line, what));
}

void LayoutElement::badValue(const Attribute& attribute, std::string_view wanted) const {
    if (!checked_)
        engine::complain(fmt::format("{}:{}: {}=\"{}\" is not {}", attribute.fromTheme ? themePath : file,
                                     attribute.line, attribute.name, attribute.value, wanted));
}

void LayoutElement::check() const {
    if (checked_) return;
    for (const auto& attribute : attributes)
        if (!attribute.used)
            engine::complain(fmt::format("{}:{}: <{}> knows no \"{}\"", attribute.fromTheme ? themePath : file,
                                         attribute.line, type, attribute.name));
    checked_ = true;
}

}  // namespace engine
