#include "engine/files.h"

#include <gtest/gtest.h>

#include "tests/ownFolder.h"

using namespace engine;

TEST(Files, AnUpdateIsFoundBeforeWhatTheGameCameWith) {
    const std::string folder = ownFolder();
    writeFile(folder + "art/music/click.ogg", "built");
    writeFile(folder + "resource/map.png", "shipped");
    writeFile(folder + "resource/version.txt", "shipped");
    writeFile(folder + "secret.txt", "secret");
    files.setPackagedRoots({folder + "art", folder + "resource"});
    ASSERT_TRUE(files.setRoot(folder + "data"));
    EXPECT_EQ(files.GetRootPath(), folder + "data/");

    EXPECT_EQ(files.read("map.jpg"), "shipped");
    EXPECT_EQ(files.read("music/click.mp3"), "built");
    EXPECT_FALSE(files.exists("music"));
    EXPECT_FALSE(files.read("map.mp3"));
    ASSERT_TRUE(files.write("resource/map.jpg", "updated"));
    ASSERT_TRUE(files.write("version.txt", "7"));
    EXPECT_EQ(files.read("map.jpg"), "updated");
    EXPECT_EQ(files.read("version.txt"), "7");
    ASSERT_TRUE(files.removeFolder("resource"));
    EXPECT_EQ(files.read("map.jpg"), "shipped");

    for (const char* outside : {"../secret.txt", "music/../../secret.txt", "/etc/passwd", "", "..", "a\\..\\b"}) {
        EXPECT_FALSE(files.exists(outside)) << outside;
        EXPECT_FALSE(files.write(outside, "x")) << outside;
        EXPECT_FALSE(files.removeFolder(outside)) << outside;
    }
    EXPECT_TRUE(files.write("a..b/c.txt", "x"));
    EXPECT_FALSE(files.removeFolder("./"));
    EXPECT_TRUE(files.exists("a..b/c.txt"));
}

TEST(Files, AFolderThatCantBeWrittenIsSaid) {
    const std::string folder = ownFolder();
    writeFile(folder + "file", "in the way");
    testing::internal::CaptureStderr();
    EXPECT_FALSE(files.setRoot(folder + "file/data"));
    EXPECT_NE(testing::internal::GetCapturedStderr().find("file/data"), std::string::npos);
}
