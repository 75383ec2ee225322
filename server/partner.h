#pragma once
#include <vector>

#include "model/packets/partner.h"
#include "model/packets/reward.h"
#include "model/recruitRules.h"
#include "model/tables/partnerTables.h"
#include "server/account.h"

// The player's partners on the server. What changes is told to the client at once.

using OwnedPartner = packet::PartnerList::Row;

const PartnerTemplateRow* findPartnerTemplate(std::uint32_t templateID);
const PartnerTemplateRow* findPartnerStep(std::uint32_t fuid, int jinjie);

std::vector<OwnedPartner>& partnersOf(Account& account);
// nullptr if he isn't there. A pointer holds until a partner comes or goes.
OwnedPartner* findPartner(Account& account, std::uint32_t partnerID);
OwnedPartner* findPartnerByTemplate(Account& account, std::uint16_t templateID);

// There is none of his kind, or only one whose next advance takes another.
bool wantsPartner(Account& account, std::uint16_t templateID);

bool partnersHaveRoom(Account& account, const std::vector<packet::Reward>& gains);
OwnedPartner* addPartner(Account& account, std::uint16_t templateID, bool show = true);
// The same for one whom another packet brings: his client hears of him there, and only then knows his values.
std::uint32_t addPartnerUnseen(Account& account, std::uint16_t templateID, std::uint16_t level);  // 0: no such template
void introducePartners(Account& account, const std::vector<std::uint32_t>& partnerIDs);
// What they wear goes with them; their places in the line-up are empty then.
void removePartners(Account& account, const std::vector<std::uint32_t>& partnerIDs);
inline void removePartner(Account& account, std::uint32_t partnerID) { removePartners(account, {partnerID}); }

std::uint32_t gatheredExp(const OwnedPartner& partner);     // since he came
std::uint32_t savedExp(const OwnedPartner& partner);        // the part of it that outlasts him
std::uint32_t expToNextLevel(const OwnedPartner& partner);  // 0 if he has all of it
// What his advances took besides coins, with those who were given up for him.
std::vector<packet::Reward> spentOnAdvances(const OwnedPartner& partner);
// He is what he was when he came, and keeps what he wears. The client hears of it by the next packet, which makes him
// his template; only then it is told his values, by introducePartners.
void beginAnew(Account& account, OwnedPartner& partner);
// No partner rises above the player's level.
void givePartnerExp(Account& account, OwnedPartner& partner, std::uint32_t exp);

// After any change of template, level or equipment: computes his values anew and sends those that changed, and the
// power of all. With `show` the gain floats up.
void refreshPartner(Account& account, OwnedPartner& partner, bool show = true);
// The same after a change that reaches several: of bonds, or of affinity.
void refreshPartners(Account& account);

// Pieces of partners, by template.
std::uint32_t shredsOf(Account& account, std::uint16_t templateID);
void setShreds(Account& account, std::uint16_t templateID, std::uint32_t count, bool show = false);

void sendPartners(Account& account);
