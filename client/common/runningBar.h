#pragma once
#include <optional>

#include "client/client.h"

namespace engine {
class ProgressTimer;
}

// Shows how full a bar is: the first value stands there at once, to later ones the bar runs. One that begins anew runs
// full before, since a level was completed. A window keeps it with its state, and calls it from showData.
class RunningBar {
public:
    void show(ProgressTimer& bar, float percentage);

private:
    std::optional<float> shown_;
};
