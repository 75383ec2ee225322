/*
 * Shows the gift for a first recharge with one button, which leads to recharging while the amount
 * is 0 and asks for the award afterwards. The caption in showData and the tap in pushWindow test
 * the same amount, so they must change together. isLeft() governs both this button and the way in
 * from the menu.
 */
#include "client/recharge/firstRechargeWindow.h"

#include "client/common/needs.h"
#include "client/common/rewardSlot.h"
#include "client/common/timesCDConfigData.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "client/recharge/rechargeData.h"
#include "client/text/gameString.h"
#include "engine/textLabel.h"
#include "model/rechargeAwards.h"

FirstRechargeWindowModule FirstRechargeWindow;

static bool isLeft() { return timesCDConfigData.getRemainTimes(TimesCDType::TCDT_FirstRecharge) != 0; }

void FirstRechargeWindowModule::pushWindow() {
    if (!open("shouchonglibaowin")) return;
    onTap("btnRecharge", [this] {
        // Read at the tap, so a recharge made while the window is open counts.
        if (!playerInfo.getRechargeAmount()) return showRecharge(getWindow());
        if (hasRoomForItem()) rechargeData.sendFirstRechargeAward();
    });
}

void FirstRechargeWindowModule::showData() {
    showGift();
    get("btnRecharge")->setVisible(isLeft());
    setText("btnRecharge", playerInfo.getRechargeAmount() ? GameString::award_claim : GameString::award_recharge);
}

// The ingots among them are twice those of the first recharge.
void FirstRechargeWindowModule::showGift() {
    std::vector<Reward> rewards = firstRechargeAwards();
    // With 300 bought the ingots show as 600; with nothing bought they become 0, which the loop
    // below puts into words.
    for (Reward& reward : rewards)
        if (reward.type == GetGameItemType::Point && reward.itemID == PlayerPoint::PT_YuanBao)
            reward.number = 2 * playerInfo.getRechargeAmount();
    Node* const row = get("rewards");
    showRewards(row, rewards);
    // Rewards and slots may differ in number, so the loop ends with the shorter list.
    for (std::size_t index = 0; index < std::min(rewards.size(), row->children().size()); ++index) {
        if (rewards[index].number) continue;
        Node& slot = *row->children()[index];
        slot.get("count")->setVisible(false);
        slot.get<TextLabel>("name")->setText(rewardName(rewards[index]) + GameString::firstRecharge_twice);
    }
}

static const WayIn wayIn(
    {.button = "btnShouChong", .door = opens(FirstRechargeWindow), .waits = [] { return true; }, .shown = isLeft});
