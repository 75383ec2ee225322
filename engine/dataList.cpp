/*
 * Keeps rows in order and lays them out in blocks of columns and lines, one block after the other
 * along the list's way. Whatever changes the rows or their measures ends in arrange(), which sets
 * positions, content size and the visibility of the list's other children. wayTo() reads a block's
 * place back from its first item, and the paging methods build on that, so they need an arranged
 * list.
 */
#include "engine/dataList.h"

#include <algorithm>
#include <cmath>

#include "engine/error.h"
#include "engine/layout.h"

namespace engine {

KXDataList::KXDataList() { becomeList(); }

// Items already in the list keep their size; this one is for those inserted later.
void KXDataList::setListItemSize(Size size) {
    itemSize_ = size;
    arrange(0);
}

void KXDataList::setBlock(std::size_t columns, std::size_t lines) {
    // At least 1, since arrange() divides by the columns.
    columns_ = std::max<std::size_t>(1, columns);
    lines_ = std::max<std::size_t>(1, lines);
    arrange(0);
}

void KXDataList::setSize(Size size) {
    ScrollView::setSize(size);
    arrange(0);
}

void KXDataList::setGap(float points) {
    gap_ = points;
    arrange(0);
}

void KXDataList::setMargin(float points) {
    margin_ = points;
    arrange(0);
}

KXDataListItem* KXDataList::insertDataItem(const std::shared_ptr<Node>& row, std::size_t index) {
    if (!row || (row->parent() && row->parent()->alive())) return nullptr;
    auto item = std::dynamic_pointer_cast<KXDataListItem>(row);
    if (!item) {
        item = KXDataListItem::create();
        item->setTag(row->tag());
        if (itemSize_ == Size{}) item->setSize(row->size());
        putInCorner(*row);
        item->addChild(row);
    }
    // Only an item without a size takes the common one; an item that brings its own keeps it.
    if (item->size() == Size{}) item->setSize(itemSize_);
    index = std::min(index, count());
    items_.insert(items_.begin() + static_cast<std::ptrdiff_t>(index), item);
    arrange(index);
    container().addChild(item);
    return item.get();
}

// Asking for the row just past the end makes it, so a caller can fill a list by counting up from
// 0. A larger index is out of bounds, and the item's first child must be a Layout.
Layout& KXDataList::row(std::size_t index) {
    if (index == count()) addDataItem(Layout::read(rowLayout_));
    return static_cast<Layout&>(*items_[index]->children().front());
}

void KXDataList::removeDataItem(Node* item) {
    const auto found =
        std::find_if(items_.begin(), items_.end(), [&](const auto& other) { return other.get() == item; });
    if (found == items_.end()) return;
    const auto index = static_cast<std::size_t>(found - items_.begin());
    items_.erase(found);
    container().removeChild(item);
    arrange(index);
}

void KXDataList::removeAll() {
    items_.clear();
    container().removeAllChildren();
    arrange(0);
}

Size KXDataList::cellSize(std::size_t block) const {
    Size cell;
    for (std::size_t index = block * perBlock(); index < std::min(count(), (block + 1) * perBlock()); ++index) {
        cell.width = std::max(cell.width, items_[index]->size().width);
        cell.height = std::max(cell.height, items_[index]->size().height);
    }
    return cell;
}

// The gap lies between cells, not after the last: 3 columns of 100 with a gap of 10 are 3 * 110 -
// 10 = 320.
Size KXDataList::blockSize(Size cell) const {
    const auto columns = static_cast<float>(columns_), lines = static_cast<float>(lines_);
    return {columns * (cell.width + gap_) - gap_, lines * (cell.height + gap_) - gap_};
}

// Vertical places go down from 0, and an item's position is its lower edge: y -120 with a height
// of 50 starts 70 down, and a margin of 10 leaves 60. Block 0 is at 0.
float KXDataList::wayTo(std::size_t block) const {
    const Node& item = *items_[block * perBlock()];
    const bool down = direction() == Direction::vertical;
    return (down ? -item.position().y - item.size().height : item.position().x) - margin_;
}

void KXDataList::arrange(std::size_t first) {
    const bool down = direction() == Direction::vertical;
    std::size_t block = first / perBlock();
    float place = margin_;
    // Earlier blocks stay where they are, and the block before gives the start. With margin 10,
    // gap 5 and a block 50 long at 0, the next starts at 10 + 0 + 50 + 5 = 65. A new margin or gap
    // therefore needs arranging from 0.
    if (block > 0) place += wayTo(block - 1) + along(blockSize(cellSize(block - 1))) + gap_;
    for (; block < pages(); ++block) {
        const Size cell = cellSize(block), all = blockSize(cell);
        // Across the list's way it stands in the middle.
        const Point corner =
            down ? Point{(size().width - all.width) / 2, -place} : Point{place, (all.height - size().height) / 2};
        for (std::size_t index = block * perBlock(); index < std::min(count(), (block + 1) * perBlock()); ++index) {
            const auto column = static_cast<float>(index % columns_),
                       line = static_cast<float>(index % perBlock() / columns_);
            items_[index]->setPosition(corner.x + column * (cell.width + gap_),
                                       corner.y - line * (cell.height + gap_) - items_[index]->size().height);
        }
        place += along(all) + gap_;
    }
    // The last block has added a gap that nothing follows: two blocks of 50 with margin 10 and gap
    // 5 end at 120, and the length is 125.
    const float length = count() == 0 ? 0 : place - gap_ + margin_;
    setContentSize(down ? Size{size().width, length} : Size{length, size().height});
    const bool fits = length <= along(size());
    // Children beside the container depend on the content: "places" shows when there are items and
    // all fit, the others when the list is empty and nothing is awaited.
    for (const auto& child : children())
        if (child.get() != &container())
            child->setVisible(child->name() == "places" ? fits && !items_.empty() : items_.empty() && !awaiting_);
}

void KXDataList::setAwaiting(bool awaiting) {
    awaiting_ = awaiting;
    // Starting at the end moves no earlier block; it is the visibility that has to be worked out
    // again.
    arrange(count());
}

// Counts from 1, also for an empty list. Of two pages equally near, the earlier wins.
std::size_t KXDataList::page() const {
    std::size_t nearest = 0;
    for (std::size_t page = 1; page < pages(); ++page)
        if (std::fabs(wayTo(page) - way()) < std::fabs(wayTo(nearest) - way())) nearest = page;
    return nearest + 1;
}

void KXDataList::turnToPage(std::size_t page, float seconds) {
    // An empty list has no page to clamp to, and wayTo() would have no item to read.
    if (count() > 0) scrollTo(wayTo(std::clamp<std::size_t>(page, 1, pages()) - 1), seconds);
}

void KXDataList::addEventPageLoad(std::function<void(std::size_t)> handler) { pageLoaded_ = std::move(handler); }

void KXDataList::cameToRest() {
    if (!paged_ || count() == 0 || page() == pageTold_) return;
    // Noted before the handler runs, so coming to rest on the same page again tells nothing.
    pageTold_ = page();
    if (const auto handler = pageLoaded_) guarded([&] { handler(pageTold_); });  // it may take itself off
}

float KXDataList::restingPlace(float speed) {
    if (!paged_ || count() == 0) return -1;
    constexpr float flick = 150;  // points a second
    std::size_t next = page() - 1;
    // A flick goes one page further only if the nearest lies behind the movement. With pages at 0
    // and 300, letting go at 100 with speed 200 leads to 300, though 0 is nearer.
    if (speed > flick && wayTo(next) < way() && next + 1 < pages()) ++next;
    if (speed < -flick && wayTo(next) > way() && next > 0) --next;
    return wayTo(next);
}

}  // namespace engine
