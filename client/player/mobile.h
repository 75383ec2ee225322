#pragma once
#include <cstdint>

struct PartnerItemInfo;

// What an owned partner and a fighter of a battle have in common.
struct Mobile {
    Mobile() = default;
    explicit Mobile(std::uint8_t profession) : ZhiYe(profession) {}

    std::uint8_t ZhiYe = 0;  // a partner's own profession is that of his template
    std::uint8_t MobileType = 0;
    std::uint16_t MobileItemID = 0;  // partner template or monster
    const PartnerItemInfo* partnerItemInfo = nullptr;
    std::uint32_t HP = 0;
    std::uint16_t AtkSpeed = 0;
    std::uint8_t xingJi = 0;  // stars
};
