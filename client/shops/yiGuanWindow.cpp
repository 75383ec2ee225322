/*
 * Offers goods brought by the caller for jade, in two lists under two tabs. The window keeps a
 * copy of the goods in now_, showData sorts them into the lists by type, and a tap leads to
 * exchange, which checks jade and room before it asks the server.
 */
#include "client/shops/yiGuanWindow.h"

#include "client/bag/itemData.h"
#include "client/common/alert.h"
#include "client/player/playerInfo.h"
#include "client/shops/goodsRow.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/digital.h"
#include "engine/textLabel.h"
#include "model/enumerations.h"

YiGuanWindow yiGuanWindow;

namespace {
// Tab numbers index this table, so its order must be that of the buttons in pushWindow.
constexpr struct {
    YiGuanTab::Value type;
    const char *button, *list;
} tabs[] = {{YiGuanTab::Equipment, "btnEquipment", "scrollviewEquipment"},
            {YiGuanTab::FaBao, "btnFaBao", "scrollviewFaBao"}};
}  // namespace

void YiGuanWindow::pushWindow(const std::vector<YiGuanRow>& goods) {
    if (!open("yiGuan")) return;
    now_->goods = goods;
    // The open tab's list is kept by name, so both arrows turn the list that is on view.
    showTabs({{tabs[0].button, tabs[0].list}, {tabs[1].button, tabs[1].list}}, 0,
             [this](std::size_t tab) { now_->list = tabs[tab].list; });
    for (const auto& [button, way] : {std::pair{"btnLeft", -1}, {"btnRight", 1}})
        onTap(button, [this, way = way] {
            auto* const list = get<KXDataList>(now_->list);
            // The sum is made in int, so that a step left from page 1 gives 0 and is lifted to 1.
            list->turnToPage(static_cast<std::size_t>(std::max(1, static_cast<int>(list->page()) + way)));
        });
}

void YiGuanWindow::showData() {
    get<Digital>("digital2")->SetNumber(playerInfo.getYuPai());
    for (const auto& tab : tabs) {
        std::vector<YiGuanRow> shown;
        std::ranges::copy_if(now_->goods, std::back_inserter(shown),
                             [&](const YiGuanRow& goods) { return goods.Type == tab.type; });
        get<KXDataList>(tab.list)->showRows(shown, [this](Layout& shelf, const YiGuanRow& goods) {
            const Reward reward{GetGameItemType::Item, goods.TemplateID};
            showReward(shelf.get("head"), reward);
            shelf.setText("labName", rewardName(reward));
            showInkPrice(shelf.get<TextLabel>("labPrice"), PlayerPoint::PT_YuPai, goods.YuPai);
            // The row is copied into the handler, as shown ends with this pass of the loop.
            onTap(shelf.get<MenuItem>("btnExchange"), [this, goods] { exchange(goods); });
        });
    }
}

void YiGuanWindow::exchange(const YiGuanRow& goods) {
    // The jade comes first, so a player short of both doesn't hear of his full bag.
    if (!playerInfo.isPointEnough(PlayerPoint::PT_YuPai, goods.YuPai, true)) return;
    if (playerInfo.getBag().IsFull()) return alert.show(GameString::errorTip_bagIsFull);
    itemData.sendYiGuanExchange(goods.TemplateID, goods.Type);
}
