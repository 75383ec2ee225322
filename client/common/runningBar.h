#pragma once
#include <functional>
#include <optional>

#include "client/client.h"

namespace engine {
class ProgressTimer;
}

// Shows how full a bar is: the first value stands there at once, to later ones the bar runs. One that begins anew runs
// full before, since a level was completed; with the level, once for each of the first few. `stands` is called when it
// has arrived: what is written on it waits for that. A window keeps it with its state, and calls it from showData.
class RunningBar {
public:
    RunningBar() = default;
    explicit RunningBar(float secondsForAll) : secondsForAll_(secondsForAll) {}
    void show(
        ProgressTimer& bar, float percentage, int level = 0, std::function<void()> stands = [] {});

private:
    struct Shown {
        float percentage;
        int level;
        bool operator==(const Shown&) const = default;
    };
    std::optional<Shown> shown_;
    float secondsForAll_ = 0.2f;
};
