#pragma once
#include <cstdint>

// A fighter as the screen shows him, and what an owned partner has in common with one. Names and pictures stand in his
// template.
struct Mobile {
    std::uint8_t MobileType = 0;
    std::uint16_t MobileItemID = 0;  // partner template or monster
    std::uint8_t ZhiYe = 0;          // a partner's own, and that of a fighter from a packet, is that of his template
    std::uint32_t HP = 0;
    std::uint16_t AtkSpeed = 0;
    std::uint8_t xingJi = 0;  // stars

    // On the battlefield only. Places 1 to 6 are the left side, 7 to 12 the right; the first three of a side stand in
    // front, each before the one three places further.
    std::uint8_t Pos = 0;
    std::int64_t CurHP = 0;
    std::uint8_t CurAnger = 0;  // as the screen shows it; an action tells how it changes
    std::int64_t LastHP = 0;    // what the server's fight leaves him
};
