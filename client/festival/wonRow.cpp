/*
 * Fills one winner's row: the name as it is, the prize as name and number, in a colour that
 * follows from the reward itself.
 */
#include "client/festival/wonRow.h"

#include <fmt/format.h>

#include "client/lib/colorLib.h"
#include "engine/layout.h"
#include "engine/textLabel.h"

void showWon(Layout& row, const std::string& playerName, const Reward& reward) {
    row.setText("labPlayerName", playerName);
    auto* const prize = row.get<TextLabel>("labItemName");
    prize->setText(fmt::format("{}*{}", rewardName(reward), reward.number));
    prize->setColor(getColorByQuality(rewardQuality(reward)));
}
