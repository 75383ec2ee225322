#include <gtest/gtest.h>

#include "engine/clock.h"
#include "engine/random.h"

using namespace engine;

// Unless it says otherwise, each test begins on the same Monday at noon, with the same luck: festivals, free stamina or
// a bad throw would let it pass on some days only.
struct SameNoon : testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        clock::simulate(clock::fromLocalDate({2026, 3, 2, 12}));
        chance.seed(1);
    }
};
static const bool beginsAtNoon = (testing::UnitTest::GetInstance()->listeners().Append(new SameNoon), true);
