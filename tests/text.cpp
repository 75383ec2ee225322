/*
 * Follows text from its bytes to the screen: reading UTF-8, breaking lines, moving the breaks to
 * better places, and labels that measure, shrink or cut their text. Further tests cover named
 * fonts, numbers shown with digit pictures, and the page of glyphs that labels share. Tests that
 * depend on pixels open a window first and close it or leave it open for the next one to replace.
 * Most expected widths rest on a Chinese character being as wide as the font size.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/digital.h"
#include "engine/director.h"
#include "engine/display.h"
#include "engine/fontFace.h"
#include "engine/sharedPage.h"
#include "engine/textLabel.h"
#include "engine/textLines.h"
#include "engine/utf8.h"

using namespace engine;

// With a stroke between two lines. None is wider than 200 points.
static std::string joinedLines(std::string_view text, const std::vector<TextLine>& lines) {
    std::string broken;
    for (const TextLine& line : lines) {
        // Comparing addresses finds the first line even when several lines have the same content.
        if (&line != &lines.front()) broken += '|';
        broken += text.substr(line.begin, line.end - line.begin);
        // Widths of lines are whole numbers of quarter points, so the limit has to be scaled
        // alike.
        EXPECT_LE(line.width, 200 * DeviceFont::quarters);
    }
    return broken;
}

TEST(Text, ReadsBrokenBytesAsUnreadable) {
    const std::pair<std::string_view, std::u32string_view> cases[] = {
        {"a中😀", U"a中😀"},
        {"\xFF中", U"\uFFFD中"},
        {"中\xE4\xB8", U"中\uFFFD"},    // ends too early
        {"\xE4\xB8z", U"\uFFFDz"},      // the next one stays
        {"\xC0\x80", U"\uFFFD\uFFFD"},  // longer than need be
        {"\xED\xA0\x80", U"\uFFFD"},    // half a pair
        {"\xF4\x90\x80\x80\x80", U"\uFFFD\uFFFD"},
    };
    for (const auto& [text, wanted] : cases) {
        std::u32string read;
        // readCharacter moves the position on itself. It must take at least one byte even of
        // broken text, or this loop would never end.
        for (std::size_t at = 0; at < text.size();) read += readCharacter(text, at);
        EXPECT_EQ(read, wanted) << text;
        EXPECT_EQ(characterCount(text), wanted.size());
    }
    EXPECT_EQ(firstCharacters("仙盟Ab", 3), "仙盟A");
    // Offsets are in bytes: the second character ends at 6 and begins at 3.
    EXPECT_EQ(characterBefore("仙盟", 6), 3u);
}

// Though letters have whole pixels and grow by a few hundredths for it.
TEST(Text, FitsItsLineInEveryWindow) {
    for (const int height : {384, 720, 768, 900, 1080}) {
        display.openWindow("", height * 4 / 3, height, true);
        for (const float size : {17.f, 20.f, 24.f}) {
            TextLabel label("一二三四五六七八九十", "Helvetica", size);
            // Ten characters fill this width exactly, so the slightest growth without a remedy
            // would push the last one into a second line. Height 0 leaves the height to the text.
            label.setSize({10 * size, 0});
            EXPECT_EQ(label.lines(), 1) << size << " points in " << height << " pixels";
        }
        display.close();
    }
}

TEST(Text, BreaksLinesWhereAReaderWould) {
    // Ten Chinese characters, or some twenty others, fit a line.
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"", ""},
        {"一二三四五六七八九十", "一二三四五六七八九十"},
        {"一二三四五六七八九十一二", "一二三四五六七八九十|一二"},
        {"一二三四五六七八九十,一二", "一二三四五六七八九|十,一二"},    // no mark begins a line
        {"一二三四五六七八九“十”一二", "一二三四五六七八九|“十”一二"},  // nor does an opening one end it
        {"一二三四五六七 Warriors", "一二三四五六七|Warriors"},
        {"一二\n\n三\n", "一二||三|"},
        {"MMMMMMMMMMMMMMMMMMMM", "MMMMMMMMMMMM|MMMMMMMM"},  // longer than any line
        {"一二三四五六七八九十      一", "一二三四五六七八九十|一"},
    };
    for (const auto& [text, wanted] : cases) {
        std::vector<TextLine> lines;
        // At 20 points ten Chinese characters take just 200. Spaces at a break belong to neither
        // line, and a line feed at the very end opens one more, empty line.
        breakLines(DeviceFont(Font{.size = 20}), text, 200, lines);
        EXPECT_EQ(joinedLines(text, lines), wanted);
    }
}

TEST(Text, EndsWhereAReaderWouldPause) {
    struct Case {
        std::string_view text, wanted;
        bool centred = false;
    };
    // Eleven characters would break into 10 and 1, so one more moves down to keep the last
    // company. Twelve give 10 and 2, which may stay, but centred text is evened out to 6 and 6. A
    // break after a comma is preferred where the lengths allow it.
    const Case cases[] = {
        {"一二三四五六七八九十一", "一二三四五六七八九|十一"},
        {"一二三四五六七八九十一。\n二", "一二三四五六七八九|十一。|二"},  // a line feed is meant
        {"一二三四五六七八九十一二", "一二三四五六七八九十|一二"},
        {"一二三四五六七 War 一", "一二三四五六七|War 一"},
        {"MMMMMMMMMMMM一", "MMMMMMMMMMMM|一"},
        {"一二三四五六，七八九十一二", "一二三四五六，|七八九十一二"},
        {"一二，三四五六七八九十一二", "一二，三四五六七八九|十一二"},  // what comes after it has no room
        {"一，二三四五六七八九十一", "一，二三四五六七八九|十一"},      // too little for a line
        {"一二三四五六七八九十一二", "一二三四五六|七八九十一二", true},
        {"一二三四五，六七八九十一二", "一二三四五，|六七八九十一二", true},
    };
    for (const auto& [text, wanted, centred] : cases) {
        const TextRun run{DeviceFont(Font{.size = 20}), text.size()};
        std::vector<TextLine> lines;
        breakLines({&run, 1}, text, 200, lines);
        // Works on the lines that breakLines has made, so it has to come second. The single run
        // covers the whole text.
        settleEnds({&run, 1}, text, centred, lines);
        EXPECT_EQ(joinedLines(text, lines), wanted);
    }
}

TEST(TextLabel, KnowsItsSizeAtOnce) {
    // The variation selector and the zero-width space take no room.
    EXPECT_EQ(make<TextLabel>("\u2764\ufe0f心\u200b")->size(), make<TextLabel>("\u2764心")->size());
    const auto label = make<TextLabel>("仙盟", "Helvetica", 20);
    EXPECT_EQ(label->size().width, 40);
    const float line = label->size().height;
    label->setOutline(2);
    // The outline adds its 2 points on both sides: 40 + 2 * 2 = 44, and 4 to the height.
    EXPECT_EQ(label->size(), (Size{44, line + 4}));
    label->setOutline(0);
    label->setText("");
    EXPECT_EQ(label->size(), Size{});
    label->setSize(100, 0);
    label->setText("玩家收集中国神话中的英雄");
    // Five characters of 20 points fit into 100, so twelve need three lines.
    EXPECT_EQ(label->lines(), 3);
    EXPECT_EQ(label->size().width, 100);
    EXPECT_GT(label->size().height, 3 * line);
    label->setMaxLines(1);
    EXPECT_EQ(label->lines(), 1);
    EXPECT_LE(label->textSize().width, 100);
    // The limit cuts only what is shown; the label keeps its whole text.
    EXPECT_EQ(label->text(), "玩家收集中国神话中的英雄");
}

TEST(TextLabel, IsWrittenSmallerBeforeItIsCut) {
    const auto label = make<TextLabel>("三宝玉如意碎片", "Helvetica", 20);
    label->setSize(110, 0);
    label->setMaxLines(1);
    label->setSmallestFontSize(13);
    // Seven characters share 110 points: 110 / 7 is 15.7, and the size taken is 15.
    EXPECT_EQ(label->font().size, 15);
    label->setText("玩家收集中国神话中的英雄");
    // Twelve characters would need 156 points even at 13, so the size stops there and the text is
    // cut.
    EXPECT_EQ(label->font().size, 13);
    EXPECT_LE(label->textSize().width, 110);
    label->setText("招募令");
    // The size is sought anew from the 20 asked for, not from the last one used: three characters
    // need just 60 points.
    EXPECT_EQ(label->font().size, 20);
}

TEST(TextLabel, ShowsEmojiAsSuch) {
    // The loop runs over the literal's closing zero too, which has no glyph to check.
    for (const char32_t character : U"字A😀👍")
        EXPECT_TRUE(character == 0 || fontFace(Face::sans).look(character).drawing);
}

TEST(FontFactory, NamedFontsBringTheirLook) {
    FontFactory::create_font("title", "fonts/W12.ttc", 0xFFFFFFFF, 24, FontFactory::bordered, 2, 0xFF102030);
    const Font font = FontFactory::find("title");
    EXPECT_EQ(font.size, 24);
    EXPECT_EQ(font.outline, 2);
    // The number holds alpha in its highest byte, then red, green and blue.
    EXPECT_EQ(font.outlineColor, (Color{0x10, 0x20, 0x30}));
    EXPECT_EQ(FontFactory::find("border", 30).size, 30);
    EXPECT_EQ(FontFactory::find("no such font").face, Face::sans);
}

TEST(TextLabel, LooksTheSameWhenThePageOfGlyphsWasEmptied) {
    display.openWindow("", 1024, 768, true);
    const auto scene = make<Scene>();
    auto* label = scene->add(make<TextLabel>("仙盟 Lv.28", "Helvetica", 24));
    label->setOutline(2, {200, 0, 0});
    label->setPosition(512, 384);
    const auto picture = [&](const std::string& path) {
        EXPECT_TRUE(display.save(*scene, path));
        std::ifstream file(path, std::ios::binary);
        // On POSIX systems an open file can still be read after its name is removed.
        std::filesystem::remove(path);
        return std::string(std::istreambuf_iterator<char>(file), {});
    };
    const std::string before = picture(testing::TempDir() + "before.png");
    const unsigned generation = sharedPage().generation();
    auto* other = scene->add(make<TextLabel>("", "Helvetica", 500));
    // Far outside the window the huge letters don't alter the picture, but they still claim room
    // on the page of glyphs.
    other->setPosition(5000, 0);
    // Shows one new letter after another until the generation changes, which tells that the page
    // was emptied. The bound at 'z' keeps the loop finite if that never happens.
    for (char character = 'A'; sharedPage().generation() == generation && character <= 'z'; ++character) {
        other->setText(std::string(1, character));
        display.show(*scene);
    }
    // Without this the comparison below could pass though the page was never emptied.
    EXPECT_NE(sharedPage().generation(), generation);
    EXPECT_EQ(picture(testing::TempDir() + "after.png"), before);
    // So it does beside texts that no page can hold, and what no pages can hold breaks nothing.
    other->setText("ABCDEFGHIJKLMNOPQRSTUVWXYZ");
    other->setPosition(0, -2000);
    EXPECT_EQ(picture(testing::TempDir() + "crowded.png"), before);
    other->setFontSize(900);
    display.show(*scene);
    // The second drawing starts from whatever the first left in the page.
    display.show(*scene);
}

TEST(Digital, ShowsEveryNumberInFull) {
    Digital digital("common/digits");
    digital.SetNumber(7u);
    const Size one = digital.size();
    EXPECT_GT(one.width, 0);
    digital.SetNumber(std::numeric_limits<std::uint64_t>::max());
    // The largest 64-bit number has 20 digits, and a detour through a floating-point type would
    // spoil the last of them.
    EXPECT_EQ(digital.text(), "18446744073709551615");
    EXPECT_EQ(digital.size().height, one.height);
    const float long20 = digital.size().width;
    digital.setSpacing(2);
    // Spacing goes between digits only, so 20 digits have 19 gaps.
    EXPECT_EQ(digital.size().width, long20 + 19 * 2);
    digital.setMaxWidth(100);
    EXPECT_FLOAT_EQ(digital.size().width, 100);
    // A number that is too wide shrinks as a whole, in height as well as in width.
    EXPECT_LT(digital.size().height, one.height);
    EXPECT_TRUE(digital.children().empty());
    // What the font can't show is readable all the same.
    digital.setText("7?");
    ASSERT_FALSE(digital.children().empty());
    // The digit pictures have no question mark, so a TextLabel child shows the whole text, the 7
    // included.
    EXPECT_EQ(static_cast<TextLabel&>(*digital.children().front()).text(), "7?");
    digital.SetNumber(8);
    // One digit is narrower than the limit of 100, so it is back at full height. The child stays
    // for later use, with its text emptied.
    EXPECT_EQ(digital.size().height, one.height);
    EXPECT_EQ(static_cast<TextLabel&>(*digital.children().front()).text(), "");
}
