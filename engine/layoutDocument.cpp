/*
 * Loads a layout's text into an XML tree and notes where each line starts, so that a mistake can
 * be told with file and line. The sample- attributes are settled right after parsing: a preview
 * puts their values in place of the real ones, any other reading drops them. One flag, which
 * Samples sets and clears, decides which of the two happens. Complaints pass through one set, so
 * the same words are told once until the set is cleared.
 */
#include "engine/layoutDocument.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>

#include "engine/error.h"
#include "engine/files.h"
#include "engine/layoutFile.h"
#include "engine/utils.h"
#include "engine/xml.h"

namespace engine {

namespace {
constexpr char takesTurns = '\x1f';  // between the parts of a sample; no file can hold it
bool previewing = false;

void settleSamples(pugi::xml_node node) {
    constexpr std::string_view sample = "sample-";
    for (auto attribute = node.first_attribute(); attribute;) {
        // Taken first: once the attribute is removed, the walk could not go on from it.
        const auto next = attribute.next_attribute();
        if (const std::string name = attribute.name(); name.starts_with(sample)) {
            if (previewing) {
                std::string value = attribute.value();
                std::replace(value.begin(), value.end(), '|', takesTurns);
                const char* shown = name.c_str() + sample.size();
                (node.attribute(shown) ? node.attribute(shown) : node.append_attribute(shown)).set_value(value.c_str());
            }
            node.remove_attribute(attribute);
        }
        attribute = next;
    }
    for (const auto& child : node.children()) settleSamples(child);
}

std::set<std::string>& told() {
    static std::set<std::string> mistakes;
    return mistakes;
}
}  // namespace

bool LayoutDocument::load(const std::string& path) {
    path_ = std::make_shared<const std::string>(path);
    const auto text = files.read(path);
    if (!text) return false;
    lineStarts_ = {0};
    for (std::size_t place = 0; place < text->size(); ++place)
        if ((*text)[place] == '\n') lineStarts_.push_back(static_cast<std::ptrdiff_t>(place) + 1);
    parseXml(*text, path, xml_);
    settleSamples(xml_);
    return true;
}

int LayoutDocument::line(const pugi::xml_node& node) const {
    const auto after = std::upper_bound(lineStarts_.begin(), lineStarts_.end(), node.offset_debug());
    return static_cast<int>(after - lineStarts_.begin());
}

void LayoutDocument::complain(const pugi::xml_node& node, std::string_view what) const {
    complainOnce(fmt::format("{}:{}: {}", *path_, line(node), what));
}

Samples::Samples() {
    // Layouts cached without samples must not turn up in a preview, nor those with samples after
    // it.
    forgetLayoutFiles();
    previewing = true;
}

Samples::~Samples() {
    forgetLayoutFiles();
    previewing = false;
}

bool Samples::shown() { return previewing; }

void Samples::choose(std::string& value, std::size_t turn) {
    if (value.find(takesTurns) == std::string::npos) return;
    const auto parts = split(value, takesTurns);
    // With three parts, turn 4 takes the second, as 4 % 3 is 1.
    value = parts[turn % parts.size()];
}

void complainOnce(const std::string& mistake) {
    if (told().insert(mistake).second) complain(mistake);
}

void forgetComplaints() { told().clear(); }

}  // namespace engine
