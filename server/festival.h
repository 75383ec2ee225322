#pragma once
#include <cstdint>

#include "server/account.h"

// The wishing pool counts the ingots that a player spends.
void countSpending(Account& account, std::uint32_t yuanBao);
// Draws of the featured partner lead to others.
void countFeaturedDraws(Account& account, int draws);
// Whom their window shows. Whatever golden partner they bring is him.
std::uint16_t featuredPartner(Account& account);
