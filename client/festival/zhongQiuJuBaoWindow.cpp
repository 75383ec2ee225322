/*
 * Gives presents in tiers for the yuan a player has recharged. What is reached and claimed is
 * worked out from festivalData's moon bowl each time it is needed; the window keeps no copy.
 * pushWindow writes the thresholds, binds a claim to each tier and asks for the current state,
 * which showData then displays. Closing the window marks the bowl as seen, and that silences
 * hadAward.
 */
#include "client/festival/zhongQiuJuBaoWindow.h"

#include <fmt/format.h>

#include "client/activities/activityData.h"
#include "client/activities/activityPanel.h"
#include "client/common/rewardSlot.h"
#include "client/festival/festivalData.h"
#include "client/lib/askFor.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "model/festivalRules.h"

ZhongQiuJuBaoWindow zhongQiuJuBaoWindow;

namespace {

// Tiers run from 1 to this number in node names and requests.
constexpr int tiers = static_cast<int>(moonBowlTiers.size());

// The tier has to be at least 1, since its threshold lies at tier - 1.
bool isReached(int tier) { return festivalData.getMoonBowl().yuan >= moonBowlTiers[tier - 1]; }
// What is told of a tier that isn't reached counts for nothing.
bool isClaimed(int tier) { return isReached(tier) && festivalData.getMoonBowl().claimed >> (tier - 1) & 1; }

bool hadAward() {
    if (festivalData.isMoonBowlSeen()) return false;
    // Tier 1 is the lowest bit of claimed: 5, binary 101, means that tiers 1 and 3 are taken, so a
    // reached tier 2 calls the player.
    for (int tier = 1; tier <= tiers; ++tier)
        if (isReached(tier) && !isClaimed(tier)) return true;
    return false;
}

}  // namespace

void ZhongQiuJuBaoWindow::pushWindow() {
    if (!open("zhongqiujubaowin", Mask::none)) return;
    for (int tier = 1; tier <= tiers; ++tier) {
        setText(fmt::format("labTier{}", tier), format(GameString::zhongQiuJuBao_tier, moonBowlTiers[tier - 1]));
        onTap(fmt::format("btnLingQu{}", tier), [tier] { festivalData.sendZhongQiuJBPLingQu(tier); });
    }
    askFor(layout(), [] { festivalData.sendZhongQiuJuBaoPeng(); });
}

void ZhongQiuJuBaoWindow::showData() {
    activityTimeCount(layout(), ActivityID::AID_ZhongQiuJuBaoPeng);
    // Two presents for each tier, in the order in which they were told.
    const auto& rewards = festivalData.getMoonBowlRewards();
    for (std::size_t tier = 1; tier <= tiers; ++tier) {
        // Tier 2 takes indexes 2 and 3. If only three rewards are known, last is cut from 4 to 3
        // and one is shown; with none known, the range is empty.
        const std::size_t first = std::min(rewards.size(), 2 * (tier - 1)), last = std::min(rewards.size(), 2 * tier);
        showRewards(get(fmt::format("rewards{}", tier)), {rewards.begin() + first, rewards.begin() + last});
    }
    for (int tier = 1; tier <= tiers; ++tier) {
        get(fmt::format("imgYiLingQu{}", tier))->setVisible(isClaimed(tier));
        get(fmt::format("nodeLingQu{}", tier))->setVisible(!isClaimed(tier));
        // A tier not yet reached stays in view with its button disabled.
        get<MenuItem>(fmt::format("btnLingQu{}", tier))
            ->setEnabled(isReached(tier) && activityData.checkActivityOpening(ActivityID::AID_ZhongQiuJuBaoPeng));
    }
}

// Whoever has looked into the bowl isn't called again until something has changed.
void ZhongQiuJuBaoWindow::closed() { festivalData.setMoonBowlSeen(); }

static const ActivityPanel zhongQiuJuBaoPanel(ActivityID::AID_ZhongQiuJuBaoPeng, zhongQiuJuBaoWindow, hadAward);
