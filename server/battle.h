#pragma once
#include <string_view>
#include <vector>

#include "model/battle/fight.h"
#include "model/packets/reward.h"
#include "server/account.h"
#include "server/others.h"

// Fights that the server fights for a player, by the rules of model/battle.

inline constexpr std::uint16_t partnerSpeed = 255;  // the same for all who can be owned

// The player's line-up as it stands now, on the left side.
std::vector<Fight::Fighter> fightersOf(Account& account);
// Shows the whole fight on his screen, and what it brings him. That is his at once.
BattleResult::Value fightMonsters(Account& account, std::string_view wave, const packet::Reward& drop);

// A fight against another player's line-up. It takes two steps, since the client hears first what has changed:
//
//     const Duel duel = fightAgainst(account, *other);   // exp, coins, energy, the lot's prize
//     if (duel.won()) ...                                // what the feature makes of it
//     showDuel(account, duel, drop);                     // the settlement, and the fight itself
struct Duel {
    BattleData record;
    std::uint16_t lotID = 0;  // 0 if it wasn't won
    bool won() const { return record.battleResult == BattleResult::Win; }
};
// Gives him a prize of the lots, and answers its row in the table.
std::uint16_t drawLot(Account& account);
// Some features draw lots after a victory.
enum class Lots { drawn, none };
// What any of them pays: exp, coins, energy after a defeat, and the lot's prize, of which it answers the row.
std::uint16_t payFight(Account& account, bool won, Lots lots = Lots::drawn);
Duel fightAgainst(Account& account, const std::vector<Fight::Fighter>& foes, std::uint32_t power,
                  Lots lots = Lots::drawn);
Duel fightAgainst(Account& account, const Other& other, Lots lots = Lots::drawn);
// The same against monsters. It brings nothing but what the feature gives.
Duel fightMonsters(Account& account, std::string_view wave);
// The fight alone: nobody pays, and nobody is told.
BattleData fightOf(Account& account, const std::vector<Fight::Fighter>& foes);
// Whether the player's line-up withstands somebody, without anybody looking on or paying.
bool beats(Account& account, const Other& other);
// What drops is only told here; the feature gives it.
void showDuel(Account& account, const Duel& duel, const packet::Reward& drop = {}, const packet::Reward& second = {});
