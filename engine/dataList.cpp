#include "engine/dataList.h"

#include <algorithm>
#include <cmath>

#include "engine/error.h"
#include "engine/layout.h"

namespace engine {

KXDataList::KXDataList() { becomeList(); }

void KXDataList::setListItemSize(Size size) {
    itemSize_ = size;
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
    if (item->size() == Size{}) item->setSize(itemSize_);
    index = std::min(index, count());
    items_.insert(items_.begin() + static_cast<std::ptrdiff_t>(index), item);
    arrange(index);
    container().addChild(item);
    return item.get();
}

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

float KXDataList::start(std::size_t index) const {
    const Node& item = *items_[index];
    return direction() == Direction::vertical ? -item.position().y - item.size().height : item.position().x;
}

void KXDataList::arrange(std::size_t first) {
    float place = margin_;
    if (first > 0) place = start(first - 1) + along(items_[first - 1]->size()) + gap_;
    for (std::size_t index = first; index < count(); ++index) {
        Node& item = *items_[index];
        const float height = item.size().height;
        item.setPosition(direction() == Direction::vertical ? Point{0, -place - height} : Point{place, -height});
        place += along(item.size()) + gap_;
    }
    const float length = count() == 0 ? 0 : place - gap_ + margin_;
    setContentSize(direction() == Direction::vertical ? Size{size().width, length} : Size{length, size().height});
    for (const auto& child : children())
        if (child.get() != &container()) child->setVisible(items_.empty());
}

std::size_t KXDataList::page() const {
    std::size_t nearest = 0;
    for (std::size_t index = 1; index < count(); ++index)
        if (std::fabs(start(index) - way()) < std::fabs(start(nearest) - way())) nearest = index;
    return nearest + 1;
}

void KXDataList::turnToPage(std::size_t page, float seconds) {
    if (count() > 0) scrollTo(start(std::clamp<std::size_t>(page, 1, count()) - 1), seconds);
}

void KXDataList::addEventPageLoad(std::function<void(std::size_t)> handler) { pageLoaded_ = std::move(handler); }

void KXDataList::cameToRest() {
    if (!paged_ || count() == 0 || page() == pageTold_) return;
    pageTold_ = page();
    if (const auto handler = pageLoaded_) guarded([&] { handler(pageTold_); });  // it may take itself off
}

float KXDataList::restingPlace(float speed) {
    if (!paged_ || count() == 0) return -1;
    constexpr float flick = 150;  // points a second
    std::size_t next = page() - 1;
    if (speed > flick && start(next) < way() && next + 1 < count()) ++next;
    if (speed < -flick && start(next) > way() && next > 0) --next;
    return start(next);
}

}  // namespace engine
