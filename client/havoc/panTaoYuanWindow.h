#pragma once
#include <array>

#include "client/havoc/havocWindow.h"
#include "client/lib/ownTimer.h"

// The second game: forty seconds to pick peaches from six trees, three times.
class PanTaoYuanWindow : public HavocWindow {
public:
    void pushWindow();

private:
    static constexpr int trees = 6, places = 3;  // for peaches on each
    enum class Peach { none, ripe, picked };

    void showData() override;
    void tapped(Point point) override;
    void start();
    void grow(bool quickly);
    void ripen(int tree, int place);
    void tick();
    void picked(bool fights, int peaches);
    void flyPeach();
    void endTurn();
    void pay();
    bool isOver();
    void leave();

    struct State {
        int turns = 0, secondsLeft = 0, peaches = 0;
        bool plays = false, leaves = false;
        std::array<std::array<Peach, places>, trees> grid{};
        int tree = 0;  // tapped last, when, and how many seconds were left then
        std::int64_t tappedAt = 0, pickedAt = 0;
        int leftThen = 0;
        OwnTimer seconds, growth;
    };
    PerOpening<State> now_{*this};
};
extern PanTaoYuanWindow panTaoYuanWindow;
