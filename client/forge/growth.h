#pragma once
#include "client/client.h"

struct PlayerItem;

// The ways to make a piece better, over a window, and what may be in the way.
void openStrengthening(Node* over, const PlayerItem& item);
std::string whyNotStrengthen(const PlayerItem& item);
// Equipment is reforged, treasures and scriptures are refined.
void openReforging(Node* over, const PlayerItem& item);
std::string whyNotReforge(const PlayerItem& item);
