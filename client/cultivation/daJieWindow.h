#pragma once
#include "client/cultivation/xiuXianData.h"
#include "client/lib/window.h"

// Somebody on his cushion.
void showCultivator(const Node& seat, const XiuXianPlayer& player);

// Somebody who cultivates: what a raid on him would bring, and a curse.
class DaJieWindow : public Window {
public:
    void pushWindow(std::uint64_t playerID);

private:
    void showData() override;
    std::string whyNotRob() const;
    void rob();
    void curse();

    struct State {
        XiuXianPlayer player;  // as he was last seen: he may have left the valley meanwhile
        bool robbed = false;   // one raid for each visit
    };
    PerOpening<State> now_{*this};
};
extern DaJieWindow daJieWindow;
