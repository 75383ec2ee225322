/*
 * Checks what the client does at its start about updates: compare the installed version with the
 * offered one, ask, download, or go on without. The tests steer a whole client with short scripts
 * that tap, wait for controls and change what the server offers. They then look at the version
 * object, the stored files and the alerts.
 */
#include "client/version/version.h"

#include "client/common/alert.h"
#include "client/text/gameString.h"
#include "engine/events.h"
#include "engine/storage.h"
#include "engine/textLabel.h"
#include "tests/wholeClient.h"

namespace {
// Adds a second start to the whole-client fixture. A file below a/content stands for downloaded
// content, so its presence tells whether an update check has dropped it.
class VersionTest : public WholeClient {
protected:
    // Another start with the same files.
    void restart() {
        // The version and the configuration are globals, so both are emptied by hand; what remains
        // are the files, as after a real start.
        version = {};
        Config.version.reset();
        version.DownLoadConfigFile();
        play("wait 1");
    }
    static bool contentIsThere() { return files.exists("a/content"); }
};
}  // namespace

TEST_F(VersionTest, ComparesWhatIsInstalledWithWhatIsOffered) {
    start();
    play("until btnLogin");
    // Each row gives the version file, the stored package version and the offer, followed by the
    // outcome: whether a prompt appears, which local version counts and whether the content stays.
    // Without a file the local version is 1, and an unreadable file gives -1 and no prompt.
    // Content is dropped when the offer is older or the package differs, but only if the offer is
    // a usable number.
    const struct {
        const char *file, *package, *offered;
        bool prompt;
        int local;
        bool keeps;
    } cases[] = {
        {"", "", "1", false, 1, true},
        {"", "", "7", true, 1, true},
        {"svnVersion=7", "1.0", "7", false, 7, true},
        {"svnVersion=3\r\nnote", "1.0", "7", true, 3, true},
        {"svnVersion=9", "1.0", "7", true, 1, false},  // the server went back
        {"svnVersion=7", "0.9", "7", true, 1, false},  // content of another package
        {"svnVersion=7", "0.9", "", false, 7, true},   // nothing usable is offered
        {"svnVersion=7", "0.9", "new", false, 7, true},
        {"nonsense", "1.0", "7", false, -1, true},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(std::string(each.file) + ", package " + each.package + ", offered " + each.offered);
        files.write("resource/a/content", "");
        // Removes the file left by the row before, so that a row with an empty first column starts
        // without one.
        files.removeFolder("version_gamedp.txt");
        if (*each.file) files.write("version_gamedp.txt", each.file);
        storage.setString("packageversion", each.package);
        play("server configuration version \"" + std::string(each.offered) + "\"");
        restart();
        EXPECT_EQ(alert.isShow(), each.prompt);
        EXPECT_EQ(version.GetIsUpdateComplete(), !each.prompt);
        EXPECT_EQ(version.GetLocalVersion(), each.local);
        EXPECT_EQ(contentIsThere(), each.keeps);
        // Puts the prompt away, or the next row would find it still showing.
        if (alert.isShow()) play("tap btnClose");
    }
}

TEST_F(VersionTest, ADeclinedUpdateEndsTheGame) {
    play("server update 2");
    start();
    play("until btnClose\ntap btnClose");
    EXPECT_FALSE(events.pump());
}

TEST_F(VersionTest, ADamagedUpdateIsToldAndFetchedAgain) {
    play("server update 2 damaged");
    start();
    play(
        "until btnqueding\nexpect labText 检测到版本更新,是否进行下载\ntap btnqueding\nwait 1\n"
        "until btnqueding\nexpect labText 更新下载失败,请重试");
    // The version is recorded only after a whole update. Written earlier, it would make the next
    // start take the damaged one for installed.
    EXPECT_FALSE(files.exists("version_gamedp.txt"));
    play("server update whole\ntap btnqueding\nuntil btnLogin\nexpect labVersion 当前版本号:1.0.2");
    EXPECT_EQ(files.read("version_gamedp.txt"), "svnVersion=2");
    // The downloaded copy below the root must be found before the one that came with the package.
    EXPECT_TRUE(files.find("xml/item.xml").starts_with(files.GetRootPath()));
    restart();
    EXPECT_TRUE(version.GetIsUpdateComplete());
}

TEST_F(VersionTest, AConfigurationThatFailsThreeTimesAsks) {
    files.write("resource/a/content", "");
    play("server files missing");
    start();
    // The configuration is first missing and then empty, and both count as failures that lead to a
    // new question. The content must survive them.
    play(
        "until btnqueding\nexpect labText 网络连接异常,请重试\nserver files empty\ntap btnqueding\nwait 1\n"
        "until btnqueding\nserver files there\ntap btnqueding\nuntil btnLogin");
    EXPECT_TRUE(contentIsThere());
}

TEST_F(VersionTest, ADiskThatKeepsNothingIsToldAndTheGameStarts) {
    // An ordinary file stands where a folder is needed, so nothing can be created below it and
    // every write fails. The player is told and can still log in.
    writeFile(folder + "file", "in the way");
    files.setRoot(folder + "file/data");
    play("server update 2");
    start();
    play("until btnqueding");
    EXPECT_EQ(director.runningScene()->get<TextLabel>("labText")->text(), GameString::error_NothingKept);
    play(
        "tap btnqueding\n"
        "until btnLogin\ntap account\ntype lanhe\ntap password\ntype secret\ntap btnLogin\nuntil labServerName");
}

TEST_F(VersionTest, AForcedUpdateDropsTheContentAndGoesNoFurther) {
    files.write("resource/a/content", "");
    files.write("version_gamedp.txt", "svnVersion=7");
    play("server configuration forcedUpdate 1");
    start();
    // The wait shows that nothing goes on by itself: the update stays incomplete until the player
    // acts.
    play("until btnqueding\nexpect labText 是否重新下载新包\nwait 5");
    EXPECT_FALSE(contentIsThere());
    EXPECT_FALSE(files.exists("version_gamedp.txt"));
    EXPECT_FALSE(version.GetIsUpdateComplete());
}

TEST_F(VersionTest, WithoutUpdatesItConnectsAtOnce) {
    Config.m_IsStartAutoUpdate = false;
    // With updates switched off no configuration is fetched, so the port and the platform it would
    // bring are set by hand. The missing server files prove that nobody asks for them.
    Config.ServerPort = server.port();
    Config.PLATFORM_ID = Platform::IOS_Test;
    play("server files missing");
    start();
    play("until btnLogin\ntap account\ntype lanhe\ntap password\ntype secret\ntap btnLogin\nuntil labServerName");
}
