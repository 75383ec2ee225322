/*
 * Gathers a frame's shapes as packed vertices and indices, then hands them to SDL in runs that
 * share texture, blend and clip. begin() comes first, since its scale and height turn points from
 * the lower left into pixels from the upper left while shapes are added. Pictures and rectangles
 * end up in picturePart(); that and triangles() take their space from room(), which decides where
 * a batch starts. end() replays the batches in order, and changesSince() compares two gathered
 * frames without drawing either.
 */
#include "engine/canvas.h"

#include <SDL.h>

#include <cmath>

#include "engine/display.h"
#include "engine/sharedPage.h"

namespace engine {

namespace {
// Pictures are premultiplied, so that edges stay clean when they are scaled.
SDL_BlendMode blendMode(Blend blend) {
    // Source + destination * (1 - source alpha): a premultiplied 128 with alpha 128 over 100 gives
    // about 128 + 50 = 178.
    static const SDL_BlendMode normal =
        SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                   SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    static const SDL_BlendMode add =
        SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE, SDL_BLENDOPERATION_ADD,
                                   SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_ONE, SDL_BLENDOPERATION_ADD);
    return blend == Blend::add ? add : normal;
}
// Adding a half rounds to the nearest: 255 at 0.5 is 127.5 and becomes 128. Opacity must lie
// within 0 to 1, or the result leaves the byte.
std::uint8_t dimmed(std::uint8_t value, float opacity) {
    return static_cast<std::uint8_t>(static_cast<float>(value) * opacity + 0.5f);
}
}  // namespace

// Only the last batch is looked at, because joining an earlier one would change what covers what.
// The answer counts from the batch's first vertex: if that is 8 and 12 vertices exist, it is 4.
// The vector may move as it grows, so callers take their pointer into it afterwards.
int Canvas::room(const std::shared_ptr<Texture>& texture, Blend blend, std::size_t vertices) {
    const int clip = openClips_.empty() ? -1 : openClips_.back();
    if (batches_.empty() || batches_.back().texture != texture.get() || batches_.back().blend != blend ||
        batches_.back().clip != clip) {
        batches_.push_back({texture.get(), blend, clip, vertices_.size(), indices_.size()});
        // The batch has a bare pointer; this keeps the texture alive, so that its address can't be
        // reused while changesSince() may still compare it.
        textures_.push_back(texture);
    }
    const std::size_t first = vertices_.size();
    vertices_.resize(first + vertices);
    return static_cast<int>(first - batches_.back().firstVertex);
}

void Canvas::picture(const SpriteFrame& frame, const Rect& target, const Transform& toScreen, Color color,
                     float opacity, Blend blend) {
    picturePart(frame, {0, 0, 1, 1}, target, toScreen, color, opacity, blend);
}

void Canvas::picturePart(const SpriteFrame& frame, const Rect& part, const Rect& target, const Transform& toScreen,
                         Color color, float opacity, Blend blend) {
    if (!frame.texture || opacity <= 0) return;
    const int first = room(frame.texture, blend, 4);
    Packed* corner = &vertices_[vertices_.size() - 4];
    const float width = static_cast<float>(frame.texture->width), height = static_cast<float>(frame.texture->height);
    const float left = (frame.pixels.x + frame.pixels.width * part.x) / width;
    const float right = (frame.pixels.x + frame.pixels.width * (part.x + part.width)) / width;
    // Texture rows count from the top but the part from the bottom, hence 1 - y: for the lower
    // half of a frame at y 10, 20 high, bottom is 30 and top is 20 before dividing.
    const float bottom = (frame.pixels.y + frame.pixels.height * (1 - part.y)) / height;
    const float top = (frame.pixels.y + frame.pixels.height * (1 - part.y - part.height)) / height;
    // Opacity dims the colours as well as alpha, as premultiplied blending needs.
    const std::uint8_t red = dimmed(color.red, opacity), green = dimmed(color.green, opacity),
                       blue = dimmed(color.blue, opacity), alpha = dimmed(255, opacity);
    const Point places[] = {{target.x, target.y},
                            {target.x + target.width, target.y},
                            {target.x + target.width, target.y + target.height},
                            {target.x, target.y + target.height}};
    const Point inTexture[] = {{left, bottom}, {right, bottom}, {right, top}, {left, top}};
    for (int index = 0; index < 4; ++index) {
        const Point place = toScreen.apply(places[index]);
        // At scale 2 and a height of 600, a place 100 points up lands 400 pixels down.
        corner[index] = {place.x * scale_,   height_ - place.y * scale_, red, green, blue, alpha,
                         inTexture[index].x, inTexture[index].y};
    }
    for (const int offset : {0, 1, 2, 0, 2, 3}) indices_.push_back(first + offset);
    // Length of the lower edge in pixels, whatever the rotation: 100 texture pixels shown on fewer
    // than 40 count as strongly shrunk.
    const float across = std::hypot(corner[1].x - corner[0].x, corner[1].y - corner[0].y);
    if (across < 0.4f * frame.pixels.width * part.width) frame.texture->keepSmooth();
}

void Canvas::rectangle(const Rect& target, const Transform& toScreen, Color color, float opacity) {
    // A white spot of the shared page, so that coloured layers don't break the batch.
    picture(*sharedPage().white(), target, toScreen, color, opacity);
}

