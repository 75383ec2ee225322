#pragma once
#include <string_view>

#include "client/text/gameString.h"

// What a fight, a chest or a purchase needs before it is asked for. Each says what is missing.
bool hasRoomForItem();   // in the bag
bool hasRoomForGains();  // and among the partners
// One more use of a daily counter, by the counter of its purchases; while some are left, only `someLeft` is said.
void buyTries(int times, int purchases, std::string_view someLeft,
              std::string_view question = GameString::FSB_BuyTimes);
// Stamina. What comes first says why the player needs it.
void buyTiLi(std::string_view reason = "");
