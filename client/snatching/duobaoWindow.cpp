/*
 * Shows the treasures that the player can collect, one tab for each kind, and around the chosen
 * one the shards that it takes. Choosing goes through select(), which lets the old tree of shards
 * fold away before showTree() unfolds the new one. From there a shard leads to the dialog about it
 * and on to the snatching, and a full set to compose(). showData() redraws all this from
 * duobaoData whenever something has changed, and last of all brings the tutorial back in line with
 * what the player really has.
 */
#include "client/snatching/duobaoWindow.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>

#include "client/bag/itemDetailedWindow.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/alert.h"
#include "client/common/countDown.h"
#include "client/common/needs.h"
#include "client/common/rewardSlot.h"
#include "client/common/sceneManage.h"
#include "client/guide/guideWindow.h"
#include "client/lib/colorLib.h"
#include "client/lib/commonLib.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "client/snatching/duobaoData.h"
#include "client/snatching/newDuoBaoWindow1.h"
#include "client/text/gameString.h"
#include "engine/bitmapLabel.h"
#include "engine/dataList.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"
#include "model/snatchingRules.h"

DuobaoWindow duobaoWindow;

namespace {

// The layout has places shard1 to shard6; those that a treasure doesn't need are hidden.
constexpr int mostShards = 6;
constexpr std::size_t treasuresOnPage = 8;

// One kind of treasure for each tab.
constexpr struct {
    // Names the list, the node of its tab and, with "Ready" added, the mark on that tab.
    const char* list;
    EquipmentType::Value kind;
} tabs[] = {{"listFaBao", EquipmentType::FaBao}, {"listJingShu", EquipmentType::JingShu}};

Reward oneOf(std::uint16_t itemID) { return {GetGameItemType::Item, itemID, 1}; }

// The four plainest, and those of which the player has a shard.
std::vector<const ItemTemplate*> treasuresOf(EquipmentType::Value kind) {
    // A set, so a treasure of which several shards are held appears once. It also puts the ids in
    // order, which the stable sort below keeps among treasures of equal pinji.
    std::set<std::uint16_t> treasureIDs{37, 38, 41, 42};
    for (const auto& [shardID, count] : duobaoData.treasureShredTable())
        if (const ItemTemplate* const shard = count > 0 ? itemTemplateData.getItemTemplate(shardID) : nullptr)
            treasureIDs.insert(shard->hechengwu);
    std::vector<const ItemTemplate*> treasures;
    // Drops ids without a template and treasures of the other kind.
    for (const std::uint16_t id : treasureIDs)
        if (const ItemTemplate* const treasure = itemTemplateData.getItemTemplate(id);
            treasure && treasure->type == ItemType::Equipment && treasure->subType == kind)
            treasures.push_back(treasure);
    std::ranges::stable_sort(treasures, {}, &ItemTemplate::pinji);
    return treasures;
}

// Sub-steps of the tutorial.
constexpr int choosing = 2, composing = 5;

void leadTutorialTo(int subStep) {
    // Starts the lesson over and steps forward from its first sub-step, so it can lead back as
    // well as ahead: for sub-step 5 it goes on four times.
    guideWindow.initStep(MainStepType::DuoBao);
    for (int before = 1; before < subStep; ++before) guideWindow.goNextStep();
}

// The lessons of other features may wait for long.
bool isTaught() { return guideWindow.getMainStep() == MainStepType::DuoBao; }

}  // namespace

