/*
 * Reads four award tables and gathers their rows into groups by day, count or level. The template
 * read does this for each row type; the four constants wrap one call of it each, and the functions
 * below them hand out references to the results. awardOf then finds the rewards of a single group
 * in such a list.
 */
#include "model/awards.h"

#include <algorithm>

#include "engine/gameTable.h"
#include "engine/lookUp.h"

namespace {

struct LoginRow {
    int days = 0, xuhao = 0;
    std::uint8_t type = 0;
    std::uint16_t item_id = 0;
    std::uint32_t num = 0;
};
struct OnlineRow {
    int cishu = 0;
    std::uint8_t type = 0;
    std::uint16_t item_id = 0;
    std::uint32_t num = 0;
};
struct LevelRow {
    int lv = 0;
    std::uint8_t type = 0;
    std::uint16_t item_id = 0;
    std::uint32_t num = 0;
};
struct CheckinRow {
    int checkinTimes = 0;
    std::uint8_t type = 0;
    std::uint16_t item_id = 0;
    std::uint32_t num = 0;

    // Pairs two field names with other column names, which the three other row types do without.
    static constexpr engine::ColumnName columnNames[] = {{"type", "itemtype"}, {"item_id", "itemID"}};
};

template <class Row>
AwardGroups read(const char* path, int Row::*number) {
    AwardGroups groups;
    auto rows = engine::readTable<Row>(path);
    // Those for logging in name their places, the others stand as they come.
    if constexpr (requires { &Row::xuhao; })
        std::ranges::stable_sort(rows, {}, [](const Row& row) { return std::pair(row.days, row.xuhao); });
    for (const Row& row : rows) {
        // Looked up anew for each row, because emplace_back may move the groups and leave an older
        // pointer dangling. Rows for days 1, 1 and 2 give two groups, the first with two rewards.
        AwardGroup* group = engine::lookUp(groups, row.*number, &AwardGroup::number);
        if (!group) group = &groups.emplace_back(AwardGroup{row.*number, {}});
        group->rewards.push_back({row.type, row.item_id, row.num});
    }
    return groups;
}

const engine::FromTables<AwardGroups> login{+[] { return read("xml/landingreward.xml", &LoginRow::days); }};
const engine::FromTables<AwardGroups> online{+[] { return read("xml/onlineawards.xml", &OnlineRow::cishu); }};
const engine::FromTables<AwardGroups> levels{+[] { return read("xml/levelaward.xml", &LevelRow::lv); }};
const engine::FromTables<AwardGroups> checkins{+[] { return read("xml/checkinaward.xml", &CheckinRow::checkinTimes); }};

}  // namespace

const AwardGroups& loginAwards() { return *login; }
const AwardGroups& onlineAwards() { return *online; }
const AwardGroups& levelAwards() { return *levels; }
const AwardGroups& checkinAwards() { return *checkins; }

// The reference points into groups, or to a shared empty list for an unknown number, so groups
// must outlive it.
const std::vector<packet::Reward>& awardOf(const AwardGroups& groups, int number) {
    static const std::vector<packet::Reward> none;
    const AwardGroup* const group = engine::lookUp(groups, number, &AwardGroup::number);
    return group ? group->rewards : none;
}
