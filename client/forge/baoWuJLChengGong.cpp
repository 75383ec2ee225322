/*
 * Shows a refined treasure with its name and the value before and after. The caller works out the
 * gain beforehand; nothing is looked up here.
 */
#include "client/forge/baoWuJLChengGong.h"

#include <fmt/format.h>

#include "client/common/rewardSlot.h"
#include "client/lib/colorLib.h"
#include "client/text/gameString.h"
#include "model/enumerations.h"

BaoWuJLChengGong baoWuJLChengGong;

std::string gainName(const RefinementGain& gain) {
    // A gain is of one kind only: whatever isn't life is named as attack.
    return GameString::zhuangBeiQiangHuaWindow_PlayerItemType[gain.hp ? XiLianAddProType::HP : XiLianAddProType::Atk];
}

void BaoWuJLChengGong::pushWindow(std::uint16_t templateID, const RefinementGain& gain) {
    if (!open("baoWuJLChengGong")) return;
    const Reward treasure{GetGameItemType::Item, templateID, 1};
    showReward(get("puTongAward"), treasure, nullptr);
    setText("labName", rewardName(treasure));
    get("labName")->setColor(getColorByQuality(rewardQuality(treasure)));
    // Both are whole values, not the difference: 100 and 150 give "攻击 +100" and "+150".
    setText("digitalAttLeft", fmt::format("{} +{}", gainName(gain), gain.before));
    setText("digitalAttRight", fmt::format("+{}", gain.after));
    onTap("btnQueDing", [this] { close(); });
}
