/*
 * Checks how sheets and pictures are loaded, kept, dropped and replaced, and what stderr is told
 * about broken ones. The tests work on the shared pictures store and write the files they need
 * below a root that the fixture sets. Frames are then looked up by their bare names, without the
 * sheet they came from.
 */
#include "engine/pictures.h"

#include <gtest/gtest.h>

#include "engine/director.h"
#include "engine/files.h"
#include "engine/layout.h"
#include "tests/ownFolder.h"

using namespace engine;

namespace {
struct PicturesTest : testing::Test {
    PicturesTest() { files.setRoot(ownFolder()); }
    // What is said when a sheet is asked for twice.
    static std::string loaded(const std::string& sheet) {
        // The capture spans both calls, so a complaint that is repeated on the second one shows up
        // in the returned text.
        testing::internal::CaptureStderr();
        EXPECT_EQ(pictures.loadSheet(sheet), pictures.loadSheet(sheet));
        return testing::internal::GetCapturedStderr();
    }
    // Member initialisers run before the constructor's body, so this is read before setRoot()
    // changes the root.
    const std::string head = *files.read("common/number.png");
};
}  // namespace

TEST_F(PicturesTest, WhatIsBrokenIsSaidOnceAndCostsOnlyItself) {
    // Two faults in one file: sheet is never closed, and 1 + 2147483647 overflows a signed 32-bit
    // int, so a bounds check that simply adds would let huge through.
    files.write("a.plist",
                R"(<sheet image="common/number.png"><frame name="huge" x="1" y="1" width="2147483647" height="2"/>
                              <frame name="fine" x="0" y="0" width="2" height="2"/>)");
    const std::string said = loaded("a");
    EXPECT_TRUE(said.starts_with("a.plist:2:")) << said;
    EXPECT_TRUE(said.ends_with("a.plist: frame huge lies outside its picture\n")) << said;
    EXPECT_TRUE(pictures.frame("fine"));
    files.write("b.plist", R"(<sheet image="none.png"/>)");
    EXPECT_EQ(loaded("b"), "b.plist: there is no picture \"none.png\"\n");
    EXPECT_EQ(loaded("c"), "c.plist: there is no such file\n");
    // Cut off where its picture begins, and behind a part that the reader could do without.
    for (const std::size_t length : {head.find("IDAT") + 30, head.find("bKGD") + 4, std::size_t{0}}) {
        const std::string name = std::to_string(length) + ".png";
        files.write(name, head.substr(0, length));
        testing::internal::CaptureStderr();
        EXPECT_EQ(pictures.find(name), pictures.find(name));
        const std::string line = testing::internal::GetCapturedStderr();
        EXPECT_TRUE(line.starts_with(name)) << line;
        EXPECT_EQ(std::count(line.begin(), line.end(), '\n'), 1) << line;
    }
}

TEST_F(PicturesTest, ASweepLeavesTheSheetsOfOpenLayouts) {
    files.write("resource/layout/late.xml",
                R"(<layout><group sheets="mail/mail"><sprite name="shownLater"/></group></layout>)");
    // The sprite names no picture, so only the group's sheets attribute can keep mail/mail from
    // the sweep.
    auto layout = Layout::read("late");
    pictures.dropUnused();
    EXPECT_TRUE(pictures.frame("mail_gift.png"));
    layout.reset();
    // What the layout let go may still wait in the graveyard and hold on to the sheet, so that is
    // emptied before the second sweep.
    emptyGraveyard();
    pictures.dropUnused();
    EXPECT_FALSE(pictures.frame("mail_gift.png"));
}

TEST_F(PicturesTest, LoadingASheetsImageAheadBringsItsFrames) {
    std::string told;
    const auto load = [&](const char* path) {
        pictures.loadInBackground(path, [&, path](bool loaded) { told += path + std::string(loaded ? "+ " : "- "); });
    };
    load("mail/mail.png");
    load("none.png");
    load("mail/mail.png");
    EXPECT_EQ(told, "");
    director.frame(0);
    // The third request joins the first one for the same picture, so both are answered ahead of
    // none.png, which was asked for between them.
    EXPECT_EQ(told, "mail/mail.png+ mail/mail.png+ none.png- ");
    EXPECT_TRUE(pictures.frame("mail_gift.png"));
}

TEST_F(PicturesTest, AnUpdateBringsNewSheets) {
    EXPECT_TRUE(pictures.loadSheet("common/number", true));
    files.write("resource/common/number.plist",
                R"(<sheet image="common/number.png"><frame name="new" x="0" y="0" width="2" height="2"/></sheet>)");
    // A newer file alone changes nothing: the sheet in memory stays in use until readUpdated().
    EXPECT_FALSE(pictures.frame("new"));
    pictures.readUpdated();
    EXPECT_TRUE(pictures.frame("new"));
}
