#pragma once
#include "engine/layout.h"

struct PlayerItem;

// What both windows for strengthening show: a piece at a level, and at the one that it gets to.
void showStrengthening(engine::Layout& window, const PlayerItem& piece, int level, int next);
// Whether no piece ever goes beyond that level, as the player has reached his own last one.
bool isLastStrengthening(int level);
// No piece grows far above the player.
std::string whyNotHigher(const PlayerItem& piece);
// The hammer falls, and what the piece has gained by these levels floats up.
void strike(engine::Layout& window, const PlayerItem& piece, int levels);
