#pragma once
#include <list>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/layoutDocument.h"
#include "engine/layoutElement.h"

namespace engine {

// What layouts leave out, for each type and style: layout/theme.xml, and the theme.xml of each folder below it for what
// only one feature shows.
class Theme {
public:
    struct Look {
        const LayoutDocument* document;
        pugi::xml_node xml;
    };

    Theme();
    // All looks that an element has: that of its type, those for attributes that it says, and its styles. The later one
    // wins.
    std::vector<const Look*> looks(const LayoutElement& element) const;
    // Whether a look of this type uses "$name", so that elements and styles may say it.
    bool hasParameter(std::string_view type, std::string_view name) const;

private:
    using Looks = std::map<std::pair<std::string, std::string>, Look>;
    void read(const std::string& path);
    void addParameters(const std::string& type, const pugi::xml_node& xml);

    std::list<LayoutDocument> documents_;
    Looks styles_, byAttribute_;
    std::map<std::string, std::set<std::string, std::less<>>, std::less<>> parameters_;  // by type
};

// The name behind a "$".
std::string_view parameterAt(std::string_view text, std::size_t dollar);

}  // namespace engine
