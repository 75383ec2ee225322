#pragma once
#include <cstdint>

#include "model/packets/reward.h"
#include "server/account.h"

// How somebody came to a great thing; what the client says about it.
namespace LuckKind {
enum Value : std::uint8_t { gotten = 0, recruited = 1, fromChest = 2, lot = 3, fromFurnace = 4, composed = 5 };
}

// The best that a lot brings.
inline constexpr packet::Reward bestLot{GetGameItemType::Partner, 185};  // 韩湘子

// Golden partners, golden treasures and the best lot are told to everybody on the game server, himself included;
// anything else isn't.
void tellLuck(Account& account, LuckKind::Value kind, const packet::Reward& gain);
