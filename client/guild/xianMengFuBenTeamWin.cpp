/*
 * Runs the team page of the guild dungeon. pushWindow asks for the teams at a gate and wires the
 * buttons; showData draws from guildDungeonData, which holds the team state. The player's standing
 * there picks the branch: without a team he sees those that wait, otherwise his own, with the
 * leader's controls only for HaveTeam. The team buttons send requests and leave the redraw to
 * showData. The close button goes through leave, which gives up the team before the window shuts.
 */
#include "client/guild/xianMengFuBenTeamWin.h"

#include <fmt/format.h>

#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/needs.h"
#include "client/common/timesCDConfigData.h"
#include "client/guild/awardShowWindow.h"
#include "client/guild/xianMengFuBenInviteWin.h"
#include "client/lib/askFor.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/shops/xianMengShopData.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/digital.h"
#include "engine/pictures.h"
#include "engine/sprite.h"
#include "model/guildRules.h"

XianMengFuBenTeamWin xianMengFuBenTeamWin;

namespace {

// Handed to refuseWhile as a function, so the attempts are counted when it is called and not when
// the button was set up.
std::string whyNotCreate() {
    const int left = timesCDConfigData.getRemainTimes(TimesCDType::TCDT_GuildDungeonAtk);
    return left > 0 ? "" : GameString::XMFB_TeamCountNoCreat;
}

// Joining looks at getChallageCount, while creating and starting look at the remaining attempts,
// so a player may be able to join when he can't create.
std::string whyNotJoin() { return guildDungeonData.getChallageCount() > 0 ? "" : GameString::XMFBChallageHelp_NoCount; }

void createTeam() {
    if (guildDungeonData.currentFuBen()) guildDungeonData.sendCreateXMFuBenTeamInfo();
}

// players is the count that the tapped row was drawn with. A team of fullTeam or more gets the
// alert and no request goes out.
void joinTeam(std::uint64_t teamId, int players) {
    if (!guildDungeonData.currentFuBen()) return;
    if (players >= static_cast<int>(fullTeam)) return alert.show(GameString::XMFBTeam_Full);
    guildDungeonData.sendJionToXMFuBenTeamInfo(teamId);
}

bool teamIsFull() { return guildDungeonData.getMyTeamInfo().size() >= fullTeam; }

// Only the attempts are checked here. That the team is full is checked by refuseWhile on the
// button, so another caller would have to see to it himself.
void start() {
    if (timesCDConfigData.getRemainTimes(TimesCDType::TCDT_GuildDungeonAtk) <= 0)
        return alert.show(GameString::errorTip_noTimes);
    guildDungeonData.sendStartXMBattleInfo();
}

// One row of either list: of its buttons the one that is named shows.
template <class Person>
void showPerson(Layout& row, const Person& person, std::size_t players, const char* shown) {
    // Person needs imgHead, name, XMName and XMPower, which a waiting team and a team member both
    // have. The head count is passed apart because the two callers take it from different places.
    showReward(row.get("imgHead"), {GetGameItemType::Partner, person.imgHead, 1}, nullptr);
    row.setText("labName", person.name);
    row.setText("lab_XMName", person.XMName);
    row.get<Digital>("lab_Power")->SetNumber(person.XMPower);
    row.setText("labCount", fmt::format("{}/{}", players, fullTeam));
    // string_view compares characters, where two const char* would compare addresses. A name that
    // matches none of the four hides them all.
    for (const char* const button : {"node_Jion", "btn_StartBattle", "btn_KickOut", "btn_Leave"})
        row.get(button)->setVisible(std::string_view(button) == shown);
}

}  // namespace

void XianMengFuBenTeamWin::pushWindow(int fuBenID) {
    if (!open("xianMengTeamWin")) return;
    // Without a gate there is nothing to look for, and the page is drawn from the team already
    // known.
    if (fuBenID) askFor(layout(), [fuBenID] { guildDungeonData.sendXMFuBenTeamInfo(fuBenID); });
    // What a fight earns is spent in the guild's shop: its goods come along.
    xianMengShopData.sendXianMengShopInfo(XMShopType::DaoJu);
    onTap("btnClose2", [this] { leave(); });
    onTap("btn_fun_1", [this] {
        if (const int current = guildDungeonData.currentFuBen()) openOver(getWindow(), awardShowWindow, current);
    });
    onTap("btn_fun_2", [] { createTeam(); });
    onTap("btn_fun_3", [] { guildDungeonData.sendDissolveXMFuBenTeamInfo(); });
    onTap("btn_fun_4", [this] {
        if (guildDungeonData.currentFuBen()) openOver(getWindow(), xianMengFuBenInviteWin, InvitePage::candidates);
    });
    // Sends the opposite of the present setting. The tick follows startsByItself in showData, so
    // it turns only once the data has changed.
    onTap("btn_Select", [] { guildDungeonData.sendXMFBAutoBattleInfo(!guildDungeonData.startsByItself()); });
}

