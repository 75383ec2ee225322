/*
 * Bends drawn parts by moving the points of their SVG paths. A Curve is laid out once as short
 * straight pieces with the way travelled up to each; bent then copies the text, and sends each
 * pair of numbers in a path through place. There y becomes a way along the curve and x a distance
 * beside it.
 */
#include "tools/bending.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cctype>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <stdexcept>

namespace art {
namespace {

// In the units of the part: y from 0 to 40 stretches with the curve, 40 to 60 is the end that
// keeps its length.
constexpr double length = 60, end = 20;

struct Point {
    double x, y;
};

class Curve {
public:
    Curve(Point from, Point to, double bulge) {
        const double distance = std::hypot(to.x - from.x, to.y - from.y);
        // The control point lies twice the bulge beside the middle, since such a curve goes only
        // half the way towards it. From (0, 0) to (0, 60) with bulge 5 it is (10, 30), and the
        // curve passes (5, 30).
        const Point middle{(from.x + to.x) / 2 + 2 * bulge * (to.y - from.y) / distance,
                           (from.y + to.y) / 2 - 2 * bulge * (to.x - from.x) / distance};
        for (std::size_t at = 0; at < points_.size(); ++at) {
            const double t = static_cast<double>(at) / (points_.size() - 1), u = 1 - t;
            points_[at] = {u * u * from.x + 2 * u * t * middle.x + t * t * to.x,
                           u * u * from.y + 2 * u * t * middle.y + t * t * to.y};
            if (at > 0)
                travelled_[at] = travelled_[at - 1] +
                                 std::hypot(points_[at].x - points_[at - 1].x, points_[at].y - points_[at - 1].y);
        }
    }

    Point place(Point of, bool hangs) const {
        // On a curve shorter than 40 the end takes half of it and shrinks, so that something is
        // left for the rest.
        const double whole = travelled_.back(), kept = std::min(end, whole / 2);
        // With a curve 80 long, y 20 comes to 20 * 60 / 40 = 30 and y 50 to 80 - 10 = 70. Both
        // branches meet at y 40, which gives 60.
        const double way =
            of.y < length - end ? of.y * (whole - kept) / (length - end) : whole - (length - of.y) * kept / end;
        std::size_t next = 1;
        while (next + 1 < points_.size() && travelled_[next] < way) ++next;
        const Point a = points_[next - 1], b = points_[next];
        // Points above the origin or below 60 get a part under 0 or over 1, and go on straight
        // from the first or last piece.
        const double step = travelled_[next] - travelled_[next - 1], part = (way - travelled_[next - 1]) / step;
        // What hangs is treated as if the curve ran straight down here, so x shifts a point
        // sideways only. Otherwise x is laid off at a right angle to the curve.
        const double alongX = hangs ? 0 : (b.x - a.x) / step, alongY = hangs ? 1 : (b.y - a.y) / step;
        return {a.x + (b.x - a.x) * part + alongY * of.x, a.y + (b.y - a.y) * part - alongX * of.x};
    }

private:
    std::array<Point, 41> points_{};
    std::array<double, 41> travelled_{};
};

}  // namespace

std::string bent(const std::string& svg, const std::vector<double>& curve, double wide, bool hangs) {
    // Equal ends are refused because Curve divides by their distance.
    if (curve.size() < 4 || curve.size() > 5 || (curve[0] == curve[2] && curve[1] == curve[3]))
        throw std::runtime_error("a part is laid along x,y,x,y or x,y,x,y,bulge, from one point to another");
    const Curve way({curve[0], curve[1]}, {curve[2], curve[3]}, curve.size() > 4 ? curve[4] : 0);
    // The space in front keeps attributes such as id from matching.
    const std::string start = " d=\"";
    std::string out;
    std::size_t from = 0;
    for (std::size_t at; (at = svg.find(start, from)) != std::string::npos;) {
        at += start.size();
        out += svg.substr(from, at - from);
        from = svg.find('"', at);
        const char *text = svg.c_str() + at, *const last = svg.c_str() + from;
        while (text < last) {
            if (std::isalpha(static_cast<unsigned char>(*text))) {
                // These commands take nothing but pairs of x and y, or no numbers at all. H, V and
                // A take others, and small letters count from the point before.
                if (!std::strchr("MLQCSTZ", *text)) throw std::runtime_error("only absolute points can be laid along");
                out += *text++;
                continue;
            }
            if (*text == ' ' || *text == ',') {
                ++text;
                continue;
            }
            char* next = nullptr;
            const double x = std::strtod(text, &next);
            while (*next == ' ' || *next == ',') ++next;
            const double y = std::strtod(next, &next);
            if (next == text) throw std::runtime_error("a path has no number where one is due");
            text = next;
            const Point point = way.place({x * wide, y}, hangs);
            out += fmt::format("{:.5g} {:.5g} ", point.x, point.y);
        }
    }
    return out + svg.substr(from);
}

}  // namespace art
