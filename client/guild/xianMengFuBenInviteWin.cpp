/*
 * Serves two lists in one window: people to invite, and invitations to answer. pushWindow notes
 * the page, switches the matching parts of the layout and asks for the data; showData fills the
 * rows from guildDungeonData. Tapping a candidate sends him an invitation and leaves the window
 * open, while tapping an invitation accepts it and closes the window.
 */
#include "client/guild/xianMengFuBenInviteWin.h"

#include "client/guild/guildDungeonData.h"
#include "client/guild/xianMengFuBenTeamWin.h"
#include "client/lib/askFor.h"
#include "client/menu/wayIn.h"
#include "engine/dataList.h"
#include "engine/digital.h"

XianMengFuBenInviteWin xianMengFuBenInviteWin;

// A template, because candidates and invitations are different types that share the field names
// read here.
template <class Person>
static void showPerson(Layout& row, const Person& person, bool candidate) {
    showReward(row.get("imgHead"), {GetGameItemType::Partner, person.imgHead, 1}, nullptr);
    row.setText("labName", person.name);
    row.setText("lab_XMName", person.XMName);
    row.get<Digital>("lab_Power")->SetNumber(person.XMPower);
    row.get("node_page_Invite")->setVisible(candidate);
    row.get("node_page_Jion")->setVisible(!candidate);
}

void XianMengFuBenInviteWin::pushWindow(InvitePage page) {
    if (!open("xianMengInviteListWin")) return;
    *page_ = page;
    get("node_yaoqing")->setVisible(page == InvitePage::candidates);
    get("node_Jiaru")->setVisible(page == InvitePage::invitations);
    setText("labNobody", page == InvitePage::candidates ? "现在没有人得空" : "现在没有人等您同去");
    // The page is captured by value, so the request doesn't depend on this call's parameter still
    // being there. Invitations take two requests, one of them for the dungeons themselves.
    askFor(layout(), [page] {
        if (page == InvitePage::candidates) return guildDungeonData.sendCanJionXMFuBenTeamInfo();
        guildDungeonData.sendXMFuBenInfo();
        guildDungeonData.sendJionTeamListXMFuBenTeamInfo();
    });
}

void XianMengFuBenInviteWin::showData() {
    auto* const list = get<KXDataList>("tableView_teamList");
    if (*page_ == InvitePage::candidates)
        return list->showRows(guildDungeonData.inviteList(), [](Layout& row, const auto& candidate) {
            showPerson(row, candidate, true);
            row.get<Digital>("digitalLv")->SetNumber(candidate.playerLv);
            onTap(row.get<MenuItem>("btn_page_Invite"),
                  [playerId = candidate.playerId] { guildDungeonData.sendInviteJionXMFuBenTeamInfo(playerId); });
        });
    list->showRows(guildDungeonData.beiInviteList(), [this](Layout& row, const auto& invitation) {
        showPerson(row, invitation, false);
        const XMFuBenRow* const fuBen = guildDungeonData.fuBenBaseData.find(invitation.FuBenId);
        row.setText("lab_FBName", fuBen ? fuBen->name : "");
        // The invitation is copied into the handler, which runs long after the reference given to
        // this row may have ended.
        onTap(row.get<MenuItem>("btn_jion_Battle"), [this, invitation] {
            // The team window goes over this window's parent, since close() below takes this one
            // away. The parent is held weakly because it may be gone too by the time the callback
            // runs.
            guildDungeonData.acceptInvitation(
                invitation, [over = Weak<Node>(getRunningParent())] { openOver(over.get(), xianMengFuBenTeamWin); });
            close();
        });
    });
}

// The button shows while somebody waits for an answer.
static const WayIn xianMengFuBenInviteWayIn({.button = "btnYaoQing",
                                             .door = opens(xianMengFuBenInviteWin, InvitePage::invitations),
                                             .shown = [] { return guildDungeonData.getIsBeiInvite(); }});
