#pragma once
#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "client/lib/onAnswer.h"
#include "client/lib/perLogin.h"
#include "model/campaign.h"
#include "model/packets/campaign.h"
#include "model/tables/battleTables.h"

// instanceGuide.xml: where the hero stands on the map who marks how far the player has come.
struct InstanceGuide {
    std::uint8_t sceneID = 0;
    float x = 0, y = 0;

    static constexpr ColumnName columnNames[] = {{"sceneID", "scene_id"}};
};

// How far the player has come in the campaign, and what he asks of the server there. The stages themselves stand in
// model/campaign.h; whoever fights one calls fightStage (stageBattle.h).
struct InstanceDataModule {
    // --- the tables. Whatever isn't there is nullptr.
    const Stage* getInstanceSubItemInfo(int stageID) const;
    const Chapter* getInstanceItemInfo(int chapterID) const;
    const DropInfo* getInstanceDropInfo(int dropID) const;
    // The stages where something may be won, in the order of the table.
    std::vector<const Stage*> getDropInstances(const packet::Reward& thing) const;
    const GameTable<&InstanceGuide::sceneID> instanceGuideAry{"xml/instanceGuide.xml"};
    const GameTable<&FanPaiInfo::id> fanPaiInfoAry{"xml/fanpai.xml"};
    const GameTable<&YaoQianShuInfo::id> yaoqianshuInfoAry{"xml/yaoqianshu.xml"};

    // --- how far he has come
    bool instanceIsOpen(int stageID) const;
    const Stage* lastCompleted() const;      // of the common ones
    const Stage* next() const;               // nothing after the last of all
    int getStars(const Stage& stage) const;  // his best; -1 while the server hasn't told of the stage
    int getStars(const SubChapter& part) const;
    int getTimes(const Stage& stage) const;        // fights a day, with those that his VIP level adds
    int getRemainTimes(const Stage& stage) const;  // today
    int getBuyTimes(const Stage& stage) const;     // resets bought today
    bool chestIsClaimed(int chapterID, int childID, int chest) const;

    // --- requests; `answered` runs with the answer
    struct Gains {
        std::vector<packet::Reward> rewards;  // partners among them
    };
    // Answered only if it was won.
    void sendPlayInstance(const packet::PlayInstance& fight, std::function<void(Gains)> answered);
    void sendInstanceMopUp(const packet::MopUpInstance& request, std::function<void(std::vector<Gains>)> answered);
    void sendReceiveStarAward(int chapterID, int childID, int chest);
    void sendResetBattleTimes(int stageID);
    // The fight itself comes later, and opens the battle scene.
    void sendYaoQianShuBattle();
    std::uint32_t getHurt() const { return player_->tree.hurt; }  // of the last one
    std::uint32_t getHurtAward() const { return player_->tree.copper; }
    // What the player's lot holds, as soon as the server has told. Asking takes it.
    std::optional<packet::Reward> getLotPrize();

    // A new link stands, and the server may have missed how the last fight ended, or the client what it brought.
    void reportAgain();

    void receiveInstanceList(const packet::InstanceList& list);
    void receiveInstanceSettlement(const packet::InstanceSettlement& settlement);
    void receiveTurnOverCard(const packet::TurnOverCard& card);
    void receiveOpenInstance(const packet::OpenInstance& stage);
    void receiveInstanceStarList(const packet::InstanceStarList& list);
    void receiveInstanceMopUp(const packet::InstanceMoppedUp& answer);
    void receiveYaoQianShuBattle(const packet::YaoQianShuFought& answer);

private:
    struct Played {
        int stars = -1, used = 0, bought = 0;
    };
    using Part = std::pair<int, int>;  // chapter, and its part from 1
    struct OfPlayer {
        std::map<int, Played> stages;
        std::map<Part, packet::InstanceList::Row> parts;
        std::optional<packet::PlayInstance> reported;  // a won fight that nobody has settled yet
        OnAnswer<Gains> settled;
        OnAnswer<std::vector<Gains>> moppedUp;
        bool resets = false;  // the list of stages answers it
        std::uint16_t mopUpStage = 0;
        packet::YaoQianShuFought tree;
        std::uint16_t lotPrize = 0;
    };
    const Played& played(const Stage& stage) const;
    Gains gainsOf(int stageID, const List<std::uint8_t, std::uint16_t>& drops,
                  const List<std::uint8_t, packet::DropPartner>& partners);

    PerLogin<OfPlayer> player_;
};
extern InstanceDataModule instanceData;
