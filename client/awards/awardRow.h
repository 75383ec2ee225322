#pragma once
#include <functional>

#include "client/awards/awardData.h"
#include "engine/dataList.h"

// Fills what an <award> of a list tells of its state. `claim` is what its button does.
void showAward(Layout& row, AwardState state, std::function<void()> claim);

// Fills a list of them. It opens at the next one that the player can hope for, and then stays where he scrolls.
template <class Awards, class Show>
void showAwards(KXDataList& list, const Awards& awards, std::size_t next, Show show) {
    const bool opens = list.count() == 0;
    list.showRows(awards, std::move(show));
    if (opens) list.turnToPage(next + 1, 0);
}
