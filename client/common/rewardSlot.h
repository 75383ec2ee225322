#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "client/client.h"
#include "model/packets/reward.h"

using packet::Reward;  // an item, a partner, shreds of one, or a point

// Fills a <reward> of a layout: picture, frame in the colour of the quality, count, and the name if the slot has room
// for it (style="named"). A tap tells more about it (rewardDetails.h), or runs `tapped`; with nullptr the slot takes no
// taps.
void showReward(Node* slot, const Reward& reward);
void showReward(Node* slot, const Reward& reward, std::function<void()> tapped);
// What the player gains is told in full, as 19000 coins would read 1万: only whole 万 are written as such.
void showGain(Node* slot, const Reward& gain);
void showGains(Node* row, const std::vector<Reward>& gains);
// What something costs: "3/15", in red as long as the player has too few.
void showNeed(Node* slot, const Reward& need, std::uint32_t have);
void showNeed(Node* slot, const Reward& need, std::uint32_t have, std::function<void()> tapped);

// Fills a row or grid of slots and hides those left over. The rest stay in the middle, or where the row's anchor is.
//     <row name="rewards"><repeat count="5"><reward/></repeat></row>
//     showRewards(get<Node>("rewards"), chest->itemAry);
void showRewards(Node* row, const std::vector<Reward>& rewards);
// Any list of type, id and count.
template <class Triples>
void showRewards(Node* row, const Triples& triples) {
    std::vector<Reward> rewards;
    for (const auto& [type, id, count] : triples)
        rewards.push_back({std::uint8_t(type), std::uint16_t(id), std::uint32_t(count)});
    showRewards(row, rewards);
}

std::string rewardName(const Reward& reward);
int rewardQuality(const Reward& reward);
