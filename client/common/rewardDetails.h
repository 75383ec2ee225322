#pragma once
#include "client/common/rewardSlot.h"
#include "client/lib/window.h"

// Tells more about a reward, over a node: every slot does so at a tap, unless it was told otherwise.
void showDetails(Node* over, const Reward& reward);
// Whether there is more to tell.
bool hasDetails(const Reward& reward);

// What a point, a shred or a thing is, in one line.
class ItemEasyDesTip : public Window {
public:
    void pushWindow(const Reward& reward);
};
extern ItemEasyDesTip itemEasyDesTip;
