#include "client/lib/centreItems.h"

#include <algorithm>

#include "client/client.h"
#include "engine/dataList.h"

void centreItems(KXDataList& list, float leastMargin) {
    if (list.count() == 0) return;
    const Rect first = list.item(0)->boundingBox(), last = list.item(list.count() - 1)->boundingBox();
    list.setMargin(std::max(leastMargin, (list.size().width - (last.x + last.width - first.x)) / 2));
}
