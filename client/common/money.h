#pragma once
#include <cstdint>

#include "client/client.h"

namespace engine {
class BitmapLabel;
}

// Fills a <money> of a layout: the sign of a currency (PlayerPoint) and an amount, to the last coin.
void showMoney(Node* money, int pointType, std::uint32_t amount);
// The same for what the player has of it.
void showPurse(Node* money, int pointType);
// The same for a price: in red as long as the player can't pay it.
void showPrice(Node* money, int pointType, std::uint32_t price);
// Where the layout has the sign itself, the number alone.
void showPrice(BitmapLabel* number, int pointType, std::uint32_t price);
// The same for a text on paper.
Color priceInk(int pointType, std::uint64_t price);
