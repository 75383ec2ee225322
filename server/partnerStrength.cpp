/*
 * Computes a partner's values from his template and level, what he wears, the affinity and bonds
 * of his kind and, if he fights, those on the bench. Stored values aren't read or changed, so the
 * result doesn't depend on which partner was computed before. The caller stores it, and sendValues
 * then compares the partner with a copy taken earlier and sends what differs.
 */
#include "server/partnerStrength.h"

#include <algorithm>

#include "engine/gameTable.h"
#include "model/enumerations.h"
#include "model/partnerBonus.h"
#include "server/bag.h"
#include "server/bonds.h"
#include "server/generals.h"
#include "server/lineup.h"
#include "server/reforging.h"

namespace {

const engine::GameList<TianFuRow> talents{"xml/tianfu.xml"};
const engine::GameList<FairyMagicRow> affinityLevels{"xml/fairymagic.xml"};

// The template tells what kind of piece it is, while reforging belongs to the single piece and is
// found by itemID; without any, an empty Reforged is used. Gems count on their own, with
// strengthening 0.
void addWorn(PartnerBonus& bonus, Account& account, const OwnedPartner& partner, std::uint16_t fuid) {
    for (const auto& worn : partner.equipment) {
        if (const ItemTemplateRow* const item = findItemTemplate(worn.templateID)) {
            const auto* const gained = reforgedPiece(account, worn.itemID);
            bonus.wear(*item, worn.strengthenLv, gained ? *gained : packet::Reforged{}, fuid);
        }
        for (const std::uint16_t gemID : worn.gems)
            if (const ItemTemplateRow* const gem = findItemTemplate(gemID)) bonus.add(*gem, 0);
    }
}

void addAffinity(PartnerBonus& bonus, Account& account, const PartnerTemplateRow& info) {
    const auto* const general = engine::lookUp(account.of<Generals>().affinity, info.fuid);
    if (!general) return;
    // The rows add up: with a general at level 3, those of his zhiYe and quality for levels 1, 2
    // and 3 all count, not just the last. Each row therefore holds what its level adds.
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
    // strengthOf calls itself here for each one sitting. This ends after one step because it comes
    // here only for those who fight. Numbers without a partner are skipped.
    for (const std::uint32_t partnerID : benchIDs(account))
        if (const OwnedPartner* const sitting = findPartner(account, partnerID))
            lendFromBench(strengthOf(account, *sitting), values);
}

}  // namespace

PartnerValues strengthOf(Account& account, const OwnedPartner& partner) {
    const PartnerTemplateRow& info = *findPartnerTemplate(partner.templateID);
    PartnerBonus bonus;
    addWorn(bonus, account, partner, info.fuid);
    addAffinity(bonus, account, info);
    // Shares are kept in hundredths of a percent and add up: bonds of 5 and 10 percent on one
    // property make 1500.
    for (const auto& [property, percent] : bondShares(account, info.fuid))
        bonus.share[static_cast<std::size_t>(property)] += percent * 100;
    PartnerValues values = bonus.addedTo(partnerValues(info, partner.level, *talents));
    // Comes last, so that his own shares don't raise what the bench lends him.
    if (fights(account, partner.partnerID)) addBench(account, values);
    return values;
}

// The values go in by position, so their order must match the members of PartnerValues.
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
    // The old power is computed from the old values, because partner.power already holds the new
    // one. It is sent without `show`.
    if (const std::uint32_t power = combatPower(before); power != partner.power)
        account.send(packet::UpdatePartnerProperty{partner.partnerID, PlayerProperty::Power, partner.power});
}
