/*
 * Keeps an account's partners and shreds as one stored state, reached through allOf, which gives a
 * new account its first partners. The values in each partner are derived: strengthOf computes them
 * from template, level, equipment and the rest of the account. So a change to any of these has to
 * be followed by refreshPartner or refreshPartners, which compute anew, send the differences and
 * then tell the power of all. A partner comes in two steps, stored by addPartnerUnseen and then
 * made known by introducePartners, so that a packet naming him can go out in between.
 */
#include "server/partner.h"

#include <algorithm>
#include <map>

#include "engine/gameTable.h"
#include "engine/lookUp.h"
#include "model/enumerations.h"
#include "model/growthRules.h"
#include "server/bag.h"
#include "server/bonds.h"
#include "server/generals.h"
#include "server/lineup.h"
#include "server/partnerStrength.h"
#include "server/player.h"
#include "server/playerWord.h"

namespace {

const engine::GameTable<&PartnerTemplateRow::itemID> templates{"xml/partnertemplate.xml"};
const engine::GameTable<&PartnerKaExpRow::level> levels{"xml/kaexp.xml"};

// lastID only grows, so the number of a partner who left isn't given to another. While it is 0,
// the account hasn't had its first partners yet.
struct Partners {
    std::vector<OwnedPartner> owned;
    std::uint32_t lastID = 0;
    std::map<std::uint16_t, std::uint32_t> shreds;

    // Drops whatever the tables have no template for. Other code follows templates.find for an
    // owned partner without checking for nullptr, and relies on this.
    void forgetUnknown() {
        const auto unknown = [](const OwnedPartner& partner) { return !templates.find(partner.templateID); };
        std::erase_if(owned, unknown);
        std::erase_if(shreds, [](const auto& held) { return !templates.find(held.first); });
        for (OwnedPartner& partner : owned) {
            std::erase_if(partner.equipment, [](const auto& piece) { return !findItemTemplate(piece.templateID); });
            for (auto& piece : partner.equipment) forgetUnknownGems(piece.gems);
        }
    }
};

// His values as they should be.
void computeValues(Account& account, OwnedPartner& partner) {
    // strengthOf reads template, level and equipment from the partner, so these must be set
    // before.
    const PartnerValues values = strengthOf(account, partner);
    partner.HP = values.HP, partner.Attack = values.Attack, partner.Defense = values.Defense;
    partner.Hit = values.Hit, partner.Dodge = values.Dodge;
    partner.Critical = values.Critical, partner.Block = values.Block;
    partner.power = combatPower(values);
}

// As everybody comes.
OwnedPartner newcomer(std::uint32_t partnerID, std::uint16_t templateID) {
    // totalExp begins at firstExp and not at 0, so that gatheredExp gives 0 for a newcomer and its
    // unsigned difference doesn't wrap.
    OwnedPartner partner;
    partner.partnerID = partnerID;
    partner.templateID = templateID;
    partner.level = 1;
    partner.totalExp = firstExp;
    partner.stars = 1;
    return partner;
}

// Raised before use, so the first number is 1 and 0 is free to mean nobody. The reference may
// dangle once another partner is added.
OwnedPartner& add(Partners& partners, std::uint16_t templateID) {
    return partners.owned.emplace_back(newcomer(++partners.lastID, templateID));
}

// A new player has the story's hero, and three plain helpers for the first stages.
Partners& allOf(Account& account) {
    Partners& partners = account.of<Partners>();
    // Asks lastID and not whether the list is empty, so a player who has given up partners doesn't
    // get the first ones again.
    if (partners.lastID == 0) {
        constexpr std::uint16_t first[] = {storyHero, 436, 443, 499};
        for (const std::uint16_t templateID : first) add(partners, templateID);
        // A second loop, once all are in: strengthOf may come back to allOf through the bench, and
        // must find lastID set and a list that no longer grows.
        for (OwnedPartner& partner : partners.owned) computeValues(account, partner);
    }
    return partners;
}

// The exp his level takes, or 0 when the table has no row for it, which callers read as the last
// level. Quality 3 takes index 2, blueexp; qualities outside 1 to 5 take the nearest column.
std::uint32_t expToLeave(const OwnedPartner& partner) {
    const PartnerKaExpRow* const row = levels.find(partner.level);
    if (!row) return 0;
    const std::uint32_t byQuality[] = {row->whiteexp, row->greenexp, row->blueexp, row->purpleexp, row->yellowexp};
    return byQuality[std::clamp(templates.find(partner.templateID)->quality - 1, 0, 4)];
}

// The old values are copied first, since computeValues overwrites what sendValues has to compare
// with.
void recompute(Account& account, OwnedPartner& partner, bool show) {
    const PartnerValues before = valuesOf(partner);
    computeValues(account, partner);
    sendValues(account, partner, before, show);
}

}  // namespace

