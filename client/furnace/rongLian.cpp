// Equipment and scriptures are strengthened for coins, treasures eat others.
#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <tuple>

#include "client/bag/attributeRows.h"
#include "client/bag/itemData.h"
#include "client/bag/itemRows.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/money.h"
#include "client/common/rewardSlot.h"
#include "client/common/sceneManage.h"
#include "client/forge/feeding.h"
#include "client/forge/strengthening.h"
#include "client/furnace/baGuaLuData.h"
#include "client/furnace/baGuaLuWindow.h"
#include "client/lib/colorLib.h"
#include "client/lineup/selectEquipmentWindow.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "engine/progressTimer.h"
#include "model/forgeRules.h"
#include "model/itemRules.h"

namespace {

// None of the next levels lies beyond the player's own. Who has reached that still sees what another one would cost.
NextLevels levelsAhead(const PlayerItem& item, int wanted) {
    // With the player at 30, a piece at 28 may look ahead to 30 at most. A piece already at 30
    // gets 31 as its limit, so there is still one level to price.
    const int last = std::max<int>(playerInfo.getPlayerLv(), item.StrengthenLv + 1);
    return nextLevels(item.ItemTemplateInfo, item.StrengthenLv, wanted, last);
}

// Only treasures are fed; the rest of the equipment is strengthened for coins. This one test
// decides which of the two panels is shown and what addMaterials picks from the bag.
bool eats(const PlayerItem& item) { return item.ItemTemplateInfo.subType == EquipmentType::FaBao; }

// "攻击:120 +8": what it has, and what it gains by the level that it gets to.
std::string describeGrowth(const PlayerItem& item, int next) {
    // Only the first attribute is described. With a growth of 4 per level, going from 10 to 12
    // adds " +8". At the last level, or without attributes, the gain is left out.
    const auto attributes = getAttStringAry(item.ItemTemplateInfo, item.StrengthenLv);
    const bool grows = !attributes.empty() && attributes[0].growth > 0 && !isLastStrengthening(item.StrengthenLv);
    return firstAttribute(item) + (grows ? fmt::format(" +{}", attributes[0].growth * (next - item.StrengthenLv)) : "");
}

// Here nothing grows above the player.
std::string whyNotGrow(const PlayerItem& item) {
    // An empty text means that the piece may grow. Reaching the player's level is already too
    // much: at player level 30 a piece at 29 passes and one at 30 is refused.
    if (item.StrengthenLv < playerInfo.getPlayerLv()) return "";
    if (isLastStrengthening(item.StrengthenLv)) return whyNotHigher(item);  // the forge can't go on either
    return format(GameString::baGuaLuWindow_setBaGuaLuItemError, item.ItemTemplateInfo.itemName);
}

}  // namespace

void BaGuaLuWindow::bindStrengthening() {
    onTap("btnRongLian", [this] { strengthen(packet::StrengthenItem::onceInFurnace); });
    onTap("btnAutoRongLian", [this] { strengthen(packet::StrengthenItem::several); });
    onTap("btnFaBaoAdd", [this] { addMaterials(); });
    onTap("btnFaBaoStrength", [this] { feed(); });
    // Places count from 0 in the code and from 1 in the layout. The lambda copies the place, since
    // the loop variable is gone by the time of the tap.
    for (std::size_t place = 0; place < mostMaterials; ++place)
        onTap(fmt::format("btnAddFaBao{}", place + 1), [=, this] { chooseMaterial(place); });
}

