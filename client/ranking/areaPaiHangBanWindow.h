#pragma once
#include "client/lib/window.h"
#include "client/ranking/ranking.h"

// Who is best: in the arena, on the ladder, in the tower.
class AreaPaiHangBanWindow : public Window {
public:
    void pushWindow(const Ranking& ranking);

private:
    void showData() override;

    struct State {
        Ranking ranking{};
    };
    PerOpening<State> now_{*this};
};
extern AreaPaiHangBanWindow areaPaiHangBanWindow;

// Somebody's guild in a ranking's row: red for none.
void showGuild(Layout& row, std::string_view label, const std::string& guild, Color color);
