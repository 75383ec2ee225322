/*
 * Holds the lists of friends, requests and offered players, sends what the player asks for and
 * works the answers in. Lists are sorted by level whenever rows come in. Rejecting and deleting
 * change them at once, while asking and accepting wait for the server. Those two answers are
 * matched to their requests by order alone, through the queues asked and agreed, so each request
 * adds one entry and each answer must take one away.
 */
#include "client/social/friendData.h"

#include <algorithm>
#include <optional>

#include "client/common/alert.h"
#include "client/common/smallLoading.h"
#include "client/net/netEventListeners.h"
#include "client/text/gameString.h"
#include "engine/clientNet.h"
#include "engine/lookUp.h"

FriendDataModule friendData;

namespace {

template <class Row>
void remove(std::vector<Row>& rows, std::uint64_t playerID) {
    std::erase_if(rows, [=](const Row& row) { return row.who.playerID == playerID; });
}
template <class Row>
void sortByLevel(std::vector<Row>& rows) {
    // Stable, so people of the same level keep their order and a newcomer stands behind them.
    std::ranges::stable_sort(rows, std::greater{}, [](const Row& row) { return row.who.playerLV; });
}
// Who is there already isn't added again.
template <class Row>
void add(std::vector<Row>& rows, const Row& row) {
    // The old row goes and the new one stays, so its level and other data are the latest.
    remove(rows, row.who.playerID);
    rows.push_back(row);
    sortByLevel(rows);
}

std::optional<std::uint64_t> takeOldest(std::deque<std::uint64_t>& playerIDs) {
    // Empty when an answer finds no open request, as after forgetUnanswered; the callers then
    // leave the lists alone.
    if (playerIDs.empty()) return {};
    const std::uint64_t oldest = playerIDs.front();
    playerIDs.pop_front();
    return oldest;
}

}  // namespace

// ---- Requests

void FriendDataModule::sendFriendList() { clientNet.send(packet::RequestFriends{}); }

void FriendDataModule::sendFriendRequest(std::uint64_t playerID) {
    // One entry for each request, even if the same player is asked twice, since each takes its own
    // answer.
    player_->asked.push_back(playerID);
    clientNet.send(packet::AskForFriendship{playerID});
}

void FriendDataModule::sendFriendAgree(std::uint64_t playerID) {
    player_->agreed.push_back(playerID);
    clientNet.send(packet::AcceptFriend{playerID});
}

void FriendDataModule::sendFriendReject(const std::vector<std::uint64_t>& playerIDs) {
    packet::RejectFriends request;
    for (const std::uint64_t playerID : playerIDs) {
        request.playerIDs.push_back(playerID);
        // Gone at once, without waiting for the answer; the server gets all the refusals in one
        // packet afterwards.
        remove(player_->requests, playerID);
    }
    clientNet.send(request);
}

void FriendDataModule::sendFriendDelete(std::uint64_t playerID) {
    clientNet.send(packet::DeleteFriend{playerID});
    remove(player_->friends, playerID);
    // If he is among the offered players too, he can be asked again from there.
    markOffered(playerID, packet::OfferedPlayer::stranger);
}

void FriendDataModule::sendFriendOtherList() {
    // Ended by receiveFriendOtherList when the list arrives.
    smallLoading.startLoading();
    clientNet.send(packet::RequestOfferedPlayers{});
}

void FriendDataModule::sendFriendSendTiLi(std::uint64_t playerID) { clientNet.send(packet::SendTiLi{playerID}); }

void FriendDataModule::sendFriendSearch(const std::string& playerName) {
    clientNet.send(packet::SearchPlayer{playerName});
}

void FriendDataModule::markOffered(std::uint64_t playerID, packet::OfferedPlayer::Flag flag) {
    // Nothing happens when the player isn't among those offered.
    if (auto* const offered = lookUp(player_->others, playerID, playerIDOf)) offered->friendFlag = flag;
}

void FriendDataModule::forgetUnanswered() {
    // A leftover entry would shift every later match: with A still queued, the answer to a new
    // request for B would be taken for A's.
    player_->asked.clear();
    player_->agreed.clear();
}

// ---- What the server says

