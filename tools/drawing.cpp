/*
 * Renders SVG into cairo surfaces, trims them, lays many of them out on one page and saves the
 * result as PNG. A picture goes through drawSvg, which finds the drawn area with ink and copies it
 * out with cut. packPage then tries the skyline packing at many page widths and paints the
 * pictures at the places of the best one. Surfaces free themselves through FreeSurface, while
 * cairo contexts and librsvg handles are released by hand. Failures are thrown as runtime errors.
 */
#include "tools/drawing.h"

#include <cairo.h>
#include <fmt/format.h>
#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <numeric>
#include <optional>
#include <stdexcept>

namespace art {
namespace {

// The gap keeps pictures apart at a quarter of their size, too.
constexpr int gap = 4, largestPage = 2048;

// The negative offset moves the part's corner to the origin of the new surface, whose edges clip
// away the rest.
Surface cut(const Surface& from, const Place& part) {
    Surface result(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, part.width, part.height));
    cairo_t* cairo = cairo_create(result.get());
    cairo_set_source_surface(cairo, from.get(), -part.x, -part.y);
    cairo_paint(cairo);
    cairo_destroy(cairo);
    return result;
}

// Finds the smallest box around all pixels with an alpha above 4, so the faintest traces of
// smoothing don't widen it. Right and bottom are exclusive: ink in columns 3 to 9 gives left 3,
// right 10 and width 7. It reads the pixels directly, so cairo must have flushed the surface
// first.
Place ink(const Surface& surface) {
    const int width = cairo_image_surface_get_width(surface.get()),
              height = cairo_image_surface_get_height(surface.get());
    const int stride = cairo_image_surface_get_stride(surface.get());
    const unsigned char* data = cairo_image_surface_get_data(surface.get());
    int left = width, top = height, right = 0, bottom = 0;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            if (data[y * stride + x * 4 + 3] > 4) {
                left = std::min(left, x);
                right = std::max(right, x + 1);
                top = std::min(top, y);
                bottom = std::max(bottom, y + 1);
            }
    // On a blank surface left is still the width and right still 0.
    if (right <= left) throw std::runtime_error("nothing is drawn");
    return {left, top, right - left, bottom - top};
}

// Bottom-left packing along a skyline. Nothing when the page would grow too high.
std::optional<int> pack(const std::vector<std::size_t>& order, std::vector<Place>& places, int pageWidth) {
    struct Step {
        int x, width, y;
    };
    // The steps run from left to right without holes and together cover the page's width; y is the
    // first free row below each.
    std::vector<Step> skyline{{0, pageWidth, 0}};
    int used = 0;
    for (const std::size_t index : order) {
        const int width = places[index].width + gap, height = places[index].height + gap;
        int bestX = -1, bestY = largestPage + 1;
        for (std::size_t start = 0; start < skyline.size(); ++start) {
            // Steps further right leave even less room, so the search can end here.
            if (skyline[start].x + width > pageWidth) break;
            // The picture has to clear the deepest step under its whole width. Only a smaller y
            // replaces the best, so the leftmost of equal places wins.
            int y = 0;
            for (std::size_t at = start; at < skyline.size() && skyline[at].x < skyline[start].x + width; ++at)
                y = std::max(y, skyline[at].y);
            if (y < bestY) {
                bestY = y;
                bestX = skyline[start].x;
            }
        }
        if (bestX < 0 || bestY + height > largestPage) return {};
        places[index].x = bestX;
        places[index].y = bestY;
        used = std::max(used, bestY + height);
        // Rebuilds the skyline with the picture's lower edge in it: steps beside it stay, steps
        // under it go, and one that reaches past it keeps its remainder. A picture of 30 by 20 on
        // an empty page 100 wide turns {0, 100, 0} into {0, 34, 24} and {34, 66, 0}, gap included.
        std::vector<Step> next;
        for (const Step& step : skyline) {
            const int end = step.x + step.width;
            if (step.x < bestX) next.push_back({step.x, std::min(end, bestX) - step.x, step.y});
            if (step.x <= bestX && bestX < end) next.push_back({bestX, width, bestY + height});
            if (end > bestX + width) {
                const int from = std::max(step.x, bestX + width);
                next.push_back({from, end - from, step.y});
            }
        }
        skyline = std::move(next);
    }
    return used;
}

}  // namespace

void FreeSurface::operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }

