/*
 * Keeps what each player carries, as a map from position to item, and tells the client when units
 * come or go. The map is reached through bagOf, which fills it on first use. Gains are weighed by
 * positionsFor, on which bagHasRoom and bagTakes rely, and put in by addItem. Units leave through
 * takeAt, on which takeItem and useUp build to hand back the gems of what goes. pickUp and layDown
 * change the map without a packet.
 */
#include "server/bag.h"

#include <algorithm>
#include <map>
#include <tuple>

#include "engine/gameTable.h"
#include "model/forgeRules.h"
#include "model/itemRules.h"
#include "server/reforging.h"
#include "server/snatching.h"

namespace {

const engine::GameTable<&ItemTemplateRow::itemID> templates{"xml/item.xml"};

struct Bag {
    std::map<int, BagItem> items;  // by position
    std::uint32_t lastItemID = 0;

    // Gems set in a dropped item go with it. lastItemID stays, so a bag emptied here doesn't get
    // the first equipment again.
    void forgetUnknown() {
        std::erase_if(items, [](const auto& held) { return !templates.find(held.second.item.templateID); });
        for (auto& [pos, row] : items) forgetUnknownGems(row.gems);
    }
};

// As many as the template allows and a packet can tell.
std::uint32_t stackOf(std::uint16_t templateID) {
    const ItemTemplateRow* const item = templates.find(templateID);
    // The upper bound keeps counts within their one byte: a template that allows 999 gives 255,
    // one that allows 0 gives 1.
    return item ? std::clamp<std::uint32_t>(item->max_superimposition, 1, 255) : 1;
}

// Positions start at 1, so 0 can mean that none up to `last` is free.
int emptyPos(const Bag& bag, int last = BagSlotCount) {
    for (int pos = 1; pos <= last; ++pos)
        if (!bag.items.contains(pos)) return pos;
    return 0;
}

// Fills stacks, then positions. Calls `changed(item, isNew)` for each.
template <class Changed>
void add(Bag& bag, std::uint16_t templateID, std::uint32_t count, Changed changed, int last = BagSlotCount) {
    const std::uint32_t stack = stackOf(templateID);
    for (auto& [pos, row] : bag.items) {
        // Passing over full stacks keeps the subtraction below from wrapping. It also means that
        // `more` is 0 only once nothing is left to add.
        if (row.item.templateID != templateID || row.item.count >= stack) continue;
        const std::uint32_t more = std::min(count, stack - row.item.count);
        if (!more) return;
        row.item.count = static_cast<std::uint8_t>(row.item.count + more);
        count -= more;
        changed(row.item, false);
    }
    // Ends when all units are placed or no position is free; units left over then are not added,
    // so room has to be checked beforehand.
    while (const int pos = count ? emptyPos(bag, last) : 0) {
        const std::uint32_t units = std::min(count, stack);
        BagItem& row = bag.items[pos];
        row.item = {++bag.lastItemID, templateID, static_cast<std::uint8_t>(pos), static_cast<std::uint8_t>(units)};
        count -= units;
        changed(row.item, true);
    }
}

// A new player finds plain equipment in it, something to eat, to strengthen with and to open.
Bag& bagOf(Account& account) {
    constexpr std::pair<std::uint16_t, std::uint32_t> start[] = {{1, 1},   {2, 1},   {3, 1},   {4, 1},  {117, 5},
                                                                 {126, 2}, {145, 1}, {135, 1}, {138, 1}};
    Bag& bag = account.of<Bag>();
    // No item has had an ID yet, so this bag was never filled. One that the player has emptied
    // keeps its last ID and stays empty. This calls add and not addItem, which would come back
    // here before the first ID is given out, without end.
    if (bag.lastItemID == 0)
        for (const auto& [templateID, count] : start) add(bag, templateID, count, [](const auto&, bool) {});
    return bag;
}

}  // namespace

const ItemTemplateRow* findItemTemplate(std::uint32_t templateID) { return templates.find(templateID); }

