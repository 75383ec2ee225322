#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "model/battle/fight.h"
#include "server/account.h"

// A player as others see him.
struct Other {
    int number = 0;  // 0 for a real player
    std::uint64_t playerID = 0;
    std::string playerName;
    std::uint16_t playerLv = 0;
    std::uint16_t headImageID = 0;          // a partner's template
    std::vector<std::uint16_t> partnerIDs;  // templates of those who fight for him
    std::uint32_t power = 0;
};
// His line-up, on the right side of a fight.
std::vector<Fight::Fighter> fightersOf(const Other& other);
// With the same line-up, as strong as others of that level.
Other atLevel(Other other, int level);
// As he is now, whoever plays him.
std::optional<Other> findAnybody(std::uint64_t playerID);
// His line-up for lists in which the first one stands for him.
std::string headListOf(const Other& other);

// So that nobody is alone, the server itself plays as many on each game server. All about one follows from his number:
// 1 is the strongest. What happens to him is kept by the feature in which it happens.
inline constexpr int otherCount = 2000;

const Other& otherOn(std::uint16_t serverID, int number);
const Other* findOther(std::uint64_t playerID);  // nullptr for a real player, and for nobody
const Other* findOtherByName(std::uint16_t serverID, std::string_view playerName);
// The number of the first whose level isn't above this one. Who comes next is of that level too, or a little below.
int firstOtherOfLevel(int level);
// One of that level where the account plays; where there is none, one of the best below it, or of the lowest.
const Other& otherOfLevel(const Account& account, int level);

std::vector<Account*> allPlayersOn(std::uint16_t serverID);  // the real ones
std::vector<Account*> playersOn(std::uint16_t serverID);     // those of them who are there now
