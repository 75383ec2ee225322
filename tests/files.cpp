/*
 * Writes real files into a folder of the test's own and asks the shared files object for them.
 * What is written at run time goes below the root and hides packaged files of the same name, until
 * it is removed. setPackagedRoots() and setRoot() have to come before any reading.
 */
#include "engine/files.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>
#include <filesystem>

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

    // A picture or a sound is found under another ending of its own sort, png for jpg or ogg for
    // mp3, but map.mp3 finds no picture.
    EXPECT_EQ(files.read("map.jpg"), "shipped");
    EXPECT_EQ(files.read("music/click.mp3"), "built");
    EXPECT_FALSE(files.exists("music"));
    EXPECT_FALSE(files.read("map.mp3"));
    ASSERT_TRUE(files.write("resource/map.jpg", "updated"));
    ASSERT_TRUE(files.write("version.txt", "7"));
    EXPECT_EQ(files.read("map.jpg"), "updated");
    EXPECT_EQ(files.read("version.txt"), "7");
    // Its own records are the game's alone.
    files.write("resource/version.txt", "forged");
    EXPECT_EQ(files.readRecord("version.txt"), "7");
    files.removeFolder("version.txt");
    EXPECT_EQ(files.readRecord("version.txt"), "shipped");
    ASSERT_TRUE(files.removeFolder("resource"));
    EXPECT_EQ(files.read("map.jpg"), "shipped");

    // An empty name, an absolute one or one with a step upwards is refused for reading, writing
    // and removing alike. Two dots inside a name, as in a..b, are no step.
    for (const char* outside : {"../secret.txt", "music/../../secret.txt", "/etc/passwd", "", "..", "a\\..\\b"}) {
        EXPECT_FALSE(files.exists(outside)) << outside;
        EXPECT_FALSE(files.write(outside, "x")) << outside;
        EXPECT_FALSE(files.removeFolder(outside)) << outside;
    }
    EXPECT_TRUE(files.write("a..b/c.txt", "x"));
    EXPECT_FALSE(files.removeFolder("./"));
    EXPECT_TRUE(files.exists("a..b/c.txt"));
}

TEST(Files, AFolderThatCantKeepAnythingIsSaid) {
    const std::string folder = ownFolder();
    writeFile(folder + "file", "in the way");
    const auto keeps = [&](const std::string& name) {
        testing::internal::CaptureStderr();
        const bool kept = files.setRoot(folder + name);
        // The answer, keeps() and the message on stderr must agree, and the message has to name
        // the folder.
        EXPECT_EQ(kept, files.keeps());
        EXPECT_EQ(kept, testing::internal::GetCapturedStderr().find(name) == std::string::npos);
        return kept;
    };
    EXPECT_FALSE(keeps("file/data"));

    // As on a full disk, files can be made, but nothing fits into them.
    std::signal(SIGXFSZ, SIG_IGN);
    // With a limit of 0 a write fails, and ignoring the signal keeps it from ending the process.
    // The limit is lifted before anything is checked or captured, as these may write to files too.
    rlimit before{};
    getrlimit(RLIMIT_FSIZE, &before);
    const rlimit full{0, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    const bool kept = files.setRoot(folder + "full");
    setrlimit(RLIMIT_FSIZE, &before);
    EXPECT_FALSE(kept);
    EXPECT_FALSE(std::filesystem::exists(folder + "full/writable.new"));
    EXPECT_TRUE(keeps("full"));
}
