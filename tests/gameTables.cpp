// What stands in resource/xml must fit together: a wrong number there is a crash or an empty picture in the game.
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <fstream>
#include <pugixml.hpp>
#include <set>
#include <sstream>

#include "engine/files.h"
#include "engine/gameTable.h"
#include "model/awards.h"
#include "model/enumerations.h"
#include "model/tables/battleTables.h"
#include "tests/ownFolder.h"

namespace {

// Gathers one column over all rows and splits lists at the commas, so "3,5" gives two values and
// an empty cell none. A file that can't be read or a row without the column fails the test, but
// the reading goes on with what there is.
std::vector<std::string> values(const std::string& table, const char* column) {
    pugi::xml_document document;
    const auto result = document.load_file(("resource/xml/" + table + ".xml").c_str());
    EXPECT_TRUE(result) << table << ": " << result.description();
    std::vector<std::string> found;
    for (const pugi::xml_node row : document.document_element().children()) {
        if (row.type() != pugi::node_element) continue;
        EXPECT_TRUE(row.attribute(column)) << table << " has a row without " << column;
        std::istringstream list(row.attribute(column).value());
        for (std::string piece; std::getline(list, piece, ',');) found.push_back(piece);
    }
    return found;
}

// Each value in the column of the table has to occur as the key of some row in the target.
struct Reference {
    const char *table, *column, *target, *key;
};

}  // namespace

TEST(GameTables, AllOfThemCanBeRead) {
    // The test takes anything written to stderr while reading as a complaint. The tables are
    // forgotten first, so that none is skipped because it has been read before.
    testing::internal::CaptureStderr();
    engine::TableData::forgetAll();
    engine::TableData::readAll();
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
}

TEST(GameTables, AwardsForLoggingInStandInThePlacesThatTheyName) {
    const std::string table = "xml/landingreward.xml";
    // The test writes a table of its own, so the root is moved to a folder where it can't
    // overwrite the game's.
    engine::files.setRoot(ownFolder());
    engine::files.write(table, R"(<awards><award days="1" xuhao="2" type="5" item_id="1" num="5"/>
        <award days="2" xuhao="1" type="5" item_id="2" num="7"/><award days="1" xuhao="1" type="5" item_id="2" num="9"/>
        </awards>)");
    engine::TableData::forgetAll();
    std::string numbers;
    for (const AwardGroup& day : loginAwards())
        for (const packet::Reward& reward : day.rewards) numbers += fmt::format(" {}:{}", day.number, reward.number);
    // The rows were written out of order. They must come out by day and then by xuhao: day 1 has 9
    // at place 1 and 5 at place 2, day 2 has 7.
    EXPECT_EQ(numbers, " 1:9 1:5 2:7");
    std::filesystem::remove(engine::files.GetRootPath() + table);
    // Without this, later tests would still get the three invented rows from memory.
    engine::TableData::forgetAll();
}

TEST(GameTables, NameOnlyRowsThatExist) {
    const Reference references[] = {
        {"partnertemplate", "fuid", "partnertype", "id"},
        {"partnertemplate", "skill", "skill", "skillid"},
        {"partnertemplate", "tianfu", "tianfu", "id"},
        {"partnertype", "xianyuanid", "xianyuan", "xianyuanID"},
        {"xianyuan", "fuid", "partnertype", "id"},
        {"monster", "skill", "skill", "skillid"},
        {"skill", "buffid", "buff", "buffid"},
        {"tianfu", "buffid", "buff", "buffid"},
    };
    for (const Reference& reference : references) {
        const auto keys = values(reference.target, reference.key);
        const std::set<std::string> known(keys.begin(), keys.end());
        // The set swallows duplicates, so it is smaller than the list as soon as a key occurs
        // twice.
        EXPECT_EQ(known.size(), keys.size()) << reference.target << " has a " << reference.key << " twice";
        for (const std::string& value : values(reference.table, reference.column))
            EXPECT_TRUE(value == "0" || known.contains(value))
                << reference.table << ": no " << reference.target << " for " << reference.column << " " << value;
    }
}

TEST(GameTables, EveryFighterHasAPicture) {
    std::set<std::string> drawn;
    std::ifstream list("resource/art/heroes.txt");
    // Takes the second word of each line as the picture. The getline() in the loop's step drops
    // the rest of the line, so further words aren't read as the next entry.
    for (std::string word, image; list >> word >> image; std::getline(list, word)) drawn.insert(image);
    for (const char* table : {"partnertemplate", "monster"})
        for (const std::string& image : values(table, "image"))
            EXPECT_TRUE(drawn.contains(image)) << table << ": nobody draws picture " << image;
}

TEST(GameTables, SkillsCanBeReckonedWith) {
    const auto skills = engine::readTable<SkillRow>("xml/skill.xml");
    ASSERT_FALSE(skills.empty());
    for (const SkillRow& skill : skills) {
        EXPECT_GT(skill.xiShu, 0) << skill.skillId;
        EXPECT_LE(skill.xiShu, skill.xiShu2) << skill.skillId;
        EXPECT_GT(skill.number, 0) << skill.skillId;
        EXPECT_TRUE(skill.range >= SkillAttackRange::Single && skill.range <= SkillAttackRange::MaxHP) << skill.skillId;
        // Without a buff, buffHuiHe may be 0. With one it must be positive.
        EXPECT_TRUE(!skill.buffID || skill.buffHuiHe > 0) << skill.skillId << " has a buff that never ends";
    }
}
