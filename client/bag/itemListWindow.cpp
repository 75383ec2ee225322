/*
 * Lists what the player owns, one tab for each kind, and starts what can be done with a row.
 * pushWindow shows the group of tabs the wanted one belongs to; the chosen tab is kept in
 * now_->tab, and showData fills its list from there. Partners and their shreds come from
 * playerInfo, the other tabs from itemsOf. Row buttons either open another window over this one
 * or, after checks, send a request. The objects at the end are the ways in from the menu.
 */
#include "client/bag/itemListWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/bag/diaoluoWindow.h"
#include "client/bag/itemData.h"
#include "client/bag/itemRows.h"
#include "client/bag/itemTemplateData.h"
#include "client/bag/sellWindow.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/gainsWindow.h"
#include "client/common/needs.h"
#include "client/common/rewardSlot.h"
#include "client/forge/growth.h"
#include "client/guide/guideWindow.h"
#include "client/lib/colorLib.h"
#include "client/lineup/formationData.h"
#include "client/menu/menuData.h"
#include "client/menu/menuWindow.h"
#include "client/menu/wayIn.h"
#include "client/partner/equipmentHint.h"
#include "client/partner/partnerDetailedWindow.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/partnerJinJieWindow.h"
#include "client/partner/partnerShengJiWindow.h"
#include "client/player/playerInfo.h"
#include "client/shops/shopDuiHuanWindow.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/format.h"
#include "engine/sprite.h"
#include "model/growthRules.h"
#include "model/itemRules.h"

ItemListWindow itemListWindow;

namespace {

// Pages with the same group are shown together as the tabs of one opening.
struct Page {
    ListItemType::Value tab;
    const char *group, *button, *list;
};
// The order here is the order of the tabs. The texts are names of nodes in the layout and must be
// spelled as they are there.
constexpr Page pages[] = {
    {ListItemType::Partner, "nodePartner", "btnPartner", "listPartner"},
    {ListItemType::PartnerShred, "nodePartner", "btnPartnerShred", "listPartnerShred"},
    {ListItemType::Equipment, "nodeEquipment", "btnEquipment", "listEquipment"},
    {ListItemType::EquipmentShred, "nodeEquipment", "btnEquipmetnShred", "listEquipmentShred"},
    {ListItemType::XiaoHaoPin, "nodeBeiBao", "btnXiaoHP", "listXiaoHP"},
    {ListItemType::Chest, "nodeBeiBao", "btnBaoXiang", "listBaoXiang"},
    {ListItemType::Gift, "nodeBeiBao", "btnHaoGanWu", "listHaoGanWu"},
    {ListItemType::Other, "nodeBeiBao", "btnZaWu", "listZaWu"},
};
// The result of find is used unchecked, so each tab the window is opened with needs a row in
// pages.
const Page& pageOf(ListItemType::Value tab) { return *std::ranges::find(pages, tab, &Page::tab); }

// Shared by the lists of partners and of their shreds, so the rows of both need these nodes.
void showHim(Layout& row, const PartnerItemInfo& info) {
    row.setText("labName", info.name);
    row.get("labName")->setColor(getInkByQuality(info.quality));
    actionManage.setPartnerZhiYeIcon(row.get<Sprite>("imgZhiYe"), info.itemID);
    row.setText("labKind", GameString::PartnerType[info.type]);
    row.setText("digitalZiZhi", std::to_string(info.zizhi));
}

// At the highest level a book that only gives exp has nothing left to teach.
bool teachesNothing(const ItemTemplate& item) {
    // getMaxExp() is 0 at the highest level. A thing without a list of contents gives false, and
    // so does a book that brings anything besides exp.
    const auto* const things = itemTemplateData.getChestItemAry(item.itemID);
    return playerInfo.getMaxExp() == 0 && things && std::ranges::all_of(*things, [](const Chest::Item& thing) {
               return thing.itemType == GetGameItemType::Point && thing.itemID == PlayerPoint::PT_Exp;
           });
}

}  // namespace

