/*
 * Shows the awards for each tier of a ranking under the heading that fits, and turns the list to
 * the tier the player has reached.
 */
#include "client/ranking/awardPreviewWindow.h"

#include "engine/dataList.h"

AwardPreviewWindow awardPreviewWindow;

void AwardPreviewWindow::pushWindow(AwardPreview of, const std::vector<AwardTier>& tiers, std::size_t reached) {
    if (!open("awardPreviewWin")) return;
    constexpr std::pair<const char*, AwardPreview> headings[] = {{"node_FSB", AwardPreview::ladder},
                                                                 {"node_DTT", AwardPreview::tower},
                                                                 {"node_NvWaDian", AwardPreview::nvWaDian}};
    for (const auto& [heading, meant] : headings) get(heading)->setVisible(meant == of);
    auto* const list = get<KXDataList>("scroll_Award");
    list->showRows(tiers, [](Layout& row, const AwardTier& tier) {
        row.setText("labRank", tier.rankTitel);
        // A copy, so that cutting it leaves the caller's tiers whole.
        std::vector<Reward> awards = tier.awardItemSet;
        constexpr std::size_t places = 3;
        // Tested first, because resize() would fill a shorter list with blank awards.
        if (awards.size() > places) awards.resize(places);
        showRewards(row.get("awards"), awards);
    });
    constexpr std::size_t columns = 2;
    // Tiers count from 0, pages from 1, with two tiers to a step: tiers 0 and 1 give page 1, tier
    // 5 gives page 3.
    list->turnToPage(reached / columns + 1, 0);
}
