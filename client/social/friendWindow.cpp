/*
 * Shows friends, people who ask to be friends and players on offer in three tabs, and sends what
 * the player decides about them through friendData. showData fills all three lists from there,
 * whichever tab is open. Friends and requests share one panel: a tap on a portrait opens it for
 * that player, and its buttons act on the player it was opened for. Handlers carry a player's ID
 * and look him up again when they need more, because the lists can change between drawing and
 * tapping.
 */
#include "client/social/friendWindow.h"

#include <fmt/format.h>

#include <ranges>

#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/countDown.h"
#include "client/common/timesCDConfigData.h"
#include "client/ladder/looks.h"
#include "client/lib/askFor.h"
#include "client/lib/colorLib.h"
#include "client/mail/mailInfoSendWindow.h"
#include "client/menu/wayIn.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/social/friendData.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/format.h"
#include "engine/lookUp.h"
#include "engine/sprite.h"
#include "engine/textField.h"
#include "engine/textLabel.h"

FriendWindow friendWindow;

namespace {

// Below his name stands one of these, or nothing.
void showPerson(Layout& row, const packet::Person& who, std::uint8_t post, std::string_view below) {
    row.setText("labName", who.playerName);
    row.setText("labLv", fmt::format("Lv.{}", who.playerLV));
    // A head without partner data leaves the sprite without a frame.
    const PartnerItemInfo* const head = partnerInfoData.getPartnerItemInfo(who.head);
    row.get<Sprite>("imgPartner")->setFrame(head ? actionManage.createAvatarFrame(head->image) : nullptr);
    showPost(row, post);
    // Of the five parts at most one shows: with "gift" the other four are hidden, and a name not
    // among them hides all five.
    for (const std::string_view part : {"gift", "labCoolDown", "add", "requested", "isFriend"})
        row.get(part)->setVisible(part == below);
}

bool isFull() { return friendData.friendAry().size() >= mostFriends; }

}  // namespace

void FriendWindow::pushWindow() {
    if (!open("xianYou")) return;
    get<TextField>("txtSearch")->setPlaceholder(GameString::FriendWindow_txtSearch);
    get<TextField>("txtSearch")->onEnter([this] { search(); });
    onTap("btnSearch", [this] { search(); });
    onTap("btnRefresh", [] { friendData.sendFriendOtherList(); });
    onTap("btnAllReject", [] {
        // The IDs are gathered first, because sendFriendReject takes rows out of the very list
        // that is read here.
        std::vector<std::uint64_t> all;
        for (const auto& request : friendData.friendRequestAry()) all.push_back(request.who.playerID);
        if (!all.empty()) friendData.sendFriendReject(all);
    });
    PersonPanel& panel = now_->panel;
    panel.onTap(layout(), "btnSiXin", [this](std::uint64_t playerID) { write(playerID); });
    panel.onTap(layout(), "btnDelete", [this](std::uint64_t playerID) { remove(playerID); });
    panel.onTap(layout(), "btnAgree", [](std::uint64_t playerID) { friendData.sendFriendAgree(playerID); });
    // The same request as for rejecting all, with a single ID.
    panel.onTap(layout(), "btnReject", [](std::uint64_t playerID) { friendData.sendFriendReject({playerID}); });
    // Scrolling alone changes the page without any new data, so the page number has its own
    // redraw.
    for (const char* const list : {"scrollHaoYou", "scrollQingQiu"})
        get<KXDataList>(list)->addEventPageLoad([this](std::size_t) { showPage(); });
    openTab(others);
    askFor(layout(), [] { friendData.sendFriendOtherList(); });
    keepAsking(layout(), [] { friendData.sendFriendList(); });
}

void FriendWindow::openTab(Tab tab) {
    // The position of a pair is cast to Tab below, so the pairs must stand in the order of its
    // values.
    showTabs({{"btnHaoYou", "nodeHaoYou"}, {"btnQingQiu", "nodeQingQiu"}, {"btnWangYou", "nodeWangYou"}}, tab,
             [this](std::size_t opened) {
                 now_->tab = static_cast<Tab>(opened);
                 get("friendMenu")->setVisible(opened == friends);
                 get("requestMenu")->setVisible(opened == requests);
                 showPage();
             });
}

void FriendWindow::showData() {
    showFriends();
    showRequests();
    showOthers();
    showPage();
}

void FriendWindow::showFriends() {
    const auto& all = friendData.friendAry();
    PersonPanel& panel = now_->panel;
    // Closes the panel when its player is no longer a friend. Only on this tab: on the requests
    // tab the panel holds somebody who needn't be among the friends, and would be shut at every
    // redraw.
    if (now_->tab == friends && panel.playerID() && !lookUp(all, panel.playerID(), playerIDOf)) panel.close(layout());
    get<KXDataList>("scrollHaoYou")->showRows(all, [this](Layout& row, const packet::Friend& each) {
        const std::uint64_t playerID = each.who.playerID;
        // Above 0 the row shows the time left in place of the gift button.
        const std::int64_t wait = secondsLeft(each.tiLiCD);
        showPerson(row, each.who, each.post, wait > 0 ? "labCoolDown" : "gift");
        auto* const coolDown = row.get<TextLabel>("labCoolDown");
        // A row that showed a waiting friend before may now show one who can be given something,
        // so an old countdown has to be stopped.
        if (wait > 0)
            countDown(coolDown, wait, dataChanged, "%s 后可送");
        else
            stopCountDown(coolDown);
        letTap(row, playerID);
        onTap(row.get<MenuItem>("btnSendTiLi"), [playerID] {
            // Checked at the tap, not when the row is drawn, so presents given in the meantime
            // count.
            if (timesCDConfigData.getRemainTimes(TimesCDType::TCDT_Friend_SendTiLi) == 0)
                return alert.show(GameString::FriendWindow_btnSendTiLiHandler);
            friendData.sendFriendSendTiLi(playerID);
        });
    });
}