const Receives<&FriendDataModule::receiveFriendList> receivesFriendList{friendData};
void FriendDataModule::receiveFriendList(const packet::FriendList& list) {
    // Both lists are replaced whole, so nothing from before remains beside the server's state.
    player_->friends = list.friends;
    sortByLevel(player_->friends);
    player_->requests = list.requests;
    sortByLevel(player_->requests);
}

const Receives<&FriendDataModule::receiveFriendAdd> receivesFriendAdd{friendData};
void FriendDataModule::receiveFriendAdd(const packet::FriendAdded& news) {
    // Adds the friend only; a request he had made leaves the list in receiveFriendAgree.
    add(player_->friends, news.newFriend);
    markOffered(news.newFriend.who.playerID, packet::OfferedPlayer::known);
}

const Receives<&FriendDataModule::receiveFriendRequestInfo> receivesFriendRequestInfo{friendData};
void FriendDataModule::receiveFriendRequestInfo(const packet::FriendRequested& news) {
    add(player_->requests, news.request);
}

const Receives<&FriendDataModule::receiveFriendRequest> receivesFriendRequest{friendData};
void FriendDataModule::receiveFriendRequest(const packet::FriendshipAsked& answer) {
    using enum packet::FriendshipAsked::Result;
    // Taken whatever the result is, or the next answer would be matched to this player.
    const auto playerID = takeOldest(player_->asked);
    // Somebody who had been asked before shows as asked too; after the other results his flag
    // stays as it was.
    if (playerID && (answer.result == asked || answer.result == askedBefore))
        markOffered(*playerID, packet::OfferedPlayer::asked);
    // Indexed by the result's number, so the order of the texts must follow the values of Result.
    // A result beyond the table passes without a message.
    constexpr const char* told[] = {
        GameString::FriendWindow_friendRequestSucc,  GameString::FriendWindow_addFriendFull,
        GameString::FriendWindow_otherAddFriendFull, GameString::FriendWindow_requestFriend,
        GameString::FriendWindow_isFriend,           GameString::FriendWindow_addFriendRequestFull};
    if (answer.result < std::size(told)) alert.show(told[answer.result]);
}

const Receives<&FriendDataModule::receiveFriendAgree> receivesFriendAgree{friendData};
void FriendDataModule::receiveFriendAgree(const packet::FriendAccepted& answer) {
    // Taken before the early returns, to keep the queue in step with the answers that follow.
    const auto playerID = takeOldest(player_->agreed);
    if (answer.result == packet::FriendAccepted::full) return alert.show(GameString::FriendWindow_addFriendFull);
    if (answer.result == packet::FriendAccepted::otherFull)
        return alert.show(GameString::FriendWindow_otherAddFriendFull);
    // Reached only when neither side was full; otherwise the request stays and can be accepted
    // later.
    if (playerID) remove(player_->requests, *playerID);
}

const Receives<&FriendDataModule::receiveFriendReject> receivesFriendReject{friendData};
const Receives<&FriendDataModule::receiveFriendDelete> receivesFriendDelete{friendData};

const Receives<&FriendDataModule::receiveFriendOtherList> receivesFriendOtherList{friendData};
void FriendDataModule::receiveFriendOtherList(const packet::OfferedPlayers& list) {
    smallLoading.endLoading();
    player_->others = list.players;
    sortByLevel(player_->others);
}

const Receives<&FriendDataModule::receiveFriendSendTiLi> receivesFriendSendTiLi{friendData};
void FriendDataModule::receiveFriendSendTiLi(const packet::TiLiSent& answer) {
    // Without a new waiting time there is only the message, and the friend's row stays unchanged.
    if (answer.tiLiCD == 0) return alert.show(GameString::FriendWindow_receiveFriendSendTiLi);
    // The friend may have been deleted since the request; then there is no row to update.
    if (auto* const receiver = lookUp(player_->friends, answer.playerID, playerIDOf)) receiver->tiLiCD = answer.tiLiCD;
}

const Receives<&FriendDataModule::receiveFriendSearch> receivesFriendSearch{friendData};
void FriendDataModule::receiveFriendSearch(const packet::PlayerSearched& answer) {
    if (answer.result == packet::PlayerSearched::notFound) alert.show(GameString::FriendWindow_friendNoFound);
}
