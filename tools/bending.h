#pragma once
#include <string>
#include <vector>

namespace art {

// Lays a part that hangs straight down from its origin, 60 long, along a curve: {x, y, x, y, bulge to the right}.
// Its last 20, where cuffs and hands are, keep their length. Clothes hang: what was level stays level.
// The part may consist of paths with absolute points only.
std::string bent(const std::string& svg, const std::vector<double>& curve, double wide, bool hangs);

}  // namespace art
