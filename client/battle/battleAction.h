#pragma once
#include <functional>

#include "model/battle/record.h"

class BattleMap;

// Shows what one fighter does in his turn: story partners who come first (the scene has shown what is said before),
// buffs, the cut-in of a great skill, blows, numbers, deaths, the assistant who comes last. Then everybody is back on
// his place, looks as the record has him, and `ended` is called: exactly once, whatever the action holds, though never
// after the map has gone.
//
// The fighters' records have to hold what they have after the action. While a fight is reckoned they do. In a fight
// that a packet or a story tells, call applyAction(record, action) (model/battle/record.h) first.
void showBattleAction(BattleMap& map, const BattleRound& action, std::function<void()> ended);
