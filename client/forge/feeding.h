#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

struct PlayerItem;

// Treasures eat others: in the forge and in the furnace alike.
using Treasures = std::vector<std::shared_ptr<PlayerItem>>;  // one for each unit

// What a treasure gives when it is eaten, and several of them together.
std::uint32_t materialExp(const PlayerItem& treasure);
std::uint32_t materialExp(const Treasures& treasures);
// Coins for the treasure that eats them.
std::uint32_t feedingPrice(const PlayerItem& treasure, const Treasures& eaten);
// The level that they bring it to; the next one while nothing is chosen.
int levelAfter(const PlayerItem& treasure, const Treasures& eaten);

// Those that make others better: they are kept for refining.
bool refinesOthers(const PlayerItem& treasure);
// Whether somebody wears the same treasure: refining that one will take another of its kind.
bool isTwinOfWorn(const PlayerItem& treasure);
// Whether it may be chosen by a tap that doesn't name it: nobody loses a precious treasure like that, nor a better one
// than the eater, nor one that somebody could wear.
bool isEatenUnasked(const PlayerItem& treasure, const PlayerItem& eater);

// What to tell whoever has nothing at all that it could eat.
std::string noFoodFor(const PlayerItem& treasure);

// Has them eaten, or says what is in the way. `answered` hears which one has grown.
void feedTreasure(const PlayerItem& treasure, const Treasures& eaten,
                  std::function<void(std::uint32_t itemID, int)> answered);