// Takes places that are already on the screen. No vertex is shared, so the indices just count up;
// changesSince() walks them in threes and relies on the count being a multiple of three.
void Canvas::triangles(const std::shared_ptr<Texture>& texture, const Vertex* vertices, std::size_t count,
                       Blend blend) {
    if (count == 0) return;
    const int first = room(texture, blend, count);
    Packed* packed = &vertices_[vertices_.size() - count];
    for (std::size_t index = 0; index < count; ++index) {
        const Vertex& from = vertices[index];
        packed[index] = {from.place.x * scale_,
                         height_ - from.place.y * scale_,
                         from.red,
                         from.green,
                         from.blue,
                         from.alpha,
                         from.texture.x,
                         from.texture.y};
        indices_.push_back(first + static_cast<int>(index));
    }
}

// Each clip is stored already cut by the one around it, so the innermost alone is enough. clips_
// only grows during a frame, so the numbers held by batches stay valid after popClip().
void Canvas::pushClip(const Rect& screen) {
    clips_.push_back(openClips_.empty() ? screen : screen.intersection(clips_[openClips_.back()]));
    openClips_.push_back(static_cast<int>(clips_.size()) - 1);
}

void Canvas::popClip() { openClips_.pop_back(); }

void Canvas::begin(float pixelsInAPoint, float heightInPixels) {
    scale_ = pixelsInAPoint;
    height_ = heightInPixels;
    vertices_.clear();
    indices_.clear();
    batches_.clear();
    clips_.clear();
    openClips_.clear();
    textures_.clear();
}

Rect Canvas::changesSince(const Canvas& before) const {
    // Triangles can be compared one by one only if both frames have the same structure; otherwise
    // the whole area counts as changed.
    if (indices_ != before.indices_ || batches_ != before.batches_ || clips_ != before.clips_ ||
        vertices_.size() != before.vertices_.size() || scale_ != before.scale_ || height_ != before.height_)
        return {-1e6f, -1e6f, 2e6f, 2e6f};  // anywhere
    if (vertices_ == before.vertices_) return {};
    Point low{1e6f, 1e6f}, high{-1e6f, -1e6f};
    for (std::size_t number = 0; number < batches_.size(); ++number)
        for (std::size_t corner = batches_[number].firstIndex; corner < endOf(number); corner += 3) {
            const auto place = [&](int offset) {
                return batches_[number].firstVertex + static_cast<std::size_t>(indices_[corner + offset]);
            };
            const std::size_t triangle[] = {place(0), place(1), place(2)};
            if (std::ranges::all_of(triangle, [&](auto each) { return vertices_[each] == before.vertices_[each]; }))
                continue;
            // Both the old and the new place count, as the old one must be painted over: a shape
            // moved from 10..20 to 15..25 gives 10..25.
            for (const std::size_t each : triangle)
                for (const Packed& vertex : {vertices_[each], before.vertices_[each]}) {
                    low = {std::min(low.x, vertex.x), std::min(low.y, vertex.y)};
                    high = {std::max(high.x, vertex.x), std::max(high.y, vertex.y)};
                }
        }
    // Outward to whole pixels: 10.3..19.2 becomes 10..20.
    low = {std::floor(low.x), std::floor(low.y)};
    return {low.x, low.y, std::ceil(high.x) - low.x, std::ceil(high.y) - low.y};
}

void Canvas::end(const Rect& part) {
    SDL_Renderer* renderer = display.renderer();
    // A clip may reach far beyond the screen.
    const auto pixel = [](float value) { return static_cast<int>(std::lround(std::clamp(value, -1e6f, 1e6f))); };
    // -1 already means no clip, so another value makes the first batch set its rectangle.
    constexpr int unknown = -2;
    int clipNow = unknown;
    for (std::size_t number = 0; number < batches_.size(); ++number) {
        const Batch& batch = batches_[number];
        const std::size_t vertices =
            (number + 1 == batches_.size() ? vertices_.size() : batches_[number + 1].firstVertex) - batch.firstVertex;
        if (batch.clip != clipNow) {
            clipNow = batch.clip;
            int left = pixel(part.x), right = pixel(part.x + part.width);
            int top = pixel(part.y), bottom = pixel(part.y + part.height);
            if (clipNow >= 0) {
                const Rect& clip = clips_[clipNow];
                left = std::max(left, pixel(clip.x * scale_));
                right = std::min(right, pixel((clip.x + clip.width) * scale_));
                top = std::max(top, pixel(height_ - (clip.y + clip.height) * scale_));
                bottom = std::min(bottom, pixel(height_ - clip.y * scale_));
            }
            // An empty rectangle would switch clipping off: a pixel outside the screen shows nothing.
            const SDL_Rect rect =
                right > left && bottom > top ? SDL_Rect{left, top, right - left, bottom - top} : SDL_Rect{-2, -2, 1, 1};
            SDL_RenderSetClipRect(renderer, &rect);
        }
        // The blend mode is kept by the texture, not given with the call, so two batches of one
        // texture may need it changed in between.
        SDL_SetTextureBlendMode(batch.texture->handle, blendMode(batch.blend));
        // SDL reads places, colours and texture places from the same array, one Packed apart. The
        // batch's indices are relative to this vertex.
        const Packed& first = vertices_[batch.firstVertex];
        SDL_RenderGeometryRaw(renderer, batch.texture->handle, &first.x, sizeof(Packed),
                              reinterpret_cast<const SDL_Color*>(&first.red), sizeof(Packed), &first.u, sizeof(Packed),
                              static_cast<int>(vertices), &indices_[batch.firstIndex],
                              static_cast<int>(endOf(number) - batch.firstIndex), sizeof(int));
    }
    SDL_RenderSetClipRect(renderer, nullptr);
}

}  // namespace engine