void FriendWindow::showRequests() {
    const auto& all = friendData.friendRequestAry();
    PersonPanel& panel = now_->panel;
    // The counterpart to the check in showFriends: once a request is answered and has left the
    // list, its panel goes too.
    if (now_->tab == requests && panel.playerID() && !lookUp(all, panel.playerID(), playerIDOf)) panel.close(layout());
    get("imgUnreadCount")->setVisible(!all.empty());
    setText("labQingQiuCount", fmt::to_string(all.size()));
    get<MenuItem>("btnAllReject")->setEnabled(!all.empty());
    get<KXDataList>("scrollQingQiu")->showRows(all, [this](Layout& row, const packet::FriendRequest& each) {
        showPerson(row, each.who, each.post, "labCoolDown");
        // The label that counts down among the friends carries a fixed hint here: the portrait is
        // what opens the panel with the answers.
        row.setText("labCoolDown", "点头像答复");
        letTap(row, each.who.playerID);
    });
}

void FriendWindow::showOthers() {
    constexpr int places = 4;
    // The list is sorted by level, so these are the four highest; with fewer on offer all of them
    // show.
    const auto offered = friendData.friendOtherAry() | std::views::take(places);
    get<KXDataList>("scrollWangYou")->showRows(offered, [](Layout& row, const packet::OfferedPlayer& each) {
        using enum packet::OfferedPlayer::Flag;
        // These rows have no panel, so the portrait doesn't take taps.
        row.get("btnPartner")->setTouchEnabled(false);
        showPerson(row, each.who, each.post,
                   each.friendFlag == known   ? "isFriend"
                   : each.friendFlag == asked ? "requested"
                                              : "add");
        onTap(row.get<MenuItem>("btnAddFriend"), [playerID = each.who.playerID] {
            // Spares a request while the player's own list is full. The server can still refuse,
            // and receiveFriendRequest then tells why.
            if (isFull()) return alert.show(GameString::FriendWindow_addFriendFull);
            friendData.sendFriendRequest(playerID);
        });
    });
}

void FriendWindow::showPage() {
    // On the tab of offered players the choice doesn't matter, as the page number is hidden there.
    const auto* const list = get<KXDataList>(now_->tab == friends ? "scrollHaoYou" : "scrollQingQiu");
    get("nodePage")->setVisible(now_->tab != others);
    // When rows have gone, the list may still stand on a page that no longer exists: page 3 of 2
    // shows as 2.
    setText("digital1", fmt::to_string(std::min(list->page(), list->pages())));
    setText("digital2", fmt::to_string(list->pages()));
}

void FriendWindow::letTap(Layout& row, std::uint64_t playerID) {
    // Bound anew whenever the row is filled, so the panel opens for the player the row shows now.
    onTap(row.get<MenuItem>("btnPartner"), [this, playerID, &row] { now_->panel.open(layout(), playerID, row); });
}

void FriendWindow::write(std::uint64_t playerID) {
    // Does nothing if he has stopped being a friend since the panel opened.
    if (const auto* const receiver = lookUp(friendData.friendAry(), playerID, playerIDOf))
        openOver(getWindow(), mailInfoSendWindow, playerID, receiver->who.playerName);
}

void FriendWindow::remove(std::uint64_t playerID) {
    // The pointer serves only for the name in the question. What runs on OK keeps the ID, because
    // the list may be replaced while the question stands.
    if (const auto* const removed = lookUp(friendData.friendAry(), playerID, playerIDOf))
        alert.show(format(GameString::FriendWindow_btnDeleteHandler, removed->who.playerName), Alert::OK_And_CANCEL,
                   [playerID] { friendData.sendFriendDelete(playerID); });
}

void FriendWindow::search() {
    const std::string playerName = get<TextField>("txtSearch")->text();
    // An empty field is passed over without a message, while the player's own name gets one;
    // neither goes to the server.
    if (playerName.empty()) return;
    if (playerName == playerInfo.getPlayerName()) return alert.show(GameString::FriendWindow_txtSearch1);
    openTab(others);
    friendData.sendFriendSearch(playerName);
}

// Something waits here as long as a request is in the list: a refused one leaves it at once, an
// accepted one with the server's answer.
static const WayIn wayIn({.system = SysytemID::XianYou, .door = opens(friendWindow), .waits = [] {
                              return !friendData.friendRequestAry().empty();
                          }});
