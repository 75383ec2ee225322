#pragma once
#include "client/client.h"

namespace engine {
class Sprite;
}

// One entry of the ring menu: a system's picture on a cloud, with its name.
class RingItem : public Node {
public:
    explicit RingItem(int systemID);

    int system() const { return system_; }
    bool isContainsPoint(Point screenPoint) const;
    void showTiShi(bool visible);
    void unlock();

    int slot = 0;  // where it stands on the ring, from 0 at the front

private:
    int system_;
    Sprite *hint_, *lock_ = nullptr;
    Node* whole_;  // what can be tapped, and what the tutorial points at
};
