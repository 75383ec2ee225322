#pragma once
#include "server/account.h"

// What main quests and the tasks of a day count.
enum class Deed {
    wonStage,       // `value` is the stage
    wonEliteStage,  // the same
    moppedUp,       // the same
    wonTrial,       // also the money tree, which nobody fells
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
void count(Account& account, Deed deed, int value = 0, int times = 1);
