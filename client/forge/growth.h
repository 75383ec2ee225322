#pragma once
#include "client/client.h"

struct PlayerItem;

// The ways to make a piece better, over a window. What is in the way is told to the player.
void openStrengthening(Node* over, const PlayerItem& item);
// Equipment is reforged, treasures and scriptures are refined.
void openReforging(Node* over, const PlayerItem& item);
// Why a piece can't be reforged or refined now; nothing if it can.
const char* reforgingRefusal(const PlayerItem& item);
