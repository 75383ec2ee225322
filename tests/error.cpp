/*
 * Checks that engine::guarded stops an exception at its own callback and reports it to stderr and
 * log.txt, and that the log sheds old lines when it grows too long.
 */
#include "engine/error.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/files.h"
#include "engine/log.h"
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
    // Fifty equal errors in a row must leave a single block on the console.
    for (int frame = 0; frame < 50; ++frame) engine::guarded([] { throw std::runtime_error("broken"); });
    const std::string rule(40, '-');
    EXPECT_EQ(testing::internal::GetCapturedStderr(), rule + "\nError: broken\n" + rule + "\n");
    EXPECT_NE(engine::files.read("log.txt").value_or("").find(" Error: broken\n"), std::string::npos);
}

TEST(Log, KeepsItsLatestLinesWhenItGrowsTooLong) {
    engine::files.setRoot(ownFolder());
    // 250 lines of about 100,000 characters come to some 25 MB. At most 100 of them fit under the
    // limit, so the oldest one kept has a number of three digits, on which the 12 below relies.
    const std::string filler(99'990, '.');
    for (int number = 0; number < 250; ++number) engine::Loger.WriteLog(std::to_string(number) + filler);
    const std::string log = engine::files.read("log.txt").value_or("");
    EXPECT_LE(log.size(), 10'000'000u);
    EXPECT_GT(log.size(), 4'000'000u);
    EXPECT_EQ(log.find('.'), 12u);  // it begins with a whole line: time and number
    EXPECT_NE(log.find(" 249."), std::string::npos);
}
