/*
 * Shows one star chest of a part of a chapter and sends the player's claim for it. pushWindow
 * checks the numbers and fills in what stays the same, the price in stars and the prizes; showData
 * sets what depends on the stars won and on whether the chest was claimed.
 */
#include "client/campaign/subInstanceBagWindow.h"

#include <fmt/format.h>

#include "client/campaign/instanceData.h"
#include "client/common/rewardSlot.h"
#include "engine/sprite.h"

SubInstanceBagWindow subInstanceBagWindow;

void SubInstanceBagWindow::pushWindow(int chapterID, int childID, int number) {
    const Chapter* const chapter = instanceData.getInstanceItemInfo(chapterID);
    const SubChapter* const part = chapter ? chapter->part(childID) : nullptr;
    // Chests are numbered from 1, so chest 1 is at index 0. showData indexes without a check and
    // relies on this one.
    if (!part || number < 1 || static_cast<std::size_t>(number) > part->chests.size()) return;
    if (!open("fubenwin3")) return;
    *now_ = {part, number};
    const StarChest& chest = part->chests[static_cast<std::size_t>(number) - 1];
    setText("labStarNum", fmt::to_string(chest.starNum));
    showGains(get("prizes"), chest.prizes);
    onTap("btnLingQu", [=, this] {
        instanceData.sendReceiveStarAward(chapterID, childID, number);
        close();
    });
}

// The answer to a claim may come when it is open again.
void SubInstanceBagWindow::showData() {
    const auto& [part, number] = *now_;
    const bool claimed = instanceData.chestIsClaimed(part->first().sceneID, part->first().childId, number);
    const bool reached = instanceData.getStars(*part) >= part->chests[static_cast<std::size_t>(number) - 1].starNum;
    get<Sprite>("imgChest")->setPicture(fmt::format("fuben_bag{}_{}.png", number, claimed ? "open" : "close"));
    get("glow")->setVisible(reached && !claimed);
    get("taken")->setVisible(claimed);
    get("btnLingQu")->setVisible(!claimed);
    // A chest not yet reached keeps its button in sight but disabled; a claimed one hides it.
    get<MenuItem>("btnLingQu")->setEnabled(reached);
}
