// The program that turns text into pictures, run as the build runs it.
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <fstream>
#include <map>
#include <pugixml.hpp>
#include <sstream>

#include "tests/ownFolder.h"

namespace {

namespace fs = std::filesystem;

// A test writes its recipes into a folder, runs the real program on it as a separate process, and
// judges the files in out/ and the printed text. A second build() meets whatever the first one
// left behind.
class ArtTest : public testing::Test {
protected:
    ArtTest() {
        // Both rects lie around their own origin, but the group of box is moved by 300; the
        // heights expected of the figures further down come out only if that shift does not count.
        // The fill of dark is the shade, so a new main colour has to reach it too.
        write("art/parts.svg",
              R"svg(<svg xmlns="http://www.w3.org/2000/svg" data-main="#ff0000" data-main-dark="#800000">
            <g id="box" transform="translate(300 300)"><rect x="-10" y="-5" width="20" height="10" fill="#ff0000"/></g>
            <g id="dark"><rect x="-10" y="-5" width="20" height="10" fill="#800000"/></g></svg>)svg");
    }
    void write(const std::string& file, const std::string& text) {
        fs::create_directories((folder / file).parent_path());
        // The temporary stream closes at the end of the statement, so the text is written out
        // before build() starts the program.
        std::ofstream(folder / file) << text;
    }
    // False when the program reports an error; what it said is in `said`.
    bool build() {
        const fs::path log = folder / "log";
        // 2>&1 has to follow the redirection to the log, or error messages would not land there.
        const std::string command = fmt::format("'{}' '{}' '{}' > '{}' 2>&1", ART_PROGRAM, folder.string(),
                                                (folder / "out").string(), log.string());
        const bool fine = std::system(command.c_str()) == 0;
        std::ostringstream text;
        text << std::ifstream(log).rdbuf();
        said = text.str();
        return fine;
    }
    // A file that cannot be opened reads as an empty string, so tests that compare two files
    // assert build() first.
    std::string read(const std::string& file) {
        std::ostringstream text;
        text << std::ifstream(folder / "out" / file, std::ios::binary).rdbuf();
        return text.str();
    }

    // Member initialisers run before the constructor's body, so write() can use the folder there.
    const fs::path folder = ownFolder();
    std::string said;
};

}  // namespace

TEST_F(ArtTest, SheetsListFramesThatDontTouch) {
    // With scale=2, box3 is (20+3)*2 = 46 wide, and its insets 4 and 1 become left 8 and bottom 2.
    // The trimmed picture names no size: it takes that of the 20x10 box, 40x20 after scaling, and
    // at=40,7 must not add to it.
    write("art/a.txt",
          "sheet kit/sheet scale=2\n"
          "box{n}.png n=0..9 {20+n}x{14+n} insets=4,3,2,1 parts/box scale={1+n/10}\n"
          "trimmed.png parts/box at=40,7\n");
    ASSERT_TRUE(build()) << said;
    pugi::xml_document sheet;
    ASSERT_TRUE(sheet.load_string(read("kit/sheet.plist").c_str()));
    const auto root = sheet.document_element();
    EXPECT_STREQ(root.attribute("image").value(), "kit/sheet.png");
    // pugixml answers a missing frame with an empty node whose numbers read as 0, so a frame left
    // out fails the checks without crashing them.
    const auto frame = [&](const char* name) { return root.find_child_by_attribute("frame", "name", name); };
    EXPECT_EQ(frame("box3.png").attribute("width").as_int(), 46);
    EXPECT_EQ(frame("box3.png").attribute("left").as_int(), 8);
    EXPECT_EQ(frame("box3.png").attribute("bottom").as_int(), 2);
    EXPECT_EQ(frame("trimmed.png").attribute("width").as_int(), 40);
    EXPECT_EQ(frame("trimmed.png").attribute("height").as_int(), 20);
    for (const auto one : root.children("frame"))
        for (const auto other : root.children("frame")) {
            // One has to end at least 2 pixels before the other begins, whichever comes first: a
            // frame 46 wide at x=0 lets its neighbour start at 48.
            const auto apart = [&](const char* place, const char* size) {
                return one.attribute(place).as_int() + one.attribute(size).as_int() + 2 <=
                           other.attribute(place).as_int() ||
                       other.attribute(place).as_int() + other.attribute(size).as_int() + 2 <=
                           one.attribute(place).as_int();
            };
            EXPECT_TRUE(one == other || apart("x", "width") || apart("y", "height"))
                << one.attribute("name").value() << " and " << other.attribute("name").value();
        }
}

