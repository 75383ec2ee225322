#pragma once
#include <cstdint>
#include <vector>

#include "model/packets/reward.h"

// Awards for recharging, as client and server read them in the tables.

// The gift for the first time. Ingots (PT_YuanBao) in it stand for twice what was bought.
const std::vector<packet::Reward>& firstRechargeAwards();

// The feedback: a pack of presents for so many ingots bought.
struct MoneyBackTier {
    std::uint8_t ID = 0;  // 1 to 5
    std::uint32_t yuanbao = 0;
    std::uint16_t itemID = 0;
};
const std::vector<MoneyBackTier>& getMoneyBack();

// The cumulative total: presents for so many yuan paid.
struct LeiChongTier {
    std::uint32_t yuanBao = 0;
    std::vector<packet::Reward> rewards;
};
const std::vector<LeiChongTier>& getLeiChongAry();  // six