void DuobaoWindow::pushWindow() {
    if (!open("newDuoBaoWin2")) return;
    for (const char* const edge : {"nodeRight", "nodeClose"}) offsetNodeByDirection(*get(edge), 2);
    addMaskLayer(*get("dialog"), false)->setDepth(-1);
    // Looked up at each tap, since the player may have changed the tab in the meantime.
    const auto list = [this] { return get<KXDataList>(tabs[player_->tab].list); };
    onTap("btnPre", [list] { list()->turnToPage(list()->page() - 1); });
    onTap("btnNext", [list] { list()->turnToPage(list()->page() + 1); });
    // Turning a page must cause a redraw, or the arrows would still fit the old page.
    for (const auto& tab : tabs) get<KXDataList>(tab.list)->addEventPageLoad([](std::size_t) { dataChanged(); });
    onTap("btnCompose", [this] { compose(); });
    onTap("btnTruce", [this] { openDialog("trucePart"); });
    onTap("btnTruce1", [this] { makeTruce(packet::Protect::token); });
    onTap("btnTruce2", [this] { makeTruce(packet::Protect::ingots); });
    onTap("btnCloseDialog", [this] { get("dialog")->setVisible(false); });
    // The tutorial is about the first treasure of all.
    showTabs({{"tabFaBao", tabs[0].list}, {"tabJingShu", tabs[1].list}}, isTaught() ? 0 : player_->tab,
             [this](std::size_t tab) {
                 player_->tab = tab;
                 // The treasure chosen last may belong to the other tab or have dropped out of the
                 // list; then the first one shown is taken.
                 const bool collects =
                     std::ranges::count(treasuresOf(tabs[tab].kind), player_->treasureID, &ItemTemplate::itemID) > 0;
                 if (collects && !isTaught())
                     select(player_->treasureID);
                 else
                     selectFirst();
             });
}

void DuobaoWindow::showData() {
    setText("tiLi", fmt::to_string(playerInfo.getTiLi()));
    setText("yuanbao", fmt::to_string(playerInfo.getYuanBao()));
    setText("yuPai", fmt::to_string(playerInfo.getYuPai()));
    const int tokens = playerInfo.getBag().getPlayerItemNumByItemTemplateID(truceToken);
    setText("truceTokens", fmt::format("当前拥有:{}", tokens));
    setText("trucePaid", tokens ? "有免战牌，不必花" : "立即生效");
    // Nobody can take the last shard of a kind.
    const bool hasSpare =
        std::ranges::any_of(duobaoData.treasureShredTable(), [](const auto& shard) { return shard.second > 1; });
    setText("labTruceUse", hasSpare ? "免战两小时，没有人能来抢夺" : "没有多余的灵件，没人能来抢");
    showTreasures();
    // While the old tree folds away its shards are left as they are; showTree() fills in the new
    // ones.
    if (now_->treeShows) showShards();
    showTruce();
    // Comes last, as showTreasures() may just have chosen another treasure and this one judges by
    // the chosen one.
    keepTutorialInStep();
}

// ---- Treasures

void DuobaoWindow::showTreasures() {
    for (const auto& [list, kind] : tabs)
        get(fmt::format("{}Ready", list))
            ->setVisible(std::ranges::any_of(
                treasuresOf(kind), [](const ItemTemplate* treasure) { return duobaoData.canCompose(treasure); }));
    const auto& [list, kind] = tabs[player_->tab];
    const auto treasures = treasuresOf(kind);
    // The last shard of the chosen one may have gone into it; it stays in view while it shines.
    if (!get("composeAnimation")->visible() &&
        std::ranges::count(treasures, now_->treasureID, &ItemTemplate::itemID) == 0)
        selectFirst();
    get("labMore")->setVisible(treasures.size() + 2 <= treasuresOnPage);  // it needs the room of two
    auto* const pages = get<KXDataList>(list);
    pages->showRows(treasures, [this](Layout& row, const ItemTemplate* treasure) {
        showReward(row.get("item"), oneOf(treasure->itemID), [this, id = treasure->itemID] { select(id); });
        row.get("ready")->setVisible(duobaoData.canCompose(treasure));
        row.get("chosen")->setVisible(treasure->itemID == now_->treasureID);
    });
    // On the first drawing alone the list turns to the chosen treasure; later redraws leave the
    // player on the page he has turned to.
    if (!std::exchange(now_->listShows, true)) {
        // Pages count from 1: index 9 gives 9 / 8 + 1, page 2.
        const auto chosen = std::ranges::find(treasures, now_->treasureID, &ItemTemplate::itemID) - treasures.begin();
        pages->turnToPage(static_cast<std::size_t>(chosen) / treasuresOnPage + 1, 0);
    }
    get("btnPre")->setVisible(pages->page() > 1);
    get("btnNext")->setVisible(pages->page() < pages->pages());
}

