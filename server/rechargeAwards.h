#pragma once
#include <cstdint>

#include "server/account.h"

// What a recharge brings beside the ingots that were bought: it opens awards, and from 30 yuan on it is a month card.
void awardRecharge(Account& account, std::uint32_t yuan, std::uint32_t ingots);
