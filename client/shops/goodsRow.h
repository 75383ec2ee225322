#pragma once
#include <cstdint>
#include <functional>

#include "client/client.h"
#include "client/common/rewardSlot.h"

namespace engine {
class Layout;
class TextLabel;
}  // namespace engine

// Fills a shelf ("shangChengItem"): what lies there, and its price.
void showGoods(Layout& shelf, const Reward& goods, int coinType, std::uint64_t price);
// A price in ink, and in red as long as the player can't pay it.
void showInkPrice(TextLabel* label, int coinType, std::uint64_t price);

// Whether there is room for another purchase. Partners and bag need some for whatever it is. Else the player is told.
bool hasRoomToBuy(const Reward& goods);
// How often it can be bought until the player holds as many pieces of the partner as he can. Others have no such limit.
std::uint32_t purchasesUntilFull(const Reward& goods);
// Whether a tap may still be meant for what lay there until a moment ago: then nothing is bought.
bool newGoodsJustCame();
// Counts down to new goods, and asks the server for them.
void countToNewGoods(TextLabel* label, std::uint32_t when, std::function<void()> ask);
