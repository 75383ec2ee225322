#pragma once

struct Partner;
struct PlayerItem;

// A partner puts on a piece from the bag. What he wears there moves into the bag first: without room for it the player
// is told so, and nothing changes.
bool wear(const Partner& partner, const PlayerItem& item);

// Whether the piece was made for him, and gives him more than others.
bool isMadeFor(const Partner& partner, const PlayerItem& item);
// Whether he has an empty place for something in the bag; and whether anybody who fights has one.
bool hasMoreToWear(const Partner& partner);
bool anythingToWear();
// Whether somebody who fights has nothing as good in its place, and nothing better lies in the bag for him.
bool isBetterThanWorn(const PlayerItem& item);
// The same for whom it would fill an empty place.
bool fillsEmptyPlace(const PlayerItem& item);
