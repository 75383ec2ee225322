#pragma once
#include <cstdint>

// How far a start has come, for those who look after the game. A report that fails changes nothing.
namespace MonitorPoint {
enum Value : std::uint8_t {
    CompareVersion = 1,
    StartUpdate = 2,
    EndUpdate = 3,
    EndInstanll = 4,
    LoadSDK = 5,
    LoginScene = 6,
    StartLoadServerInfo = 7,
    LoginSuccess = 8,
    CreateSuccess = 9,
    StartPlayAnimation = 10,
    SkipAnimation = 11,
    EndPlayAnimation = 12,
    StartGame = 13,
};
}
void monitor(MonitorPoint::Value step);
