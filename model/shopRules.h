#pragma once
#include <cstdint>

#include "model/packets/shop.h"

// Goods are bought by the piece, in a number of 8 bits.
inline constexpr int mostAtOnce = 255;

// What one purchase of PT_TiLi brings, and one of PT_NaiLi.
inline constexpr std::uint32_t boughtStamina = 60, boughtEnergy = 10;

// Some shops get new goods at these hours, and the little one at once for such an order.
inline constexpr int refreshHours[] = {9, 12, 18, 21};
inline constexpr std::uint16_t refreshOrder = 446;

// What the next ones cost together, after so many were bought. Where purchases are limited, each makes the next dearer.
inline std::uint64_t priceOf(const packet::ShopItemList::Goods& goods, std::uint64_t bought, std::uint64_t count) {
    const std::uint64_t rise = goods.xianGouCount ? goods.priceCoeff : 0;
    return count * goods.price + rise * (count * bought + count * (count - 1) / 2);
}
