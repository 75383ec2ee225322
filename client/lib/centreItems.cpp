/*
 * Places the items of a sideways list, by its margin or by its scroll offset.
 */
#include "client/lib/centreItems.h"

#include <algorithm>

#include "client/client.h"
#include "engine/dataList.h"

void centreItems(KXDataList& list, float leastMargin) {
    if (list.count() == 0) return;
    const Rect first = list.item(0)->boundingBox(), last = list.item(list.count() - 1)->boundingBox();
    // Half of the free width goes to each side: items spanning 300 in a list of 400 get 50. Past
    // the full width the least margin holds.
    list.setMargin(std::max(leastMargin, (list.size().width - (last.x + last.width - first.x)) / 2));
}

void scrollTo(KXDataList& list, std::size_t place, float seconds) {
    const Node* const item = list.item(place);
    if (!item) return;
    const float middle = item->position().x + (0.5f - item->anchor().x) * item->size().width;
    // Offsets run from 0 down to this. With 400 of 1000 visible it is -600, so an item with its
    // middle at 900 stops there and not at -700. Contents narrower than the list stay at 0.
    const float furthest = std::min(0.f, list.size().width - list.contentSize().width);
    list.setContentOffsetInDuration({std::clamp(list.size().width / 2 - middle, furthest, 0.f), 0}, seconds);
}
