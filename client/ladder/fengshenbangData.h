#pragma once
#include <string>

#include "client/lib/perLogin.h"

// The ranking ladder of the gods.
inline struct FengshenbangDataModule {
    // Who leads it; image 0 for nobody.
    struct Champion {
        int imageID = 0;
        std::string name;
    };
    const Champion& getChampion() const { return player_->champion; }
    void setChampion(const Champion& champion) { player_->champion = champion; }

private:
    struct OfPlayer {
        Champion champion;
    };
    PerLogin<OfPlayer> player_;
} fengshenbangData;
