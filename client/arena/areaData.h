#pragma once
#include "model/packets/arena.h"

// The arena.
inline struct AreaDataModule {
    // What a rank earns a day, in PT_LingQi; 0 for none.
    std::uint32_t getLingQiAward(std::uint32_t rank) const;
    void sendReceiveAreaAward();

    void receiveAreaSettlement(const packet::AreaSettlement& settlement);
} areaData;
