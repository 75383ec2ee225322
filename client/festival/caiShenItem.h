#pragma once
#include <functional>

#include "client/client.h"
#include "engine/node.h"

// One window of the god of wealth's cabinet: an ingot at first, then a digit that rolls on to the next one.
class CaiShenItem : public Node {
public:
    static constexpr Size size{80, 100};

    CaiShenItem();
    // The longer the roll, the later it ends. `ended` runs then.
    void setGoNum(int digit, int length, std::function<void()> ended);

private:
    int shown_ = -1;  // -1: the ingot
};
