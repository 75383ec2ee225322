#pragma once
#include <string>
#include <vector>

#include "model/enumerations.h"
#include "model/packets/reward.h"
#include "server/account.h"

// What waits until the player takes it. An award of the arena, the ladder and others has a title of its own on the
// client; any other brings one.
void putIntoGiftBox(Account& account, const std::vector<packet::Reward>& gains, const std::string& title,
                    int awardType = 0);
// Gives the player such a point of that award, if it waits there.
void claimFromGiftBox(Account& account, int awardType, int point);
// Gives at once; what finds no room in bag, purse or list of partners goes into the gift box.
void grant(Account& account, const std::vector<packet::Reward>& gains, const std::string& title, bool show = true);
