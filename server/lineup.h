#pragma once
#include <array>
#include <cstdint>

#include "model/formationRules.h"
#include "server/account.h"

// Who fights for the player, and where: line-up, bench and assistant.

// Whether he stands in the line-up, on the bench, or assists.
bool isDeployed(Account& account, std::uint32_t partnerID);
bool fights(Account& account, std::uint32_t partnerID);  // the same without the bench

std::uint32_t assistantID(Account& account);  // who comes once somebody has fallen; 0 for nobody

// Their ids by place, from the first; 0 for nobody.
const std::array<std::uint32_t, FormationSlotCount>& fighterIDs(Account& account);
const std::array<std::uint32_t, FormationSlotCount>& benchIDs(Account& account);

// His place goes to a successor, or stays empty.
void leavePlace(Account& account, std::uint32_t partnerID, std::uint32_t successorID = 0);

// A bond that has ended lends nobody any more.
void endLoan(Account& account, std::uint16_t bondID);

// The player's power is that of the line-up.
std::uint32_t powerOf(Account& account);
void tellPower(Account& account);  // if it has changed
