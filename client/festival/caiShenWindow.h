#pragma once
#include <array>

#include "client/festival/caiShenItem.h"
#include "client/lib/window.h"

struct MoneyFeedbackRow;

// The god of wealth takes ingots and gives others back; four digits roll until they tell how many.
class CaiShenWindow : public Window {
public:
    void pushWindow();
    // Of the player's ingots, those that the digits haven't told him of yet.
    std::uint32_t rollingYuanBao() const { return isOpen() && now_->rolling ? now_->won : 0; }

private:
    void showData() override;
    const MoneyFeedbackRow* currentBet() const;
    void bet();
    void showWin(std::uint32_t yuanBao);

    struct State {
        std::array<Weak<CaiShenItem>, 4> columns;
        int rolling = 0;
        std::uint32_t won = 0;
    };
    PerOpening<State> now_{*this};
};
extern CaiShenWindow caiShenWindow;
