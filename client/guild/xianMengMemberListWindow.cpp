/*
 * Lists the guild's members by post and power and lets the leader act on one of them. A tap on a
 * row goes to choose, which opens the panel for the leader alone; the panel's buttons hand back
 * the chosen player's id. Promotion and demotion are checked and sent at once, while handing over
 * the guild and expelling ask first. Ids are passed around instead of members, and findMember
 * looks each up anew, because the guild's record may change in between.
 */
#include "client/guild/xianMengMemberListWindow.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>

#include "client/common/alert.h"
#include "client/common/rewardSlot.h"
#include "client/guild/xianMengData.h"
#include "client/lib/commonLib.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/digital.h"
#include "engine/format.h"
#include "engine/lookUp.h"
#include "engine/textLabel.h"

XianMengMemberListWindow xianMengMemberListWindow;

namespace {

// The result points into the guild's own array, so use it at once and don't keep it. It is null
// without a guild and for somebody who is no longer a member.
const GuildMember* findMember(std::uint64_t playerID) {
    const MyGuildInfo* const guild = xianMengData.getMyGuildInfo();
    return guild ? lookUp(guild->memberInfoAry, playerID, &GuildMember::playerID) : nullptr;
}

std::string constructionOf(const GuildMember& member) {
    if (const JianSheRow* const built = xianMengData.daTingJianSheAry.find(member.jianSheType))
        return fmt::format("今日已{}{}建设", built->itemnum, GameString::PlayerPoint[built->itemid]);
    // Without a known kind of construction the days count: 0 and 1 give the text for today, 2 to
    // 30 the number of days, and 65 gives 65 / 30 = 2 months.
    const int days = member.noJianSheDays;
    constexpr int month = 30;
    if (days > month) return fmt::format("超过{}个月未建设", days / month);
    return days > 1 ? fmt::format("已{}日未建设", days) : "今日未进行建设。";
}

// The four buttons stand close together, and only the new leader could give the guild back.
void askAbout(std::uint64_t playerID, const char* question, std::function<void()> agreed) {
    // The name is needed only for the question. agreed runs after the answer and so holds the id,
    // not this pointer. Nothing is asked about a member who has gone.
    if (const GuildMember* const member = findMember(playerID))
        alert.show(format(question, member->playerName), Alert::OK_And_CANCEL, std::move(agreed));
}

}  // namespace

void XianMengMemberListWindow::pushWindow() {
    if (!open("xianMengMemberList")) return;
    panel_->onTap(layout(), "btnPromotion", [this](std::uint64_t playerID) { promote(playerID); });
    panel_->onTap(layout(), "btnDemotion", [this](std::uint64_t playerID) { demote(playerID); });
    panel_->onTap(layout(), "btnChangeGuildOwner", [](std::uint64_t playerID) {
        askAbout(playerID, GameString::XianMengMemberListWindow_btnChangeGuildOwner,
                 [playerID] { xianMengData.sendChangeGuildOwner(playerID); });
    });
    panel_->onTap(layout(), "btnFireMember", [](std::uint64_t playerID) {
        askAbout(playerID, GameString::XianMengMemberListWindow_btnFireMember,
                 [playerID] { xianMengData.sendFireMember(playerID); });
    });
}

void XianMengMemberListWindow::showData() {
    const MyGuildInfo* const guild = xianMengData.getMyGuildInfo();
    if (!guild) return;
    // The chosen member may have left or been expelled since the last drawing, and the panel would
    // go on offering actions on him. An id of 0 means that nobody is chosen.
    if (panel_->playerID() && !findMember(panel_->playerID())) panel_->close(layout());
    // A copy, because the guild's own array is const here and keeps its order.
    std::vector<GuildMember> members = guild->memberInfoAry;
    // Pairs compare the post first and the power only among equals, both from high to low: post 2
    // with power 10 stands before post 1 with power 900. Being stable, the sort leaves full ties
    // in the guild's order, so that they don't swap places.
    std::ranges::stable_sort(members, std::greater{},
                             [](const GuildMember& member) { return std::pair(member.guildPost, member.power); });
    int place = 0;
    get<KXDataList>("partnerList_scrollview")->showRows(members, [&](Layout& row, const GuildMember& member) {
        // Counts the calls, so it gives the right place only if the rows are drawn once each and
        // in order.
        ++place;
        constexpr int plain = 4;  // the first three have medals
        for (int ground = 1; ground <= plain; ++ground)
            row.get(fmt::format("rankBg_{}", ground))->setVisible(ground == std::min(place, plain));
        row.get<Digital>("place")->SetNumber(place);
        showReward(row.get("imgPartner"), {GetGameItemType::Partner, member.playerHead, 1}, nullptr);
        row.setText("labName", member.playerName);
        row.setText("labLv", fmt::format("Lv.{}", member.playerLv));
        row.setText("labGongXian", fmt::to_string(member.contribution));
        // labPostName carries the power; the post itself goes into labZhiWu below.
        row.setText("labPostName", fmt::to_string(member.power));
        row.setText("labJianShe", constructionOf(member));
        auto* const post = row.get<TextLabel>("labZhiWu");
        post->setText(GameString::XianMengScene_guildPostAry[member.guildPost]);
        post->setColor(getColorByQuality(member.guildPost));
        onTap(row.get<MenuItem>("btnBg"), [this, playerID = member.playerID, &row] { choose(playerID, row); });
    });
}

void XianMengMemberListWindow::choose(std::uint64_t playerID, const Node& row) {
    // The post is read at the tap, so a leader who has handed on the guild can't open the panel
    // any more. He can't choose himself either.
    const GuildMember* const self = findMember(playerInfo.getPlayerID());
    if (self && self->guildPost == GuildPost::GP_MengZhu && playerID != self->playerID)
        panel_->open(layout(), playerID, row);
}

void XianMengMemberListWindow::promote(std::uint64_t playerID) {
    const GuildMember* const member = findMember(playerID);
    if (!member) return;
    const int post = member->guildPost + 1;
    // The step to leader is refused here, since that post passes on only through
    // btnChangeGuildOwner.
    if (post >= GuildPost::GP_MengZhu) return alert.show(GameString::XianMengMemberListWindow_btnPromotionHandler);
    // Counts the holders of the next post: with two holders and room for two, a third is refused.
    // The guild exists here, or findMember would have found nobody.
    if (std::ranges::count(xianMengData.getMyGuildInfo()->memberInfoAry, post, &GuildMember::guildPost) >=
        mostOfPost(post))
        return alert.show(format(GameString::XianMengMemberListWindow_btnPromotionHandler1,
                                 GameString::XianMengScene_guildPostAry[post]));
    xianMengData.sendPromotion(playerID);
}

void XianMengMemberListWindow::demote(std::uint64_t playerID) {
    const GuildMember* const member = findMember(playerID);
    if (!member) return;
    // GP_HuiYuan is the lowest post, with nothing below it to go to.
    if (member->guildPost == GuildPost::GP_HuiYuan)
        return alert.show(GameString::XianMengMemberListWindow_btnDemotionHandler);
    xianMengData.sendDemotion(playerID);
}
