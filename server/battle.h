#pragma once
#include <string_view>
#include <vector>

#include "model/battle/fight.h"
#include "model/packets/reward.h"
#include "server/account.h"

// Fights that the server fights for a player, by the rules of model/battle.

// The player's line-up as it stands now, on the left side.
std::vector<Fight::Fighter> fightersOf(Account& account);
// Shows the whole fight on his screen, and what it brings him. That is his at once.
BattleResult::Value fightMonsters(Account& account, std::string_view wave, const packet::Reward& drop);
