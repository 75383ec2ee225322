#pragma once
#include <cstdint>
#include <string>

// opensystem.xml: when a system of the game opens. One without a row is always open.
struct OpenSystemInfo {
    std::uint8_t id = 0;             // SysytemID
    std::uint8_t openCondition = 0;  // 1: at a player level
    std::uint16_t openValue = 0;
    std::string des;  // its name
};
