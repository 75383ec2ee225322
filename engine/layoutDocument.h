#pragma once
#include <cstddef>
#include <memory>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The text of a file in layout/, and where in it each element stands.
class LayoutDocument {
public:
    // False when there is no such file. What stands before an error is kept.
    bool load(const std::string& path);
    pugi::xml_node root() const { return xml_.document_element(); }
    const std::shared_ptr<const std::string>& path() const { return path_; }
    int line(const pugi::xml_node& node) const;
    void complain(const pugi::xml_node& node, std::string_view what) const;

private:
    std::shared_ptr<const std::string> path_;
    pugi::xml_document xml_;
    std::vector<std::ptrdiff_t> lineStarts_;
};

// As long as one stands, layouts are read anew and with their samples: what they say as sample-X takes the place of X.
// Otherwise it counts for nothing.
class Samples {
public:
    Samples();
    ~Samples();
    static bool shown();
    // Takes the part of a sample whose turn it is. Other values stay as they are.
    static void choose(std::string& value, std::size_t turn);
};

// Complains of a mistake in a layout. A preview reads the rows of a list many times, and tells it once all the same.
void complainOnce(const std::string& mistake);
void forgetComplaints();

}  // namespace engine
