#include "server/partnerStrength.h"

#include <algorithm>
#include <map>

#include "engine/gameTable.h"
#include "model/enumerations.h"
#include "model/forgeRules.h"
#include "server/bag.h"
#include "server/bonds.h"
#include "server/generals.h"
#include "server/lineup.h"
#include "server/reforging.h"

namespace {

const engine::GameList<SuitEffectRow> suits{"xml/suiteffect.xml"};
const engine::GameList<SpecialEquipmentAddition> made{"xml/specialequipmentaddition.xml"};
const engine::GameList<TianFuRow> talents{"xml/tianfu.xml"};
const engine::GameList<FairyMagicRow> affinityLevels{"xml/fairymagic.xml"};

// Sums of all that adds to him, by PlayerProperty; shares of life, attack and defence in hundredths of a percent.
struct Bonus {
    std::map<int, std::int64_t> plain, share;

    void add(const ItemTemplateRow& item, int level) {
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
    void add(const ItemTemplateRow& item, const packet::Reforged& gained) {
        for (std::size_t i = 0; i < gained.attributes.size(); ++i)
            plain[propertyOf(static_cast<int>(i) + 1)] += gained.attributes[i].kept;
        if (const BaoWuJingLianInfo* const refined = findRefinement(item, gained.jinglianNum)) {
            plain[PlayerProperty::HP] += refined->jlhp;
            plain[PlayerProperty::Attack] += refined->jlatk;
        }
    }
    template <class Value>
    void raise(Value& value, int property) const {
        const auto of = [&](const std::map<int, std::int64_t>& sums) {
            const auto found = sums.find(property);
            return found == sums.end() ? 0 : found->second;
        };
        value = static_cast<Value>((value + of(plain)) * (10000 + of(share)) / 10000);
    }
};

// The table of suits counts magic among the properties, after life.
int propertyOfSuit(int proptype) {
    if (proptype == PlayerItemType::Magic) return 0;
    return proptype < PlayerItemType::Magic ? proptype : proptype - 1;
}

void addWorn(Bonus& bonus, Account& account, const OwnedPartner& partner, std::uint16_t fuid) {
    std::map<std::uint16_t, int> pieces;  // by suit
    for (const auto& worn : partner.equipment) {
        if (const ItemTemplateRow* const item = findItemTemplate(worn.templateID)) {
            bonus.add(*item, worn.strengthenLv);
            if (const auto* const gained = reforgedPiece(account, worn.itemID)) bonus.add(*item, *gained);
            if (item->tzid) ++pieces[item->tzid];
        }
        for (const std::uint16_t gemID : worn.gems)
            if (const ItemTemplateRow* const gem = findItemTemplate(gemID)) bonus.add(*gem, 0);
        for (const SpecialEquipmentAddition& addition : *made)
            if (addition.itemID == worn.templateID && addition.partnerTypeID == fuid)
                bonus.plain[addition.propType] += addition.propValue;
    }
    for (const SuitEffectRow& suit : *suits) {
        const auto worn = pieces.find(suit.tzid);
        if (worn == pieces.end() || worn->second < suit.jianshu) continue;
        for (std::size_t i = 0; i < suit.proptype.size(); ++i)
            bonus.plain[propertyOfSuit(suit.proptype[i])] += suit.propvalue[i];
    }
}

void addAffinity(Bonus& bonus, Account& account, const PartnerTemplateRow& info) {
    const auto* const general = engine::lookUp(account.of<Generals>().affinity, info.fuid);
    if (!general) return;
    for (const FairyMagicRow& row : *affinityLevels) {
        if (row.zhiYe != info.zhiYe || row.quality != info.quality || row.level > general->level) continue;
        bonus.plain[PlayerProperty::HP] += row.add_life;
        bonus.plain[PlayerProperty::Attack] += row.add_attack;
        bonus.plain[PlayerProperty::Defence] += row.add_def;
        bonus.plain[PlayerProperty::Hit] += row.add_mingzhong;
        bonus.plain[PlayerProperty::Dodge] += row.add_shanbi;
        bonus.plain[PlayerProperty::Block] += row.add_gedang;
        bonus.plain[PlayerProperty::Critical] += row.add_baoji;
    }
}

// Nobody sits there who fights himself.
void addBench(Account& account, PartnerValues& values) {
    for (const std::uint32_t partnerID : benchIDs(account)) {
        const OwnedPartner* const sitting = findPartner(account, partnerID);
        if (!sitting) continue;
        const PartnerValues his = strengthOf(account, *sitting);
        values.HP += lentFromBench(his.HP);
        values.Attack += lentFromBench(his.Attack);
        values.Defense += lentFromBench(his.Defense);
    }
}

}  // namespace

PartnerValues strengthOf(Account& account, const OwnedPartner& partner) {
    const PartnerTemplateRow& info = *findPartnerTemplate(partner.templateID);
    PartnerValues values = partnerValues(info, partner.level, *talents);
    Bonus bonus;
    addWorn(bonus, account, partner, info.fuid);
    addAffinity(bonus, account, info);
    for (const auto& [property, percent] : bondShares(account, info.fuid)) bonus.share[property] += percent * 100;
    bonus.raise(values.HP, PlayerProperty::HP);
    bonus.raise(values.Attack, PlayerProperty::Attack);
    bonus.raise(values.Defense, PlayerProperty::Defence);
    bonus.raise(values.Hit, PlayerProperty::Hit);
    bonus.raise(values.Dodge, PlayerProperty::Dodge);
    bonus.raise(values.Critical, PlayerProperty::Critical);
    bonus.raise(values.Block, PlayerProperty::Block);
    if (fights(account, partner.partnerID)) addBench(account, values);
    return values;
}

PartnerValues valuesOf(const OwnedPartner& partner) {
    return {partner.HP, partner.Attack, partner.Defense, partner.Hit, partner.Dodge, partner.Critical, partner.Block};
}

void sendValues(Account& account, const OwnedPartner& partner, const PartnerValues& before, bool show) {
    const auto send = [&](int property, std::uint32_t old, std::uint32_t now) {
        if (old != now)
            account.send(
                packet::UpdatePartnerProperty{partner.partnerID, static_cast<std::uint8_t>(property), now, show});
    };
    send(PlayerProperty::HP, before.HP, partner.HP);
    send(PlayerProperty::Attack, before.Attack, partner.Attack);
    send(PlayerProperty::Defence, before.Defense, partner.Defense);
    send(PlayerProperty::Hit, before.Hit, partner.Hit);
    send(PlayerProperty::Dodge, before.Dodge, partner.Dodge);
    send(PlayerProperty::Critical, before.Critical, partner.Critical);
    send(PlayerProperty::Block, before.Block, partner.Block);
    if (const std::uint32_t power = combatPower(before); power != partner.power)
        account.send(packet::UpdatePartnerProperty{partner.partnerID, PlayerProperty::Power, partner.power});
}