void ItemListWindow::pushWindow(ListItemType::Value tab) {
    if (!open("ItemListWindow")) return;
    playerInfo.refreshSortPartnerAry();  // while it is open, whoever rises keeps his row
    std::vector<Tab> tabs;
    std::vector<ListItemType::Value> kinds;
    for (const Page& page : pages) {
        // Compares the texts, not the pointers. A group is set visible once for each of its pages,
        // with the same result.
        const bool belongs = std::string_view(page.group) == pageOf(tab).group;
        get(page.group)->setVisible(belongs);
        if (!belongs) continue;
        // tabs and kinds grow together, so an index means the same page in both.
        tabs.push_back({page.button, page.list});
        kinds.push_back(page.tab);
    }
    // For Chest the kinds are XiaoHaoPin, Chest, Gift and Other, which gives 1.
    const auto chosen = static_cast<std::size_t>(std::ranges::find(kinds, tab) - kinds.begin());
    // kinds is captured as a copy, because the vector ends with this call while the tabs are still
    // tapped later.
    showTabs(tabs, chosen, [=, this](std::size_t index) { now_->tab = kinds[index]; });
    onTap("btnSell", [this] { openOver(getWindow(), sellWindow, now_->tab); });
}

void ItemListWindow::showData() {
    // Neither partners nor their shreds lie in the bag, so selling and the room in it don't
    // concern these tabs.
    const bool partners = now_->tab == ListItemType::Partner || now_->tab == ListItemType::PartnerShred;
    get("btnSell")->setVisible(!partners);
    get("htmlMaxCount")->setVisible(!partners);
    const GameContainer& bag = playerInfo.getBag();
    // Counts the whole bag, not only the things of this tab. The colour turns as soon as the bag
    // is full.
    setText("htmlMaxCount", format(GameString::BagMaxCapacity, bag.Count(), GameContainer::Capacity));
    get("htmlMaxCount")->setColor(bag.Count() < GameContainer::Capacity ? getInkByQuality(1) : colorLib::BadInk);
    if (now_->tab == ListItemType::Partner) return showPartners();
    if (now_->tab == ListItemType::PartnerShred) return showPartnerShreds();
    showItems();
}

void ItemListWindow::showPartners() {
    const auto& partners = playerInfo.getSortPartnerAry();
    setText("htmlLabelCount",
            format(GameString::ListCurCount, partners.size()) + "/" + std::to_string(MaxPartnerCount));
    get<KXDataList>("listPartner")->showRows(partners, [this](Layout& row, const std::shared_ptr<Partner>& partner) {
        const PartnerItemInfo& info = *partner->partnerItemInfo;
        // The copy in the inner lambda holds the partner himself, so the row can still open him if
        // the list changes meanwhile.
        showReward(row.get("imgHead"), {GetGameItemType::Partner, info.itemID, 1},
                   [=, this] { openOver(getWindow(), partnerDetailedWindow, partner); });
        showHim(row, info);
        row.setText("digitalLv", fmt::format("Lv.{}", partner->level));
        row.setText("labAttack", std::to_string(partner->Attack));
        row.setText("labDefense", std::to_string(partner->Defense));
        row.setText("labHp", std::to_string(partner->HP));
        row.get("imgZhan")->setVisible(formationData.partnerIsFormation(partner->partnerID));
        // The lambda holds a reference to the template, not to the partner, so the template has to
        // outlive the row.
        refuseWhile(row.get<MenuItem>("btnJinJie"), [&info] { return whyNotAdvance(info); });
        // Told by template, so each partner of this kind has the button disabled.
        row.get<MenuItem>("btnShengJi")->setEnabled(info.itemID != feedingPartner);
        onTap(row.get<MenuItem>("btnJinJie"), [this, id = partner->partnerID] { advance(id); });
        onTap(row.get<MenuItem>("btnShengJi"),
              [this, id = partner->partnerID] { openOver(getWindow(), partnerShengJiWindow, id); });
    });
}

