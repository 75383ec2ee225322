/*
 * Shows a ranking: the first three on steps, the whole list, and the player's own row. The Ranking
 * passed to pushWindow() decides the heading, the button for the lucky list, what is asked of the
 * server and where the rows come from, so the window knows no ranking by itself. showData()
 * fetches the rows anew at each run, and showRow() draws list and own row alike.
 */
#include "client/ranking/areaPaiHangBanWindow.h"

#include <fmt/format.h>

#include "client/arena/areaLuckRankWindow.h"
#include "client/guild/xianMengData.h"
#include "client/ladder/looks.h"
#include "client/lib/askFor.h"
#include "client/lib/colorLib.h"
#include "client/player/playerInfo.h"
#include "engine/dataList.h"
#include "engine/digital.h"

AreaPaiHangBanWindow areaPaiHangBanWindow;

void showGuild(Layout& row, std::string_view label, const std::string& guild, Color color) {
    constexpr Color none{196, 50, 43};
    // The caller's colour holds only for a real guild; an empty name brings its own text and
    // colour.
    row.setText(label, guild.empty() ? "无" : guild);
    row.get(label)->setColor(guild.empty() ? none : color);
}

namespace {

constexpr int best = 3;  // who stand on the steps

void showRow(Layout& line, const RankingRow& row, std::string_view level, Color guild) {
    // Ranks 1 to 3 show their picture, later ones a number: rank 2 shows `best2`, rank 4 a 4. Rank
    // 0 shows neither.
    for (std::uint32_t place = 1; place <= best; ++place)
        line.get(fmt::format("best{}", place))->setVisible(row.rank == place);
    line.get("rank")->setVisible(row.rank > best);
    line.get<Digital>("rank")->SetNumber(row.rank);
    line.setText("labName", row.playerName);
    line.setText("level", fmt::format("{}{}", level, row.lv));
    showGuild(line, "labGuild", row.guideName, guild);

    // The optional award set decides the row's form: with it the arena's part, without it the
    // ladder's.
    line.get("arenaPart")->setVisible(row.adwardSet.has_value());
    line.get("ladderPart")->setVisible(!row.adwardSet);
    if (row.adwardSet) {
        line.setText("power", fmt::to_string(row.power));
        line.setText("coins", fmt::to_string(row.adwardSet->tongqian));
        line.setText("yuPai", fmt::to_string(row.adwardSet->yuPai));
    }
    line.get("lingQi")->setVisible(row.lingQi.has_value());
    if (row.lingQi) line.setText("score", fmt::to_string(*row.lingQi));
    // Writes the same label as `lingQi` above, so a row with both would show the layer.
    if (row.layer) line.setText("score", fmt::format("{}层", *row.layer));
}

void showOnStep(Layout& step, const RankingRow& row) {
    step.setText("labName", row.playerName);
    // front() needs an entry, so an empty list of heads becomes head 0.
    showAvatar(step, row.headListAry.empty() ? std::uint16_t{0} : row.headListAry.front());
    // The medal fills the place when no avatar is visible, so this has to follow showAvatar().
    step.get("medal")->setVisible(!step.get("imgPlayer")->visible());
}

}  // namespace

void AreaPaiHangBanWindow::pushWindow(const Ranking& ranking) {
    if (!open("jingJiChangPaiHangBanList")) return;
    // Kept for the whole opening, because showData() calls its functions again long after this
    // returns.
    now_->ranking = ranking;
    for (const std::string_view heading : {"arenaHeading", "node_fengshen", "node_dengtian"})
        get(heading)->setVisible(heading == ranking.heading);
    get("btn_HappyRank")->setVisible(ranking.lucky);
    onTap("btn_HappyRank", [this] { openOver(getWindow(), areaLuckRankWindow); });
    keepAsking(layout(), ranking.ask);
}

void AreaPaiHangBanWindow::showData() {
    const std::vector<RankingRow>& rows = now_->ranking.rows();
    for (std::size_t place = 1; place <= best; ++place) {
        auto* const step = get("steps")->get<Layout>(fmt::format("best{}", place));
        // With fewer than three rows the steps left over are hidden, and rows[place - 1] is not
        // read for them.
        step->setVisible(place <= rows.size());
        if (place <= rows.size()) showOnStep(*step, rows[place - 1]);
    }
    get<KXDataList>("rankList")->showRows(rows, [](Layout& line, const RankingRow& row) {
        showRow(line, row, "Lv.", getInkByQuality(5));
    });

    // own() gives what the ranking knows; name, level, guild and power are filled in from the
    // client's own data. Without a guild, `guideName` stays as own() gave it.
    RankingRow own = now_->ranking.own();
    own.playerName = playerInfo.getPlayerName();
    own.lv = static_cast<std::uint16_t>(playerInfo.getPlayerLv());
    if (const MyGuildInfo* const guild = xianMengData.getMyGuildInfo()) own.guideName = guild->guildName;
    own.power = playerInfo.getPower();
    showRow(*get<Layout>("own"), own, "lv.", getInkByQuality(2));
}
