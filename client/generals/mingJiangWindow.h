#pragma once
#include <cstdint>
#include <vector>

#include "client/common/runningBar.h"
#include "client/lib/window.h"
#include "client/partner/partnerInfoData.h"

// The generals one by one: how fond each is of the player, what that gives, and the gifts that please him.
class MingJiangWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void showAffinity(const MingJiang& general);
    void showBonuses(const MingJiang& general);
    void showNextBonus();
    void showGifts();
    const MingJiang* shown() const;
    void swiped(Point from, Point to);
    void turn(int way);  // 1 for the next one, -1 for the one before
    void turnTo(std::uint32_t fuid, int way = 0);

    void giveOne(std::uint32_t itemID);
    void giveAll();
    void answered(const MingJiang& before);

    struct State {
        std::uint32_t fuid = 0;
        Point touchStart;
        RunningBar affinity;
    };
    PerOpening<State> now_{*this};
};
extern MingJiangWindow mingJiangWindow;
