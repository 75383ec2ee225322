#include "engine/display.h"

#include <SDL.h>
#include <SDL_image.h>
#include <fmt/format.h>

#include <stdexcept>

#include "engine/audio.h"
#include "engine/canvas.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/node.h"
#include "engine/sharedPage.h"

namespace engine {

constinit Display display;

namespace {
Canvas& canvas() {
    static Canvas instance;
    return instance;
}
}  // namespace

void Display::openWindow(const std::string& title, int width, int height, bool hidden) {
    if (hidden) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl,opengles2");
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    if (SDL_Init(SDL_INIT_VIDEO | SDL_INIT_EVENTS) != 0)
        throw std::runtime_error(std::string("no window can be opened: ") + SDL_GetError());
    window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                               SDL_WINDOW_ALLOW_HIGHDPI);
    if (window_) renderer_ = SDL_CreateRenderer(window_, -1, hidden ? 0 : SDL_RENDERER_PRESENTVSYNC);
    if (!renderer_) throw std::runtime_error(std::string("nothing can be drawn: ") + SDL_GetError());
    int wide = 0, high = 0;
    SDL_GetRendererOutputSize(renderer_, &wide, &high);
    pixels_ = {static_cast<float>(wide), static_cast<float>(high)};
    scale_ = std::min(pixels_.width / design.width, pixels_.height / design.height);
    points_ = {pixels_.width / scale_, pixels_.height / scale_};
    hidden_ = hidden;
}

void Display::close() {
    if (!window_) return;
    SDL_DestroyRenderer(renderer_);
    SDL_DestroyWindow(window_);
    renderer_ = nullptr;
    window_ = nullptr;
    audio.close();  // it must not outlive SDL
    SDL_Quit();
}

void Display::draw(Node& root, float scale, float heightInPixels) {
    // When a frame needs more glyphs than the page has room for, they are thrown out and the frame begins anew.
    for (int attempt = 0; attempt < 2; ++attempt) {
        const unsigned generation = sharedPage().generation();
        canvas().begin(scale, heightInPixels);
        root.visit(canvas(), {}, 1);
        if (generation == sharedPage().generation()) break;
    }
    sharedPage().upload();
    SDL_SetRenderDrawColor(renderer_, 0, 0, 0, 0);
    SDL_RenderClear(renderer_);
    canvas().end();
    batches_ = canvas().batches();
}

void Display::showStatistics() {
    static double since = clock::seconds();
    static int frames = 0;
    ++frames;
    if (const double passed = clock::seconds() - since; passed >= 1) {
        const std::string text = fmt::format("{:.0f} frames a second, {} batches", frames / passed, batches_);
        SDL_SetWindowTitle(window_, text.c_str());
        since += passed;
        frames = 0;
    }
}

void Display::show(Node& root) {
    draw(root, scale_, pixels_.height);
    // Drawing in software, unfinished frames pile up in memory unless somebody waits for one now and then.
    if (hidden_ && ++frames_ % 4 == 0) {
        std::uint32_t pixel = 0;
        const SDL_Rect corner{0, 0, 1, 1};
        SDL_RenderReadPixels(renderer_, &corner, SDL_PIXELFORMAT_RGBA32, &pixel, 4);
    }
    SDL_RenderPresent(renderer_);
    if (debugging) showStatistics();
}

bool Display::save(Node& root, const std::string& path) {
    draw(root, scale_, pixels_.height);
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, static_cast<int>(pixels_.width),
                                                          static_cast<int>(pixels_.height), 24, SDL_PIXELFORMAT_RGB24);
    SDL_RenderReadPixels(renderer_, nullptr, surface->format->format, surface->pixels, surface->pitch);
    const bool saved = IMG_SavePNG(surface, path.c_str()) == 0;
    SDL_FreeSurface(surface);
    return saved;
}

std::shared_ptr<Texture> Display::toTexture(Node& node, Size size) {
    auto texture = std::make_shared<Texture>(std::max(1, static_cast<int>(size.width * scale_)),
                                             std::max(1, static_cast<int>(size.height * scale_)));
    drawInto(*texture, node);
    return texture;
}

void Display::drawInto(Texture& texture, Node& node) {
    SDL_SetRenderTarget(renderer_, texture.handle);
    draw(node, scale_, static_cast<float>(texture.height));
    SDL_SetRenderTarget(renderer_, nullptr);
}

}  // namespace engine