void forgetUnknownGems(std::vector<std::uint16_t>& gems) {
    std::erase_if(gems, [](std::uint16_t gem) { return !templates.find(gem); });
}

std::uint32_t countItem(Account& account, std::uint16_t templateID) {
    std::uint32_t count = 0;
    for (const auto& [pos, row] : bagOf(account).items)
        if (row.item.templateID == templateID) count += row.item.count;
    return count;
}

std::uint64_t positionsFor(Account& account, const std::vector<packet::Reward>& gains, const std::set<int>& leaving) {
    // Summed by template first, so that two gains of the same item share the space in its stacks.
    std::map<std::uint16_t, std::uint64_t> counts;
    for (const auto& [type, id, number] : gains)
        if (type == GetGameItemType::Item && !isTreasureShard(id)) counts[id] += number;
    const auto& items = bagOf(account).items;
    std::uint64_t positions = 0;
    for (const auto& [templateID, count] : counts) {
        const std::uint32_t stack = stackOf(templateID);
        std::uint64_t space = 0;
        // Stacks on leaving positions offer no space, as they will be gone. The inner minimum
        // keeps a stack larger than the template now allows from wrapping below zero.
        for (const auto& [pos, row] : items)
            if (row.item.templateID == templateID && !leaving.contains(pos))
                space += stack - std::min<std::uint32_t>(stack, row.item.count);
        // Rounds up: 12 units with 3 spaces in stacks of 5 leave 9, and (9 + 4) / 5 gives 2
        // positions.
        if (count > space) positions += (count - space + stack - 1) / stack;
    }
    return positions;
}

bool bagHasRoom(Account& account, const std::vector<packet::Reward>& gains, const std::set<int>& leaving) {
    const std::uint64_t needed = positionsFor(account, gains, leaving);
    std::uint64_t taken = 0;
    for (const auto& [pos, row] : bagOf(account).items) taken += !leaving.contains(pos);
    // What a battle brought may fill it beyond its positions. Selling out of it, or gaining coins, takes none.
    return !needed || taken + needed <= static_cast<std::uint64_t>(BagSlotCount);
}

bool bagTakes(Account& account, const std::vector<packet::Reward>& gains, const std::set<int>& leaving) {
    if (bagHasRoom(account, gains, leaving)) return true;
    // The packet has one byte for the number, so more than 255 is told as 255.
    const std::uint64_t needed = std::min<std::uint64_t>(positionsFor(account, gains, leaving), 255);
    account.send(packet::BagNoEnough{static_cast<std::uint8_t>(needed)});
    return false;
}

void addItem(Account& account, std::uint16_t templateID, std::uint32_t count, bool show, bool beyond) {
    if (!templates.find(templateID)) return;
    if (isTreasureShard(templateID)) return gainShards(account, templateID, count, show);
    const auto tell = [&](const packet::Item& item, bool isNew) {
        if (isNew)
            account.send(packet::AddItemToBag{item, show});
        else
            account.send(packet::UpdateItemCount{item.pos, item.count, show});
    };
    constexpr int lastPos = 255;  // that a packet can tell: battles may fill it beyond its 200 positions
    add(bagOf(account), templateID, count, tell, beyond ? lastPos : BagSlotCount);
}

