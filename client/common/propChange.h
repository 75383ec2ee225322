#pragma once
#include "client/client.h"
#include "client/common/noticeQueue.h"

// Changes of a partner's or an item's properties ("攻击 +120"), which float up one after another.
class PropChange {
public:
    // Over the middle of a node, which may go before it is its turn, or of the screen. Nothing happens until the player
    // has entered the game.
    void addNotice(int property, int change, Node* over = nullptr);
    // Somebody or something else shows on the node now: what still rises there, or waits to, goes.
    void forget(Node* over);

private:
    NoticeQueue queue_{0.8f};
};
extern PropChange propChange;
