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
    std::function<std::optional<Reward>()> prize;  // what the player gets, once the server has told
    // After a raid: whether the shard was taken, and its name.
    struct Raid {
        bool won = false;
        std::string shard;
    };
    std::optional<Raid> raid;
};

class InstanceChouQianWindow : public Window {
public:
    void pushWindow(const LotDraw& draw);
    // Told whether the player wants to raid the same opponent again.
    void setEndFun(std::function<void(bool again)> endFun);

private:
    bool again_ = false;
};
inline InstanceChouQianWindow instanceChouQianWindow;
