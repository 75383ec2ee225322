#pragma once
#include <deque>
#include <functional>
#include <string>

#include "engine/node.h"
#include "engine/random.h"

// A player without a plan. He taps, holds, drags and types wherever something takes a finger, and now and then where
// nothing does.
class RandomFinger {
public:
    // `pass` lets the game go on for a moment.
    RandomFinger(std::uint64_t seed, std::function<void(float seconds)> pass) : chance_(seed), pass_(std::move(pass)) {}

    // One gesture, and a look at what it brings.
    void play();

    // What he has done last, for whoever wants to know what led to a fault.
    std::string story() const;
    void note(std::string deed);

private:
    engine::Node* choose();
    void drag(engine::Point from);
    void type();

    engine::Random chance_;
    std::function<void(float)> pass_;
    std::deque<std::string> deeds_;
};