void XianMengFuBenTeamWin::showData() {
    if (!playerInfo.getGuildID()) return popWindow();  // it may stand over the hub
    const auto mySteats = guildDungeonData.getMySteats();
    const bool leads = mySteats == XMFBMySteats::HaveTeam;
    get("btn_fun_2")->setVisible(mySteats == XMFBMySteats::NoTeam);
    refuseWhile("btn_fun_2", whyNotCreate, hasRoomForGains);
    for (const char* const part : {"btn_fun_3", "btn_fun_4", "node_zidong"}) get(part)->setVisible(leads);
    get("together")->setVisible(mySteats != XMFBMySteats::NoTeam);
    get("img_Select")->setVisible(guildDungeonData.startsByItself());
    showFuBen();
    if (mySteats == XMFBMySteats::NoTeam)
        showWaitingTeams();
    else
        showMyTeam();
}

void XianMengFuBenTeamWin::showFuBen() {
    // The gate is 0 or unknown until the data names one; the labels then keep what they had.
    const XMFuBenRow* const fuBen = guildDungeonData.fuBenBaseData.find(guildDungeonData.currentFuBen());
    if (!fuBen) return;
    setText("lab_GuiCount", fmt::to_string(fuBen->shuliang));
    get<Digital>("labAwardTongQian")->SetNumber(fuBen->tongqian);
    setText("btnTapInstanceItemName", fuBen->name);
    get<Sprite>("imgInstance")->setFrame(pictures.find(fmt::format("instance_sceneID_{}.png", fuBen->sceneId)));
}

void XianMengFuBenTeamWin::showWaitingTeams() {
    get<KXDataList>("tableView_teamList")
        ->showRows(guildDungeonData.getXMFuBenCurrTeamAry(), [](Layout& row, const packet::XMFuBenTeams::Team& team) {
            showPerson(row, team, team.XMPlayerCount, "node_Jion");
            refuseWhile(row.get<MenuItem>("btn_Jion"), whyNotJoin, hasRoomForGains);
            // The id and the count are copied into the tap, since the team itself is only a
            // reference into a list that may be replaced before anybody taps.
            onTap(row.get<MenuItem>("btn_Jion"),
                  [teamId = team.teamId, players = team.XMPlayerCount] { joinTeam(teamId, players); });
        });
}

void XianMengFuBenTeamWin::showMyTeam() {
    const bool leads = guildDungeonData.getMySteats() == XMFBMySteats::HaveTeam;
    const auto& team = guildDungeonData.getMyTeamInfo();
    setText("teamNote", !leads ? "等队长说出发" : !teamIsFull() ? "还差一人，邀请同道吧" : "人齐了，出发！");
    refuseWhile("btn_fun_4", [] { return teamIsFull() ? GameString::XMFBTeam_Full : ""; });
    // Goes over the places and not the members, so that a place without a member has its portrait
    // cleared. The size is tested first, which keeps team[place] within the list.
    for (std::size_t place = 0; place < fullTeam; ++place) {
        const auto* const head =
            place < team.size() ? partnerInfoData.getPartnerItemInfo(team[place].imgHead) : nullptr;
        get<Sprite>(fmt::format("mate{}", place + 1))
            ->setFrame(head ? actionManage.createAvatarFrame(head->image) : nullptr);
    }
    // The references caught here hold only while showMyTeam runs, so the row callback must not be
    // kept; the taps set inside it catch nothing.
    get<KXDataList>("tableView_teamList")->showRows(team, [&](Layout& row, const XMTeamMember& member) {
        const bool self = member.playerId == playerInfo.getPlayerID();
        const char* const others = leads ? "btn_KickOut" : "";
        showPerson(row, member, team.size(), !self ? others : leads ? "btn_StartBattle" : "btn_Leave");
        refuseWhile(row.get<MenuItem>("btn_StartBattle"),
                    [] { return teamIsFull() ? "" : GameString::XMFB_TeamCountLose; });
        onTap(row.get<MenuItem>("btn_StartBattle"), [] { start(); });
        // The request names nobody: in a team of two the leader's mate is the only one it can
        // mean.
        onTap(row.get<MenuItem>("btn_KickOut"), [] { guildDungeonData.sendKickOutXMFuBenTeamInfo(); });
        onTap(row.get<MenuItem>("btn_Leave"), [] { guildDungeonData.sendLeaveXMFuBenTeamInfo(); });
    });
}

// Nobody waits for somebody who has turned away.
void XianMengFuBenTeamWin::leave() {
    // A leader dissolves his team, a member leaves it, and who has none sends neither. Both must
    // come before close, and 0 is then sent in place of a gate.
    if (guildDungeonData.getMySteats() == XMFBMySteats::HaveTeam) guildDungeonData.sendDissolveXMFuBenTeamInfo();
    if (guildDungeonData.getMySteats() == XMFBMySteats::JionTeam) guildDungeonData.sendLeaveXMFuBenTeamInfo();
    guildDungeonData.sendXMFuBenTeamInfo(0);
    close();
}
