#pragma once
#include "server/account.h"

// Whether the player has checked in on every day that counts, and has its chests.
bool hadAllCheckins(Account& account);
