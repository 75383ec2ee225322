/*
 * Shows a piece of equipment and, as the player taps its materials, each step down its recipe
 * tree. now_->path holds these steps, and its last entry decides whether showData() draws a
 * finished piece, a recipe or the stages that drop it. walk() changes the path and plays "hide",
 * after which appear() redraws and plays "show"; now_->moving holds off redraws and further steps
 * in between. compose() sends the request, and onComplete() plays "merge" and goes one step back
 * up. A partner's tabs start a new path through select().
 */
#include "client/lineup/zhuanShuZhuangBeiWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/bag/attributeRows.h"
#include "client/bag/itemData.h"
#include "client/bag/itemTemplateData.h"
#include "client/campaign/instanceData.h"
#include "client/campaign/instanceScene.h"
#include "client/common/money.h"
#include "client/common/rewardSlot.h"
#include "client/common/smallLoading.h"
#include "client/forge/partWith.h"
#include "client/forge/xiLianJingLianData.h"
#include "client/lib/colorLib.h"
#include "client/lineup/wear.h"
#include "client/menu/menuData.h"
#include "client/net/netEventListeners.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"

ZhuanShuZhuangBeiWindow zhuanShuZhuangBeiWindow;

namespace {

constexpr std::size_t longestPath = 5;
constexpr int mostMaterials = 4;
// What he wears there serves as material too.
constexpr int kindsUsed[] = {EquipmentType::Weapon, EquipmentType::Chest, EquipmentType::Necklace};

Reward one(std::uint16_t itemID) { return {GetGameItemType::Item, itemID, 1}; }

// Whether the player can fight for it there by now. Elite stages open together with those of activities.
bool isReached(const Stage& stage) {
    // Common stages count up to getCompleteInstanceID(). Special ones need only the player level
    // that opens activities, while the rest must also lie before the scene of lastCompleted(): if
    // that has sceneID 4, a stage with sceneID 3 is reached and one with 4 isn't.
    if (stage.instanceType == InstanceType::common) return stage.instanceID <= playerInfo.getCompleteInstanceID();
    const OpenSystemInfo* const opening = menuData.getOpenSystemInfo(SysytemID::ActivityInstance);
    const bool open = opening && opening->openValue <= playerInfo.getPlayerLv();
    const Stage* const last = instanceData.lastCompleted();
    return open && (stage.instanceType == InstanceType::special || (last && stage.sceneID < last->sceneID));
}

}  // namespace

void ZhuanShuZhuangBeiWindow::setEndFun(std::function<void(bool composed)> endFun) {
    // The flag is read when the window ends, not here, so pieces made after this call are reported
    // too.
    Window::setEndFun([this, endFun = std::move(endFun)] {
        if (endFun) endFun(composed_);
    });
}

void ZhuanShuZhuangBeiWindow::pushWindow(std::uint16_t partnerTemplateID, std::uint16_t itemID, int firstTab) {
    if (!open("zhuanShuZhuangBei")) return;
    composed_ = false;
    now_->partnerTemplateID = partnerTemplateID;
    now_->path = {itemID};
    get("nodeProp")->setVisible(false);
    get("tabs")->setVisible(partnerTemplateID != 0);
    if (!partnerTemplateID) {
        setText("windowTitle", "装备合成");
        get("work")->setPosition(get("work")->position() - Point{44, 0});
    }
    onTap("btnGongNeng", [this] { compose(); });
    onTap("btnZhuangBei", [this] { equip(); });
    onTap("btnFanHui", [this] {
        if (now_->path.size() > 1) walk({now_->path.begin(), now_->path.end() - 1});
    });
    // Tabs count from 0 and kinds from 1: firstTab 1 opens tab 0, which comes back to select() as
    // kind 1. A firstTab of 0 would wrap round to a huge unsigned number.
    if (partnerTemplateID)
        showTabs({{"btnWuQi"}, {"btnFangJu"}, {"btnXiangLian"}}, static_cast<std::size_t>(firstTab - 1),
                 [this](std::size_t tab) { select(static_cast<int>(tab) + 1); });
}

// ---- Whose, and how many

