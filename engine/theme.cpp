/*
 * Reads the theme files and finds the looks that apply to an element of a layout. The constructor
 * fills the tables of styles and parameters through read; looks and hasParameter only search them.
 * Looks refer to the documents they were read from, so these have to stay where they are.
 */
#include "engine/theme.h"

#include <fmt/format.h>

#include <cctype>
#include <sstream>

#include "engine/error.h"
#include "engine/files.h"
#include "engine/pictures.h"

namespace engine {

std::string_view parameterAt(std::string_view text, std::size_t dollar) {
    // The name ends at the first character that is no letter or digit: "$width2-1" gives "width2".
    // The result is a view into the text.
    std::size_t end = dollar + 1;
    while (end < text.size() && std::isalnum(static_cast<unsigned char>(text[end]))) ++end;
    return text.substr(dollar + 1, end - dollar - 1);
}

Theme::Theme() {
    // Read first, because read keeps the first of two equal styles.
    read("layout/theme.xml");
    for (const std::string& path : files.below("layout"))
        if (path.ends_with("/theme.xml") && path != "layout/theme.xml") read(path);
}

void Theme::read(const std::string& path) {
    LayoutDocument& document = documents_.emplace_back();
    if (!document.load(path)) return complain(fmt::format("{} is missing", path));
    std::istringstream sheets(document.root().attribute("sheets").value());
    for (std::string sheet; sheets >> sheet;) pictures.loadSheet(sheet, true);
    for (const auto& xml : document.root().children()) {
        if (xml.type() != pugi::node_element) continue;
        addParameters(xml.name(), xml);
        // An element with neither attribute gets the empty name, which looks takes as the common
        // style of its type. If it has both, "with" decides.
        const auto with = xml.attribute("with"), name = with ? with : xml.attribute("style");
        if (!(with ? byAttribute_ : styles_).try_emplace({xml.name(), name.value()}, Look{&document, xml}).second)
            document.complain(xml, "this style is there already");
    }
}

void Theme::addParameters(const std::string& type, const pugi::xml_node& xml) {
    for (const auto& attribute : xml.attributes()) {
        const std::string_view value = attribute.value();
        for (std::size_t at = value.find('$'); at != value.npos; at = value.find('$', at + 1))
            parameters_[type].emplace(parameterAt(value, at));
    }
    // Parameters of nested elements count for the outermost one's type, whatever their own.
    for (const auto& child : xml.children()) addParameters(type, child);
}

bool Theme::hasParameter(std::string_view type, std::string_view name) const {
    const auto known = parameters_.find(type);
    return known != parameters_.end() && known->second.contains(name);
}

std::vector<const Theme::Look*> Theme::looks(const LayoutElement& element) const {
    // A text with markup looks like any other.
    const std::string type = element.type == "richtext" ? "label" : element.type;
    // Goes from the general to the particular: the common look, those for attributes the element
    // has, then its named styles in the order written. An unknown style is reported and left out.
    std::vector<const Look*> found;
    if (const auto common = styles_.find({type, ""}); common != styles_.end()) found.push_back(&common->second);
    for (const auto& [key, look] : byAttribute_)
        if (key.first == type && element.has(key.second)) found.push_back(&look);
    for (const auto style : element.words("style")) {
        if (const auto known = styles_.find({type, std::string(style)}); known != styles_.end())
            found.push_back(&known->second);
        else
            element.complain(fmt::format("the theme has no <{} style=\"{}\">", element.type, style));
    }
    return found;
}

}  // namespace engine
