/*
 * Opens the window, fits a picture of fixed shape into it and draws node trees there, into
 * textures or into PNG files. Each drawing first gathers the tree into a canvas, then sends the
 * glyph page, and only then draws the canvas. For the window, the new canvas is compared with the
 * one shown last, so an unchanged picture costs no drawing. The scale and the picture's place,
 * worked out whenever the window changes, are shared by drawing and by the conversions between
 * window and points. Drawing needs an open window, because it uses the window's renderer.
 */
#include "engine/display.h"

#include <SDL.h>
#include <SDL_opengl.h>
#include <fmt/format.h>
#include <png.h>

#include <cmath>
#include <cstring>
#include <stdexcept>

#include "engine/audio.h"
#include "engine/canvas.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/node.h"
#include "engine/sharedPage.h"

namespace engine {

// Initialised at compile time, so it is ready before the constructors of other globals run.
constinit Display display;

namespace {
// What the window shows, and what it is to show next.
struct Canvases {
    // The two swap roles after each picture that is drawn.
    Canvas shown, next;
};
Canvases& canvases() {
    static Canvases all;
    return all;
}

// Cuts off fractions. fitPicture() has already made picture_ whole, so nothing is lost there.
SDL_Rect whole(const Rect& rect) {
    return {static_cast<int>(rect.x), static_cast<int>(rect.y), static_cast<int>(rect.width),
            static_cast<int>(rect.height)};
}
// Asks the driver of the current OpenGL context, so a renderer must exist by now. The two names
// are Mesa's software renderers. Without OpenGL there is no name, and the answer is false.
bool drawsInSoftware() {
    const auto tell = reinterpret_cast<decltype(&glGetString)>(SDL_GL_GetProcAddress("glGetString"));
    const auto* name = tell ? reinterpret_cast<const char*>(tell(GL_RENDERER)) : nullptr;
    return name && (std::strstr(name, "llvmpipe") || std::strstr(name, "softpipe"));
}
}  // namespace

void Display::openWindow(const std::string& title, int width, int height, bool hidden) {
    // SDL reads this hint when video starts, so it has to be set before SDL_Init.
    if (hidden) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl,opengles2");
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    if (SDL_Init(SDL_INIT_VIDEO | SDL_INIT_EVENTS) != 0)
        throw std::runtime_error(std::string("no window can be opened: ") + SDL_GetError());
    std::uint32_t flags = SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_RESIZABLE;
    SDL_Rect screen{0, 0, static_cast<int>(design.width), static_cast<int>(design.height)};
    const bool largest = width == 0;
    if (largest) {
        SDL_GetDisplayUsableBounds(0, &screen);
        // What it shrinks to later leaves room for its frame.
        width = screen.w * 4 / 5;
        height = screen.h * 4 / 5;
    }
    // Wayland ends a program whose first picture isn't as large as the maximised window.
    const bool maximiseLater = largest && std::strcmp(SDL_GetCurrentVideoDriver(), "wayland") == 0;
    if (largest && !maximiseLater) flags |= SDL_WINDOW_MAXIMIZED;
    window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
    // A hidden run doesn't wait for the screen's refresh.
    if (window_) renderer_ = SDL_CreateRenderer(window_, -1, hidden ? 0 : SDL_RENDERER_PRESENTVSYNC);
    if (!renderer_) throw std::runtime_error(std::string("nothing can be drawn: ") + SDL_GetError());
    slow_ = drawsInSoftware();
    SDL_SetRenderDrawColor(renderer_, 0, 0, 0, 0);  // behind all pictures
    SDL_SetWindowMinimumSize(window_, 320, 240);
    if (maximiseLater) SDL_MaximizeWindow(window_);
    SDL_PumpEvents();
    int wide = 0, high = 0;
    SDL_GetWindowSize(window_, &wide, &high);
    // The size is still the one that was asked for, so maximising had no effect, and the window is
    // given all the usable room instead.
    if (largest && wide == width && high == height) {
        // Nobody here maximises windows.
        SDL_SetWindowSize(window_, screen.w, screen.h);
        SDL_SetWindowPosition(window_, screen.x, screen.y);
        SDL_PumpEvents();
    }
    SDL_GetRendererOutputSize(renderer_, &wide, &high);
    const float shape = static_cast<float>(wide) / static_cast<float>(high);
    // The height is always 768 points and the width follows the shape: 1920 by 1080 gives about
    // 1365 points, a square window is held at 1024 and a very wide one at 1400. Later changes of
    // the window don't touch this.
    points_ = {std::clamp(shape * design.height, design.width, widest), design.height};
    hidden_ = hidden;
    fitPicture();
}

void Display::fitPicture() {
    int wide = 0, high = 0;
    SDL_GetRendererOutputSize(renderer_, &wide, &high);
    const float width = static_cast<float>(wide), height = static_cast<float>(high);
    SDL_GetWindowSize(window_, &wide, &high);
    size_ = {static_cast<float>(wide), static_cast<float>(high)};
    // Pixels for each unit of the window: 2 when a window 1440 wide has 2880 pixels.
    density_ = width / size_.width;
    const float before = scale_;
    // The tighter direction decides. For 1024 by 768 points in 1920 by 1080 pixels, the ratios are
    // 1.875 and 1.40625; the smaller makes a picture of 1440 by 1080, with bars of 240 pixels at
    // the left and right.
    scale_ = std::min(width / points_.width, height / points_.height);
    const Size size{std::round(points_.width * scale_), std::round(points_.height * scale_)};
    picture_ = {std::floor((width - size.width) / 2), std::floor((height - size.height) / 2), size.width, size.height};
    // Glyphs are as large as they show.
    if (scale_ != before) sharedPage().throwOutGlyphs();
}

void Display::windowChanged() {
    if (!open()) return;
    fitPicture();
    // The next show() then takes the whole picture as changed, which also drops kept_, whose size
    // may no longer fit.
    lost_ = true;
}

bool Display::seen() const {
    return open() && (SDL_GetWindowFlags(window_) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) == 0;
}

void Display::close() {
    if (!window_) return;
    // The texture belongs to the renderer, so it has to go first.
    kept_.reset();
    SDL_DestroyRenderer(renderer_);
    SDL_DestroyWindow(window_);
    renderer_ = nullptr;
    window_ = nullptr;
    audio.close();  // it must not outlive SDL
    SDL_Quit();
}

void Display::gather(Canvas& canvas, Node& root, float heightInPixels) {
    // When a frame needs more glyphs than the page has room for, they are thrown out and the frame begins anew.
    for (int attempt = 0; attempt < 2; ++attempt) {
        // Another generation after the visit means that glyphs gathered earlier in this frame are
        // gone from the page. The second attempt is the last, whether or not it fits.
        const unsigned generation = sharedPage().generation();
        canvas.begin(scale_, heightInPixels);
        root.visit(canvas, {}, 1);
        if (generation == sharedPage().generation()) break;
    }
    sharedPage().upload();
}

// A window forgets what it has shown: while only parts change, the picture is kept in a texture.
void Display::drawPart(Canvas& canvas, Rect part) {
    if (!kept_) {
        // A new texture holds nothing yet, so the whole picture is drawn, however small the
        // change.
        part = {0, 0, picture_.width, picture_.height};
        kept_ = std::make_shared<Texture>(static_cast<int>(part.width), static_cast<int>(part.height));
        SDL_SetTextureScaleMode(kept_->handle, SDL_ScaleModeNearest);
        SDL_SetTextureBlendMode(kept_->handle, SDL_BLENDMODE_NONE);
    }
    SDL_SetRenderTarget(renderer_, kept_->handle);
    const SDL_Rect behind = whole(part);
    // Wipes the old pixels of this part, which would otherwise show through whatever is
    // translucent.
    SDL_RenderFillRect(renderer_, &behind);
    canvas.end(part);
    SDL_SetRenderTarget(renderer_, nullptr);
    // With the window as target again, SDL brings back the viewport that show() has set, so the
    // copy fills just the picture.
    SDL_RenderCopy(renderer_, kept_->handle, nullptr, nullptr);
}

void Display::showStatistics() {
    static double since = clock::seconds();
    static int frames = 0;
    ++frames;
    // Averages over the time that really passed: 90 frames in 1.5 seconds are shown as 60.
    if (const double passed = clock::seconds() - since; passed >= 1) {
        const std::string text = fmt::format("{:.0f} frames a second, {} batches", frames / passed, batches_);
        SDL_SetWindowTitle(window_, text.c_str());
        since += passed;
        frames = 0;
    }
}

bool Display::show(Node& root) {
    auto& [shown, next] = canvases();
    gather(next, root, picture_.height);
    // Whatever changed the picture shows in what was gathered, so nothing has to tell that it did.
    const Rect all{0, 0, picture_.width, picture_.height};
    // A texture may get new pixels while the canvas stays the same, so the count of texture
    // changes is compared too.
    const bool known = !lost_ && texturesShown_ == Texture::changes;
    const Rect changed = known ? next.changesSince(shown).intersection(all) : all;
    const float part = changed.width * changed.height / (all.width * all.height);
    if (part == 0) return false;
    const SDL_Rect picture = whole(picture_);
    SDL_RenderClear(renderer_);
    SDL_RenderSetViewport(renderer_, &picture);
    constexpr int calm = 8;  // frames after which it pays
    // Counts frames in a row that change less than half the picture. One larger change starts it
    // again, so kept_ isn't made for a short calm.
    framesOfParts_ = part < 0.5f ? framesOfParts_ + 1 : 0;
    if (slow_ && framesOfParts_ > calm) {
        drawPart(next, changed);
    } else {
        // This frame doesn't go into the kept texture, which would be out of date afterwards.
        kept_.reset();
        next.end(all);
    }
    batches_ = next.batches();
    // What was just drawn becomes the measure for the next call. batches_ is read before, while
    // `next` still means this frame.
    std::swap(shown, next);
    texturesShown_ = Texture::changes;
    lost_ = false;
    // Drawing in software, unfinished frames pile up in memory unless somebody waits for one now and then.
    if (hidden_ && ++frames_ % 4 == 0) {
        std::uint32_t pixel = 0;
        const SDL_Rect corner{picture.x, picture.y, 1, 1};
        SDL_RenderReadPixels(renderer_, &corner, SDL_PIXELFORMAT_RGBA32, &pixel, 4);
    }
    SDL_RenderPresent(renderer_);
    if (debugging) showStatistics();
    return true;
}

bool Display::save(Node& root, const std::string& path) {
    // A canvas of its own leaves the one that show() compares with untouched. The result is read
    // back but not presented.
    Canvas canvas;
    gather(canvas, root, picture_.height);
    const SDL_Rect picture = whole(picture_);
    SDL_RenderClear(renderer_);
    SDL_RenderSetViewport(renderer_, &picture);
    canvas.end({0, 0, picture_.width, picture_.height});
    // Three bytes a pixel, rows without padding: 1440 by 1080 takes 4,665,600 bytes.
    std::vector<std::uint8_t> pixels(static_cast<std::size_t>(picture.w) * picture.h * 3);
    SDL_RenderReadPixels(renderer_, nullptr, SDL_PIXELFORMAT_RGB24, pixels.data(), picture.w * 3);
    png_image file{};
    file.version = PNG_IMAGE_VERSION;
    file.format = PNG_FORMAT_RGB;
    file.flags = PNG_IMAGE_FLAG_FAST;
    file.width = static_cast<png_uint_32>(picture.w);
    file.height = static_cast<png_uint_32>(picture.h);
    return png_image_write_to_file(&file, path.c_str(), 0, pixels.data(), 0, nullptr) != 0;
}

// Window units become pixels, then lose the picture's corner, then become points; y turns round,
// as points count upwards. With the 1440 by 1080 picture at x 240 and density 1, (960, 540)
// becomes (512, 384). Places on the bars come out below 0 or beyond points_.
Point Display::toPoints(Point inWindow) const {
    return {(inWindow.x * density_ - picture_.x) / scale_,
            points_.height - (inWindow.y * density_ - picture_.y) / scale_};
}

// The way back from toPoints(). A window rectangle starts at its top, so the height is taken off
// together with y.
Rect Display::toWindow(const Rect& points) const {
    const float unit = scale_ / density_;
    return {picture_.x / density_ + points.x * unit,
            picture_.y / density_ + (points_.height - points.y - points.height) * unit, points.width * unit,
            points.height * unit};
}

std::shared_ptr<Texture> Display::toTexture(Node& node, Size size) {
    // At least one pixel each way, even when a tiny or empty size rounds to 0.
    auto texture = std::make_shared<Texture>(std::max(1, static_cast<int>(std::lround(size.width * scale_))),
                                             std::max(1, static_cast<int>(std::lround(size.height * scale_))));
    drawInto(*texture, node);
    return texture;
}

void Display::drawInto(Texture& texture, Node& node) {
    Canvas canvas;
    gather(canvas, node, static_cast<float>(texture.height));
    SDL_SetRenderTarget(renderer_, texture.handle);
    SDL_RenderClear(renderer_);
    canvas.end({0, 0, static_cast<float>(texture.width), static_cast<float>(texture.height)});
    SDL_SetRenderTarget(renderer_, nullptr);
    // Makes the next show() draw everything, since a canvas that uses this texture may look
    // unchanged.
    ++Texture::changes;
}

}  // namespace engine