std::shared_ptr<Partner> ZhuanShuZhuangBeiWindow::wearer() const {
    for (const auto& partner : playerInfo.getSortPartnerAry())
        if (partner->MobileItemID == now_->partnerTemplateID) return partner;
    return nullptr;
}

// Compares type and subType of each piece's template with the kind. If several match, the last one
// wins; the result is null if the partner has no info or no such piece.
const SpecialEquipmentAddition* ZhuanShuZhuangBeiWindow::exclusivePiece(int kind) const {
    const PartnerItemInfo* const info = partnerInfoData.getPartnerItemInfo(now_->partnerTemplateID);
    const SpecialEquipmentAddition* found = nullptr;
    if (info)
        for (const SpecialEquipmentAddition* const piece : info->SpecialEqupmentAdditions)
            if (const ItemTemplate* const item = itemTemplateData.getItemTemplate(piece->itemID);
                item && item->type == ItemType::Equipment && item->subType == kind)
                found = piece;
    return found;
}

// What the partner wears counts too.
int ZhuanShuZhuangBeiWindow::owned(std::uint16_t itemID) const {
    // One in the bag and one on the partner give 2, enough for a recipe that needs 2. usedFor()
    // has to look in the same places, or it would find fewer pieces than were counted here.
    int count = playerInfo.getBag().getPlayerItemNumByItemTemplateID(itemID);
    if (const auto partner = wearer())
        for (const int kind : kindsUsed)
            if (const auto worn = partner->EquipmentBar.getPlayerItemByPos(kind))
                count += worn->ItemTemplateID == itemID;
    return count;
}

// ---- The way down

void ZhuanShuZhuangBeiWindow::select(int kind) {
    const SpecialEquipmentAddition* const piece = exclusivePiece(kind);
    now_->kind = kind;
    now_->path.clear();
    // Without a piece of this kind the path stays empty, and showData() hides "root". appear()
    // also clears moving, so a tab chosen in the middle of a walk is drawn at once.
    if (piece) now_->path.push_back(piece->itemID);
    appear();
}

// Takes the whole new path, whether longer or shorter. A sixth step is refused, as showPath()
// fills only nodeEquipment0 to nodeEquipment4.
void ZhuanShuZhuangBeiWindow::walk(std::vector<std::uint16_t> path) {
    if (now_->moving || path.size() > longestPath) return;
    now_->path = std::move(path);
    // The path has changed already while the old page is still going away; without this flag a
    // showData() in between would draw the new item on it.
    now_->moving = true;
    auto* const page = get<Layout>(get("nodeTuJing")->visible() ? "nodeTuJing" : "nodeTree");
    page->onTimelineEnd([this](const std::string& timeline) {
        // appear() plays "show" on the page as well; without the name check the end of that could
        // call appear() again.
        if (timeline == "hide") appear();
    });
    page->run("hide");
}

// Clears moving first, as showData() does nothing while it is set. Visibility is asked afterwards,
// because showData() decides which page is on.
void ZhuanShuZhuangBeiWindow::appear() {
    now_->moving = false;
    showData();
    for (const char* const page : {"nodeTree", "nodeTuJing"})
        if (get(page)->visible()) get<Layout>(page)->run("show");
}

// ---- What is shown

