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
    std::string insets;         // "left,top,right,bottom" or one number for all
    std::string glyph;          // "font:character"
    std::string gap;            // of the glyph's font: points between characters, below 0 when their outlines overlap
    std::string sheet;          // the sheet it goes to, if not the one that the file names
    bool trim = false;          // cut to what is drawn
    bool white = false;         // its silhouette only, at a third of the size
    std::string origin, pivot;  // points of the drawing that the frame remembers
    std::string moves, swing;   // how a figure moves, and how far its arm turns: "back,struck"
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
    // What the game has to know of figures: game tables by file.
    const std::map<std::string, std::string>& tables() const { return tables_; }
    const std::vector<std::string>& errors() const { return errors_; }

private:
    using Words = std::vector<std::string>;
    struct Line {
        std::string source;
        bool indented = false;
        Words words;
    };
    struct Row {
        Words tags, words;  // "head: arm:", and the layers that belong to these groups
    };
    struct Figure {
        Settings settings;
        std::vector<Line> pictures, tables;
        std::vector<Row> rows;
        std::vector<Line> meanings;           // "face=calm: eyes=round ..."
        std::map<std::string, Words> places;  // "head: at=0,-40": where the group lies
    };

    void readNames(const std::vector<Line>& lines);
    void readPictures(const std::vector<Line>& lines);
    void addPictures(const Line& line, const Settings& values, double scale);
    void addPicture(const Line& line, const Settings& values, double scale);
    void addRow(const Line& line, const Settings& values);
    std::string withColours(std::string value) const;
    std::vector<Layer> layers(const Words& words, const Settings& values) const;
    // Adds what the words among the settings, or else the usual ones, stand for.
    static void addMeanings(const Figure& figure, Settings& settings, const Settings& usual);
    // What somebody looks like in all: what a picture says comes before his own line, and that before the usual.
    Settings complete(const Figure& figure, const Settings& own, Settings settings) const;
    // `grown` is how much larger the layer becomes without its outlines.
    std::string draw(const Layer& layer, int& copies, double grown = 1) const;
    std::string drawFigure(const Layer& layer, int& copies, double grown) const;

    Parts parts_;
    Settings colours_;
    std::map<std::string, Figure> figures_;
    std::map<std::string, Settings> figureLines_;  // "hero/3"
    std::vector<Output> outputs_;
    std::map<std::string, std::string> tables_;
    std::vector<std::string> errors_;
};

}  // namespace art
