// Several gems become a better one.
#include <fmt/format.h>

#include "client/bag/itemData.h"
#include "client/bag/itemDetailedWindow.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/alert.h"
#include "client/common/money.h"
#include "client/common/rewardSlot.h"
#include "client/furnace/baGuaLuData.h"
#include "client/furnace/baGuaLuWindow.h"
#include "client/lib/colorLib.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"

// The rule hangs on the gem's level, not on its kind, so gems of one level share number, chance
// and price. An id without gem data yields null as well, and callers take null to mean that
// nothing can be composed.
const EmbedgemLvInfo* BaGuaLuWindow::ruleOf(std::uint16_t gemID) {
    const EmbedgemInfo* const gem = baGuaLuData.getEmbedgemInfo(gemID);
    return gem && gem->nextGemTemplateID ? baGuaLuData.getEmbedgemLvInfo(gem->gemLv) : nullptr;
}

bool BaGuaLuWindow::enoughGems(std::uint16_t gemID) {
    const EmbedgemLvInfo* const rule = ruleOf(gemID);
    return rule && playerInfo.getBag().getPlayerItemNumByItemTemplateID(gemID) >= rule->number;
}

// The order matters: enoughGems is false without a rule, so only then may the second half
// dereference it for the price.
bool BaGuaLuWindow::composes(const Item& gem) {
    return enoughGems(gem->ItemTemplateID) && playerInfo.getGold() >= ruleOf(gem->ItemTemplateID)->tongqian;
}

void BaGuaLuWindow::showComposing() {
    setText("labNoGems", GameString::baGuaLuWindow_noGems);
    get<KXDataList>("scrollHeCheng")->showRows(baGuaLuData.getBaoShiAry(), [this](Layout& row, const Item& gem) {
        row.get("imgFangDaJing")->setVisible(gem->ItemID == now_->gemItemID);
        showReward(row.get("item"),
                   {GetGameItemType::Item, gem->ItemTemplateID, static_cast<std::uint32_t>(gem->Count)},
                   [=, this] { tapGem(gem); });
    });

    // Null while nothing is chosen; then both slots, the chance and the price are hidden and the
    // hint takes their place.
    const EmbedgemLvInfo* const rule = ruleOf(now_->gemID);
    const auto show = [&](const char* slot, const char* label, std::uint16_t gemID) {
        get(slot)->setVisible(rule != nullptr);
        const ItemTemplate* const gem = rule ? itemTemplateData.getItemTemplate(gemID) : nullptr;
        setText(label, gem ? gem->itemName : "");
        if (!gem) return;
        showReward(get(slot), {GetGameItemType::Item, gemID, 1});
        get(label)->setColor(getColorByQuality(gem->quality));
    };
    show("leftBaoShiItem", "leftBaoShiItemName", now_->gemID);
    // The gem data can be dereferenced here because ruleOf gives a rule only after it has found
    // that data.
    show("rightBaoShiItem", "rightBaoShiItemName",
         rule ? baGuaLuData.getEmbedgemInfo(now_->gemID)->nextGemTemplateID : std::uint16_t{0});
    if (rule)
        showNeed(get("leftBaoShiItem"), {GetGameItemType::Item, now_->gemID, rule->number},
                 static_cast<std::uint32_t>(playerInfo.getBag().getPlayerItemNumByItemTemplateID(now_->gemID)));
    get("gemHint")->setVisible(!rule);
    get<MenuItem>("btnHeCheng")->setEnabled(rule != nullptr);
    // An empty text lets the tap through. Without a rule the button is disabled already, so a
    // reason is given only when a gem is chosen but too few lie in the bag.
    refuseWhile("btnHeCheng", [this]() -> std::string {
        if (!ruleOf(now_->gemID) || enoughGems(now_->gemID)) return "";
        return GameString::itemData_HeChengNoCount + std::string("，装备上的可以取下来");
    });
    setText("labHeChengBaoShi", rule ? fmt::format("×{}", rule->number) : "");
    get("labChance")->setVisible(rule != nullptr);
    setText("labHeChengGaiLv", rule ? fmt::format("{}%", rule->gailv) : "");
    get("labHeChengTongQian")->setVisible(rule != nullptr);
    if (rule) showPrice(get("labHeChengTongQian"), PlayerPoint::PT_GameToken, rule->tongqian);
}

// A second tap tells all about it.
void BaGuaLuWindow::tapGem(const Item& gem) {
    // Compared before the new id is stored, otherwise the first tap would already count as the
    // second. The best gem of a kind is still marked as tapped, while gemID keeps the earlier
    // choice.
    if (gem->ItemID == now_->gemItemID) return openOver(getWindow(), itemDetailedWindow, gem);
    now_->gemItemID = gem->ItemID;
    if (!ruleOf(gem->ItemTemplateID)) return alert.show(GameString::baGuaLuWindow_maxHeCheng);
    now_->gemID = gem->ItemTemplateID;
}

void BaGuaLuWindow::compose() {
    const EmbedgemLvInfo* const rule = ruleOf(now_->gemID);
    if (!rule) return;
    if (!playerInfo.isPointEnough(PlayerPoint::PT_GameToken, rule->tongqian, true)) return;
    if (playerInfo.getBag().IsFull()) return alert.show(GameString::errorTip_bagIsFull);
    // The choice survives the answer as long as the bag allows another round. If the rule wants 4
    // and 3 are left, it is dropped.
    itemData.sendBaoShiHeCheng(now_->gemID, 1, false, whileOpen([this] {
                                   // The comma keeps both assignments under the one condition.
                                   if (!enoughGems(now_->gemID)) now_->gemID = 0, now_->gemItemID = 0;
                               }));
}
