#pragma once
#include <cstdint>

#include "server/account.h"

// Shards of treasures never lie in the bag: whatever gives one has it counted here.
bool isTreasureShard(std::uint16_t templateID);
// The tutorial of snatching leads to one: before that, no stage brings it.
bool isKeptForTutorial(Account& account, std::uint16_t templateID);
void gainShards(Account& account, std::uint16_t shardID, std::uint32_t count, bool show);
