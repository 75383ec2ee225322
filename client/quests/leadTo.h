#pragma once
#include "client/menu/wayIn.h"

// Where tasks are done.

// Over the running scene.
void leadTo(const Door& door);
// The same, but from the campaign's map the player goes home first.
void leadHomeTo(const Door& door);
// A stage, or the map alone if there is no such stage.
void leadToStage(int stageID);
