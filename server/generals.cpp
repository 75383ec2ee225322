// Affinity: gifts raise it, and two generals may exchange what they hold.
#include "server/generals.h"

#include <map>

#include "engine/gameTable.h"
#include "engine/lookUp.h"
#include "engine/random.h"
#include "model/growthRules.h"
#include "server/bag.h"
#include "server/gameServer.h"
#include "server/partner.h"
#include "server/player.h"

using Affinity = Generals::Affinity;

namespace {

const engine::GameList<FairyMagicRow> levels{"xml/fairymagic.xml"};
const engine::GameList<PartnerTemplateRow> templates{"xml/partnertemplate.xml"};

const PartnerTemplateRow* firstStep(std::uint32_t kind) {
    return engine::lookUp(*templates, kind, &PartnerTemplateRow::fuid);
}

// nullptr for somebody who is no general of this player's.
Affinity* generalOf(Account& account, std::uint32_t kind) {
    return engine::lookUp(account.of<Generals>().affinity, kind);
}

// nullptr if the kind is unknown or has no such level. please recognises the highest level by the
// missing row after it.
const FairyMagicRow* levelRow(std::uint32_t kind, int level) {
    const PartnerTemplateRow* const first = firstStep(kind);
    for (const FairyMagicRow& row : *levels)
        if (first && row.zhiYe == first->zhiYe && row.quality == first->quality && row.level == level) return &row;
    return nullptr;
}

const AtLogin sendsGenerals{[](Account& account) {
    // Enters the present partners first, so each general among them is in the list. Those who have
    // left are still in the map and are sent too.
    for (const OwnedPartner& partner : partnersOf(account))
        meetGeneral(account, findPartnerTemplate(partner.templateID)->fuid);
    packet::MingJiangList list;
    for (const auto& [kind, affinity] : account.of<Generals>().affinity)
        list.generals.push_back({kind, affinity.level, affinity.exp});
    account.send(list);
}};

// A gift may count double. Who is as fond as can be takes no more.
bool please(std::uint32_t kind, Affinity& affinity, std::uint32_t exp) {
    if (!levelRow(kind, affinity.level + 1)) return false;
    const FairyMagicRow* const now = levelRow(kind, affinity.level);
    // baoji is a chance in percent: at 20, the draws 1 to 20 double the gift. A level without a
    // row never doubles.
    if (now && engine::chance.between(1, 100) <= now->baoji) exp *= 2;
    affinity.exp += exp;
    // One gift may raise several levels, each costing the exp in the next level's row. With 80
    // held, a gift of 50 and a cost of 100, the level rises and 30 remain.
    while (const FairyMagicRow* const next = levelRow(kind, affinity.level + 1)) {
        if (affinity.exp < next->exp) return true;
        affinity.exp -= next->exp;
        ++affinity.level;
    }
    // The highest level is reached, and what is left over is dropped.
    affinity.exp = 0;
    return true;
}

void give(Account& account, const packet::AddPartnerHaoGan& request) {
    Affinity* const affinity = generalOf(account, request.fuid);
    if (!affinity) return;
    // Whoever takes no more leaves the most precious ones for others.
    std::multimap<std::uint32_t, int> gifts;  // positions in the bag, by what they are worth
    // The positions are gathered beforehand because takeAt changes the bag. The multimap keeps
    // stacks of equal worth apart.
    for (const auto& [pos, row] : bagItems(account)) {
        const ItemTemplateRow* const gift = findItemTemplate(row.item.templateID);
        if (gift && gift->type == ItemType::ConsumableItem && gift->subType == ConsumableItemType::Gifts &&
            (request.all || row.item.itemID == request.itemID))
            gifts.emplace(gift->getPointCount, pos);
    }
    for (const auto& [exp, pos] : gifts) {
        std::uint32_t given = 0;
        const std::uint32_t most = request.all ? bagItems(account).at(pos).item.count : 1;
        while (given < most && please(request.fuid, *affinity, exp)) ++given;
        // Only the accepted gifts leave the bag, so the rest of a stack survives when the highest
        // level is reached halfway.
        if (given) takeAt(account, pos, given);
    }
    refreshPartners(account);
    account.send(packet::PartnerHaoGanAdded{{request.fuid, affinity->level, affinity->exp}});
}
const Serves<give> servesGifts;

void exchange(Account& account, const packet::HaoGanHuHuan& request) {
    Affinity *const first = generalOf(account, request.first), *const second = generalOf(account, request.second);
    // Exchanging a general with himself would cost the price and change nothing.
    if (!first || !second || first == second) return;
    // Needs no check for nullptr: meetGeneral enters only kinds that have a template.
    const int quality = firstStep(request.first)->quality;
    if (quality != firstStep(request.second)->quality) return;
    // Paid after all other checks, so a refused exchange is free. Level and exp then change hands
    // together.
    if (!take(account, PlayerPoint::PT_YuanBao, affinityExchangePrice(quality))) return;
    std::swap(*first, *second);
    refreshPartners(account);
    account.send(request);
}
const Serves<exchange> servesExchange;

}  // namespace

void meetGeneral(Account& account, std::uint32_t kind) {
    const PartnerTemplateRow* const first = firstStep(kind);
    // A general already known keeps his affinity, as try_emplace leaves an existing entry alone; a
    // new one starts at level 0.
    if (first && first->quality >= PartnerQuality::copper) account.of<Generals>().affinity.try_emplace(kind);
}