// Takes what there is if the player holds fewer, and doesn't report it; countItem tells
// beforehand.
void takeItem(Account& account, std::uint16_t templateID, std::uint32_t count) {
    // Sorted by tuple, so the least improved pieces go first. The position is negated for the last
    // rule: of two equal ones at 4 and 9, -9 sorts before -4 and 9 goes first. Collecting them
    // beforehand also keeps takeAt from erasing entries of a map that is being walked.
    std::vector<std::tuple<bool, int, std::uint32_t, std::size_t, int>> places;  // among equals the last one first
    for (const auto& [pos, row] : bagOf(account).items) {
        if (row.item.templateID != templateID) continue;
        const packet::Reforged* const reforged = reforgedPiece(account, row.item.itemID);
        places.emplace_back(reforged && hasGained(*reforged), row.item.strengthenLv, row.item.strengthenExp,
                            row.gems.size(), -pos);
    }
    std::ranges::sort(places);
    std::vector<packet::Reward> gemsLeft;
    for (const auto& [gained, level, exp, gems, pos] : places) {
        const std::uint32_t units = std::min<std::uint32_t>(count, itemAt(account, -pos)->item.count);
        if (!units) break;
        // Read before takeAt, which erases the item together with its gems.
        for (const packet::Reward& gem : gemsAt(account, {-pos})) addTo(gemsLeft, gem);
        takeAt(account, -pos, units);
        count -= units;
    }
    // Only now, when the positions are free. The last argument lets gems go beyond the usual
    // positions, so a full bag doesn't swallow them.
    for (const packet::Reward& gem : gemsLeft) addItem(account, gem.itemID, gem.number, true, true);
}

const std::map<int, BagItem>& bagItems(Account& account) { return bagOf(account).items; }

BagItem* itemAt(Account& account, int pos) { return engine::lookUp(bagOf(account).items, pos); }

void takeAt(Account& account, int pos, std::uint32_t count) {
    BagItem* const row = itemAt(account, pos);
    if (!row || !count) return;
    // Asking for 5 of a stack of 3 removes the stack and nothing else. After the erase `row`
    // dangles, so the packet is built from `pos`.
    if (count >= row->item.count) {
        bagOf(account).items.erase(pos);
        account.send(packet::RemoveItem{0, static_cast<std::uint8_t>(pos)});
    } else {
        row->item.count = static_cast<std::uint8_t>(row->item.count - count);
        account.send(packet::UpdateItemCount{row->item.pos, row->item.count});
    }
}

int firstEmptyPos(Account& account) { return emptyPos(bagOf(account)); }

std::vector<packet::Reward> gemsAt(Account& account, const std::set<int>& positions) {
    std::vector<packet::Reward> gems;
    for (const int pos : positions)
        if (const BagItem* const row = itemAt(account, pos))
            for (const std::uint16_t gem : row->gems) addTo(gems, {GetGameItemType::Item, gem, 1});
    return gems;
}

// All or nothing: room for the gems is checked before anything is taken, so on false the bag is
// unchanged.
bool useUp(Account& account, const std::map<int, std::uint32_t>& units) {
    std::set<int> leaving;
    // Only stacks used up whole free their position and give up their gems.
    for (const auto& [pos, count] : units)
        if (const BagItem* const row = itemAt(account, pos); row && count >= row->item.count) leaving.insert(pos);
    const auto gems = gemsAt(account, leaving);
    if (!bagTakes(account, gems, leaving)) return false;
    for (const auto& [pos, count] : units) takeAt(account, pos, count);
    for (const packet::Reward& gem : gems) addItem(account, gem.itemID, gem.number, true);
    return true;
}

// Something must lie at this position, or there is nothing to move from.
BagItem pickUp(Account& account, int pos) { return std::move(bagOf(account).items.extract(pos).mapped()); }

// Replaces whatever lies there, so pick that up first if it is to be kept. The item's own position
// is set to match its key, which packets rely on.
void layDown(Account& account, BagItem item, int pos) {
    item.item.pos = static_cast<std::uint8_t>(pos);
    bagOf(account).items.insert_or_assign(pos, std::move(item));
}

void sendBag(Account& account) {
    packet::PlayerBagItemList list;
    for (const auto& [pos, row] : bagOf(account).items) {
        list.items.push_back(row);
        // The cost is worked out for the copy in the packet; the item in the bag stays as it is.
        if (const ItemTemplateRow* const item = templates.find(row.item.templateID))
            list.items.back().strengthenCostAll = strengthenCostAll(*item, row.item.strengthenLv);
    }
    account.send(list);
}
