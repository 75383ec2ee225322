#pragma once
#include "client/battle/instanceChouQianWindow.h"

// The lots that are drawn after most victories: any of the table's prizes, of which the server tells the player's.
LotDraw lotsOfVictory();