const PartnerTemplateRow* findPartnerTemplate(std::uint32_t templateID) { return templates.find(templateID); }

// Goes through the whole table; nullptr means that this kind has no such step, which is how
// advance knows the end.
const PartnerTemplateRow* findPartnerStep(std::uint32_t fuid, int jinjie) {
    for (const auto& [templateID, row] : templates.rows())
        if (row.fuid == fuid && row.jinjie == jinjie) return &row;
    return nullptr;
}

std::vector<OwnedPartner>& partnersOf(Account& account) { return allOf(account).owned; }

OwnedPartner* findPartner(Account& account, std::uint32_t partnerID) {
    return engine::lookUp(partnersOf(account), partnerID, &OwnedPartner::partnerID);
}

OwnedPartner* findPartnerByTemplate(Account& account, std::uint16_t templateID) {
    return engine::lookUp(partnersOf(account), templateID, &OwnedPartner::templateID);
}

// Adds up in 64 bits, so large numbers don't wrap. The total must stay below MaxPartnerCount, not
// reach it; gains without a partner fit even when the list is full.
bool partnersHaveRoom(Account& account, const std::vector<packet::Reward>& gains) {
    std::uint64_t more = 0;
    for (const packet::Reward& gain : gains)
        if (gain.type == GetGameItemType::Partner) more += gain.number;
    return !more || partnersOf(account).size() + more < static_cast<std::uint64_t>(MaxPartnerCount);
}

// Sends nothing about the values and leaves the other partners as they were; introducePartners
// does both later. The level is set before the values are computed from it, while totalExp stays
// that of a newcomer.
std::uint32_t addPartnerUnseen(Account& account, std::uint16_t templateID, std::uint16_t level) {
    const PartnerTemplateRow* const info = templates.find(templateID);
    if (!info) return 0;
    meetGeneral(account, info->fuid);
    OwnedPartner& partner = add(allOf(account), templateID);
    partner.level = level;
    computeValues(account, partner);
    return partner.partnerID;
}

void introducePartners(Account& account, const std::vector<std::uint32_t>& partnerIDs) {
    if (partnerIDs.empty()) return;
    for (const std::uint32_t partnerID : partnerIDs) {
        const OwnedPartner* const partner = findPartner(account, partnerID);
        if (!partner) continue;
        // The client knows a new partner by his template alone.
        const PartnerTemplateRow& base = *templates.find(partner->templateID);
        // The four values not given here start from zero, so those he has are sent as changes.
        sendValues(account, *partner, {base.HP, base.Attack, base.Defense});
    }
    // Once after the loop, since bonds reach several partners and each refresh computes all of
    // them.
    tellBonds(account);
    refreshPartners(account);
}

// NewPartner goes first, so that the client knows the number before values arrive for it. An
// unknown template gives nullptr and sends nothing.
OwnedPartner* addPartner(Account& account, std::uint16_t templateID, bool show) {
    const std::uint32_t partnerID = addPartnerUnseen(account, templateID, 1);
    if (!partnerID) return nullptr;
    account.send(packet::NewPartner{templateID, partnerID, findPartner(account, partnerID)->power, show});
    introducePartners(account, {partnerID});
    return findPartner(account, partnerID);
}

// A number that isn't owned, or comes twice, is skipped. The template is read before the erase,
// after which `leaving` no longer points to him.
void removePartners(Account& account, const std::vector<std::uint32_t>& partnerIDs) {
    for (const std::uint32_t partnerID : partnerIDs) {
        const OwnedPartner* const leaving = findPartner(account, partnerID);
        if (!leaving) continue;
        payRewardsWith(account, templates.find(leaving->templateID)->fuid);
        std::erase_if(partnersOf(account), [=](const auto& partner) { return partner.partnerID == partnerID; });
        account.send(packet::RemovePartner{partnerID});
        leavePlace(account, partnerID);
    }
    tellBonds(account);
    refreshPartners(account);
}

