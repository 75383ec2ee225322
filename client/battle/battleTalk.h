#pragma once
#include <functional>
#include <vector>

#include "client/client.h"
#include "model/battle/record.h"

// Two say their lines by turns. Each stays for its time, whatever the speed of the fight, or until a touch; then the
// next one comes, and `ended` is called after the last. It ends without a word when the parent goes.
void showTalks(Node& parent, std::vector<BattleTalk> talks, std::function<void()> ended);