void ItemListWindow::showPartnerShreds() {
    struct Pieces {
        const PartnerItemInfo* info;
        std::uint32_t have;
    };
    std::vector<Pieces> all;
    for (const auto& [templateID, count] : playerInfo.getPartnerShred())
        if (const auto* const info = partnerInfoData.getPartnerItemInfo(templateID); info && count > 0)
            all.push_back({info, static_cast<std::uint32_t>(count)});
    std::ranges::stable_sort(all, {}, [](const Pieces& pieces) {
        // false sorts before true, so those with enough shreds come first; then higher zizhi, then
        // more shreds. One with 30 of 30 stands before one with 50 of 80, whatever their zizhi.
        // Equals keep the order they came in.
        return std::tuple(pieces.have < shredsNeeded(*pieces.info), -pieces.info->zizhi, -int(pieces.have));
    });
    // The number of different partners, not of shreds.
    setText("htmlLabelCount", format(GameString::ListCurCount, all.size()));
    get<KXDataList>("listPartnerShred")->showRows(all, [this](Layout& row, const Pieces& pieces) {
        const PartnerItemInfo& info = *pieces.info;
        showReward(row.get("imgHead"), {GetGameItemType::Partner, info.itemID, 1},
                   [this, id = info.itemID] { openOver(getWindow(), partnerDetailedWindow, id); });
        showHim(row, info);
        placeKind(row);
        row.setText("labDes", format(GameString::itemEasyDesTip_shred, shredsNeeded(info), info.name));
        showPieces(row, pieces.have, shredsNeeded(info));
        // Here and below the id is copied, since `all` and its entries end with this call.
        onTap(row.get<MenuItem>("btnDialLuo"), [this, id = info.itemID] {
            openOver(getWindow(), diaoluoWindow, Reward{GetGameItemType::PartnerShred, id, 1});
        });
        onTap(row.get<MenuItem>("btnHeCheng"), [id = info.itemID] {
            // A composed partner needs a place among the partners, so room for one is asked for
            // before sending.
            if (playerInfo.checkPartnerCount(1)) partnerInfoData.sendCompositePartner(id);
        });
    });
}

// Equipment that grows stays where the player found it. Only a new piece puts all in order again.
std::vector<OwnedItem> ItemListWindow::itemsInPlace() {
    auto items = itemsOf(now_->tab);
    // The other tabs take the order of itemsOf as it is.
    if (now_->tab != ListItemType::Equipment) return items;
    auto& places = now_->places;
    // While every piece has a remembered place, the list follows those places. A sold piece only
    // leaves a gap: of places 0, 1, 2 the rest keep 0 and 2. On the first showing nothing is
    // remembered yet, so the numbering below is made.
    if (std::ranges::all_of(items, [&](const OwnedItem& item) { return places.contains(item->ItemID); })) {
        std::ranges::sort(items, {}, [&](const OwnedItem& item) { return places.at(item->ItemID); });
        return items;
    }
    places.clear();
    // The size is taken before the insertion, so the places run 0, 1, 2 and so on.
    for (const OwnedItem& item : items) places.emplace(item->ItemID, places.size());
    return items;
}

void ItemListWindow::showItems() {
    const auto items = itemsInPlace();
    // Pieces that are worn take no room in the bag; of the rest, many lie in one.
    setText("htmlLabelCount", now_->tab == ListItemType::Equipment
                                  ? format(GameString::ListPageCount, items.size()) + "，含穿戴"
                                  : fmt::format("本页 {} 格", items.size()));
    // Which columns and buttons a row has depends on the tab, so the branches below must match the
    // layout of the list chosen here.
    get<KXDataList>(pageOf(now_->tab).list)->showRows(items, [this](Layout& row, const OwnedItem& item) {
        if (now_->tab == ListItemType::Equipment) {
            showEquipment(row, item, getWindow());
            row.setText("btnXiLian", isTreasure(item->ItemTemplateInfo) ? "精 炼" : "洗 炼");
            // Each handler holds its own copy of the pointer, so the reason is asked of the item
            // as it is then, after strengthening too.
            refuseWhile(row.get<MenuItem>("btnQiangHua"), [item] { return whyNotStrengthen(*item); });
            refuseWhile(row.get<MenuItem>("btnXiLian"), [item] { return whyNotReforge(*item); });
            onTap(row.get<MenuItem>("btnQiangHua"), [=, this] { openStrengthening(getWindow(), *item); });
            onTap(row.get<MenuItem>("btnXiLian"), [=, this] { openReforging(getWindow(), *item); });
        } else if (now_->tab == ListItemType::EquipmentShred) {
            showEquipmentShred(row, item, getWindow());
            onTap(row.get<MenuItem>("btnDialLuo"), [this, id = item->ItemTemplateID] {
                openOver(getWindow(), diaoluoWindow, Reward{GetGameItemType::Item, id, 1});
            });
            onTap(row.get<MenuItem>("btnHeCheng"), [=, this] { compose(*item); });
        } else {
            showThing(row, item, getWindow());
            // A key is spent by opening a chest, so it has no use button of its own.
            const bool isKey = item->ItemTemplateInfo.subType == ConsumableItemType::Key;
            row.get("btnUse")->setVisible(now_->tab != ListItemType::Other && !isKey);
            onTap(row.get<MenuItem>("btnUse"), [=, this] { use(item); });
        }
    });
}