TEST_F(ArtTest, DrawsOnlyWhatChangedAndRemovesWhatIsGone) {
    write("art/a.txt", "pictures\none.png 20x10 parts/box\ntwo.png 20x10 parts/dark main=#00ff00\n");
    ASSERT_TRUE(build()) << said;
    const auto drawn = fs::last_write_time(folder / "out/one.png");
    const std::string green = read("two.png");
    write("art/a.txt",
          "pictures scale=2\nthree.jpg 20x10 parts/box\npictures\none.png 20x10 parts/box\n"
          "two.png 20x10 parts/dark main=#0000ff\n");
    ASSERT_TRUE(build()) << said;
    EXPECT_EQ(fs::last_write_time(folder / "out/one.png"), drawn);
    EXPECT_NE(read("two.png"), green) << "a shade follows the colour it belongs to";
    EXPECT_TRUE(fs::exists(folder / "out/three@2x.png"));
    write("art/a.txt", "pictures\none.png 20x10 parts/box\n");
    ASSERT_TRUE(build()) << said;
    EXPECT_FALSE(fs::exists(folder / "out/two.png"));
    EXPECT_FALSE(fs::exists(folder / "out/three@2x.png"));
}

TEST_F(ArtTest, AWrongLineIsNamedAndCostsOnlyItsPicture) {
    write("art/a.txt",
          "pictures\nbad.png 20x10 parts/missing\nworse.png 20x10 parts/box at={nobody}\nodd.png axb\n"
          "good.png 20x10 parts/box\nsheet kit/odd scale=x\nlost.png 20x10 parts/box\n"
          "sheet kit/one\nsame.png parts/box\nsheet kit/two\nsame.png parts/dark\n");
    write("sound/a.txt",
          "music/wrong length=1\n    trumpet A4\nmusic/right length=0.1\n    wood A4\n"
          "music/nothing length=0 loop\n    wood A4\n");
    EXPECT_FALSE(build());
    EXPECT_NE(said.find("a.txt:2: bad.png: there is no part parts/missing"), std::string::npos) << said;
    EXPECT_NE(said.find("a.txt:6: \"x\" is no number"), std::string::npos) << said;
    EXPECT_NE(said.find("a.txt:11: same.png is the name of another picture as well, in"), std::string::npos) << said;
    EXPECT_NE(said.find("a.txt:1: music/wrong: there is no instrument trumpet"), std::string::npos) << said;
    EXPECT_NE(said.find("a.txt:5: music/nothing: length="), std::string::npos) << said;
    EXPECT_TRUE(fs::exists(folder / "out/good.png"));
    EXPECT_FALSE(fs::exists(folder / "out/bad.png"));
    EXPECT_EQ(read("music/right.wav").substr(0, 4), "RIFF");
}

TEST_F(ArtTest, PhrasesRepeatAndQuietRecipesSoundAsLoudAsOthers) {
    // The phrase lasts 1 + 2 = 3 beats, so its second pass begins at start=3; the written piece
    // lists the passes backwards, which must not matter. Nor may volume 0.1 against 0.9, as the
    // files are compared byte by byte. The third piece changes volume inside the phrase, and
    // levelling the whole cannot undo that.
    write("sound/a.txt",
          "music/repeated length=0.6 beat=0.1\n    wood volume=0.9 2( A4 E5~G5:2 )\n"
          "music/written length=0.6 beat=0.1\n    wood volume=0.1 start=3 A4 E5~G5:2 start=0 A4 E5~G5:2\n"
          "music/softer length=0.6 beat=0.1\n    wood 2( A4 volume=0.1 E5~G5:2 )\n");
    ASSERT_TRUE(build()) << said;
    EXPECT_EQ(read("music/repeated.wav"), read("music/written.wav"));
    EXPECT_NE(read("music/repeated.wav"), read("music/softer.wav"));
}

