/*
 * Exchanges sets of lanterns, one or ten at a time, and lists what was won. pushWindow binds the
 * buttons and asks for the list; showData shows how many lanterns the bag holds, enables each
 * button by canExchange and fills the rows through showWon. The panel calls the player when one
 * set is complete.
 */
#include "client/festival/zhongQiuDuiHuanWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/activities/activityData.h"
#include "client/activities/activityPanel.h"
#include "client/common/rewardSlot.h"
#include "client/festival/festivalData.h"
#include "client/festival/wonRow.h"
#include "client/lib/askFor.h"
#include "client/player/playerInfo.h"
#include "engine/dataList.h"
#include "model/festivalRules.h"

ZhongQiuDuiHuanWindow zhongQiuDuiHuanWindow;

static int countOf(std::uint16_t lantern) { return playerInfo.getBag().getPlayerItemNumByItemTemplateID(lantern); }
// A set takes one of each lantern, so the scarcest decides: if there are only 3 of it, one set can
// be exchanged but not ten, however many there are of the others.
static bool canExchange(int sets) {
    return activityData.checkActivityOpening(ActivityID::AID_ZhongQiuDuiHuan) &&
           std::ranges::all_of(lanterns, [sets](std::uint16_t lantern) { return countOf(lantern) >= sets; });
}

void ZhongQiuDuiHuanWindow::pushWindow() {
    if (!open("zhongqiuduihuan", Mask::none)) return;
    // The taps check nothing themselves; it is the state set in showData that holds them back.
    onTap("btnYiCi", [] { festivalData.sendZhongQiuDuiHuan(1); });
    onTap("btnShiCi", [] { festivalData.sendZhongQiuDuiHuan(10); });
    askFor(layout(), [] { festivalData.sendZhongQiuDuiHuanAry(); });
}

void ZhongQiuDuiHuanWindow::showData() {
    activityTimeCount(layout(), ActivityID::AID_ZhongQiuDuiHuan);
    // Nodes are numbered from 1 and the array from 0: lanterns[0] belongs to puTongAward1 and
    // labItemName1.
    for (std::size_t index = 0; index < lanterns.size(); ++index) {
        const Reward lantern{GetGameItemType::Item, lanterns[index], 1};
        showReward(get(fmt::format("puTongAward{}", index + 1)), lantern);
        setText(fmt::format("labItemName{}", index + 1),
                fmt::format("{}*{}", rewardName(lantern), countOf(lanterns[index])));
    }
    get<MenuItem>("btnYiCi")->setEnabled(canExchange(1));
    get<MenuItem>("btnShiCi")->setEnabled(canExchange(10));
    // The exchange is turned into a Reward for showWon. The casts cut type to 8 bits and itemID to
    // 16.
    get<KXDataList>("logList")->showRows(festivalData.getExchanges(), [](Layout& row, const auto& exchange) {
        showWon(row, exchange.playerName,
                {std::uint8_t(exchange.type), std::uint16_t(exchange.itemID), exchange.number});
    });
}

static const ActivityPanel zhongQiuDuiHuanPanel(ActivityID::AID_ZhongQiuDuiHuan, zhongQiuDuiHuanWindow,
                                                [] { return canExchange(1); });
