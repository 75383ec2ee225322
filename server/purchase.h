#pragma once
#include <cstdint>

#include "model/packets/reward.h"
#include "server/account.h"

// Takes the price and gives the goods. False, and nothing happens, if the player can't pay it or has no room for them;
// if it is his bag that has none, he is told.
bool purchase(Account& account, const packet::Reward& goods, int coinType, std::uint64_t price);
