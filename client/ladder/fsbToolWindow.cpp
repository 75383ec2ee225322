/*
 * Sells the tools that help in ranked fights and shows how long each still works. The number of a
 * tool is also the ending of its node names, so one loop serves them all. pushWindow connects the
 * buttons, and showData reads prices and times again whenever it runs.
 */
#include "client/ladder/fsbToolWindow.h"

#include <fmt/format.h>

#include "client/common/countDown.h"
#include "client/common/money.h"
#include "client/ladder/fengshenbangData.h"
#include "client/player/playerInfo.h"
#include "model/ladderRules.h"

FSBToolWindow fsbToolWindow;

namespace {

constexpr int tools[] = {FSBToolIndex::FSBTool_TongGu, FSBToolIndex::FSBTool_ZhanGu, FSBToolIndex::FSBTool_YunFan,
                         FSBToolIndex::FSBTool_LongFan};

void buy(int tool) {
    const Reward price = priceOfTool(tool);
    // A price the player can't pay ends here, and no request is sent.
    if (playerInfo.isPointEnough(price.itemID, price.number, true)) fengshenbangData.sendBuyFSBTools(tool);
}

}  // namespace

void FSBToolWindow::pushWindow() {
    if (!open("FSBToolsWindow")) return;
    for (const int tool : tools) onTap(fmt::format("btnBuy{}", tool), [tool] { buy(tool); });
}

void FSBToolWindow::showData() {
    constexpr std::int64_t day = 86400;
    for (const int tool : tools) {
        const Reward price = priceOfTool(tool);
        showPrice(get(fmt::format("price{}", tool)), price.itemID, price.number);
        const bool works = fengshenbangData.checkToolActivating(tool);
        get(fmt::format("nodeRemainTime{}", tool))->setVisible(works);
        get(fmt::format("imgWeiGouMai{}", tool))->setVisible(!works);
        // The end time is read just for a tool that works.
        if (!works) continue;
        const std::int64_t left = secondsLeft(fengshenbangData.getToolEnd(tool));
        // Days are rounded up: 1 second and 86400 seconds both read 1, 86401 seconds read 2.
        setText(fmt::format("labRemainDay{}", tool), fmt::to_string((left - 1) / day + 1));
    }
}