// The tutorial leads here and, after the advance, back to where the player came from.
void ItemListWindow::advance(std::int64_t partnerID) {
    using namespace MainStepType;
    // Remembered before the window opens, since the step may have moved on by the time it closes.
    const bool taught = guideWindow.getIsGuide() && guideWindow.getMainStep() == HuoBanJinJie;
    partnerJinJieWindow.setEndFun([=, this] {
        // Stays here if this wasn't part of the tutorial, or if the step is still the same because
        // the player closed the window without advancing. Otherwise this window and the menu both
        // close.
        if (!taught || guideWindow.getMainStep() == HuoBanJinJie) return;
        popWindow();
        menuWindow.popWindow();
    });
    openOver(getWindow(), partnerJinJieWindow, partnerID);
}

void ItemListWindow::compose(const PlayerItem& shred) {
    // The composed piece needs a place, so without room the shreds are left alone.
    if (!hasRoomForItem()) return;
    itemData.sendItemShredComposite(static_cast<std::uint8_t>(shred.Pos));
}

// The order of the checks decides what the player is told: gifts leave for another window first,
// then comes a book with nothing to teach, then missing room, then missing keys. Only a stack asks
// how many to use.
void ItemListWindow::use(const OwnedItem& item) {
    if (now_->tab == ListItemType::Gift) return giveAway();
    if (teachesNothing(item->ItemTemplateInfo)) return alert.show("您已是最高等级，读了也长不了经验");
    if (isContainer(item->ItemTemplateInfo) && !hasRoomForGains()) return;
    // 0 means that not even one can be used now, so asking for a number would be pointless.
    if (!itemData.mostUsable(*item)) return alert.show(GameString::itemData_openChest4);
    if (item->Count == 1) return consume(item->ItemID, 1);
    // No count comes back if the player gives up, and then nothing is used. The count travels as
    // one byte, so it may not pass 255. The function is set before the window opens, so that it
    // belongs to this item.
    shopDuiHuanWindow.setEndFun([this, itemID = item->ItemID](std::optional<std::uint32_t> count) {
        if (count) consume(itemID, static_cast<std::uint8_t>(*count));
    });
    openOver(getWindow(), shopDuiHuanWindow, ShopType::ItemUse, item->ItemID);
}

void ItemListWindow::consume(std::uint32_t itemID, std::uint8_t count) {
    // Looked up anew by id: while the player chose a count the item may have moved or gone, and an
    // old position could mean something else.
    const auto item = playerInfo.getBag().getPlayerItemByID(itemID);
    if (!item) return;
    const auto pos = static_cast<std::uint8_t>(item->Pos);
    // Things without contents need no answer here; only a chest has gains to show.
    if (!isContainer(item->ItemTemplateInfo)) return itemData.sendUseItem(pos, count);
    itemData.sendOpenChest(pos, count, whileOpen([this](const std::vector<Reward>& gains) {
                               openOver(getWindow(), mutilGetItemNotice, gains);
                           }));
}

// Gifts are for the generals, who are visited from the ring menu.
void ItemListWindow::giveAway() {
    // Until that system opens, the player is told what opens it and stays in the list.
    if (opensLater(SysytemID::MingJiang))
        return alert.show(format(GameString::mingJiangWindow_BeiBaoTiaoZhuang,
                                 menuData.getOpenSystemInfo(SysytemID::MingJiang)->openValue));
    // The way leads through the ring menu, so without it nothing happens, and the list stays.
    if (!menuWindow.isOpen()) return;
    // The list goes first, so that the menu leads on from itself and not from beneath this window.
    popWindow();
    menuWindow.gotoWindow(SysytemID::MingJiang);
}

// The three ways in share one window and differ in the tab they start with, which also decides the
// group of tabs shown. They stand below itemListWindow, which is therefore constructed before
// them.
static const WayIn toThings({.system = SysytemID::BeiBao, .door = opens(itemListWindow, ListItemType::XiaoHaoPin)});
static const WayIn toEquipment({.system = SysytemID::HeCheng, .door = opens(itemListWindow, ListItemType::Equipment)});
// Only this way in has a `waits` condition, anyPieceWaits.
static const WayIn toPartners({.system = SysytemID::JuXianTai,
                               .door = opens(itemListWindow, ListItemType::Partner),
                               .waits = anyPieceWaits});
