#pragma once
#include <array>
#include <cstdint>
#include <map>

#include "model/enumerations.h"
#include "model/packets/forge.h"
#include "model/partnerValues.h"
#include "model/tables/itemTables.h"

// Sums of what adds to a partner's own values: equipment, gems, bonds, affinity.
struct PartnerBonus {
    // By PlayerProperty; shares in hundredths of a percent.
    std::array<std::int64_t, PlayerProperty::Power> plain{}, share{};
    std::map<std::uint16_t, int> suits;  // how many pieces he wears of each

    void add(const ItemTemplateRow& item, int level);
    // A piece of equipment, for a partner of that kind. The gems in it come by themselves.
    void wear(const ItemTemplateRow& piece, int level, const packet::Reforged& gained, std::uint16_t fuid);
    void add(const PartnerBonus& other);

    PartnerValues addedTo(const PartnerValues& own) const;

private:
    std::array<std::int64_t, PlayerProperty::Power> plainWithSuits() const;
};
