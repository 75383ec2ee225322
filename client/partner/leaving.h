#pragma once
#include <cstdint>
#include <string>
#include <vector>

struct Partner;

// Partners leave for good when they are offered, consumed or smelted. What the player loses then, apart from
// themselves: active bonds, their places in a trial, and whom a fighter needs for his advance. Each line ends; a
// question follows. Empty if nothing is lost.
std::string nameLosses(const std::vector<std::int64_t>& partnerIDs);
// Only their places in a trial: who begins anew keeps the rest.
std::string nameTrials(const std::vector<std::int64_t>& partnerIDs);

// Whether another of his name, who is deployed, has yet to advance and will need him; and a sentence that says so of
// the first of them, empty if nobody will need any.
bool isTwinOfFighter(const Partner& partner);
std::string nameWanted(const std::vector<std::int64_t>& partnerIDs);
// Who may still be consumed by that partner without being missed: the player chooses himself who meditates, is the
// strongest of his kind above the first level, or the last of it in an active bond or in one that may still bring its
// reward.
std::vector<std::int64_t> sparePartners(std::int64_t partnerID);
