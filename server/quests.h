#pragma once
#include "server/account.h"

// What main quests and the tasks of a day count.
enum class Deed {
    wonStage,
    wonEliteStage,
    moppedUp,
    wonTrial,  // also the money tree, which nobody fells
    strengthened,
    composedGem,
    sacrificed,
    advanced,
    recruited,
    challenged,  // in the arena
    snatched,
    climbed,  // fought on the ladder
    cultivated,
    meditated,
    robbed,  // somebody who cultivates
    wonRaceTrial,
};
void count(Account& account, Deed deed, int times = 1);
