/*
 * Writes small XML tables into a folder of the test's own, reads them with readTable into the
 * struct Thing and compares both the rows and the complaints on stderr. Thing has a member for
 * each kind of value and defaults that mostly differ from zero, so a column left out can be told
 * from one that was read as 0.
 */
#include "engine/table.h"

#include <gtest/gtest.h>

#include "engine/files.h"
#include "tests/ownFolder.h"

using namespace engine;

namespace {
enum class Kind : std::uint8_t { none, sword = 2 };
struct Thing {
    std::uint16_t itemID = 0;
    std::string itemName;
    Kind kind{};
    std::int8_t change = -1;
    double share = 0.5;
    bool locked = false;
    std::array<std::uint32_t, 3> need{};
    std::vector<std::int32_t> stages;
    const Thing* next = nullptr;
    // The member itemName is filled from the column "name", and the first element of need from
    // "need" without a digit. The other elements keep their numbered columns, such as need3.
    static constexpr ColumnName columnNames[] = {{"itemName", "name"}, {"need1", "need"}};
};
}  // namespace

class TableTest : public testing::Test {
protected:
    void SetUp() override { files.setRoot(ownFolder()); }
    // Without a place for complaints the table has to be read in silence. With one, the caller
    // judges them.
    std::vector<Thing> rowsOf(const std::string& text, std::string* complaints = nullptr) {
        files.write("things.xml", text);
        testing::internal::CaptureStderr();
        auto rows = readTable<Thing>("things.xml");
        const std::string said = testing::internal::GetCapturedStderr();
        if (complaints)
            *complaints = said;
        else
            EXPECT_EQ(said, "");
        return rows;
    }
};

// Names of columns match in upper or lower case, and the name of the element doesn't matter. A
// column without a member, like unread, is passed over without complaint.
TEST_F(TableTest, ColumnsFillTheMembersOfTheirName) {
    const auto rows = rowsOf(R"(<?xml version="1.0"?>
<things><!-- two of them -->
  <thing ITEMID="7" name="青锋剑 &amp; 鞘" Kind="2" change="-128" share="1.25" locked="1" need="5" need3="4000000000"
         stages="3,-4, 5" unread="x"/>
  <other locked="0" need2=" 3.0 " itemid="65535" change="" stages="9,,8,"/>
</things>)");
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[0].itemID, 7);
    EXPECT_EQ(rows[0].itemName, "青锋剑 & 鞘");
    EXPECT_EQ(rows[0].kind, Kind::sword);
    EXPECT_EQ(rows[0].change, -128);
    EXPECT_EQ(rows[0].share, 1.25);
    EXPECT_TRUE(rows[0].locked);
    // "need" fills the first element and "need3" the third, while the second keeps its 0. The last
    // value is beyond a signed 32-bit integer.
    EXPECT_EQ(rows[0].need, (std::array<std::uint32_t, 3>{5, 0, 4000000000}));
    EXPECT_EQ(rows[0].stages, (std::vector<std::int32_t>{3, -4, 5}));
    EXPECT_EQ(rows[1].itemID, 65535);
    // An empty attribute counts as absent, so the default stays and nothing is complained about.
    EXPECT_EQ(rows[1].change, -1);
    EXPECT_EQ(rows[1].share, 0.5);
    // " 3.0 " is whole in spite of its spaces and its point, while "1.5" is refused in the next
    // test.
    EXPECT_EQ(rows[1].need[1], 3u);
    // Empty pieces of a list are skipped and don't become zeros.
    EXPECT_EQ(rows[1].stages, (std::vector<std::int32_t>{9, 8}));
}

TEST_F(TableTest, ABadValueNamesItsPlaceAndLeavesTheDefault) {
    const std::pair<const char*, const char*> cases[] = {
        {"change=\"200\"", "is too large"}, {"itemID=\"-1\"", "is below 0"},
        {"share=\"half\"", "is no number"}, {"change=\"1.5\"", "is no whole number"},
        {"stages=\"1,x\"", "is no number"}, {"locked=\"yes\"", "is neither 0 nor 1"},
    };
    for (const auto& [attribute, problem] : cases) {
        std::string complaints;
        const auto rows =
            rowsOf("<things>\n  <thing itemid='1'/>\n  <thing " + std::string(attribute) + " kind='2'/></things>",
                   &complaints);
        // The place is that of the row and not of the attribute: in the third line the "<" is the
        // third character and the element's name begins at the fourth.
        EXPECT_EQ(complaints, "things.xml:3:4: " + std::string(attribute) + " " + problem + "\n");
        ASSERT_EQ(rows.size(), 2u);
        EXPECT_EQ(rows[1].change, -1);
        EXPECT_EQ(rows[1].itemID, 0);
        // The bad value costs only its own member; the attribute after it is still read.
        EXPECT_EQ(rows[1].kind, Kind::sword);
    }
}

TEST_F(TableTest, ABrokenFileGivesTheRowsBeforeTheFault) {
    std::string complaints, wrongRows;
    for (int row = 0; row < 500; ++row) wrongRows += "<thing itemID='x'/>\n";
    EXPECT_EQ(rowsOf("<things>" + wrongRows + "</things>", &complaints).size(), 500u);
    // Of 500 wrong values ten are told one by one and the rest are only counted, so a broken table
    // can't flood the output.
    EXPECT_EQ(complaints.substr(complaints.rfind("things.xml")), "things.xml: 490 more wrong values\n");
    EXPECT_EQ(
        rowsOf("<things>\n<thing itemID='1'/>\n<thing itemID='2'/>\n<thing itemID='3' <</things>", &complaints).size(),
        3u);
    // The stray "<" is the 19th character of the fourth line. The row it stands in still counts,
    // with what was read before it, which makes three.
    EXPECT_EQ(complaints.substr(0, 15), "things.xml:4:19");
    EXPECT_TRUE(rowsOf("", &complaints).empty());
    EXPECT_NE(complaints, "");
    // rowsOf would write a file first, so the missing table is read directly.
    testing::internal::CaptureStderr();
    EXPECT_TRUE(readTable<Thing>("nothing.xml").empty());
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "nothing.xml: there is no such table\n");
}
