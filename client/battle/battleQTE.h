#pragma once
#include <cstdint>
#include <functional>

#include "client/battle/battleMap.h"

// Before a treasure strikes, the player may aim it: he touches a foe and strokes to and fro over him, without lifting
// the finger. Each turn over the foe is a hit. It ends with the touch, after 30 hits, or after five seconds, whatever
// the speed of the fight; then everybody is back on the field, and `released` hears whom he struck (0: nobody) and how
// often.
void showFaBaoQTE(Node& parent, BattleMap& map, const Mobile& attacker, std::uint16_t faBaoID, int bosses,
                  std::function<void(std::uint8_t target, int hits)> released);
// Who has no patience for it: the treasure strikes at once.
void endFaBaoQTE(Node& parent);
