#pragma once
#include <vector>

#include "client/lib/window.h"
#include "model/tables/shopTables.h"

// The post house, which gives equipment and treasures for jade. No screen opens it, so whoever does brings its goods.
class YiGuanWindow : public Window {
public:
    void pushWindow(const std::vector<YiGuanRow>& goods);

private:
    void showData() override;
    void exchange(const YiGuanRow& goods);

    struct State {
        std::vector<YiGuanRow> goods;
        std::string list;  // of the open tab
    };
    PerOpening<State> now_{*this};
};
extern YiGuanWindow yiGuanWindow;
