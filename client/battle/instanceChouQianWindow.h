#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "client/common/rewardSlot.h"
#include "client/lib/window.h"

// Lots to draw after a won fight. The server has chosen the prize; the player only chooses where it lies.
struct LotDraw {
    std::vector<Reward> prizes;                    // all that lots can hold; the other four show some of them
    std::function<std::optional<Reward>()> prize;  // what the player gets, as soon as the server has told
    // After a raid: whether the shard was taken, and its name.
    struct Raid {
        bool won = false;
        std::string shard;
    };
    std::function<Raid()> raid = nullptr;
};

// Five lots lie face down. One is drawn by the player, or by chance after some seconds.
class InstanceChouQianWindow : public Window {
public:
    void pushWindow(const LotDraw& draw);
    // Told whether the player wants to raid the same opponent again.
    void setEndFun(std::function<void(bool again)> endFun);

private:
    static constexpr int lots = 5;

    void timelineEnded(const std::string& timeline) override;
    void showData() override;
    void showRaid(const LotDraw::Raid& raid);
    void countDown();
    void draw(int lot);
    void leadOut();
    void turn(int lot, const Reward& prize, float wait);

    struct State {
        LotDraw draw;
        int secondsLeft = 9;
        int drawn = 0;  // the lot, from 1
        bool turned = false;
    };
    PerOpening<State> now_{*this};
    bool again_ = false;
};
extern InstanceChouQianWindow instanceChouQianWindow;
