/*
 * Fills a window with the rewards that the award table lists for one dungeon.
 */
#include "client/guild/awardShowWindow.h"

#include <fmt/format.h>

#include "client/guild/guildDungeonData.h"

AwardShowWindow awardShowWindow;

void AwardShowWindow::pushWindow(int fuBenID) {
    if (!open("awardShowWin")) return;
    for (const char* const button : {"btnDialogClose", "btn_OK"}) onTap(button, [this] { close(); });
    const std::vector<Reward> awards = guildDungeonData.getXMFBAwardByInstanceid(fuBenID);
    constexpr std::size_t slots = 8;
    // Slots count from 1 and awards from 0. Three awards fill slots 1 to 3 and hide 4 to 8; a
    // ninth award isn't shown.
    for (std::size_t slot = 1; slot <= slots; ++slot) {
        get(fmt::format("node_{}", slot))->setVisible(slot <= awards.size());
        if (slot <= awards.size()) showReward(get(fmt::format("item_{}", slot)), awards[slot - 1]);
    }
}
