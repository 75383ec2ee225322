#pragma once
#include <vector>

#include "client/forge/feeding.h"
#include "client/lib/window.h"

// Which treasures another one eats: the player chooses up to five. The choice stays when this window closes.
class FaBaoJingShuSelectWindow : public Window {
public:
    static constexpr std::size_t most = 5;

    void pushWindow(std::uint32_t treasureID);

    // All that it may eat, the best first.
    static Treasures candidates(const PlayerItem& treasure);
    // Those that were chosen and are still there.
    Treasures getSelectItemAry(const PlayerItem& treasure) const;
    void setSelectItemAry(const Treasures& chosen);

private:
    void showData() override;
    void toggle(std::uint32_t itemID);

    struct State {
        std::uint32_t treasureID = 0;
    };
    PerOpening<State> now_{*this};
    std::vector<std::uint32_t> selected_;  // ids
};
extern FaBaoJingShuSelectWindow faBaoJingShuSelectWindow;
