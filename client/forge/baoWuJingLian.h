#pragma once
#include "client/forge/baoWuJLChengGong.h"
#include "client/lib/window.h"

struct BaoWuJingLianInfo;
struct PlayerItem;

// Treasures and scriptures are refined, in ten levels.
class BaoWuJingLian : public Window {
public:
    void pushWindow(std::uint32_t itemID);

private:
    void showData() override;
    void showNeeds(const PlayerItem& treasure, const BaoWuJingLianInfo& step);
    void refine();
    void refined(const PlayerItem& treasure, const RefinementGain& gain);

    struct State {
        std::uint32_t itemID = 0;
        bool celebrating = false;  // the next step waits until the player has seen the price of it
    };
    PerOpening<State> now_{*this};
};
extern BaoWuJingLian baoWuJingLian;
