#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

#include "client/client.h"
#include "model/tables/ladderTables.h"

// How players are shown: on the ladder, and wherever else ranks and line-ups are.

// Shows an official rank on the nodes "imgPost", "imgPostBg" and "labPostName", whose names may end in a number.
// Without a rank all three hide.
void showOfficial(const Node& in, const OfficialRank* rank, std::string_view number = "");

// The same in a list of players: who has no rank is said to have none.
void showPost(const Node& row, int post);

// A partner for the whole player, on the sprite "imgPlayer"; and the heads of those who fight beside him, as many as
// the row has places. Whoever no table knows is left out.
void showAvatar(const Node& in, std::uint16_t templateID);
void showTeam(Node* row, const std::vector<std::uint16_t>& partnerIDs, std::uint16_t leader = 0);
// The same on a panel over him for whom they fight, under his name, until the next tap.
void showTeamBeside(const Node& who, std::string_view name, Node& window, const std::vector<std::uint16_t>& partnerIDs);