TEST_F(ArtTest, FiguresFillTheirSlots) {
    // The figure has no default for hat and man a names none, yet the build has to succeed. A slot
    // takes a colour alone, as in coat=#00ff00, or a part with its colour, as in dark:#00ff00.
    write("art/a.txt",
          "figure man coat=box size=1\n"
          "    picture {name}.png 40x40 figure scale={size}\n"
          "    parts/{coat}\n"
          "    parts/{hat} at=0,-10\n"
          "pictures\n"
          "man a\n"
          "man b coat=#00ff00 hat=none\n"
          "man c hat=dark:#00ff00 size=2\n"
          "both.png 80x40 man/a at=-20,0 + man/c at=20,0\n");
    ASSERT_TRUE(build()) << said;
    EXPECT_NE(read("a.png"), read("c.png"));
    EXPECT_TRUE(fs::exists(folder / "out/both.png"));
}

TEST_F(ArtTest, FiguresTakeStancesByOneWord) {
    write("art/limb.svg", R"svg(<svg xmlns="http://www.w3.org/2000/svg" stroke="#000000" stroke-width="4">
            <g id="arm"><path d="M-5 0 L5 0 L5 60 L-5 60Z" fill="#ff0000"/></g></svg>)svg");
    write("art/a.txt",
          "figure man pose=rest\n"
          "    picture {name}.png figure\n"
          "    pose=rest: reach=60\n"
          "    pose=high: reach=100\n"
          "    hand: at=0,{reach}\n"
          "    limb/arm along=0,0,0,{reach}\n"
          "    hand: parts/box\n"
          "sheet men\n"
          "man rests\n"
          "man reaches pose=high\n"
          "man insists pose=high reach=80\n"
          "asked.png man/insists pose=high\n"
          "grown.png limb/arm grow=2\n");
    ASSERT_TRUE(build()) << said;
    pugi::xml_document sheet;
    ASSERT_TRUE(sheet.load_string(read("men.plist").c_str()));
    const auto size = [&](const char* name, const char* side) {
        return sheet.document_element().find_child_by_attribute("frame", "name", name).attribute(side).as_int();
    };
    // Half an outline above, half a hand below.
    EXPECT_EQ(size("rests.png", "height"), 67);
    EXPECT_EQ(size("reaches.png", "height"), 107);
    EXPECT_EQ(size("insists.png", "height"), 87) << "his own line wins over what a word means";
    EXPECT_EQ(size("asked.png", "height"), 107) << "what a picture asks for wins over his line";
    // The arm is 10 wide: 10*2 + 4 = 24, where an outline grown along with it would give 28.
    EXPECT_EQ(size("grown.png", "width"), 24) << "the outline keeps its weight";
}

TEST_F(ArtTest, APartTellsItsFigureWhereOthersBelong) {
    write(
        "art/bodies.svg",
        R"svg(<svg xmlns="http://www.w3.org/2000/svg"><g id="cat" data-neck="0,-10"><rect width="9" height="9"/></g></svg>)svg");
    // The box asks for {neck} one line before the cat that provides it, so places can be worked
    // out only once the parts of the figure are known.
    write("art/a.txt",
          "figure beast\n"
          "    picture {name}.png 40x40\n"
          "    parts/box at={neck}\n"
          "    bodies/cat\n"
          "pictures\n"
          "beast a\nbeast b neck=0,-10\nbeast c neck=0,10\n");
    ASSERT_TRUE(build()) << said;
    EXPECT_EQ(read("a.png"), read("b.png"));
    EXPECT_NE(read("a.png"), read("c.png")) << "a line has the last word";
}
