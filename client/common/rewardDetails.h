#pragma once
#include "client/common/rewardSlot.h"
#include "client/lib/window.h"

// Tells more about a reward, over a node: every slot does so at a tap, unless it was told otherwise.
void showDetails(Node* over, const Reward& reward);
// Whether there is more to tell.
bool hasDetails(const Reward& reward);
// All of them in words: "铜钱2600、人参果1".
std::string listOf(const std::vector<Reward>& rewards);

// What a point, a shred or a thing is, in one line.
class ItemEasyDesTip : public Window {
public:
    void pushWindow(const Reward& reward);
};
extern ItemEasyDesTip itemEasyDesTip;