Surface drawSvg(const std::string& svg, double width, double height, double scale, bool trim, Place* kept) {
    GError* error = nullptr;
    RsvgHandle* handle = rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error);
    Surface surface;
    if (handle) {
        const int pixelsWide = static_cast<int>(std::lround(width * scale));
        const int pixelsHigh = static_cast<int>(std::lround(height * scale));
        surface.reset(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, pixelsWide, pixelsHigh));
        cairo_t* cairo = cairo_create(surface.get());
        const RsvgRectangle page{0, 0, static_cast<double>(pixelsWide), static_cast<double>(pixelsHigh)};
        // A failure here only sets the error, so the context and the handle are released before
        // anything is thrown.
        rsvg_handle_render_document(handle, cairo, &page, &error);
        cairo_destroy(cairo);
        g_object_unref(handle);
        cairo_surface_flush(surface.get());
    }
    if (error) {
        // The message belongs to the error, so it is copied before the error is freed.
        const std::string text = error->message;
        g_error_free(error);
        throw std::runtime_error(text);
    }
    if (!trim) return surface;
    // The place is in pixels of the untrimmed surface, after scaling. It is told only when
    // trimming, and a drawing without ink throws.
    const Place place = ink(surface);
    if (kept) *kept = place;
    return cut(surface, place);
}

void whiten(const Surface& surface) {
    cairo_t* cairo = cairo_create(surface.get());
    // IN keeps the alpha that is already there and takes the colour from the source, so
    // half-transparent red becomes half-transparent white and smooth edges survive.
    cairo_set_operator(cairo, CAIRO_OPERATOR_IN);
    cairo_set_source_rgb(cairo, 1, 1, 1);
    cairo_paint(cairo);
    cairo_destroy(cairo);
}

Surface packPage(const std::vector<const Surface*>& pictures, std::vector<Place>& places) {
    places.clear();
    int widest = 0;
    for (const Surface* picture : pictures) {
        places.push_back(
            {0, 0, cairo_image_surface_get_width(picture->get()), cairo_image_surface_get_height(picture->get())});
        widest = std::max(widest, places.back().width + gap);
    }
    // Sorts indices instead of pictures, so that places stays in the order of the pictures passed
    // in. The tallest go first, and the stable sort gives equal sizes the same order each time.
    std::vector<std::size_t> order(pictures.size());
    std::iota(order.begin(), order.end(), 0);
    std::stable_sort(order.begin(), order.end(), [&](std::size_t left, std::size_t right) {
        return std::pair(places[left].height, places[left].width) >
               std::pair(places[right].height, places[right].width);
    });
    std::vector<Place> best;
    int bestWidth = 0, bestHeight = 0;
    // Starts at the widest picture with its gap, rounded up to a multiple of 32: 70 becomes 96.
    // Something wider than the largest page is tried once at that width, and pack then finds no
    // place for it.
    for (int width = std::min((widest + 31) / 32 * 32, largestPage); width <= largestPage; width += 32) {
        std::vector<Place> tried = places;
        const auto height = pack(order, tried, width);
        if (!height) continue;
        // Long strips are no good as textures: a page three times as long as wide counts as larger than it is.
        const auto cost = [](int w, int h) { return static_cast<long>(w) * h + std::abs(w - h) * 16L; };
        // Of equal costs the first, and so the narrower page, stays.
        if (best.empty() || cost(width, *height) < cost(bestWidth, bestHeight)) {
            best = std::move(tried);
            bestWidth = width;
            bestHeight = *height;
        }
    }
    if (best.empty()) throw std::runtime_error("these pictures don't fit on one page; split the sheet");
    places = std::move(best);
    // The page shrinks to what the pictures cover, which drops the gaps at the right and bottom
    // edges and the unused part of the width tried.
    bestWidth = bestHeight = 0;
    for (const Place& place : places) {
        bestWidth = std::max(bestWidth, place.x + place.width);
        bestHeight = std::max(bestHeight, place.y + place.height);
    }
    Surface page(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, bestWidth, bestHeight));
    cairo_t* cairo = cairo_create(page.get());
    for (std::size_t index = 0; index < pictures.size(); ++index) {
        cairo_set_source_surface(cairo, pictures[index]->get(), places[index].x, places[index].y);
        cairo_paint(cairo);
    }
    cairo_destroy(cairo);
    return page;
}

void writePng(const Surface& surface, const std::string& path) {
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    // Writing beside the target and renaming at the end means that a failed write throws before
    // the old picture is touched. Both names are in one folder, so the rename needs no copying.
    const std::string unfinished = path + ".part";
    const cairo_status_t status = cairo_surface_write_to_png(surface.get(), unfinished.c_str());
    if (status != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error(fmt::format("{}: {}", path, cairo_status_to_string(status)));
    std::filesystem::rename(unfinished, path);
}

}  // namespace art
