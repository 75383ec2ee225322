#pragma once
#include "engine/layout.h"

struct PlayerItem;

// What both windows for strengthening show: a piece at a level, and what another level adds.
void showStrengthening(engine::Layout& window, const PlayerItem& piece, int level);
// The hammer falls, and what the piece has gained by these levels floats up.
void strike(engine::Layout& window, const PlayerItem& piece, int levels);
