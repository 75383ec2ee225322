#pragma once
#include <cstdint>
#include <vector>

#include "model/tables/partnerTables.h"

// What a partner is worth by himself: template, level and lasting talents, before equipment, bonds and affinity.
struct PartnerValues {
    std::uint32_t HP = 0, Attack = 0, Defense = 0;
    std::uint16_t Hit = 9500, Dodge = 0, Critical = 0, Block = 0;  // in hundredths of a percent
};

PartnerValues partnerValues(const PartnerTemplateRow& info, int level, const std::vector<TianFuRow>& talentTable);

// One number for comparing fighters.
std::uint32_t combatPower(const PartnerValues& values);
