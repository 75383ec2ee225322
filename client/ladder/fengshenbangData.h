#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "client/lib/onAnswer.h"
#include "client/lib/perLogin.h"
#include "client/ranking/awardPreviewWindow.h"
#include "client/ranking/ranking.h"
#include "model/packets/ladder.h"
#include "model/tables/ladderTables.h"

// Whom the player may challenge.
struct Challenger {
    std::uint64_t PlayerID = 0;
    std::string PlayerName;
    std::uint32_t Rank = 0;
    std::uint16_t headImg = 0;               // a partner's template
    std::vector<std::uint16_t> headListAry;  // templates of those who fight for him
    std::uint8_t post = 0;                   // his official rank; 0 for none
    std::uint8_t strengthType = 0;           // ChallengerStrength
    bool isBeated = false;
    std::uint16_t lv = 0;
    std::uint32_t power = 0;
};

// Who has beaten the player this week.
struct WeekEnemy {
    std::uint64_t PlayerID = 0;
    std::string name;
    std::vector<std::uint16_t> headImgTab;
    std::uint32_t power = 0;
    std::uint16_t leve = 0;
};

// The ranking ladder of the gods. A player's lingQi decides about his place, and about his official rank.
struct FengshenbangDataModule {
    // --- official ranks; nullptr for none
    const std::vector<OfficialRank>& getAllOfficial() const;  // the lowest first
    const OfficialRank* getOfficialByID(int id) const;
    const OfficialRank* getOfficialPost() const;  // the player's own

    const std::vector<WinChest>& getFSBChestData() const;
    const std::vector<AwardTier>& getFSBAwardDataSet() const;  // what places earn a day, the best first
    std::size_t tiersAhead() const;                            // of those, what only better places earn

    // --- the player
    std::uint32_t getRank() const { return player_->rank; }  // 0 until the server has told
    int getWinTimes() const { return player_->winTimes; }    // of today
    bool chestIsClaimed(int chest) const { return player_->winAwardRecord >> (chest - 1) & 1; }
    std::uint32_t getToolEnd(int tool) const;  // by FSBToolIndex, in server time; 0 if he never had it
    bool checkToolActivating(int tool) const;

    // --- others
    const std::vector<Challenger>& ChallengerList() const { return player_->challengers; }
    const Challenger* getChallenger(std::uint64_t playerID) const;
    void setBeaten(std::uint64_t playerID);
    const std::vector<WeekEnemy>& getWeekEnemyInfo() const { return player_->enemies; }
    const std::vector<RankingRow>& getHeroes() const { return player_->heroes; }
    // Who leads; image 0 for nobody.
    struct Champion {
        int imageID = 0;
        std::string name;
    };
    const Champion& getChampion() const { return player_->champion; }

    void sendFSBInfo();
    void sendFSB_ChallengerList();
    // Also of a week enemy; call awaitDuel before.
    void sendFSB_Challenge(std::uint64_t playerID, std::function<void()> refused = nullptr);
    void sendFSB_HeroList();
    void sendReceiveFSBWeekEnemyInfo();
    void sendReceiveWinAward(int chest);
    void sendReceiveSalary();
    void sendBuyFSBTools(int tool);

    void receiveFSBInfo(const packet::FSBInfo& info);
    void receiveFSB_ChallengerList(const packet::Challengers& list);
    void receiveFSB_HeroList(const packet::FSBHeroes& list);
    void receiveFSBWeekEnemyInfo(const packet::WeekEnemies& list);
    void receiveBuyFSBTools(const packet::FSBToolBought& tool);
    void receiveFSBToolsInfo(const packet::FSBTools& list);
    void receiveFSBChampionInfo(const packet::FSBChampion& champion);

private:
    struct OfPlayer {
        std::uint32_t rank = 0;
        int winTimes = 0, winAwardRecord = 0;
        std::map<int, std::uint32_t> tools;
        std::vector<Challenger> challengers;
        std::vector<WeekEnemy> enemies;
        std::vector<RankingRow> heroes;
        Champion champion;
        OnAnswer<> refused;
    };
    PerLogin<OfPlayer> player_;
};
extern FengshenbangDataModule fengshenbangData;
