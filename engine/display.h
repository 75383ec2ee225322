#pragma once
#include <memory>
#include <string>

#include "engine/geometry.h"
#include "engine/texture.h"

struct SDL_Renderer;
struct SDL_Window;

namespace engine {

class Canvas;
class Node;

// The window, and the picture in it. Its points are those of the design area: 1024 by 768 always fit, and wide windows
// show more at the sides. That shape stays: later the picture is as large as the window lets it, between black bars.
class Display {
public:
    static constexpr Size design{1024, 768};
    static constexpr float widest = 1400;  // no scenery reaches further

    // A size of 0 is as large as the screen allows. Throws with one clear line when there is neither a screen nor a way
    // to draw without one.
    void openWindow(const std::string& title, int width, int height, bool hidden);
    void close();
    bool open() const { return renderer_ != nullptr; }
    // False while it is minimised.
    bool seen() const;

    Size points() const { return points_; }
    // Of the picture, without the bars.
    Size pixels() const { return {picture_.width, picture_.height}; }
    float pixelsInAPoint() const { return scale_; }
    // The window's own units, in which the system tells places from its top left corner. A dense screen has more
    // pixels.
    Size size() const { return size_; }
    Point toPoints(Point inWindow) const;
    Rect toWindow(const Rect& points) const;
    SDL_Renderer* renderer() const { return renderer_; }
    SDL_Window* window() const { return window_; }

    // Draws a tree as the whole picture, and shows it. False if it looks as before: then nothing is drawn.
    bool show(Node& root);
    // To be told of whatever happens to the window: it may have another size, or have lost its picture.
    void windowChanged();
    // Draws a tree into a PNG file. False when the file can't be written.
    bool save(Node& root, const std::string& path);
    // Draws a node (placed by its own transform) into a texture of this size.
    std::shared_ptr<Texture> toTexture(Node& node, Size size);
    void drawInto(Texture& texture, Node& node);
    std::size_t batches() const { return batches_; }
    // Without a graphics card the processors draw, and a large picture takes them all for some milliseconds.
    bool drawsSlowly() const { return slow_; }

private:
    void fitPicture();
    void gather(Canvas& canvas, Node& root, float heightInPixels);
    void drawPart(Canvas& canvas, Rect part);
    void showStatistics();

    SDL_Window* window_ = nullptr;
    SDL_Renderer* renderer_ = nullptr;
    Size points_ = design;
    Size size_ = design;
    Rect picture_{0, 0, design.width, design.height};  // in pixels, from the window's top left corner
    float scale_ = 1, density_ = 1;
    // What the window's picture was drawn from.
    unsigned texturesShown_ = 0;
    bool lost_ = true;
    std::shared_ptr<Texture> kept_;
    std::size_t batches_ = 0;
    int frames_ = 0, framesOfParts_ = 0;
    bool hidden_ = false, slow_ = false;
};
extern Display display;

}  // namespace engine
