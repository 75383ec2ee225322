#pragma once
#include <cstdint>
#include <map>

#include "server/account.h"

// Bonds between kinds of partners. One is active while the player owns two of its members; with each further one it
// adds more.

// What his bonds add to a partner of that kind: percents by PlayerProperty.
std::map<int, int> bondShares(Account& account, std::uint16_t fuid);

// Whether the bond is active and he belongs to it.
bool lends(Account& account, std::uint16_t bondID, std::uint32_t partnerID);

void sendBonds(Account& account);
// After a partner came or went: tells which bonds woke or ended.
void tellBonds(Account& account);
// Before the player's last partner of that kind leaves: what his bonds still owe isn't lost with him.
void payRewardsWith(Account& account, std::uint16_t kind);
