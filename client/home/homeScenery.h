#pragma once
#include "client/client.h"
#include "engine/layout.h"

// Surrounds the hub's wheel with sky, mountains, drifting clouds and lanterns, in the layout's groups "behind" and
// "before". All of it follows the turning wheel, the nearer the faster, and what stands on the wheel stays nearly
// upright.
void addHomeScenery(Layout& hub);
