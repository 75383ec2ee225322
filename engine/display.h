#pragma once
#include <memory>
#include <string>

#include "engine/geometry.h"
#include "engine/texture.h"

struct SDL_Renderer;
struct SDL_Window;

namespace engine {

class Node;

// The window. Its points are those of the design area: 1024 by 768 always fit, and more shows on other shapes.
class Display {
public:
    static constexpr Size design{1024, 768};

    // Throws with one clear line when there is neither a screen nor a way to draw without one.
    void openWindow(const std::string& title, int width, int height, bool hidden);
    void close();
    bool open() const { return renderer_ != nullptr; }

    Size points() const { return points_; }
    Size pixels() const { return pixels_; }
    float pixelsInAPoint() const { return scale_; }
    Point toPoints(float pixelX, float pixelY) const { return {pixelX / scale_, points_.height - pixelY / scale_}; }
    SDL_Renderer* renderer() const { return renderer_; }
    SDL_Window* window() const { return window_; }

    // Draws a tree as the whole picture, and shows it.
    void show(Node& root);
    // Draws a tree into a PNG file. False when the file can't be written.
    bool save(Node& root, const std::string& path);
    // Draws a node (placed by its own transform) into a texture of this size.
    std::shared_ptr<Texture> toTexture(Node& node, Size size);
    void drawInto(Texture& texture, Node& node);
    std::size_t batches() const { return batches_; }

private:
    void draw(Node& root, float scale, float heightInPixels);
    void showStatistics();

    SDL_Window* window_ = nullptr;
    SDL_Renderer* renderer_ = nullptr;
    Size points_ = design, pixels_ = design;
    float scale_ = 1;
    std::size_t batches_ = 0;
    int frames_ = 0;
    bool hidden_ = false;
};
extern Display display;

}  // namespace engine
