#pragma once
#include <cstdint>

#include "server/account.h"

// The player's rank in the arena of his game server.
std::uint32_t arenaRankOf(Account& account);
