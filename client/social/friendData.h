#pragma once
#include <deque>
#include <string>
#include <vector>

#include "client/lib/perLogin.h"
#include "model/packets/friends.h"

// The player's friends, who asks to be one, and whom the server offers. Of each kind the highest levels stand first.
struct FriendDataModule {
    const std::vector<packet::Friend>& friendAry() const { return player_->friends; }
    const std::vector<packet::FriendRequest>& friendRequestAry() const { return player_->requests; }
    const std::vector<packet::OfferedPlayer>& friendOtherAry() const { return player_->others; }

    void sendFriendList();
    void sendFriendRequest(std::uint64_t playerID);
    void sendFriendAgree(std::uint64_t playerID);
    void sendFriendReject(const std::vector<std::uint64_t>& playerIDs);
    void sendFriendDelete(std::uint64_t playerID);
    void sendFriendOtherList();
    void sendFriendSendTiLi(std::uint64_t playerID);
    void sendFriendSearch(const std::string& playerName);
    // The answers have gone with the last link.
    void forgetUnanswered();

    void receiveFriendList(const packet::FriendList& list);
    void receiveFriendAdd(const packet::FriendAdded& news);
    void receiveFriendRequestInfo(const packet::FriendRequested& news);
    void receiveFriendRequest(const packet::FriendshipAsked& answer);
    void receiveFriendAgree(const packet::FriendAccepted& answer);
    void receiveFriendReject(const packet::FriendsRejected&) {}  // the list has changed with the request
    void receiveFriendDelete(const packet::FriendDeleted&) {}    // likewise
    void receiveFriendOtherList(const packet::OfferedPlayers& list);
    void receiveFriendSendTiLi(const packet::TiLiSent& answer);
    void receiveFriendSearch(const packet::PlayerSearched& answer);

private:
    void markOffered(std::uint64_t playerID, packet::OfferedPlayer::Flag flag);

    struct OfPlayer {
        std::vector<packet::Friend> friends;
        std::vector<packet::FriendRequest> requests;
        std::vector<packet::OfferedPlayer> others;
        std::deque<std::uint64_t> asked, agreed;  // not answered yet: answers come in the order of the requests
    };
    PerLogin<OfPlayer> player_;
};
extern FriendDataModule friendData;

// For lookUp: lookUp(friendData.friendAry(), playerID, playerIDOf)
inline constexpr auto playerIDOf = [](const auto& row) { return row.who.playerID; };
