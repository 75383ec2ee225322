#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "client/lib/ownTimer.h"
#include "client/lib/perLogin.h"
#include "model/packets/reward.h"
#include "model/packets/snatching.h"
#include "model/tables/itemTables.h"

struct ItemTemplate;

// Who has a shard that the player wants.
struct TreasureHolder {
    std::uint64_t playerID = 0;
    std::string playerName;
    std::uint32_t fight = 0;  // his power
    int playerLvl = 0;
    std::vector<std::uint16_t> headListArr;  // templates of those who fight for him
};

// What came of ten snatches at once.
struct TenSnatches {
    int attempts = 0;
    std::uint16_t shardID = 0;  // 0 if it wasn't got
    std::vector<packet::Reward> prizes;
};

// Of a treasure or a shard of one: when it is ready, in server time; 0 for nothing that is waited for.
struct ComposeTimer {
    std::uint16_t ItemId = 0, ItemTemplateID = 0;
    int ToChange = ItemTemplateRow::fabao, NeedNum = ItemTemplateRow::useNumber;
    std::uint32_t endTime = 0, protectEndTime = 0;
};

// Treasures, the shards that they are composed of, and those from whom one can snatch them.
struct DuobaoDataModule {
    // --- shards and treasures
    const std::map<std::uint16_t, int>& treasureShredTable() const { return player_->shards; }
    int getTreasureShredCount(std::uint16_t shardID) const;
    bool canCompose(const ItemTemplate* treasure) const;  // all of its shards are there
    bool getNewDuoBaoTiShi() const;                       // any can be composed
    void sendTreasurecompound(std::uint16_t treasureID);

    // --- snatching
    // nullptr until the server has told.
    const std::vector<TreasureHolder>* getHolders(std::uint16_t shardID) const;
    void forgetHolders(std::uint16_t shardID) { player_->holders.erase(shardID); }
    void sendTreasureHeroList(std::uint16_t shardID, bool opening, bool guided = false);
    // The caller awaits the fight.
    void sendStartBattle(std::uint16_t shardID, std::uint64_t playerID, bool guided);
    int getRobResult() const { return player_->robResult; }  // SnatchResult of the last one; 0 for none
    void sendSnatchTen(std::uint16_t shardID);
    // Nothing until the answer has come.
    const std::optional<TenSnatches>& getSnatchedTen() const { return player_->snatchedTen; }
    // The first thing on a new link, while an answer is awaited.
    void askForTenAgain();

    // --- truces
    std::uint32_t getProtectEndTime() const { return player_->truceEnd; }
    bool getIsProtect() const;
    void endProtect() { player_->truceEnd = 0; }
    void sendProtect(packet::Protect::Kind kind);

    // --- what takes time to compose. It is claimed as soon as it is ready.
    ComposeTimer* getComposeTimer(std::uint16_t itemID);  // nullptr for anything but treasures and shards

    void receiveTreasureHeroList(const packet::TreasurePlayers& list);
    void receiveDuobaoBattleResult(const packet::TreasureRobbed& answer);
    void receiveTreasurecompoundResult(const packet::TreasureCompounded& answer);
    void receiveProtect(const packet::Protected& answer);
    void receiveSnatchTen(const packet::SnatchedTen& answer);
    void receiveTreasureShred(const packet::TreasureShreds& list);
    void receiveUpdateTreasureShred(const packet::UpdateTreasureShred& update);
    void receiveComposeInfo(const packet::CompositeInfo& info);
    void receiveComposeComplete(const packet::ComposeCompleted& answer);

private:
    void watchTimers();
    void checkTimers();

    struct OfPlayer {
        std::map<std::uint16_t, int> shards;
        std::map<std::uint16_t, std::vector<TreasureHolder>> holders;  // by shard
        int robResult = 0;
        std::optional<TenSnatches> snatchedTen;
        std::uint16_t askedTen = 0;  // the shard, until the answer has come
        bool askedAgain = false;
        std::vector<std::uint16_t> lastPrizes;
        std::uint32_t truceEnd = 0;
        std::map<std::uint16_t, ComposeTimer> timers;
        OwnTimer check;
    };
    PerLogin<OfPlayer> player_;
};
extern DuobaoDataModule duobaoData;
