// Gems in equipment: one of each kind.
#include <fmt/format.h>

#include "client/bag/itemData.h"
#include "client/bag/itemDetailedWindow.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/rewardSlot.h"
#include "client/furnace/baGuaLuData.h"
#include "client/furnace/baGuaLuWindow.h"
#include "client/furnace/selectBaoShiWindow.h"
#include "client/player/partner.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/format.h"

void BaGuaLuWindow::showEmbedding() {
    Item item = itemData.findItem(now_->embedID);
    // Of the bag, only what has gems is worked on here.
    if (item && !item->Partner.lock() && item->BaoShiTemplateIDAry.empty()) {
        // This also happens once the last gem of a piece in the bag has been taken out. Clearing
        // the id keeps chooseGem and removeGems from working on something that is no longer shown.
        now_->embedID = 0;
        item = nullptr;
    }
    get("img_XQ_equipment")->setVisible(item != nullptr);
    if (item) showPiece(get("img_XQ_equipment"), item);
    setText("labLv", item && item->StrengthenLv ? fmt::format("+{}", item->StrengthenLv) : "");
    get<MenuItem>("btnXiangQian")->setEnabled(item && !item->BaoShiTemplateIDAry.empty());
    showPlaces(item);
    showEquipmentWithGems();
}

void BaGuaLuWindow::showPlaces(const Item& item) {
    constexpr std::size_t places = 4;
    for (std::size_t place = 0; place < places; ++place) {
        Node* const slot = get(fmt::format("imgXiangQianItem{}", place + 1));
        // Gems fill the places in the order of the array: with two gems, places 1 and 2 show them
        // and 3 and 4 invite a choice. The tapped place isn't passed on, since a gem's place
        // follows from its index.
        if (item && place < item->BaoShiTemplateIDAry.size()) {
            showReward(slot, {GetGameItemType::Item, item->BaoShiTemplateIDAry[place], 1});
            continue;
        }
        showReward(slot, {}, [this] { chooseGem(); });
        slot->get<MenuItem>("frame")->setNormalImage("common_item_tishi2.png");
    }
}

// In the bag. A second tap tells all about it.
void BaGuaLuWindow::showEquipmentWithGems() {
    get<KXDataList>("scrollXiangQian")
        ->showRows(baGuaLuData.getBagBaoShiEquipAry(), [this](Layout& row, const Item& item) {
            // The mark is fixed when the row is drawn, whereas the tap compares with the id chosen
            // at that moment.
            const bool chosen = item->ItemID == now_->embedID;
            showReward(row.get("item"), {GetGameItemType::Item, item->ItemTemplateID, 1}, [=, this] {
                if (item->ItemID == now_->embedID) return openOver(getWindow(), itemDetailedWindow, item);
                now_->embedID = item->ItemID;
            });
            row.setText("labLv", item->StrengthenLv && !chosen ? fmt::format("+{}", item->StrengthenLv) : "");
            row.get("imgFangDaJing")->setVisible(chosen);
        });
}

void BaGuaLuWindow::chooseGem() {
    // Without a piece there is nothing that the picker could compare the gems with.
    if (!itemData.findItem(now_->embedID)) return;
    selectBaoShiWindow.setEndFun(whileOpen([this](std::optional<std::uint32_t> gemItemID) {
        if (gemItemID) embed(*gemItemID);
    }));
    openOver(getWindow(), selectBaoShiWindow, now_->embedID);
}

void BaGuaLuWindow::embed(std::uint32_t gemItemID) {
    // Both are looked up anew, as either may have gone while the picker was open.
    const Item item = itemData.findItem(now_->embedID), gem = playerInfo.getBag().getPlayerItemByID(gemItemID);
    if (!item || !gem) return;
    if (!baGuaLuData.takes(*item, *gem)) return alert.show(GameString::baGuaLuWindow_xiangQianItemClickHandler1);
    // The gem is named by its template, so the request doesn't say which stack it came from. The
    // animation starts with the request and doesn't wait for the answer.
    itemData.sendBaoShiXiangQian(*item, gem->ItemTemplateID);
    actionManage.createCCBAction("furnaceGem", get("nodeXiangQianAnim"));
}

// They stay in it until the server has taken them out, each by itself.
void BaGuaLuWindow::removeGems() {
    const Item item = itemData.findItem(now_->embedID);
    if (!item) return;
    // Costs are summed by currency: gems at 100 coins, 200 coins and 5 ingots give 300 and 5.
    // Whatever is not priced in coins counts as ingots, and a gem without a cost entry adds
    // nothing.
    std::uint32_t coins = 0, ingots = 0;
    for (const std::uint16_t gemID : item->BaoShiTemplateIDAry)
        if (const GemRemoveInfo* const cost = itemTemplateData.getGemInfoByTemplateID(gemID))
            (cost->type == PlayerPoint::PT_GameToken ? coins : ingots) += cost->price;
    if (!coins && !ingots) return;
    // The whole sum must be there before the question is asked. Each gem is a request of its own,
    // so the money could otherwise run out halfway.
    if (!playerInfo.isPointEnough(PlayerPoint::PT_GameToken, coins))
        return alert.show(format("铜钱不足，全部取下需要%d铜钱", coins));
    if (!playerInfo.isPointEnough(PlayerPoint::PT_YuanBao, ingots))
        return alert.show(format("元宝不足，全部取下需要%d元宝", ingots));
    const std::string question = coins && ingots ? format(GameString::itemDetailedWindow_gemRemoveCost3, coins, ingots)
                                 : coins         ? format(GameString::itemDetailedWindow_gemRemoveCost4, coins)
                                                 : format(GameString::itemDetailedWindow_gemRemoveCost5, ingots);
    // The hint goes only with a piece that no partner wears.
    const std::string forFree = item->Partner.lock() ? "" : "卖出或炼化它，宝石会免费退回。\n";
    // Only the id is kept while the question stands. After OK the piece is looked up again, and
    // the gems it holds then are the ones requested.
    alert.show(forFree + question, Alert::OK_And_CANCEL, [itemID = item->ItemID] {
        const Item asked = itemData.findItem(itemID);
        if (!asked) return;
        for (const std::uint16_t gemID : asked->BaoShiTemplateIDAry) itemData.sendBaoShiChaiChu(*asked, gemID);
    });
}