// Everything up to the early return must cope with no piece being chosen; what follows
// dereferences it freely.
void BaGuaLuWindow::showStrengthening() {
    const Item item = chosenItem();
    get("leftImgEquip")->setVisible(item != nullptr);
    get("nodeCoins")->setVisible(!item || !eats(*item));
    get("nodeFeed")->setVisible(item && eats(*item));
    setText("leftLabEquipLv", item && item->StrengthenLv ? fmt::format("+{}", item->StrengthenLv) : "");
    // The gain is a preview: levelAfter reckons with the materials that lie in the places now, so
    // choosing another one changes the text.
    setText("labItemSkill",
            item ? describeGrowth(*item, levelAfter(*item, chosenMaterials())) : "给伙伴穿上装备，就能在这里强化");
    get("growth")->setVisible(item && isTreasure(item->ItemTemplateInfo));  // nothing else has exp
    for (const char* const button : {"btnRongLian", "btnAutoRongLian"}) {
        get<MenuItem>(button)->setEnabled(item != nullptr);
        // The lambda holds the piece itself, but the player's level is read when the reason is
        // asked for.
        refuseWhile(button, [item] { return item ? whyNotGrow(*item) : ""; });
    }
    // Without a piece, a NextLevels made from the wanted number alone stands in, so that the
    // prices and the button text can be filled all the same.
    const auto ahead = [&](int wanted) { return item ? levelsAhead(*item, wanted) : NextLevels{wanted}; };
    const NextLevels several = ahead(severalLevels);
    showPrice(get("labTongQian2"), PlayerPoint::PT_GameToken, ahead(1).price);
    showPrice(get("labTongQian1"), PlayerPoint::PT_GameToken, several.price);
    // The count comes from the reckoning, not from severalLevels, because the limit in levelsAhead
    // can cut it short.
    setText("btnAutoRongLian", fmt::format("强化{}次", several.count));
    if (!item) return;
    showPiece(get("leftImgEquip"), item);
    showMaterials(*item);

    // Beyond the last level there is nothing more to reach.
    const StrengthExpInfo* const next = baGuaLuData.getStrengthEquipExp(item->StrengthenLv + 1);
    // With 50 exp of the 200 that the next level takes, the bar stands at 25. Exp beyond the need
    // is capped at 100 when it is shown.
    const float percentage =
        next ? 100.f * static_cast<float>(item->StrengthenExp) / static_cast<float>(next->exp) : 100.f;
    // The two numbers are copied into the lambda as texts, so it doesn't depend on the piece or on
    // this function's locals when the bar calls it.
    now_->exp.show(*get<ProgressTimer>("progress_expBar"), std::min(percentage, 100.f), item->StrengthenLv,
                   [this, exp = std::to_string(item->StrengthenExp), all = next ? std::to_string(next->exp) : ""] {
                       setText("exp_digital1", exp);
                       setText("exp_digital2", all);
                   });
}

void BaGuaLuWindow::strengthen(packet::StrengthenItem::Mode mode) {
    const Item item = chosenItem();
    if (!item) return;
    const int levels = mode == packet::StrengthenItem::several ? severalLevels : 1;
    // This is the same reckoning as behind the price labels, so what is checked here is what the
    // player has read.
    if (!playerInfo.isPointEnough(PlayerPoint::PT_GameToken, levelsAhead(*item, levels).price, true)) return;
    itemData.sendStrengthenItem(*item, mode, whileOpen([this](std::uint32_t itemID, int) { blaze(itemID); }));
}

// The fire leaps up round the piece that has grown.
void BaGuaLuWindow::blaze(std::uint32_t itemID) {
    // The answer may arrive after the player has turned to another tab or piece; the fire would
    // then burn round the wrong one.
    if (now_->tab != RongLian || now_->itemID != itemID) return;
    actionManage.createCCBAction("furnaceBlaze", get("nodeRongLianAnim"));
    sceneManage.playStrengthen();
}

// ---- Treasures as food

std::vector<BaGuaLuWindow::Item> BaGuaLuWindow::chosenMaterials() const {
    // Empty places and materials that have left the bag are skipped, so the result may be shorter
    // than the four places. An id that stands in two places appears twice, once for each unit.
    std::vector<Item> chosen;
    for (const std::uint32_t itemID : now_->materials)
        if (const Item material = playerInfo.getBag().getPlayerItemByID(itemID)) chosen.push_back(material);
    return chosen;
}

