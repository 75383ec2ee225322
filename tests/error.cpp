#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/error.h"

TEST(Guarded, AnExceptionEndsOnlyItsCallback) {
    bool after = false;
    engine::guarded([] { throw std::runtime_error("broken"); });
    engine::guarded([&] { after = true; });
    EXPECT_TRUE(after);
}
