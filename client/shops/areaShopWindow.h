#pragma once
#include <vector>

#include "client/lib/window.h"
#include "model/tables/shopTables.h"

// The shop of the arena: eight things at a time, each once. No screen opens it, so whoever does brings its table.
class AreaShopWindow : public Window {
public:
    void pushWindow(const std::vector<RefreshShopRow>& table);

private:
    void showData() override;
    void look(const RefreshShopRow& goods);
    void buy(const RefreshShopRow& goods);
    void refresh();

    struct State {
        std::vector<RefreshShopRow> table;
    };
    PerOpening<State> now_{*this};
};
extern AreaShopWindow areaShopWindow;
