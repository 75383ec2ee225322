#pragma once
#include <map>
#include <set>
#include <vector>

#include "model/packets/item.h"
#include "model/tables/itemTables.h"
#include "server/account.h"

// The player's items on the server. What changes is told to the client at once. To give and to take, use
// server/player.h.

using BagItem = packet::PlayerBagItemList::Row;

const ItemTemplateRow* findItemTemplate(std::uint32_t templateID);
void forgetUnknownGems(std::vector<std::uint16_t>& gems);  // of a saved game

std::uint32_t countItem(Account& account, std::uint16_t templateID);
// New bag positions that the items among the gains take, once `leaving` are empty; and whether there are so many.
std::uint64_t positionsFor(Account& account, const std::vector<packet::Reward>& gains,
                           const std::set<int>& leaving = {});
bool bagHasRoom(Account& account, const std::vector<packet::Reward>& gains, const std::set<int>& leaving = {});
// The same for what the player has asked for: he is told how many positions it takes.
bool bagTakes(Account& account, const std::vector<packet::Reward>& gains, const std::set<int>& leaving = {});
// What a battle brings (`beyond`) also lies where no position is left for it. Costs are taken from there first.
void addItem(Account& account, std::uint16_t templateID, std::uint32_t count, bool show, bool beyond = false);
// The plainest go first: neither reforged nor refined, of the lowest level, without gems. Gems stay with the player,
// wherever they lie.
void takeItem(Account& account, std::uint16_t templateID, std::uint32_t count);

// All that lies there, by position.
const std::map<int, BagItem>& bagItems(Account& account);
// Single positions. Nothing lies there: nullptr. A pointer holds until the bag changes.
BagItem* itemAt(Account& account, int pos);
void takeAt(Account& account, int pos, std::uint32_t count);
int firstEmptyPos(Account& account);  // 0 if the bag is full
// The gems of what lies at these positions. Whoever makes an end of it gives them back,
std::vector<packet::Reward> gemsAt(Account& account, const std::set<int>& positions);
// as this does with so many units at each. False, after a word to the client, if the gems have no room.
bool useUp(Account& account, const std::map<int, std::uint32_t>& units);
// Without a word to the client: the packet that moves an item tells it.
BagItem pickUp(Account& account, int pos);
void layDown(Account& account, BagItem item, int pos);

void sendBag(Account& account);
