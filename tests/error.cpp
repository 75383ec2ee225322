#include "engine/error.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/files.h"
#include "tests/ownFolder.h"

TEST(Guarded, AnExceptionEndsOnlyItsCallback) {
    bool after = false;
    engine::guarded([] { throw std::runtime_error("broken"); });
    engine::guarded([&] { after = true; });
    EXPECT_TRUE(after);
}

TEST(Guarded, ReportsToTheConsoleAndTheLogFile) {
    engine::files.setRoot(ownFolder());
    testing::internal::CaptureStderr();
    for (int frame = 0; frame < 50; ++frame) engine::guarded([] { throw std::runtime_error("broken"); });
    const std::string rule(40, '-');
    EXPECT_EQ(testing::internal::GetCapturedStderr(), rule + "\nError: broken\n" + rule + "\n");
    EXPECT_NE(engine::files.read("log.txt").value_or("").find(" Error: broken\n"), std::string::npos);
}
