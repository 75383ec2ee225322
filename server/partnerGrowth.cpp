// Partners grow: by consuming others, by soul points, and step by step.
#include <algorithm>
#include <set>
#include <tuple>

#include "engine/gameTable.h"
#include "model/growthRules.h"
#include "server/equipment.h"
#include "server/gameServer.h"
#include "server/garden.h"
#include "server/lineup.h"
#include "server/partner.h"
#include "server/player.h"
#include "server/quests.h"

using namespace PlayerPoint;

namespace {

const engine::GameList<AdvanceRow> advances{"xml/advance.xml"};

// Follows the pointer unchecked: an owned partner must have a template in the table.
const PartnerTemplateRow& infoOf(const OwnedPartner& partner) { return *findPartnerTemplate(partner.templateID); }

// The last condition is false both for one who has all the exp of his level and for one at the end
// of the table.
bool mayRise(Account& account, const OwnedPartner& partner) {
    return partner.templateID != feedingPartner && partner.level < account.of<Player>().info.playerLv &&
           expToNextLevel(partner) > 0;
}

// What these give together; nothing if one of them may not be consumed.
std::uint32_t devotedBy(Account& account, const std::set<std::uint32_t>& partnerIDs) {
    // 0 also means refusal: a single partner who is missing, deployed or not consumable cancels
    // the whole, and consume then stops before anything is taken.
    std::uint32_t exp = 0;
    for (const std::uint32_t partnerID : partnerIDs) {
        const OwnedPartner* const partner = findPartner(account, partnerID);
        if (!partner || !isConsumable(infoOf(*partner)) || isDeployed(account, partnerID)) return 0;
        exp += devotedExp(infoOf(*partner), partner->level);
    }
    return exp;
}

void consume(Account& account, const packet::StrengthenPartner& request) {
    // The set makes a number sent twice count once, both for the exp and for the limit.
    const std::set<std::uint32_t> consumed(request.consumed.begin(), request.consumed.end());
    const OwnedPartner* const partner = findPartner(account, request.partnerID);
    if (!partner || !mayRise(account, *partner) || consumed.contains(request.partnerID)) return;
    const std::uint32_t exp = consumed.size() <= mostConsumed ? devotedBy(account, consumed) : 0;
    // Each point of exp costs one PT_GameToken, so 300 exp take 300.
    if (exp == 0 || pointOf(account, PT_GameToken) < exp) return;
    // Comes before the payment because it can fail, and then nothing has been paid.
    if (!giveUpPartners(account, {consumed.begin(), consumed.end()})) return;
    take(account, PT_GameToken, exp);
    // Looked up again, since the removal moves partners within the list and the earlier pointer no
    // longer holds.
    OwnedPartner& stronger = *findPartner(account, request.partnerID);
    givePartnerExp(account, stronger, exp);
    account.send(packet::PartnerStrengthened{stronger.partnerID, stronger.strengthenLevel, stronger.strengthenExp});
}
const Serves<consume> servesConsuming;

// Several levels at once are as many as he can reach and pay.
void raiseBySoul(Account& account, const packet::StrengthenPartnerBySoul& request) {
    // This pointer holds through the loop, as no partner comes or goes in it.
    OwnedPartner* const partner = findPartner(account, request.partnerID);
    if (!partner) return;
    int levels = 0;
    for (; levels < request.count && mayRise(account, *partner); ++levels) {
        const std::uint32_t missing = expToNextLevel(*partner);
        // The first price is only looked at before the second is taken, so neither is paid without
        // the other. With 30 of 100 exp held, this level costs 70 of each.
        if (pointOf(account, PT_GameToken) < missing || !take(account, PT_DaoHun, missing)) break;
        take(account, PT_GameToken, missing);
        givePartnerExp(account, *partner, missing);
    }
    if (levels > 0)
        account.send(
            packet::PartnerStrengthenedBySoul{partner->partnerID, partner->strengthenLevel, partner->strengthenExp});
}
const Serves<raiseBySoul> servesSoul;

// cishu counts from 1 and jinjie from 0: a partner with jinjie 0 takes the row with cishu 1. After
// the last step there is no row, hence nullptr.
const AdvanceRow* findAdvance(const PartnerTemplateRow& info) {
    const auto found = std::ranges::find_if(
        *advances, [&](const AdvanceRow& row) { return row.quality == info.quality && row.cishu == info.jinjie + 1; });
    return found == advances->end() ? nullptr : &*found;
}

// Of those of his kind who can be given up for him, the one in whom the player has put least; 0 if there is none.
std::uint32_t findTwin(Account& account, const OwnedPartner& partner) {
    // The tuple compares from left to right: level 1 with 50 exp goes before level 2 with none,
    // then one who doesn't meditate, then one who wears fewer pieces. Among equals the first in
    // the list stays.
    const OwnedPartner* twin = nullptr;
    for (const OwnedPartner& other : partnersOf(account)) {
        const bool serves = other.partnerID != partner.partnerID && infoOf(other).fuid == infoOf(partner).fuid &&
                            infoOf(other).jinjie == 0 && !isDeployed(account, other.partnerID);
        const auto invested = [&](const OwnedPartner& one) {
            return std::tuple(one.level, one.currExp, meditates(account, one.partnerID), one.equipment.size());
        };
        if (serves && (!twin || invested(other) < invested(*twin))) twin = &other;
    }
    return twin ? twin->partnerID : 0;
}

// What an advance takes besides coins and another of his kind.
std::vector<packet::Reward> needsOf(const AdvanceRow& step) {
    // The three arrays of a row belong together by index, and an itemid of 0 is an empty slot.
    std::vector<packet::Reward> needs;
    for (std::size_t i = 0; i < step.itemid.size(); ++i)
        if (step.itemid[i]) needs.push_back({step.type[i], step.itemid[i], step.number[i]});
    return needs;
}

// Whatever can refuse the advance is asked before the first cost is taken. Level and exp stay as
// they are; only the template changes.
void advance(Account& account, const packet::AdvancePartner& request) {
    const OwnedPartner* const partner = findPartner(account, request.partnerID);
    if (!partner || partner->templateID == feedingPartner) return;
    const AdvanceRow* const step = findAdvance(infoOf(*partner));
    const PartnerTemplateRow* const next = findPartnerStep(infoOf(*partner).fuid, infoOf(*partner).jinjie + 1);
    if (!step || !next || partner->level < step->level) return;

    const std::uint32_t twin = step->is_myself ? findTwin(account, *partner) : 0;
    // 0 from the line above can mean that no twin is needed or that none was found; only the
    // second ends it.
    if (step->is_myself && !twin) return;
    std::vector<packet::Reward> costs = needsOf(*step);
    costs.push_back({GetGameItemType::Point, PT_GameToken, advanceCoins(infoOf(*partner).jinjie)});
    if (!std::ranges::all_of(costs, [&](const packet::Reward& cost) { return has(account, cost); })) return;

    // The twin goes first since giving him up can fail. Afterwards `partner` no longer holds and
    // he is looked up again, while `step` and `next` point into tables and remain good.
    if (twin && !giveUpPartners(account, {twin})) return;
    for (const packet::Reward& cost : costs) take(account, cost);
    OwnedPartner& risen = *findPartner(account, request.partnerID);
    risen.templateID = next->itemID;
    refreshPartner(account, risen, false);
    count(account, Deed::advanced);
    account.send(packet::PartnerAdvanced{risen.partnerID, risen.templateID});
}
const Serves<advance> servesAdvance;

// Who had all the exp that his level takes waited for the player.
const AtLevelUp raisesThoseWhoWaited{[](Account& account) {
    // Giving 0 exp runs the level loop once more on what he holds: 100 of 100 becomes the next
    // level with 0. Those at the end of the table hold 0 and are passed over.
    for (OwnedPartner& partner : partnersOf(account))
        if (partner.currExp > 0 && expToNextLevel(partner) == 0) givePartnerExp(account, partner, 0);
}};

}  // namespace

