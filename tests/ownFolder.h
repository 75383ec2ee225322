#pragma once
#include <gtest/gtest.h>

#include <filesystem>
#include <string>

// An empty folder for the running test alone, ending with a slash.
inline std::string ownFolder() {
    const auto* test = testing::UnitTest::GetInstance()->current_test_info();
    // Below the clone, so that two of them can be tested at once; with a space, as the clone's own path may have one.
    const std::string folder = std::filesystem::absolute("build/test folders").string() + "/" +
                               test->test_suite_name() + "." + test->name() + "/";
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    return folder;
}
