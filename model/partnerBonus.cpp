#include "model/partnerBonus.h"

#include <algorithm>

#include "engine/gameTable.h"
#include "model/forgeRules.h"

namespace {

const engine::GameList<SuitEffectRow> suitEffects{"xml/suiteffect.xml"};
const engine::GameList<SpecialEquipmentAddition> made{"xml/specialequipmentaddition.xml"};

// The table of suits counts magic among the properties, after life.
std::size_t propertyOfSuit(int proptype) {
    if (proptype == PlayerItemType::Magic) return 0;
    return static_cast<std::size_t>(proptype < PlayerItemType::Magic ? proptype : proptype - 1);
}

template <class Change>
PartnerValues changed(const PartnerValues& values, Change change) {
    const auto to = [&]<class Value>(Value value, PlayerProperty::Value property) {
        return static_cast<Value>(change(std::int64_t{value}, property));
    };
    using namespace PlayerProperty;
    return {to(values.HP, HP),       to(values.Attack, Attack),     to(values.Defense, Defence), to(values.Hit, Hit),
            to(values.Dodge, Dodge), to(values.Critical, Critical), to(values.Block, Block)};
}

}  // namespace

void PartnerBonus::add(const ItemTemplateRow& item, int level) {
    using namespace PlayerProperty;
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
    for (std::size_t i = 0; i < gained.attributes.size(); ++i)
        plain[static_cast<std::size_t>(propertyOf(static_cast<int>(i) + 1))] += gained.attributes[i].kept;
    if (const BaoWuJingLianInfo* const refined = findRefinement(piece, gained.jinglianNum)) {
        plain[PlayerProperty::HP] += refined->jlhp;
        plain[PlayerProperty::Attack] += refined->jlatk;
    }
    for (const SpecialEquipmentAddition& addition : *made)
        if (addition.itemID == piece.itemID && addition.partnerTypeID == fuid)
            plain[addition.propType] += addition.propValue;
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
        if (worn == suits.end() || worn->second < suit.jianshu) continue;
        for (std::size_t i = 0; i < suit.proptype.size(); ++i)
            sums[propertyOfSuit(suit.proptype[i])] += suit.propvalue[i];
    }
    return sums;
}

PartnerValues PartnerBonus::addedTo(const PartnerValues& own) const {
    return changed(own, [&, sums = plainWithSuits()](std::int64_t value, std::size_t property) {
        return (value + sums[property]) * (10000 + share[property]) / 10000;
    });
}

PartnerValues PartnerBonus::takenFrom(const PartnerValues& all) const {
    return changed(all, [&, sums = plainWithSuits()](std::int64_t value, std::size_t property) {
        // What was added had its fraction cut off: the next whole number above is the one that it came from.
        const std::int64_t whole = 10000 + share[property];
        return std::max<std::int64_t>(0, (value * 10000 + whole - 1) / whole - sums[property]);
    });
}