void ZhuanShuZhuangBeiWindow::showData() {
    if (now_->moving) return;
    for (int kind = 1; now_->partnerTemplateID && kind <= 3; ++kind) {
        const auto* const piece = exclusivePiece(kind);
        get(fmt::format("imgTiShi{}", kind))
            ->setVisible(piece && itemTemplateData.checkTreeHadComposite(piece->itemID, now_->partnerTemplateID));
    }
    showPath();
    const ItemTemplate* const item = now_->path.empty() ? nullptr : itemTemplateData.getItemTemplate(now_->path.back());
    // Only the first step can count as owned. A material further down is shown with its recipe or
    // its stages even if the player has some.
    const SpecialEquipmentAddition* const piece = now_->path.size() == 1 ? exclusivePiece(now_->kind) : nullptr;
    const bool has = item && piece && owned(item->itemID) > 0;
    const bool isMade = item && itemTemplateData.getEquipmentCompositeInfo(item->itemID);
    get("root")->setVisible(item != nullptr);
    get("nodeHadEquipment")->setVisible(has);
    get("nodeTree")->setVisible(!has && isMade);
    get("nodeTuJing")->setVisible(item && !has && !isMade);
    if (!item) return;

    const auto attributes = getAttStringAry(*item, 0);
    showReward(get("bgRoot"), one(item->itemID), [this, tells = !attributes.empty()] {
        get("nodeProp")->setVisible(tells && !get("nodeProp")->visible());
    });
    setText("labZhuangbei", item->itemName);
    get("labZhuangbei")->setColor(getColorByQuality(item->quality));
    // Closes the box that an earlier item may have left open, since its texts aren't replaced
    // here.
    if (attributes.empty()) get("nodeProp")->setVisible(false);
    if (!attributes.empty()) {
        setText("labPropName", attributes[0].label);
        setText("labProp1", fmt::to_string(attributes[0].value));
        setText("labProp2", fmt::format("每级 +{}", attributes[0].growth));
    }
    if (has) setText("labPropAddition", piece->des);
    if (!has && isMade) showTree(item->itemID);
    if (!has && !isMade) showStages(item->itemID);
}

void ZhuanShuZhuangBeiWindow::showPath() {
    for (std::size_t step = 0; step < longestPath; ++step) {
        const bool used = step < now_->path.size();
        get(fmt::format("nodeEquipment{}", step))->setVisible(used);
        if (!used) continue;
        get(fmt::format("imgSelected{}", step))->setVisible(step + 1 == now_->path.size());
        // A tap cuts off what lies behind that step: on a path of three, step 0 leaves just the
        // first item. The last step is the one on view, so tapping it does nothing.
        showReward(get(fmt::format("bgSelectedEquipment{}", step)), one(now_->path[step]), [this, step] {
            if (step + 1 < now_->path.size())
                walk({now_->path.begin(), now_->path.begin() + static_cast<std::ptrdiff_t>(step) + 1});
        });
    }
}

// There is one layout for each number of materials, with nodes counted from 1: three materials use
// item1 to item3 of tree3. The item must have a recipe, which showData() makes sure of.
void ZhuanShuZhuangBeiWindow::showTree(std::uint16_t itemID) {
    const EquipmentCompositeInfo& recipe = *itemTemplateData.getEquipmentCompositeInfo(itemID);
    const auto materials = recipe.materials();
    for (int count = 1; count <= mostMaterials; ++count)
        get(fmt::format("tree{}", count))->setVisible(count == static_cast<int>(materials.size()));
    auto* const tree = get<Layout>(fmt::format("tree{}", materials.size()));
    // onComplete() plays "merge" on this same layout, so it goes back to "rest" before it is
    // filled again.
    tree->run("rest");
    bool complete = true;
    for (int slot = 1; const auto& [materialID, needed] : materials) {
        const int have = owned(materialID);
        // A single shortage turns the button off: needs of 2 and 1 against 2 and 0 owned give
        // false. The price plays no part here; compose() checks it at the tap.
        complete = complete && have >= needed;
        showNeed(tree->get(fmt::format("item{}", slot)),
                 {GetGameItemType::Item, materialID, static_cast<std::uint32_t>(needed)},
                 static_cast<std::uint32_t>(have), [this, id = materialID] {
                     auto path = now_->path;
                     path.push_back(id);
                     walk(std::move(path));
                 });
        tree->get(fmt::format("imgTreeTiShi{}", slot))
            ->setVisible(itemTemplateData.checkTreeHadComposite(materialID, now_->partnerTemplateID, needed));
        ++slot;
    }
    showPrice(get("cost"), PlayerPoint::PT_GameToken, recipe.tongqian);
    get<MenuItem>("btnGongNeng")->setEnabled(complete);
}

