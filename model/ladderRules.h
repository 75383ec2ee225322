#pragma once
#include <cstdint>

#include "model/packets/reward.h"

// How strong a challenger is for the player who meets him.
namespace ChallengerStrength {
enum Value : std::uint8_t { weak = 1, medium = 2, strong = 3 };
}

// What a ranked fight brings, in PT_YuPai and PT_LingQi.
struct RankedGains {
    int winYuPai, winLingQi, failYuPai, failLingQi;
};
// `helps` answers whether a tool (FSBToolIndex) works now.
template <class Helps>
RankedGains rankedGains(int strength, Helps helps) {
    RankedGains gains = strength == ChallengerStrength::weak     ? RankedGains{8, 8, 4, -8}
                        : strength == ChallengerStrength::medium ? RankedGains{10, 10, 5, -6}
                                                                 : RankedGains{12, 12, 6, -4};
    if (helps(FSBToolIndex::FSBTool_TongGu)) gains.winLingQi += 2;
    if (helps(FSBToolIndex::FSBTool_ZhanGu)) gains.winYuPai += 2;
    if (helps(FSBToolIndex::FSBTool_YunFan)) gains.failLingQi += 2;
    if (helps(FSBToolIndex::FSBTool_LongFan)) gains.failYuPai *= 2;
    return gains;
}

constexpr packet::Reward priceOfTool(int tool) {
    const bool forCoins = tool == FSBToolIndex::FSBTool_TongGu || tool == FSBToolIndex::FSBTool_YunFan;
    return forCoins ? packet::points(PlayerPoint::PT_GameToken, 150000) : packet::points(PlayerPoint::PT_YuanBao, 300);
}

// What lies in a chest for wins, from 1 to 3.
constexpr packet::Reward winChestItem(int chest) { return packet::items(static_cast<std::uint16_t>(217 + chest), 1); }
