#pragma once
#include <set>
#include <vector>

#include "client/bag/itemRows.h"
#include "client/bag/listItemType.h"
#include "client/lib/window.h"

// Sells several things of one of the bag's tabs at once.
class SellWindow : public Window {
public:
    void pushWindow(ListItemType::Value tab);

private:
    void showData() override;
    void selectAll();
    std::vector<OwnedItem> ticked() const;
    void sell();

    struct State {
        ListItemType::Value tab = ListItemType::None;
        std::set<std::uint32_t> ticked;  // item ids
    };
    PerOpening<State> now_{*this};
};
extern SellWindow sellWindow;
