#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "client/lib/onAnswer.h"
#include "client/lib/perLogin.h"
#include "client/ranking/ranking.h"
#include "model/packets/arena.h"

// Whom the player may challenge.
struct ArenaRival {
    std::uint64_t playerID = 0;
    std::string playerName;
    std::uint32_t rank = 0;
    std::uint16_t image = 0;                 // of his avatar
    std::vector<std::uint16_t> headListAry;  // templates of those who fight for him
    std::uint16_t lv = 0;
    ArenaAward adwardSet;  // what his rank earns a day
};

// The arena.
struct AreaDataModule {
    // The best first; the player himself is among them.
    const std::vector<ArenaRival>& battlePlayerListAry() const { return player_->rivals; }
    const ArenaRival* getBattlePlayer(std::uint64_t playerID) const;
    const std::vector<RankingRow>& getHeroes() const { return player_->heroes; }
    const packet::LuckyRanks& getLuckyRanks() const { return player_->luckyRanks; }

    // What a rank earns a day. That in PT_LingQi is 0 for none.
    ArenaAward getAwardDataByRank(std::uint32_t rank) const { return arenaAwardOf(rank); }
    std::uint32_t getLingQiAward(std::uint32_t rank) const;

    void sendBattlePlayerList();
    // The list that comes after the fight, or instead of one, is the answer.
    void sendStartBattle(std::uint64_t playerID, std::function<void()> answered = nullptr);
    void sendHeroList();
    void sendAreaLuckRankInfo();
    void sendReceiveAreaAward();

    void receiveBattlePlayerList(const packet::BattlePlayers& list);
    void receiveHeroList(const packet::Heroes& list);
    void receiveAreaLuckRankInfo(const packet::LuckyRanks& ranks);
    void receiveAreaSettlement(const packet::AreaSettlement& settlement);

private:
    struct OfPlayer {
        std::vector<ArenaRival> rivals;
        std::vector<RankingRow> heroes;
        packet::LuckyRanks luckyRanks;
        OnAnswer<> challenged;
    };
    PerLogin<OfPlayer> player_;
};
extern AreaDataModule areaData;
