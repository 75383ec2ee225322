/*
 * Sums up what a partner gains in two arrays, flat amounts and shares, and applies both to his own
 * values at the end. Since everything is added up, items and whole bonuses may come in any order.
 * Suit pieces are merely counted on the way and turned into values in plainWithSuits, so pieces
 * that come from separate bonuses still complete a suit together.
 */
#include "model/partnerBonus.h"

#include "engine/gameTable.h"
#include "model/forgeRules.h"

namespace {

const engine::GameList<SuitEffectRow> suitEffects{"xml/suiteffect.xml"};
const engine::GameList<SpecialEquipmentAddition> made{"xml/specialequipmentaddition.xml"};

// The table of suits counts magic among the properties, after life.
std::size_t propertyOfSuit(int proptype) {
    // Numbers below Magic stay, and those above it move down by one to close its gap. Magic itself
    // has no slot and goes to 0.
    if (proptype == PlayerItemType::Magic) return 0;
    return static_cast<std::size_t>(proptype < PlayerItemType::Magic ? proptype : proptype - 1);
}

}  // namespace

void PartnerBonus::add(const ItemTemplateRow& item, int level) {
    using namespace PlayerProperty;
    // The growth is counted from level 0, where an item gives its bare values.
    plain[HP] += item.hp + item.hp_v * level;
    plain[Attack] += item.atk + item.atk_v * level;
    plain[Defence] += item.def + item.def_v * level;
    plain[Hit] += item.mingzhong + item.mingzhong_v * level;
    plain[Dodge] += item.shanbi + item.shanbi_v * level;
    plain[Critical] += item.baoji + item.baoji_v * level;
    plain[Block] += item.gedang + item.gedang_v * level;
    share[HP] += item.hpp + item.hpp_v * level;
    share[Attack] += item.atkk + item.atkk_v * level;
    share[Defence] += item.deff + item.deff_v * level;
}

void PartnerBonus::wear(const ItemTemplateRow& piece, int level, const packet::Reforged& gained, std::uint16_t fuid) {
    add(piece, level);
    // Attributes are numbered from 1 for propertyOf, but stored from 0.
    for (std::size_t i = 0; i < gained.attributes.size(); ++i)
        plain[static_cast<std::size_t>(propertyOf(static_cast<int>(i) + 1))] += gained.attributes[i].kept;
    // Without a matching refinement the result is null, and nothing is added.
    if (const BaoWuJingLianInfo* const refined = findRefinement(piece, gained.jinglianNum)) {
        plain[PlayerProperty::HP] += refined->jlhp;
        plain[PlayerProperty::Attack] += refined->jlatk;
    }
    for (const SpecialEquipmentAddition& addition : *made)
        if (addition.itemID == piece.itemID && addition.partnerTypeID == fuid)
            plain[addition.propType] += addition.propValue;
    // A tzid of 0 means that the piece belongs to no suit.
    if (piece.tzid) ++suits[piece.tzid];
}

void PartnerBonus::add(const PartnerBonus& other) {
    for (std::size_t i = 0; i < plain.size(); ++i) plain[i] += other.plain[i], share[i] += other.share[i];
    for (const auto& [suit, pieces] : other.suits) suits[suit] += pieces;
}

std::array<std::int64_t, PlayerProperty::Power> PartnerBonus::plainWithSuits() const {
    auto sums = plain;
    for (const SuitEffectRow& suit : *suitEffects) {
        const auto worn = suits.find(suit.tzid);
        // Every row that is reached counts, not just the highest: with rows for 2 and 4 pieces, 3
        // worn give the first and 4 give both.
        if (worn == suits.end() || worn->second < suit.jianshu) continue;
        for (std::size_t i = 0; i < suit.proptype.size(); ++i)
            sums[propertyOfSuit(suit.proptype[i])] += suit.propvalue[i];
    }
    return sums;
}

PartnerValues PartnerBonus::addedTo(const PartnerValues& own) const {
    const auto to = [&, sums = plainWithSuits()]<class Value>(Value value, PlayerProperty::Value property) {
        // The share also raises the flat bonus: 1000 of his own, 200 flat and a share of 1000 make
        // 1200 * 11000 / 10000 = 1320. Multiplying first, in 64 bits, loses less to rounding.
        return static_cast<Value>((std::int64_t{value} + sums[property]) * (10000 + share[property]) / 10000);
    };
    using namespace PlayerProperty;
    return {to(own.HP, HP),       to(own.Attack, Attack),     to(own.Defense, Defence), to(own.Hit, Hit),
            to(own.Dodge, Dodge), to(own.Critical, Critical), to(own.Block, Block)};
}
