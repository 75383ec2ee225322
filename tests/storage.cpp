/*
 * Checks that settings written through storage come back after the root folder was changed and
 * restored, which stands in for a restart. It also checks what happens when they can't be written
 * or shall not be kept. Both storage and files are shared globals, so each test first sets a root
 * of its own.
 */
#include "engine/storage.h"

#include <gtest/gtest.h>

#include "engine/files.h"
#include "tests/ownFolder.h"

using namespace engine;

TEST(Storage, OutlivesTheGameWhateverTheKey) {
    const std::string folder = ownFolder();
    // A backslash followed by n and a real line feed must stay two different keys. The values
    // repeat the keys, so the same characters are tried there too.
    const std::string keys[] = {"curServerID", "剑 客\t_serverAreaID1_ShiLian_Xian", "a\\nb", "a\nb", "", "../x=y"};
    files.setRoot(folder);
    EXPECT_EQ(storage.getString("absent"), "");
    EXPECT_EQ(storage.getInteger("absent"), 0);
    EXPECT_FALSE(storage.getBool("absent"));
    for (const std::string& key : keys) storage.setString(key, "value of " + key);
    storage.setInteger("number", -5);
    storage.setBool("stopEffect", true);

    files.setRoot(folder + "another");  // as after a start, nothing is remembered
    EXPECT_EQ(storage.getString("number"), "");
    files.setRoot(folder);
    for (const std::string& key : keys) EXPECT_EQ(storage.getString(key), "value of " + key);
    EXPECT_EQ(storage.getInteger("number"), -5);
    EXPECT_TRUE(storage.getBool("stopEffect"));
}

TEST(Storage, AFolderInItsPlaceHoldsNothing) {
    const std::string folder = ownFolder();
    // A folder that has the file's name can be neither read nor written as a file, so the value
    // can live in memory only.
    std::filesystem::create_directory(folder + "settings.txt");
    files.setRoot(folder);
    EXPECT_EQ(storage.getString("labUserName"), "");
    storage.setString("labUserName", "青山客");
    EXPECT_EQ(storage.getString("labUserName"), "青山客") << "until the game ends";
}

TEST(Storage, ASecondGameInAFolderLeavesTheFirstOnesAlone) {
    const std::string folder = ownFolder();
    files.setRoot(folder);
    storage.setBool("stopBgMusic", true);
    files.keepNothing();
    storage.setBool("stopBgMusic", false);
    EXPECT_FALSE(storage.getBool("stopBgMusic"));
    files.setRoot(folder + "another");
    // The result doesn't matter. Reading under another root makes the storage forget the false it
    // remembers, so the last check sees what the first game wrote.
    storage.getBool("");
    files.setRoot(folder);
    EXPECT_TRUE(storage.getBool("stopBgMusic"));
}
