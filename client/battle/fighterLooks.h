#pragma once
#include <cstdint>
#include <optional>

#include "model/battle/mobile.h"

// What a fighter's template says about him, be he a partner or a monster.
struct FighterLooks {
    std::uint16_t image = 0, skillID = 0;
    std::uint8_t zhiYe = 0;
    int quality = 0;  // 0 for common monsters, who have none
    bool isBoss = false;
};
// Nothing for a template that nobody knows.
std::optional<FighterLooks> looksOf(const Mobile& fighter);

// Pictures of the cloud that he stands on, and of his class.
const char* cloudPicture(int quality);
const char* classPicture(int zhiYe);
