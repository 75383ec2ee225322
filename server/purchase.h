#pragma once
#include <cstdint>

#include "model/packets/reward.h"
#include "server/account.h"

// Whether the player has room for all of it. If it is his bag that has none, he is told.
bool hasRoomFor(Account& account, const packet::Reward& goods);
// Takes the price and gives the goods. False, and nothing happens, if he can't pay it or has no room for them.
bool purchase(Account& account, const packet::Reward& goods, int coinType, std::uint64_t price);
