#pragma once
#include "client/lib/window.h"

// What refining adds to a treasure: to life or to attack.
struct RefinementGain {
    bool hp = false;
    std::uint32_t before = 0, after = 0;
};
std::string gainName(const RefinementGain& gain);  // "攻击"

// A treasure has been refined.
class BaoWuJLChengGong : public Window {
public:
    void pushWindow(std::uint16_t templateID, const RefinementGain& gain);
};
extern BaoWuJLChengGong baoWuJLChengGong;
