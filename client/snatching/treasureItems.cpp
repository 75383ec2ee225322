/*
 * Builds both kinds of icon around the same treasureSlot layout. Each constructor adds the slot
 * and then fills it through setPlayerItem, which can be called again later to show something else.
 * Taps are taken by the slot's frame.
 */
#include "client/snatching/treasureItems.h"

#include "client/bag/itemTemplateData.h"
#include "client/common/rewardSlot.h"
#include "client/lib/screen.h"
#include "client/snatching/duobaoData.h"

namespace {

void addSlot(Node& widget) { widget.setSize(widget.add(Layout::read("treasureSlot"))->size()); }

Reward rewardOf(std::uint16_t itemID) { return {GetGameItemType::Item, itemID, 1}; }

void onTap(const Node& widget, std::function<void()> tapped) {
    Screen::onTap(widget.get<MenuItem>("frame"), std::move(tapped));
    widget.get("frame")->setTouchEnabled(true);
}

}  // namespace

ItemTreasureItem::ItemTreasureItem(const ItemTemplate* item) {
    // The slot has to be there first, since setPlayerItem looks it up by name.
    addSlot(*this);
    setPlayerItem(item);
}
void ItemTreasureItem::setPlayerItem(const ItemTemplate* item) {
    showReward(get("slot"), rewardOf(item ? item->itemID : std::uint16_t{0}), nullptr);
}
void ItemTreasureItem::addClickHandler(std::function<void()> tapped) { onTap(*this, std::move(tapped)); }

PlayerTreasureItem::PlayerTreasureItem(const ComposeTimer* timer, int count) {
    addSlot(*this);
    setPlayerItem(timer, count);
}
// A missing timer and an unknown template both end as item 0, the empty frame. For an item that
// stacks, a NeedNum of 5 and a count of 3 go to showNeed; with a max_superimposition of 1 the
// count is ignored. The timer is read only where an item was found, which proves that it isn't
// null.
void PlayerTreasureItem::setPlayerItem(const ComposeTimer* timer, int count) {
    const ItemTemplate* const item = timer ? itemTemplateData.getItemTemplate(timer->ItemTemplateID) : nullptr;
    const Reward shown = rewardOf(item ? item->itemID : std::uint16_t{0});
    // Of what doesn't stack there is only one.
    if (item && item->max_superimposition > 1)
        showNeed(get("slot"), {shown.type, shown.itemID, static_cast<std::uint32_t>(timer->NeedNum)},
                 static_cast<std::uint32_t>(count), nullptr);
    else
        showReward(get("slot"), shown, nullptr);
}
void PlayerTreasureItem::addClickHandler(std::function<void()> tapped) { onTap(*this, std::move(tapped)); }
void PlayerTreasureItem::setEnabled(bool enabled) { get<MenuItem>("frame")->setEnabled(enabled); }
