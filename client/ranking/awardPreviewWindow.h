#pragma once
#include <string>
#include <vector>

#include "client/common/rewardSlot.h"
#include "client/lib/window.h"

// What a rank, a floor or a level brings.
struct AwardTier {
    std::string rankTitel;
    std::vector<Reward> awardItemSet;  // three of them show
};
enum class AwardPreview { ladder, tower, nvWaDian };

// Lists what can be earned in a feature: openOver(getWindow(), awardPreviewWindow, AwardPreview::tower, tiers)
class AwardPreviewWindow : public Window {
public:
    // The list opens where the player stands: so many tiers lie behind him.
    void pushWindow(AwardPreview of, const std::vector<AwardTier>& tiers, std::size_t reached = 0);
};
extern AwardPreviewWindow awardPreviewWindow;
