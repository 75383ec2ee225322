/*
 * Reads the awards for recharging from three tables and hands them out as lists. The first gift
 * and the cumulative totals pass through a map, which puts them in the order of their ids, however
 * the rows stand.
 */
#include "model/rechargeAwards.h"

#include <map>

#include "engine/gameTable.h"

namespace {

struct FirstRow {
    std::uint8_t ID = 0, type = 0;
    std::uint16_t itemID = 0;
    std::uint32_t number = 0;
};
const engine::FromTables<std::vector<packet::Reward>> first{+[] {
    std::map<int, packet::Reward> rewards;  // in the order of their ids
    // If an ID comes twice, the later row replaces the earlier.
    for (const FirstRow& row : engine::readTable<FirstRow>("xml/firstmoeny.xml"))
        rewards[row.ID] = {row.type, row.itemID, row.number};
    std::vector<packet::Reward> all;
    for (const auto& [id, reward] : rewards) all.push_back(reward);
    return all;
}};

const engine::GameList<MoneyBackTier> moneyBack{"xml/moneyback.xml"};

struct TotalRow {
    std::uint8_t leiChongID = 0;
    std::uint32_t yuanBao = 0;
    std::uint8_t item_type = 0;
    std::uint16_t item_id = 0;
    std::uint32_t num = 0;
};
const engine::FromTables<std::vector<LeiChongTier>> totals{+[] {
    std::map<int, LeiChongTier> tiers;
    for (const TotalRow& row : engine::readTable<TotalRow>("xml/leijichongzhi.xml")) {
        LeiChongTier& tier = tiers[row.leiChongID];
        // A tier is spread over several rows, one for each present. Empty rewards mark its first
        // row, which sets the threshold, so this test must come before the push_back.
        if (tier.rewards.empty()) tier.yuanBao = row.yuanBao;
        tier.rewards.push_back({row.item_type, row.item_id, row.num});
    }
    std::vector<LeiChongTier> all;
    // The id is lost here, and callers see just the position.
    for (auto& [id, tier] : tiers) all.push_back(std::move(tier));
    return all;
}};

}  // namespace

const std::vector<packet::Reward>& firstRechargeAwards() { return *first; }
const std::vector<MoneyBackTier>& getMoneyBack() { return *moneyBack; }
const std::vector<LeiChongTier>& getLeiChongAry() { return *totals; }
