#pragma once
#include <filesystem>
#include <map>
#include <memory>
#include <string>

namespace art {

// What a recipe's line says about a part: colours, texts, place. Keys as in the recipe.
using Settings = std::map<std::string, std::string>;

// "topknot:#1d1a26" names a style and a colour at once.
std::string styleOf(const std::string& value);
std::string colourOf(const std::string& value);

// Everything drawn: each SVG file holds named groups, and "weapon/sword" is the group "sword" of weapon.svg.
// The file's root says what may be replaced: data-robe="#b3261e" means that this colour is the robe's, and
// data-robe-dark="#701a2a" that this one follows it.
class Parts {
public:
    Parts();
    ~Parts();
    void load(const std::filesystem::path& file);
    bool has(const std::string& part) const;
    // What a part says about its neighbours: data-neck="60,-34" on a body's group is neck=60,-34 for its whole figure.
    Settings joints(const std::string& part) const;
    // The part as SVG, with its own copies of the gradients and pieces it refers to. `copy` keeps their ids apart.
    // Outlines are drawn for somebody who enlarges the part `grown` times and wants them as heavy as before.
    std::string draw(const std::string& part, const Settings& settings, int copy, double grown = 1) const;

private:
    struct File;
    std::map<std::string, std::unique_ptr<File>> files_;
};

}  // namespace art
