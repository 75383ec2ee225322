#pragma once
#include <vector>

#include "model/packets/itemEquipment.h"

struct Partner;
struct PlayerItem;

// What partners could wear of the things in the bag, which all who fight share.

// Whether there is something to wear of that kind (EquipmentType).
bool bagHolds(int kind);
// Whether somebody who fights has nothing as good in its place, and nothing better lies in the bag for him.
bool isBetterThanWorn(const PlayerItem& item);
// What is better by grade, and doesn't give him less than what he has strengthened and wears.
std::vector<packet::YiJianZhuangBei::Piece> betterPieces(const Partner& partner);
