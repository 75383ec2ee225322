/*
 * Shows a long list with only as many cells as fit in sight. reloadData() takes the cells out and
 * sets the content size from their number, and moved() works out which indexes are in sight, takes
 * away the others and asks the handler for those that lack a cell. Cells taken out wait in spare_
 * to be filled again.
 */
#include "engine/tableView.h"

#include <algorithm>
#include <cmath>

#include "engine/error.h"

namespace engine {

void TableView::setTableHandler(TableViewEventHandler handler) {
    handler_ = std::move(handler);
    // Cells made for the old handler must not be handed to the new one.
    spare_.clear();
    container().removeAllChildren();
    reloadData();
}

void TableView::reloadData() {
    // A copy, since removing a cell changes the container's own list.
    const auto cells = container().children();
    for (const auto& cell : cells) {
        cell->removeFromParent(false);
        spare_.push_back(cell);
    }
    count_ = handler_.numberOfCells ? handler_.numberOfCells() : 0;
    const Size cell = handler_.cellSize;
    const float length = static_cast<float>(count_) * along(cell);
    setContentSize(direction() == Direction::vertical ? Size{cell.width, length} : Size{length, cell.height});
}

Node* TableView::cellAtIndex(std::size_t index) const {
    return container().childByTag(static_cast<std::int64_t>(index));
}

void TableView::moved() {
    const float each = along(handler_.cellSize);
    // The handler or a new child may lead back here while the cells are being placed.
    if (filling_ || !handler_.cell || each <= 0) return;
    filling_ = true;
    const auto last = static_cast<std::int64_t>(count_) - 1;
    const auto from = std::clamp<std::int64_t>(static_cast<std::int64_t>(way() / each), 0, last + 1);
    // With cells of 50, a way of 120 and a view of 100, the indexes go from 2 to 4. An empty table
    // gets 0 to -1, so nothing is made.
    const auto to = std::min(last, static_cast<std::int64_t>(std::ceil((way() + viewLength()) / each)) - 1);
    for (std::size_t place = container().children().size(); place-- > 0;) {
        // Going backwards, a removal doesn't shift the places still to come.
        const auto cell = container().children()[place];
        if (cell->tag() >= from && cell->tag() <= to) continue;
        cell->removeFromParent(false);
        spare_.push_back(cell);
    }
    for (std::int64_t index = from; index <= to; ++index) {
        if (container().childByTag(index)) continue;
        std::shared_ptr<Node> recycled, cell;
        if (!spare_.empty()) {
            recycled = spare_.back();
            spare_.pop_back();
        }
        guarded([&] { cell = handler_.cell(static_cast<std::size_t>(index), recycled); });
        // A spare cell that the handler didn't use goes back for another index.
        if (recycled && cell != recycled) spare_.push_back(recycled);
        if (!cell) continue;
        const float place = static_cast<float>(index) * each;
        const Size size = handler_.cellSize;
        putInCorner(*cell,
                    direction() == Direction::vertical ? Point{0, -place - size.height} : Point{place, -size.height});
        container().addChild(cell, 0, index);
    }
    filling_ = false;
}

}  // namespace engine
