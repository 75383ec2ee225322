#pragma once
#include <cstdint>

#include "server/account.h"

// Whether the partner has one of the player's seats in the garden.
bool meditates(Account& account, std::uint32_t partnerID);