void DuobaoWindow::select(std::uint16_t treasureID) {
    // now_ serves this opening, while player_ is what pushWindow() goes by when the window opens
    // again.
    now_->treasureID = player_->treasureID = treasureID;
    // With no tree in view the new one shows at once. Otherwise the old one is folded away first,
    // and timelineEnded() shows the new one after it. The flag drops right here, so that
    // showData() doesn't change the shards in the midst of it.
    if (!std::exchange(now_->treeShows, false)) return showTree();
    layout().run("hideTree");
}

void DuobaoWindow::selectFirst() {
    const auto& [list, kind] = tabs[player_->tab];
    const auto treasures = treasuresOf(kind);
    // On page 3 the first index is 16. If just 16 treasures are left, that index is past the end
    // and the very first is chosen.
    const std::size_t first = (get<KXDataList>(list)->page() - 1) * treasuresOnPage;
    select(treasures[first < treasures.size() ? first : 0]->itemID);  // that page may have gone with its last treasure
}

void DuobaoWindow::timelineEnded(const std::string& timeline) {
    if (timeline == "hideTree") showTree();
    Window::timelineEnded(timeline);
}

// ---- The shards of the chosen one

void DuobaoWindow::showTree() {
    now_->treeShows = true;
    // Filled before the timelines run, so that the tree unfolds with the right shards.
    showShards();
    const ItemTemplate& treasure = *itemTemplateData.getItemTemplate(now_->treasureID);
    // There is one arrangement for each number of shards, such as "places4" for four.
    get<Layout>("shards")->run(fmt::format("places{}", treasure.faBaoLingJian.size()));
    layout().run("showTree");
}

void DuobaoWindow::showShards() {
    // The chosen id must have a template; there is no check here.
    const ItemTemplate& treasure = *itemTemplateData.getItemTemplate(now_->treasureID);
    showReward(get("treasureItem"), oneOf(treasure.itemID),
               [this, id = treasure.itemID] { openOver(getWindow(), itemDetailedWindow, id); });
    setText("treasureName", treasure.itemName);
    get("treasureName")->setColor(getColorByQuality(treasure.quality));
    // The button can still be tapped while it refuses: compose() then says what is missing.
    get<MenuItem>("btnCompose")->setRefusing(!duobaoData.canCompose(&treasure));
    for (int place = 1; place <= mostShards; ++place) {
        Node* const shown = get(fmt::format("shard{}", place));
        shown->setVisible(place <= std::ssize(treasure.faBaoLingJian));
        if (!shown->visible()) continue;
        const std::uint16_t shardID = treasure.faBaoLingJian[static_cast<std::size_t>(place) - 1]->itemID;
        const int held = duobaoData.getTreasureShredCount(shardID);
        Node* const slot = shown->get("item");
        showReward(slot, oneOf(shardID), [this, shardID] { tapShard(shardID); });
        // A missing shard is grey and bears the sign for adding; a tap on it offers to snatch it.
        slot->get<Sprite>("icon")->setGrey(held == 0);
        slot->get<BitmapLabel>("count")->setText(fmt::to_string(held));
        slot->get("count")->setVisible(true);
        shown->get("add")->setVisible(held == 0);
    }
}

void DuobaoWindow::compose() {
    const ItemTemplate* const treasure = itemTemplateData.getItemTemplate(now_->treasureID);
    if (!treasure || get("composeAnimation")->visible()) return;  // a second tap on the same button
    if (!duobaoData.canCompose(treasure)) return alert.show(GameString::DuoBao_NoLingJian);
    // Asked before the request, as the finished treasure needs a place in the bag.
    if (!hasRoomForItem()) return;
    auto* const shine = get<Layout>("composeAnimation");
    // The treasure is remembered by id, because the player may choose another while it shines.
    // Only if he hasn't does the choice move on to the first one.
    shine->onTimelineEnd([this, shine, made = treasure->itemID](const std::string&) {
        shine->setVisible(false);
        if (now_->treasureID == made) selectFirst();
        dataChanged();
    });
    // Being visible doubles as the sign that composing is under way: compose() refuses a second
    // tap by it, and showTreasures() keeps the chosen treasure although its shards may be gone.
    shine->setVisible(true);
    shine->run("Default Timeline");
    // Sent while the animation runs; neither waits for the other.
    duobaoData.sendTreasurecompound(treasure->itemID);
}