// Shows the first three stages at most. One that isn't reached keeps its name but gets a label in
// place of the button.
void ZhuanShuZhuangBeiWindow::showStages(std::uint16_t itemID) {
    const auto stages = instanceData.getDropInstances(one(itemID));
    get("nowhere")->setVisible(stages.empty());
    for (std::size_t place = 1; place <= 3; ++place) {
        const auto name = [place](const char* node) { return fmt::format("{}{}", node, place); };
        const Stage* const stage = place <= stages.size() ? stages[place - 1] : nullptr;
        get(name("place"))->setVisible(stage != nullptr);
        if (!stage) continue;
        const bool reached = isReached(*stage);
        setText(name("labInstance"), stage->instanceName);
        get(name("labClose"))->setVisible(!reached);
        get(name("btnInstance"))->setVisible(reached);
        onTap(name("btnInstance"), [stage] { gotoStage(*stage); });
    }
    get("btnFanHui")->setVisible(now_->path.size() > 1);
}

// ---- Making it, and putting it on

void ZhuanShuZhuangBeiWindow::compose() {
    if (now_->moving) return;
    const std::uint16_t itemID = now_->path.back();
    if (!playerInfo.isPointEnough(PlayerPoint::PT_GameToken,
                                  itemTemplateData.getEquipmentCompositeInfo(itemID)->tongqian, true))
        return;
    // The pieces are named for partWith() only; the request itself carries just the item and the
    // partner, 0 meaning none. The wearer is looked up when the callback runs, not at the tap.
    partWith(usedFor(itemID), whileOpen([=, this] {
                 const auto partner = wearer();
                 itemData.sendEquipmentComposite(itemID, partner ? static_cast<std::uint32_t>(partner->partnerID) : 0);
             }));
}

// Those of the bag go first, and of these the ones that have gained nothing.
std::vector<std::shared_ptr<PlayerItem>> ZhuanShuZhuangBeiWindow::usedFor(std::uint16_t itemID) const {
    std::vector<std::shared_ptr<PlayerItem>> used;
    for (const auto& [materialID, needed] : itemTemplateData.getEquipmentCompositeInfo(itemID)->materials()) {
        std::vector<std::shared_ptr<PlayerItem>> pieces;
        for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable)
            if (item->ItemTemplateID == materialID) pieces.push_back(item);
        // false sorts before true, and a stable sort keeps the bag's order among equals.
        std::ranges::stable_sort(pieces, {}, [](const auto& item) { return xiLianJingLianData.hasGained(*item); });
        if (const auto partner = wearer())
            for (const int kind : kindsUsed)
                if (const auto worn = partner->EquipmentBar.getPlayerItemByPos(kind);
                    worn && worn->ItemTemplateID == materialID)
                    pieces.push_back(worn);
        // With 2 needed, and one plain piece, one that has gained something and one worn, the cut
        // spares the worn one.
        if (pieces.size() > static_cast<std::size_t>(needed)) pieces.resize(static_cast<std::size_t>(needed));
        used.insert(used.end(), pieces.begin(), pieces.end());
    }
    return used;
}

const Receives<&ZhuanShuZhuangBeiWindow::onComplete> receivesComposited{zhuanShuZhuangBeiWindow};
// Ends the loading sign before the checks, so it goes away even if the player has moved on to
// another item. The animation runs only if the answer is about the item on view.
void ZhuanShuZhuangBeiWindow::onComplete(const packet::EquipmentComposited& answer) {
    smallLoading.endLoading();
    if (!isOpen() || now_->moving || now_->path.empty() || now_->path.back() != answer.equipmentID) return;
    composed_ = true;
    now_->moving = true;
    const auto materials = itemTemplateData.getEquipmentCompositeInfo(answer.equipmentID)->materials();
    auto* const tree = get<Layout>(fmt::format("tree{}", materials.size()));
    tree->onTimelineEnd([this](const std::string& timeline) {
        if (timeline != "merge") return;
        // Has to be cleared before walk(), which refuses to start while it is set. Below the top
        // the player returns to the item this one is a material for; at the top the page is
        // redrawn in place.
        now_->moving = false;
        if (now_->path.size() > 1) return walk({now_->path.begin(), now_->path.end() - 1});
        showData();
    });
    tree->run("merge");
}

// owned() counts a worn piece too, but only one from the bag can be put on; without it the tap
// does nothing. The window stays open if wear() returns false.
void ZhuanShuZhuangBeiWindow::equip() {
    const auto partner = wearer();
    const auto item = playerInfo.getBag().getPlayerItemByTemplateID(now_->path.back());
    if (partner && item && wear(*partner, *item)) close();
}
