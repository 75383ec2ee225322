/*
 * Declares the window that pushWindow opens for one shard, with a separate dialog for refilling
 * energy.
 */
#pragma once
#include "client/lib/window.h"

struct TreasureHolder;

// Who has a shard, to be snatched from.
class NewDuoBaoWindow1 : public Window {
public:
    void pushWindow(std::uint16_t shardID);
    // Public because the window that sells more tries calls it after a purchase.
    void openEnergyDialog();

private:
    void showData() override;
    void showHolder(Layout& card, const TreasureHolder& holder);

    void btnPKhandler(std::uint64_t playerID);
    void snatch(std::uint64_t playerID, bool guided);
    void fought(std::uint64_t playerID, bool again);
    void snatchTen();
    void leaveWithShard();

    bool hasEnergy();
    void drinkPotion();
    void closeEnergyDialog();

    struct State {
        std::uint16_t shardID = 0;
        // Goes out with the first request for the list and with a snatch that needs no question
        // about the truce.
        bool guided = false;
    };
    PerOpening<State> now_{*this};
};
extern NewDuoBaoWindow1 newDuoBaoWindow1;
