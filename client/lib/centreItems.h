#pragma once
namespace engine {
class KXDataList;
}

// Lets the few items of a list that goes sideways stand in its middle; many begin at its edge.
void centreItems(engine::KXDataList& list, float leastMargin = 10);