std::uint32_t gatheredExp(const OwnedPartner& partner) { return partner.totalExp - firstExp; }
std::uint32_t savedExp(const OwnedPartner& partner) { return savedExp(partner.totalExp); }

// The equipment is copied out first because the assignment replaces the whole partner, with his
// level and exp. He keeps his number and gets the template of step 0, which his kind must have.
void beginAnew(Account& account, OwnedPartner& partner) {
    const auto worn = partner.equipment;
    const std::uint32_t kind = findPartnerTemplate(partner.templateID)->fuid;
    partner = newcomer(partner.partnerID, findPartnerStep(kind, 0)->itemID);
    partner.equipment = worn;
    computeValues(account, partner);
}

// The minimum keeps the unsigned difference from wrapping: of 100 with 30 held, 70 are missing;
// with 100 or more held, or at the last level, 0.
std::uint32_t expToNextLevel(const OwnedPartner& partner) {
    return expToLeave(partner) - std::min(partner.currExp, expToLeave(partner));
}

// Say level 5 takes 100 and level 6 takes 120, he holds 40 and gets 200. Under a player of level 7
// he leaves both levels and keeps 20. Under one of level 6 he stops there with 140, keeps 120, and
// totalExp grows by 180 only.
void givePartnerExp(Account& account, OwnedPartner& partner, std::uint32_t exp) {
    const int highest = account.of<Player>().info.playerLv;
    const int before = partner.level;
    std::uint64_t held = std::uint64_t{partner.currExp} + exp;
    for (; partner.level < highest && expToLeave(partner) && held >= expToLeave(partner); ++partner.level)
        held -= expToLeave(partner);
    partner.currExp = static_cast<std::uint32_t>(std::min<std::uint64_t>(held, expToLeave(partner)));
    partner.totalExp += exp - static_cast<std::uint32_t>(held - partner.currExp);  // the rest is lost
    // Exp alone doesn't enter his values, so they are computed again only after a new level.
    if (partner.level != before) {
        account.send(packet::UpdatePartnerLv{partner.partnerID, partner.level});
        refreshPartner(account, partner, false);
    }
    account.send(packet::UpdatePartnerExp{partner.partnerID, partner.currExp});
}

void refreshPartner(Account& account, OwnedPartner& partner, bool show) {
    recompute(account, partner, show);
    if (std::ranges::count(benchIDs(account), partner.partnerID)) return refreshPartners(account);  // he helps others
    tellPower(account);
}

// The order doesn't matter: strengthOf computes those on the bench afresh and doesn't read their
// stored values.
void refreshPartners(Account& account) {
    for (OwnedPartner& partner : partnersOf(account)) recompute(account, partner, false);
    tellPower(account);
}

std::uint32_t shredsOf(Account& account, std::uint16_t templateID) {
    const std::uint32_t* const count = engine::lookUp(allOf(account).shreds, templateID);
    return count ? *count : 0;
}

// The packet carries the count in one byte, so mostShreds must fit there. A count of 0 stays in
// the map, and sendPartners leaves it out.
void setShreds(Account& account, std::uint16_t templateID, std::uint32_t count, bool show) {
    count = std::min(count, mostShreds);
    allOf(account).shreds[templateID] = count;
    account.send(packet::UpdatePartnerShred{templateID, static_cast<std::uint8_t>(count), show});
}

void sendPartners(Account& account) {
    packet::PartnerList list;
    list.partners.assign(partnersOf(account).begin(), partnersOf(account).end());
    account.send(list);
    packet::PartnerShreds shreds;
    for (const auto& [templateID, count] : allOf(account).shreds)
        if (count) shreds.shreds.push_back({templateID, static_cast<std::uint8_t>(count)});
    account.send(shreds);
    sendBonds(account);
}

// `server train 40`: the partners of whoever plays have come that far.
static const PlayerWord trainWord("train", [](Account& account, const auto& words) {
    // Sets the level directly, so neither the player's level nor exp plays a part. A missing or
    // non-numeric word throws.
    for (OwnedPartner& partner : partnersOf(account)) {
        partner.level = static_cast<std::uint16_t>(std::stoi(words.at(0)));
        account.send(packet::UpdatePartnerLv{partner.partnerID, partner.level});
    }
    refreshPartners(account);
});
