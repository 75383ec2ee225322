/*
 * Holds rewards for an account until it claims them. grant hands over what it can and passes the
 * rest to putIntoGiftBox, which adds points to a matching gift or stores a new one, then sends the
 * list. Requests from the client and claimFromGiftBox both go through claim, which removes a gift
 * only once it has been given.
 */
#include "server/giftBox.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <set>

#include "model/packets/player.h"
#include "server/gameServer.h"
#include "server/player.h"

using packet::PlayerAwardList, packet::ReceiveAward;

namespace {

// The IDs count up from 1 and aren't used again, so an ID in claimed can't also name a waiting
// gift.
struct GiftBox {
    std::map<std::uint32_t, PlayerAwardList::Award> gifts;
    std::uint32_t lastID = 0;
    std::set<std::uint32_t> claimed;  // whose answer may have got lost
};

void send(Account& account) {
    PlayerAwardList list;
    for (const auto& [id, gift] : account.of<GiftBox>().gifts) {
        // The map runs by ID, so the oldest 255 gifts are shown and later ones wait in the box.
        if (list.awards.size() == 255) break;
        list.awards.push_back(gift);
    }
    if (!list.awards.empty()) account.send(list);
}
const AtLogin sendsGifts{send};

// Points join what the same has brought before, as a rank does each evening: a week of it is taken with a few taps.
// Never more than the purse can hold.
bool joinsEarlier(Account& account, GiftBox& box, const packet::Reward& gain, const std::string& title, int awardType) {
    if (gain.type != GetGameItemType::Point) return false;
    for (auto& [id, gift] : box.gifts) {
        packet::Reward all = gift.reward;
        all.number += gain.number;
        // The sum is tested, not the new part alone: with room for 1000, a gift of 700 doesn't
        // take 400 more, and they get a row of their own.
        if (gift.awardType != awardType || gift.title != title || all.type != gain.type || all.itemID != gain.itemID ||
            !pointHasRoom(account, all))
            continue;
        gift.reward = all;
        return true;
    }
    return false;
}

void claim(Account& account, const ReceiveAward& request) {
    GiftBox& box = account.of<GiftBox>();
    const auto gift = box.gifts.find(request.awardID);
    if (gift != box.gifts.end()) {
        if (!pointHasRoom(account, gift->second.reward)) {
            // Its row says why it stays.
            PlayerAwardList::Award kept = gift->second;
            // Only the copy that is sent changes. The stored gift keeps its type and title, by
            // which joinsEarlier and claimFromGiftBox find it.
            kept.awardType = 0;
            kept.title = "装不下了，先花掉一些再来领取";
            return account.send(PlayerAwardList{{kept}});
        }
        if (!give(account, gift->second.reward)) return send(account);
        box.gifts.erase(gift);
        box.claimed.insert(request.awardID);
        // Drops the lowest ID, so the set stays at a hundred.
        if (box.claimed.size() > 100) box.claimed.erase(box.claimed.begin());
    }
    // Also answers a repeated request for a gift already given, without giving it twice.
    if (box.claimed.contains(request.awardID)) account.send(request);
}
const Serves<claim> servesClaims;

}  // namespace

void putIntoGiftBox(Account& account, const std::vector<packet::Reward>& gains, const std::string& title,
                    int awardType) {
    GiftBox& box = account.of<GiftBox>();
    for (const packet::Reward& gain : gains) {
        if (joinsEarlier(account, box, gain, title, awardType)) continue;
        const std::uint32_t id = ++box.lastID;
        box.gifts[id] = {id, static_cast<std::uint8_t>(awardType), gain, title};
    }
    send(account);
}

void claimFromGiftBox(Account& account, int awardType, int point) {
    // Returns straight after the first match, because claim may erase the very entry this loop
    // stands on.
    for (const auto& [id, gift] : account.of<GiftBox>().gifts)
        if (gift.awardType == awardType && gift.reward.type == GetGameItemType::Point && gift.reward.itemID == point)
            return claim(account, {id});
}

void grant(Account& account, const std::vector<packet::Reward>& gains, const std::string& title, bool show) {
    std::vector<packet::Reward> waiting;
    // The test itself gives the reward. Each gain is therefore judged after the ones before it: of
    // two that fit only singly, the first is given and the second waits in the box.
    std::ranges::copy_if(gains, std::back_inserter(waiting), [&](const packet::Reward& gain) {
        return !pointHasRoom(account, gain) || !give(account, gain, show);
    });
    if (!waiting.empty()) putIntoGiftBox(account, waiting, title);
}
