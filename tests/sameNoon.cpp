#include <gtest/gtest.h>

#include "engine/clock.h"
#include "engine/random.h"

using namespace engine;

// Unless it says otherwise, each test begins on the same Monday at noon, with the same luck: festivals, free stamina or
// a bad throw would let it pass on some days only.
struct SameNoon : testing::Environment {
    void SetUp() override {
        clock::simulate(clock::fromLocalDate({2026, 3, 2, 12}));
        chance.seed(1);
    }
};
static const testing::Environment* const sameNoon = testing::AddGlobalTestEnvironment(new SameNoon);