void BaGuaLuWindow::showMaterials(const PlayerItem& item) {
    for (std::size_t place = 0; place < mostMaterials; ++place) {
        // What has gone meanwhile leaves its place.
        const Item material = playerInfo.getBag().getPlayerItemByID(now_->materials[place]);
        if (!material) now_->materials[place] = 0;
        get(fmt::format("btnAddFaBao{}", place + 1))->setVisible(!material);
        Node* const slot = get(fmt::format("imgAddFaBao{}", place + 1));
        slot->setVisible(material != nullptr);
        if (material) showReward(slot, {GetGameItemType::Item, material->ItemTemplateID, 1}, nullptr);
    }
    // Too few coins only tint the price. The refusal set below concerns nothing but empty places.
    const std::uint32_t price = feedingPrice(item, chosenMaterials());
    setText("labelNeedMoney", format(GameString::baGuaLuWindow_strengthenFaBaoNeedMoney, price));
    constexpr Color missing{255, 122, 96};
    get("labelNeedMoney")
        ->setColor(playerInfo.isPointEnough(PlayerPoint::PT_GameToken, price) ? colorLib::White : missing);
    refuseWhile("btnFaBaoStrength",
                [this] { return chosenMaterials().empty() ? GameString::baGuaLuWindow_btnStrengthenFaBao : ""; });
}

void BaGuaLuWindow::chooseMaterial(std::size_t place) {
    // The picker works with bag positions, while the places hold item ids. Two units of the stack
    // at position 7 give taken[7] = 2.
    std::map<int, int> taken;  // units by position
    for (const std::uint32_t itemID : now_->materials)
        if (const Item material = playerInfo.getBag().getPlayerItemByID(itemID)) ++taken[material->Pos];
    selectEquipmentWindow.setAlreadySelectData(taken);
    selectEquipmentWindow.setEndFun(whileOpen([=, this](std::optional<int> pos) {
        // Closing the picker without a choice gives no position, and the place stays as it was.
        // Otherwise the position is turned back into an item id, which is what the places hold.
        const Item material = pos ? playerInfo.getBag().getPlayerItemByPos(*pos) : nullptr;
        if (material) now_->materials[place] = material->ItemID;
    }));
    openOver(getWindow(), selectEquipmentWindow, static_cast<int>(EquipmentType::FaBao));
}

// The plainest are eaten first.
void BaGuaLuWindow::addMaterials() {
    const Item eater = chosenItem();
    if (!eater) return;
    std::vector<Item> treasures;
    // A stack is spread into single units: a count of 3 gives three entries, so one stack can fill
    // three places.
    for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable)
        if (item->ItemTemplateInfo.type == ItemType::Equipment && eats(*item))
            treasures.insert(treasures.end(), static_cast<std::size_t>(item->Count), item);
    // Asked before the filter below, to tell a bag without treasures from one whose treasures are
    // not eaten unasked. The latter gets its own message at the end.
    if (treasures.empty()) return alert.show(noFoodFor(*eater));
    std::erase_if(treasures, [&](const Item& item) { return !isEatenUnasked(*item, *eater); });
    // Quality weighs more than level: quality 1 at level 5 goes before quality 2 at level 0. The
    // item id settles ties and keeps the units of a stack together.
    std::ranges::sort(treasures, {}, [](const Item& item) {
        return std::tuple(item->ItemTemplateInfo.quality, item->StrengthenLv, item->ItemID);
    });
    // Earlier choices are dropped. With two treasures the last two places stay empty; with six
    // only the first four are taken.
    now_->materials = {};
    for (std::size_t place = 0; place < std::min(mostMaterials, treasures.size()); ++place)
        now_->materials[place] = treasures[place]->ItemID;
    if (treasures.empty()) alert.show(GameString::zhuangBeiQiangHuaWindow_ZiDongTianJiaError);
}

void BaGuaLuWindow::feed() {
    const Item item = chosenItem();
    if (!item) return;
    const std::vector<Item> eaten = chosenMaterials();
    // The level is checked here because the button's own refusal looks only at whether something
    // was chosen.
    if (const std::string why = whyNotGrow(*item); !why.empty()) return alert.show(why);
    feedTreasure(*item, eaten, whileOpen([this](std::uint32_t itemID, int) {
        // The places are emptied only on the answer, so a refusal leaves the choice standing. This
        // happens even if blaze then finds another piece on show.
        now_->materials = {};
        blaze(itemID);
    }));
}
