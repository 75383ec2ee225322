#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry.h"
#include "engine/timeline.h"

namespace engine {

// One element of a layout file, with its styles filled in and its repeats written out. Read once, built often.
class LayoutElement {
public:
    // What an attribute says; `otherwise` when it is missing. A value that can't be read is reported once, with file
    // and line. Each type reads all its attributes each time: what nobody asked for is reported as a mistake.
    std::string_view text(std::string_view name, std::string_view otherwise = {}) const;
    float number(std::string_view name, float otherwise = 0) const;
    std::vector<std::string_view> words(std::string_view name) const;
    std::int64_t integer(std::string_view name, std::int64_t otherwise = 0) const;
    bool flag(std::string_view name, bool otherwise = false) const;
    Color color(std::string_view name, Color otherwise = {}) const;
    // Points, or a part of a length: "120", "50%", "100%-20".
    float length(std::string_view name, float whole, float otherwise) const;
    // Two numbers, "870 150".
    Size size(std::string_view name, Size otherwise = {}) const;
    // "left", "top right", "center" or two fractions.
    Point anchor(std::string_view name, Point otherwise) const;
    // The place of a word in a list.
    int choice(std::string_view name, std::initializer_list<std::string_view> words, int otherwise) const;
    bool has(std::string_view name) const;

    void complain(std::string_view what) const;
    // Reports the attributes that nobody read. From then on the element is silent.
    void check() const;
    bool unchecked() const { return !checked_; }

    std::string type, file;
    int line = 0;
    bool themed = false;  // the theme says something about it
    std::vector<LayoutElement> children;
    Timelines timelines;

    struct Attribute {
        std::string name, value;
        int line = 0;
        std::shared_ptr<const std::string> theme;  // the file of the look that says it, if the layout doesn't
        mutable bool used = false;
    };
    std::vector<Attribute> attributes;

private:
    const Attribute* find(std::string_view name) const;
    void badValue(const Attribute& attribute, std::string_view wanted) const;
    mutable bool checked_ = false;
};

}  // namespace engine
