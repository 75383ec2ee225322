#pragma once
#include <cstdint>

#include "server/account.h"

// The player gets what the catalogue offers for that many yuan: ingots, some on top, as much VIP exp as was paid for,
// and all that a recharge opens. False if there is no such offer. A gift doubles them whenever it is taken.
bool recharge(Account& account, std::uint32_t yuan, bool isGift = false);
