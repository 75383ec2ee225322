/*
 * Puts into words what the player loses when given partners leave, and picks those who can leave
 * without such a loss. The naming functions each turn a list of ids into text, empty if there is
 * nothing to tell, and nameLosses joins them. sparePartners asks the same data modules, but lets a
 * list of leavers grow one by one, so that each candidate is judged together with those already
 * taken.
 */
#include "client/partner/leaving.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/bonds/juXianTaiData.h"
#include "client/garden/chanYuanData.h"
#include "client/lineup/formationData.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"

namespace {

// A question has room for two names.
std::string nameBonds(const std::vector<std::int64_t>& partnerIDs) {
    const auto lost = juXianTaiData.bondsLost(partnerIDs);
    if (lost.empty()) return "";
    std::string names = "仙缘“" + lost[0]->name + "”";
    if (lost.size() > 1) names += "、“" + lost[1]->name + "”";
    // The number is the total and includes the two named: three lost bonds give two names and then
    // 3.
    if (lost.size() > 2) names += fmt::format("等{}段", lost.size());
    // Two are enough to keep one.
    const bool breaks = std::ranges::any_of(
        lost, [&](const auto* bond) { return juXianTaiData.membersWithout(*bond, partnerIDs) < 2; });
    // One bond left with fewer than two members is enough for the whole line to speak of breaking;
    // it speaks of weakening only if each keeps two or more.
    return names + (breaks ? "会拆散。\n" : "会减弱。\n");
}

// Stage after stage brings the same partners at its own level: of each kind the strongest is enough.
bool hasEqual(const Partner& partner, const std::vector<std::int64_t>& leaving) {
    // The equal must stay behind himself. Two of one template at level 5 cover each other, but
    // once the first is in `leaving`, the second has no equal any more.
    return std::ranges::any_of(playerInfo.getSortPartnerAry(), [&](const auto& other) {
        return other->partnerID != partner.partnerID && other->MobileItemID == partner.MobileItemID &&
               other->level >= partner.level && std::ranges::count(leaving, other->partnerID) == 0;
    });
}

}  // namespace

std::string nameTrials(const std::vector<std::int64_t>& partnerIDs) {
    // Only the first of them who is in a trial is named, however many are.
    const auto fighter = std::ranges::find_if(partnerIDs, [](auto id) { return formationData.fightsInTrial(id); });
    return fighter == partnerIDs.end() ? ""
                                       : playerInfo.getPartner(*fighter)->partnerItemInfo->name + "还在试炼中出战。\n";
}

std::string nameLosses(const std::vector<std::int64_t>& partnerIDs) {
    const std::string wanted = nameWanted(partnerIDs);
    // nameWanted ends without a line break, so it gets one here; the other two bring their own.
    return nameTrials(partnerIDs) + wanted + (wanted.empty() ? "" : "\n") + nameBonds(partnerIDs);
}

bool isTwinOfFighter(const Partner& partner) {
    // Compared by fuid and not by template, so a fighter who stands at another step of the same
    // kind counts. One without a next step needs nobody any more.
    return std::ranges::any_of(playerInfo.getSortPartnerAry(), [&](const auto& other) {
        return other->partnerItemInfo->fuid == partner.partnerItemInfo->fuid && other->partnerNextJinJieInfo &&
               formationData.isDeployed(other->partnerID);
    });
}

std::string nameWanted(const std::vector<std::int64_t>& partnerIDs) {
    for (const std::int64_t partnerID : partnerIDs)
        if (const auto partner = playerInfo.getPartner(partnerID); partner && isTwinOfFighter(*partner))
            return partner->partnerItemInfo->name + "进阶还用得上同名伙伴。";
    return "";
}

std::vector<std::int64_t> sparePartners(std::int64_t partnerID) {
    const auto chosen = partnerInfoData.getSelectedConsumePartnerIdSet();
    std::vector<std::int64_t> leaving{chosen.begin(), chosen.end()}, spare;
    // What the partners already chosen cost is the starting point: a candidate is held back only
    // if he raises this number, not because bonds are lost already.
    const std::size_t lost = juXianTaiData.bondsLost(leaving).size();
    for (const auto& partner : playerInfo.getConsumePartnerAry(partnerID)) {
        // The last condition asks for an equal only if he is above level 1 or may still bond; a
        // partner at level 1 without such a bond passes with no equal at all.
        if (chanYuanData.meditates(partner->partnerID) || formationData.fightsInTrial(partner->partnerID) ||
            partnerInfoData.getPartnerIsHave(partner->partnerID) ||
            ((partner->level > 1 || juXianTaiData.mayStillBond(*partner)) && !hasEqual(*partner, leaving)))
            continue;
        // He is entered on trial and taken out again if a further bond would go. Whoever passes
        // stays in, which is what keeps the last of a kind: of two equals at level 5 the first may
        // go, and then hasEqual fails for the second.
        leaving.push_back(partner->partnerID);
        if (juXianTaiData.bondsLost(leaving).size() > lost)
            leaving.pop_back();
        else
            spare.push_back(partner->partnerID);
    }
    return spare;
}
