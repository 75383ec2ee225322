#pragma once
#include <memory>
#include <string>
#include <vector>

typedef struct _cairo_surface cairo_surface_t;

namespace art {

struct FreeSurface {
    void operator()(cairo_surface_t* surface) const;
};
using Surface = std::unique_ptr<cairo_surface_t, FreeSurface>;

struct Place {
    int x = 0, y = 0, width = 0, height = 0;
};

// Draws SVG at `scale` pixels a point; `trim` cuts away the empty border, and `kept` tells what was left.
Surface drawSvg(const std::string& svg, double width, double height, double scale, bool trim, Place* kept = nullptr);

// Leaves only the outline, filled with white.
void whiten(const Surface& surface);

// Puts pictures on one page, as tightly as it can and with a gap between them, and says where each one lies.
Surface packPage(const std::vector<const Surface*>& pictures, std::vector<Place>& places);

// The file is complete or not there at all.
void writePng(const Surface& surface, const std::string& path);

}  // namespace art
