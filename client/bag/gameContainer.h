#pragma once
#include <map>
#include <memory>
#include <optional>
#include <unordered_map>

#include "client/bag/playerItem.h"

// A place that holds owned items: the bag (positions 1 to 200) or the bar of a partner (positions are EquipmentType).
// It takes whatever the server sends, also beyond its capacity.
class GameContainer {
public:
    using Item = std::shared_ptr<PlayerItem>;

    // Nothing happens when the item's position is taken.
    void addItem(const Item& item);
    void removeItem(int pos);
    // For an item that comes from another place: it belongs to `partner` now.
    void putItem(const Item& item, int pos, const std::shared_ptr<Partner>& partner = nullptr);
    // Two items change places, or one goes to an empty position.
    void moveItem(int from, int to);
    void clean();

    Item getPlayerItemByPos(int pos) const;
    Item getPlayerItemByID(std::uint32_t itemID) const;
    Item getPlayerItemByTemplateID(std::uint16_t templateID) const;
    // Units of a template in all stacks.
    int getPlayerItemNumByItemTemplateID(std::uint16_t templateID) const;

    int Count() const { return static_cast<int>(PlayerItemTable.size()); }
    // Whether `extra` more entries would be too many. Ask with 1 before adding one.
    bool IsFull(int extra = 0) const { return Count() + extra > Capacity; }
    std::optional<int> getFirstEmptyPos() const;

    // Counts every template once, for checks that ask for many. Until it is dropped, the counts stay as they were.
    void groupItemCount();
    void cleanItemCountTable() { itemCounts_.reset(); }

    static constexpr int Capacity = 200;
    std::map<int, Item> PlayerItemTable;  // by position

private:
    std::optional<std::unordered_map<std::uint16_t, int>> itemCounts_;
};