// Two or more of his kind are enough, so the answer is then no. If any partner is owned,
// templateID must be in the table, since its row is read unchecked.
bool wantsPartner(Account& account, std::uint16_t templateID) {
    std::vector<const PartnerTemplateRow*> kind;
    for (const OwnedPartner& partner : partnersOf(account))
        if (infoOf(partner).fuid == findPartnerTemplate(templateID)->fuid) kind.push_back(&infoOf(partner));
    const AdvanceRow* const step = kind.size() == 1 ? findAdvance(*kind.front()) : nullptr;
    return kind.empty() || (step && step->is_myself);
}

std::vector<packet::Reward> spentOnAdvances(const OwnedPartner& partner) {
    std::vector<packet::Reward> spent;
    const PartnerTemplateRow& now = infoOf(partner);
    // Walks the steps already behind him: jinjie 2 gives those from 0 and from 1. One given up for
    // him counts as a template of step 0, the only kind that findTwin accepts.
    for (int step = 0; step < now.jinjie; ++step) {
        const AdvanceRow* const taken = findAdvance(*findPartnerStep(now.fuid, step));
        if (!taken) continue;
        for (const packet::Reward& need : needsOf(*taken)) addTo(spent, need);
        if (taken->is_myself) addTo(spent, {GetGameItemType::Partner, findPartnerStep(now.fuid, 0)->itemID, 1});
    }
    return spent;
}
