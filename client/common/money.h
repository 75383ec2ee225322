#pragma once
#include <cstdint>

#include "client/client.h"

// Fills a <money> of a layout: the sign of a currency (PlayerPoint) and an amount, to the last coin.
void showMoney(Node* money, int pointType, std::uint32_t amount);
// The same for what the player has of it.
void showPurse(Node* money, int pointType);
// The same for a price: in red as long as the player can't pay it.
void showPrice(Node* money, int pointType, std::uint32_t price);
