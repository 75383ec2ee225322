#pragma once
#include "model/partnerBonus.h"

struct Partner;
struct PlayerItem;

// A partner puts on a piece from the bag. What he wears there moves into the bag first: without room for it the player
// is told so, and nothing changes.
bool wear(const Partner& partner, const PlayerItem& item);

// What he gains by the piece, with the gems in it.
PartnerBonus bonusOf(const PlayerItem& item, const Partner& partner);
// With his own equipment: the assistant, too.
bool fights(const Partner& partner);
PartnerValues valuesOf(const Partner& partner);
