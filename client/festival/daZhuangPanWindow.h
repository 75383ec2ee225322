#pragma once
#include <deque>

#include "client/festival/festivalData.h"
#include "client/lib/window.h"

// The prize wheel: sixteen places round which a light runs until it stops at what the player has won.
class DaZhuangPanWindow : public Window {
public:
    void pushWindow();

    // What the player sees of his money: prizes show when the light has reached them.
    struct Balances {
        std::uint32_t gold = 0, yuanBao = 0;
    };
    Balances balances() const;

private:
    void showData() override;
    void spin(bool ten);
    void run(const FestivalDataModule::Slots& slots);
    void runLaps(int step, int stop);
    void approach(int stop);
    void light(int slot);
    void reveal(const WheelSlot& prize);
    void goOn();
    void showWinners();

    struct State {
        int slot = 1;           // where the light is
        bool forward = true;    // ten prizes are reached by turns from both sides
        bool spinning = false;  // from the request until the last prize has been seen
        bool ten = false;
        std::deque<int> pending;
        Balances balances;         // while it spins
        std::uint32_t daoHun = 0;  // that the player has been told of
    };
    PerOpening<State> now_{*this};
};
extern DaZhuangPanWindow daZhuangPanWindow;
