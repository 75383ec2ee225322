/*
 * Shows what the composite recipes produce, spread over four tabs, and marks what the player can
 * put together now. Choosing a tab stores its number in the state of this opening; showData reads
 * that number, collects and sorts the products for it, and fills the scroll list of the same
 * number. A tap on a product leads on to another window with its item ID.
 */
#include "client/forge/equipmentListWindow.h"

#include <fmt/format.h>

#include <algorithm>
#include <tuple>

#include "client/bag/itemTemplateData.h"
#include "client/common/rewardSlot.h"
#include "client/common/sceneManage.h"
#include "client/lineup/zhuanShuZhuangBeiWindow.h"
#include "client/player/playerInfo.h"
#include "engine/dataList.h"
#include "engine/script.h"

EquipmentListWindow equipmentListWindow;

namespace {

// Equipment by its kind; the last tab has helmets, and things that aren't worn.
bool belongsTo(int tab, const ItemTemplate& product) {
    // The tab number is compared directly with subType, so the numbers stored by pushWindow have
    // to equal the values of EquipmentType. The tab of TouKui takes the consumable items as well.
    constexpr int scrolls = EquipmentType::TouKui;
    return (product.type == ItemType::Equipment && product.subType == tab) ||
           (product.type == ItemType::ConsumableItem && tab == scrolls);
}

// Among their like they come last.
bool isPlain(std::uint16_t itemID) {
    constexpr std::uint16_t plain[] = {35, 36, 160, 161, 162, 168, 170, 171, 177, 180};
    return std::ranges::find(plain, itemID) != std::end(plain);
}

std::vector<const ItemTemplate*> productsOf(int tab) {
    std::vector<const ItemTemplate*> products;
    // A recipe whose product has no template is skipped. Nothing is merged, so two recipes for one
    // product give two rows.
    for (const auto& [itemID, recipe] : itemTemplateData.equipmentCompositeAry.rows())
        if (const ItemTemplate* const product = itemTemplateData.getItemTemplate(recipe.equipment))
            if (belongsTo(tab, *product)) products.push_back(product);
    // Descending by quality, then plain ones after the others, then by ID. At equal quality 34
    // comes before 180, although its ID is lower, because 180 is plain.
    std::ranges::sort(products, std::greater(), [](const ItemTemplate* product) {
        return std::tuple(product->quality, !isPlain(product->itemID), product->itemID);
    });
    return products;
}

}  // namespace

void EquipmentListWindow::pushWindow() {
    if (!open("zhuangbei")) return;
    // Tabs are counted from 0 but the state from 1: the first tab stores 1, which also names
    // "scroll1".
    showTabs({{"btn1", "scroll1"}, {"btn2", "scroll2"}, {"btn3", "scroll3"}, {"btn4", "scroll4"}}, 0,
             [this](std::size_t tab) { now_->tab = static_cast<int>(tab) + 1; });
}

void EquipmentListWindow::showData() {
    GameContainer& bag = playerInfo.getBag();
    // The counts are grouped once for the whole list and cleaned when its rows have been handed
    // over.
    bag.groupItemCount();
    get<KXDataList>(fmt::format("scroll{}", now_->tab))
        ->showRows(productsOf(now_->tab), [this](Layout& cell, const ItemTemplate* product) {
            const std::uint16_t itemID = product->itemID;
            showReward(cell.get("item"), {GetGameItemType::Item, itemID, 1},
                       [=, this] { openOver(getWindow(), zhuanShuZhuangBeiWindow, std::uint16_t{0}, itemID); });
            cell.get("imgTiShi")->setVisible(itemTemplateData.checkEquipmentCanComposite(itemID));
        });
    bag.cleanItemCountTable();
}

static const SampleWindow sample("equipmentListWindow",
                                 [] { openOver(sceneManage.getCurrScene(), equipmentListWindow); });
