/*
 * Works out which bonds are active from the kinds of partners the player owns, afresh at each
 * call, so nothing has to be kept in step when partners change. What is stored is only what the
 * client was last told and which rewards were paid. sendBonds sets that baseline with the full
 * list, and tellBonds sends the differences from it. When a partner leaves, payRewardsWith has to
 * run while he is still owned, and tellBonds once he is gone.
 */
#include "server/bonds.h"

#include <algorithm>
#include <set>

#include "engine/gameTable.h"
#include "model/enumerations.h"
#include "server/gameServer.h"
#include "server/lineup.h"
#include "server/partner.h"
#include "server/player.h"

namespace {

const engine::GameTable<&XianYuanRow::xianyuanID> bonds{"xml/xianyuan.xml"};

struct Bonds {
    std::set<std::uint32_t> active;  // as the client knows
    std::uint32_t claimed = 0;       // bond i is bit i - 1
};

using Kinds = std::set<std::uint16_t>;

// A set, so two partners of the same kind count as one member.
Kinds ownedKinds(Account& account) {
    Kinds kinds;
    for (const OwnedPartner& partner : partnersOf(account)) kinds.insert(findPartnerTemplate(partner.templateID)->fuid);
    return kinds;
}

int ownedMembers(const Kinds& kinds, const XianYuanRow& bond) {
    return static_cast<int>(
        std::ranges::count_if(bond.PartnerTemplateTable, [&](std::uint16_t kind) { return kinds.contains(kind); }));
}

bool isActive(const Kinds& kinds, const XianYuanRow& bond) { return ownedMembers(kinds, bond) >= 2; }

packet::PlayerXianYuanList::Bond statusOf(const XianYuanRow& bond, bool active) {
    return {bond.xianyuanID, static_cast<std::uint8_t>(active ? XianYuanStatus::Actived : XianYuanStatus::UnActived)};
}

}  // namespace

std::map<int, int> bondShares(Account& account, std::uint16_t fuid) {
    std::map<int, int> shares;
    const Kinds kinds = ownedKinds(account);
    for (const auto& [bondID, bond] : *bonds) {
        const auto& members = bond.PartnerTemplateTable;
        // Bonds with the same propType add up. With a propValue of 20 and 3 of 4 members owned, a
        // bond gives 3 * 20 / 4 = 15. An active bond has members, so the division is never by
        // zero.
        if (std::ranges::count(members, fuid) && isActive(kinds, bond))
            shares[bond.propType] += ownedMembers(kinds, bond) * bond.propValue / static_cast<int>(members.size());
    }
    return shares;
}

bool lends(Account& account, std::uint16_t bondID, std::uint32_t partnerID) {
    const XianYuanRow* const bond = bonds.find(bondID);
    const OwnedPartner* const partner = findPartner(account, partnerID);
    // An unknown bond or a partner whom the player doesn't own gives false before either pointer
    // is used.
    return bond && partner && isActive(ownedKinds(account), *bond) &&
           std::ranges::count(bond->PartnerTemplateTable, findPartnerTemplate(partner->templateID)->fuid);
}

void sendBonds(Account& account) {
    Bonds& player = account.of<Bonds>();
    // Emptied first, so that the set matches the full list sent below and tellBonds compares with
    // the right state.
    player.active.clear();
    packet::PlayerXianYuanList list;
    const Kinds kinds = ownedKinds(account);
    for (const auto& [bondID, bond] : *bonds) {
        const bool active = isActive(kinds, bond);
        if (active) player.active.insert(bondID);
        list.bonds.push_back(statusOf(bond, active));
    }
    account.send(list);
    account.send(packet::XianYuanRecord{player.claimed});
}

void tellBonds(Account& account) {
    Bonds& player = account.of<Bonds>();
    packet::PlayerXianYuanList changes;
    const Kinds kinds = ownedKinds(account);
    for (const auto& [bondID, bond] : *bonds) {
        const bool active = isActive(kinds, bond);
        // Unchanged bonds are left out, and without a change no packet goes out.
        if (active == player.active.contains(bondID)) continue;
        if (active)
            player.active.insert(bondID);
        else
            player.active.erase(bondID);
        changes.bonds.push_back(statusOf(bond, active));
    }
    if (!changes.bonds.empty()) account.send(changes);
    // Loans end only for bonds that have just ended, after the client has heard of it and with the
    // active set already up to date.
    for (const auto& [bondID, status] : changes.bonds)
        if (status == XianYuanStatus::UnActived) endLoan(account, bondID);
}

// Once for each bond, while it is active. The new record is the answer in any case.
static void payReward(Account& account, const XianYuanRow& bond) {
    std::uint32_t& claimed = account.of<Bonds>().claimed;
    // Bond 1 has mask 1, bond 3 has mask 4, bond 32 the top bit. Other IDs have no bit in the
    // record: their mask is 0 and they pay nothing. The range check also keeps the shift within 32
    // bits.
    const std::uint32_t mask = bond.xianyuanID >= 1 && bond.xianyuanID <= 32 ? 1u << (bond.xianyuanID - 1) : 0;
    if (mask && !(claimed & mask) && isActive(ownedKinds(account), bond)) {
        claimed |= mask;
        givePoint(account, PlayerPoint::PT_YuanBao, bond.money);
    }
    account.send(packet::XianYuanRecord{claimed});
}

void payRewardsWith(Account& account, std::uint16_t kind) {
    const auto isOfKind = [=](const OwnedPartner& owned) {
        return findPartnerTemplate(owned.templateID)->fuid == kind;
    };
    // He is still among the partners here, so a count of 1 means that he is the last; with another
    // of his kind the bonds stay as they are.
    if (std::ranges::count_if(partnersOf(account), isOfKind) > 1) return;
    for (const auto& [bondID, bond] : *bonds)
        if (std::ranges::count(bond.PartnerTemplateTable, kind)) payReward(account, bond);
}

static void claimReward(Account& account, const packet::ReceiveXianYuanAward& request) {
    // An ID that isn't in the table gets no answer.
    if (const XianYuanRow* const bond = bonds.find(request.xianYuanID)) payReward(account, *bond);
}
static const Serves<claimReward> servesClaim;
