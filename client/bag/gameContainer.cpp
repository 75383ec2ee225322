/*
 * Keeps items in a map by position and finds them by position, ID or template. The key must agree
 * with the position the item itself carries, so putItem() writes it before inserting. Units of a
 * template are summed anew for each question, unless groupItemCount() has made a table, which then
 * answers until it is dropped.
 */
#include "client/bag/gameContainer.h"

#include <algorithm>

#include "engine/lookUp.h"

void GameContainer::addItem(const Item& item) { PlayerItemTable.emplace(item->Pos, item); }

void GameContainer::removeItem(int pos) { PlayerItemTable.erase(pos); }

void GameContainer::putItem(const Item& item, int pos, const std::shared_ptr<Partner>& partner) {
    item->Pos = pos;
    item->Partner = partner;
    addItem(item);
}

void GameContainer::moveItem(int from, int to) {
    // Both pointers are taken first and keep the items alive while they are out of the map. With A
    // at 3 and B at 7, moving 3 to 7 leaves A at 7 and B at 3. Both places must be emptied before
    // the items go in, since addItem() does not replace.
    const Item first = getPlayerItemByPos(from), second = getPlayerItemByPos(to);
    if (!first || from == to) return;
    removeItem(from);
    removeItem(to);
    // The present partner is handed on, because putItem() would otherwise set it to none.
    putItem(first, to, first->Partner.lock());
    if (second) putItem(second, from, second->Partner.lock());
}

void GameContainer::clean() {
    PlayerItemTable.clear();
    cleanItemCountTable();
}

GameContainer::Item GameContainer::getPlayerItemByPos(int pos) const {
    const Item* const item = engine::lookUp(PlayerItemTable, pos);
    return item ? *item : nullptr;
}

GameContainer::Item GameContainer::getPlayerItemByID(std::uint32_t itemID) const {
    for (const auto& [pos, item] : PlayerItemTable)
        if (item->ItemID == itemID) return item;
    return nullptr;
}

GameContainer::Item GameContainer::getPlayerItemByTemplateID(std::uint16_t templateID) const {
    // The map is in order of position, so of several stacks the one with the lowest position is
    // returned.
    for (const auto& [pos, item] : PlayerItemTable)
        if (item->ItemTemplateID == templateID) return item;
    return nullptr;
}

int GameContainer::getPlayerItemNumByItemTemplateID(std::uint16_t templateID) const {
    if (itemCounts_) {
        const int* const count = engine::lookUp(*itemCounts_, templateID);
        return count ? *count : 0;
    }
    int units = 0;
    for (const auto& [pos, item] : PlayerItemTable)
        if (item->ItemTemplateID == templateID) units += item->Count;
    return units;
}

std::optional<int> GameContainer::getFirstEmptyPos() const {
    // Positions start at 1. With 1, 2 and 4 taken the answer is 3; places beyond Capacity are not
    // offered.
    for (int pos = 1; pos <= Capacity; ++pos)
        if (!PlayerItemTable.contains(pos)) return pos;
    return std::nullopt;
}

void GameContainer::groupItemCount() {
    itemCounts_.emplace();
    // A new entry starts at 0, so stacks of 20 and 5 of one template add up to 25.
    for (const auto& [pos, item] : PlayerItemTable) (*itemCounts_)[item->ItemTemplateID] += item->Count;
}
