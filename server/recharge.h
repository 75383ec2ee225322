#pragma once
#include <cstdint>
#include <vector>

#include "model/packets/reward.h"

// What an offer of the recharge catalogue brings: ingots, some on top, and as much VIP exp as was paid for. Nothing if
// there is none for that many yuan.
std::vector<packet::Reward> rechargeGains(std::uint32_t yuan);
