#pragma once
#include <memory>
#include <vector>

#include "client/lib/window.h"

struct PlayerItem;

// Which treasures another one eats: the player chooses up to five. The choice stays when this window closes.
class FaBaoJingShuSelectWindow : public Window {
public:
    static constexpr std::size_t most = 5;
    using Treasures = std::vector<std::shared_ptr<PlayerItem>>;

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

// What a treasure gives when it is eaten, and several of them together.
std::uint32_t materialExp(const PlayerItem& treasure);
std::uint32_t materialExp(const FaBaoJingShuSelectWindow::Treasures& treasures);
// Coins for the treasure that eats them.
std::uint32_t feedingPrice(const PlayerItem& treasure, const FaBaoJingShuSelectWindow::Treasures& eaten);
// Whether it may be chosen by a tap that doesn't name it: nobody loses a precious treasure like that.
bool isEatenUnasked(const PlayerItem& treasure);
