#pragma once
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "tools/parts.h"

namespace art {

// A part in a picture.
struct Layer {
    std::string part;
    Settings settings;
};

struct Picture {
    std::string name;
    std::string source;            // file and line, for errors
    double width = 0, height = 0;  // in points; 0: as large as what is drawn
    double centreX = 0, centreY = 0, zoom = 1;
    std::string insets;  // "left,top,right,bottom" or one number for all
    std::string glyph;   // "font:character"
    std::string gap;     // of the glyph's font: points between characters, below 0 when their outlines overlap
    std::vector<Layer> layers;
};

// One file to write: a sprite sheet with its pictures, or a single picture.
struct Output {
    std::string name;
    bool sheet = false;
    double scale = 1;  // pixels in a point
    std::vector<Picture> pictures;
};

// Reads all recipes below a folder. resource/art/README.md describes what they look like.
class Recipes {
public:
    explicit Recipes(const std::filesystem::path& folder);

    const std::vector<Output>& outputs() const { return outputs_; }
    // The whole picture as SVG.
    std::string svg(const Picture& picture) const;
    const std::vector<std::string>& errors() const { return errors_; }

private:
    using Words = std::vector<std::string>;
    struct Line {
        std::string source;
        bool indented = false;
        Words words;
    };
    struct Figure {
        Settings settings;
        std::vector<Line> pictures, layers;
    };

    void readNames(const std::vector<Line>& lines);
    void readPictures(const std::vector<Line>& lines);
    void addPictures(const Line& line, const Settings& values, double scale);
    void addPicture(const Line& line, const Settings& values, double scale);
    std::string withColours(std::string value) const;
    std::vector<Layer> layers(const Words& words, const Settings& values) const;
    std::string draw(const Layer& layer, int& copies) const;

    Parts parts_;
    Settings colours_;
    std::map<std::string, Figure> figures_;
    std::map<std::string, Settings> figureLines_;  // "hero/3"
    std::vector<Output> outputs_;
    std::vector<std::string> errors_;
};

}  // namespace art
