#include "server/partner.h"

#include <algorithm>
#include <functional>
#include <map>
#include <numeric>

#include "engine/gameTable.h"
#include "engine/lookUp.h"
#include "model/enumerations.h"
#include "server/gameServer.h"
#include "server/partnerStrength.h"
#include "server/player.h"

namespace {

const engine::GameTable<&PartnerTemplateRow::itemID> templates{"xml/partnertemplate.xml"};
const engine::GameTable<&PartnerKaExpRow::level> levels{"xml/kaexp.xml"};

constexpr std::size_t lineUpSize = 6;
constexpr std::uint32_t mostShreds = 255;  // that a packet can tell

struct Partners {
    std::vector<OwnedPartner> owned;
    std::uint32_t lastID = 0;
    std::map<std::uint16_t, std::uint32_t> shreds;
};

// His values as they should be.
void computeValues(OwnedPartner& partner) {
    const PartnerValues values = strengthOf(partner, *templates.find(partner.templateID));
    partner.HP = values.HP, partner.Attack = values.Attack, partner.Defense = values.Defense;
    partner.Hit = values.Hit, partner.Dodge = values.Dodge;
    partner.Critical = values.Critical, partner.Block = values.Block;
    partner.power = combatPower(values);
}

OwnedPartner& add(Partners& partners, std::uint16_t templateID) {
    OwnedPartner& partner = partners.owned.emplace_back();
    partner.partnerID = ++partners.lastID;
    partner.templateID = templateID;
    partner.level = 1;
    partner.totalExp = 10;
    partner.stars = 1;
    computeValues(partner);
    return partner;
}

// A new player has the story's hero, and three plain helpers for the first stages.
Partners& allOf(Account& account) {
    Partners& partners = account.of<Partners>();
    if (partners.lastID == 0)
        for (const std::uint16_t templateID : {217, 436, 443, 499}) add(partners, templateID);
    return partners;
}

std::uint32_t expToLeave(const OwnedPartner& partner) {
    const PartnerKaExpRow* const row = levels.find(partner.level);
    if (!row) return 0;
    const std::uint32_t byQuality[] = {row->whiteexp, row->greenexp, row->blueexp, row->purpleexp, row->yellowexp};
    return byQuality[std::clamp(templates.find(partner.templateID)->quality - 1, 0, 4)];
}

void tellPower(Account& account) {
    std::uint32_t& told = account.of<Player>().info.power;
    const std::uint32_t power = powerOf(account);
    if (std::exchange(told, power) != power) account.send(packet::UpdatePlayerPower{power});
}

}  // namespace

const PartnerTemplateRow* findPartnerTemplate(std::uint32_t templateID) { return templates.find(templateID); }

std::vector<OwnedPartner>& partnersOf(Account& account) { return allOf(account).owned; }

OwnedPartner* findPartner(Account& account, std::uint32_t partnerID) {
    return engine::lookUp(partnersOf(account), partnerID, &OwnedPartner::partnerID);
}

OwnedPartner* findPartnerByTemplate(Account& account, std::uint16_t templateID) {
    return engine::lookUp(partnersOf(account), templateID, &OwnedPartner::templateID);
}

bool partnersHaveRoom(Account& account, const std::vector<packet::Reward>& gains) {
    std::uint64_t more = 0;
    for (const packet::Reward& gain : gains)
        if (gain.type == GetGameItemType::Partner) more += gain.number;
    return !more || partnersOf(account).size() + more < static_cast<std::uint64_t>(MaxPartnerCount);
}

OwnedPartner* addPartner(Account& account, std::uint16_t templateID, bool show) {
    if (!templates.find(templateID)) return nullptr;
    OwnedPartner& partner = add(allOf(account), templateID);
    account.send(packet::NewPartner{templateID, partner.partnerID, partner.power, show});
    // The client knows a new partner by his template alone.
    const PartnerTemplateRow& base = *templates.find(templateID);
    sendValues(account, partner, {base.HP, base.Attack, base.Defense});
    tellPower(account);
    return &partner;
}

void removePartner(Account& account, std::uint32_t partnerID) {
    if (!std::erase_if(partnersOf(account), [&](const auto& partner) { return partner.partnerID == partnerID; }))
        return;
    account.send(packet::RemovePartner{partnerID});
    tellPower(account);
}

void givePartnerExp(Account& account, OwnedPartner& partner, std::uint32_t exp) {
    const int highest = account.of<Player>().info.playerLv;
    const int before = partner.level;
    partner.totalExp += exp;
    std::uint64_t held = std::uint64_t{partner.currExp} + exp;
    for (; partner.level < highest && expToLeave(partner) && held >= expToLeave(partner); ++partner.level)
        held -= expToLeave(partner);
    partner.currExp = static_cast<std::uint32_t>(std::min<std::uint64_t>(held, expToLeave(partner)));
    if (partner.level != before) {
        account.send(packet::UpdatePartnerLv{partner.partnerID, partner.level});
        refreshPartner(account, partner, false);
    }
    account.send(packet::UpdatePartnerExp{partner.partnerID, partner.currExp});
}

void refreshPartner(Account& account, OwnedPartner& partner, bool show) {
    const PartnerValues before = valuesOf(partner);
    computeValues(partner);
    sendValues(account, partner, before, show);
    tellPower(account);
}

std::uint32_t powerOf(Account& account) {
    std::vector<std::uint32_t> powers;
    for (const OwnedPartner& partner : partnersOf(account)) powers.push_back(partner.power);
    std::ranges::sort(powers, std::greater{});
    powers.resize(std::min(powers.size(), lineUpSize));
    return std::accumulate(powers.begin(), powers.end(), 0u);
}

std::uint32_t shredsOf(Account& account, std::uint16_t templateID) {
    const std::uint32_t* const count = engine::lookUp(allOf(account).shreds, templateID);
    return count ? *count : 0;
}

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
}
