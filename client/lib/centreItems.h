#pragma once
#include <cstddef>

namespace engine {
class KXDataList;
}

// Lets the few items of a list that goes sideways stand in its middle; many begin at its edge.
void centreItems(engine::KXDataList& list, float leastMargin = 10);

// Moves such a list until that item is in the middle, or as far as it goes.
void scrollTo(engine::KXDataList& list, std::size_t place, float seconds = 0);