// ---- What is asked over it: about a shard, or for a truce

void DuobaoWindow::openDialog(const char* part) {
    // Both parts share one dialog, so opening one hides the other.
    for (const char* const each : {"shardPart", "trucePart"}) get(each)->setVisible(std::string_view(each) == part);
    get("dialog")->setVisible(true);
}

void DuobaoWindow::tapShard(std::uint16_t shardID) {
    const int held = duobaoData.getTreasureShredCount(shardID);
    // The tutorial has led to a shard that is there already: it goes on with composing.
    if (held > 0 && guideWindow.isAt(MainStepType::DuoBao, 3)) return leadTutorialTo(composing);
    const ItemTemplate& shard = *itemTemplateData.getItemTemplate(shardID);
    showReward(get("shardItem"), oneOf(shardID), nullptr);
    get("shardItem")->get<Sprite>("icon")->setGrey(held == 0);
    setText("shardName", shard.itemName);
    get("shardName")->setColor(getColorByQuality(shard.quality));
    setText("shardCount", held ? fmt::format("当前拥有:{}", held) : "还没有这块灵件");
    setText("shardAbout", shard.des);
    get("btnSnatch")->setVisible(held == 0);
    // Set anew for each shard, since the one button serves them all.
    onTap("btnSnatch", [this, shardID] {
        get("dialog")->setVisible(false);
        openOver(getWindow(), newDuoBaoWindow1, shardID);
    });
    openDialog("shardPart");
}

void DuobaoWindow::makeTruce(packet::Protect::Kind kind) {
    // Whichever way is chosen, what it costs is checked first, and the dialog stays open if that
    // is lacking.
    if (kind == packet::Protect::token && !playerInfo.getBag().getPlayerItemNumByItemTemplateID(truceToken))
        return alert.show("背包中缺少免战牌");
    if (kind == packet::Protect::ingots && !playerInfo.isPointEnough(PlayerPoint::PT_YuanBao, truceIngots, true))
        return;
    get("dialog")->setVisible(false);
    duobaoData.sendProtect(kind);
}

void DuobaoWindow::showTruce() {
    get("truce")->setVisible(duobaoData.getIsProtect());
    auto* const label = get<TextLabel>("labTruce");
    // Without a truce a countdown from before must not run on in the hidden label.
    if (!duobaoData.getIsProtect()) return stopCountDown(label);
    countDown(label, secondsLeft(duobaoData.getProtectEndTime()), dataChanged, "免战还剩 %s");
}

// ---- The tutorial

// Its shard may have come another way, or its snatch may have got lost with the link.
void DuobaoWindow::keepTutorialInStep() {
    // The player is in the midst of a step while either of these is open, and moving the tutorial
    // would disturb it.
    if (get("dialog")->visible() || newDuoBaoWindow1.isOpen()) return;
    const bool ready = duobaoData.canCompose(itemTemplateData.getItemTemplate(now_->treasureID));
    // With all shards there, sub-steps 3 and 4 skip ahead to composing, and 5 is left alone. With
    // one missing, 3, 4 and 5 go back to choosing. Other sub-steps aren't touched.
    for (const int subStep : {3, 4, composing})
        if (guideWindow.isAt(MainStepType::DuoBao, subStep) && !(ready && subStep == composing))
            return leadTutorialTo(ready ? composing : choosing);
}

static const WayIn wayIn({.system = SysytemID::DuoBao,
                          .door = opens(duobaoWindow),
                          .waits = [] { return duobaoData.getNewDuoBaoTiShi(); },
                          .hidesHub = true});
