/*
 * Holds the tables of the festival games and the player's state in them, and declares the requests
 * and answers that change that state. Windows call a send method and either pass a callback or
 * later read a getter; receive methods are the way server data gets in. The tables are constant
 * and shared, while everything that belongs to a player sits in player_.
 */
#pragma once
#include <array>
#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "client/client.h"
#include "client/lib/onAnswer.h"
#include "client/lib/perLogin.h"
#include "engine/gameTable.h"
#include "model/packets/festival.h"
#include "model/tables/festivalTables.h"

// What the server tells of games of chance, offers and festivals. Each belongs to a window of this folder.
struct FestivalDataModule {
    using Rewards = std::vector<packet::Reward>;

    // Each table is keyed by the field named in its type. find gives a pointer, null for an
    // unknown key, so callers check it.
    const GameTable<&MoneyFeedbackRow::id> bets{"xml/moneyfeedback.xml"};
    const GameTable<&WheelSlot::id> wheelSlots{"xml/zhuanpan.xml"};
    const GameTable<&Question::id> questions{"xml/velmortest.xml"};
    // Keyed by the number of right answers, not by a running id: the quiz looks up its count plus
    // one.
    const GameTable<&QuestionAward::correctCount> questionAwards{"xml/velmortestaward.xml"};
    const GameTable<&VipGiftBag::id> vipGiftBagAry{"xml/vipgiftbag.xml"};
    // The id is also the slot that goes into the purchase packet and comes back in its answer.
    const GameTable<&LimitDiscount::id> limitDiscounts{"xml/limitdiscounts.xml"};

    // --- god of wealth, prize wheel, quiz
    void sendMoneyFeedback(int bet, std::function<void(std::uint32_t won)> answered);
    using Slots = std::vector<std::uint8_t>;
    // The callback gets slot numbers as the server sent them; whoever uses them has to check their
    // range.
    void sendZhuangPanBegin(bool ten, std::function<void(Slots)> answered);
    using Winners = std::vector<packet::WheelWinners::Row>;
    void sendZhuangPanAward(std::function<void(Winners)> answered);
    // The answer counts from 1, like the buttons of the quiz.
    void sendAnswerVelMorTest(int questionID, int answer, std::function<void(bool right)> answered);

    // --- wishing pool
    std::uint32_t getXuYuanChiXiaoFei(int day) const;
    void sendReceiveXuYuanAward();

    // --- featured partner; nothing until the server has told
    const std::vector<packet::FeaturedStages::Row>& getXianShiShenJiangAry() const { return player_->stages; }
    // Empty differs from 0 here: it means that the number of draws isn't known yet.
    std::optional<int> getFeaturedDraws() const { return player_->draws; }
    // Whether the last stage has been passed.
    std::optional<bool> haveGetShenJiang() const;

    // --- offers
    bool isVipGiftBought(int bagID) const { return player_->vipGifts >> (bagID - 1) & 1; }
    // bagID counts from 1 here too, as in the check above.
    void sendBuyVipGift(int bagID);
    void sendBuyLimitDiscountsGoods(int slot);

    // --- meals; nothing until the server has told
    const std::optional<packet::Meal>& getMeal() const { return player_->meal; }
    // Has no callback: the answer is stored and then read through getMeal.
    void sendZhaiFanInfo();
    void sendChiZhai();

    // --- the moon festival
    const std::optional<packet::Reward>& getMoonGift() const { return player_->moonGift; }
    void sendZhongQiuSongLi();
    void sendZhongQiuSLLingQu();
    const packet::MoonBowlRecord& getMoonBowl() const { return player_->moonBowl; }
    // Whether the player has looked into it since the server told last.
    bool isMoonBowlSeen() const { return player_->moonBowlSeen; }
    // Lasts until the next record arrives, which sets it back to false.
    void setMoonBowlSeen() { player_->moonBowlSeen = true; }
    const Rewards& getMoonBowlRewards() const { return player_->moonBowlRewards; }
    void sendZhongQiuJuBaoPeng();
    void sendZhongQiuJBPLingQu(int tier);
    const std::vector<packet::Exchanges::Row>& getExchanges() const { return player_->exchanges; }
    // Starts the loading display, unlike the query below it, and its answer triggers that query.
    void sendZhongQiuDuiHuan(int sets);
    void sendZhongQiuDuiHuanAry();

    // The receive methods are public because the Receives objects name them from outside the
    // class. They are meant for arriving packets, not for windows to call.
    void receiveMondyFeedback(const packet::MoneyFedBack& answer);
    void receiveZhuangPanBegin(const packet::WheelSpun& answer);
    void receiveZhuangPanAward(const packet::WheelWinners& answer);
    void receiveAnswerVelMorTest(const packet::QuestionAnswered& answer);
    void receiveXuYuanChiInfo(const packet::WishingPool& pool);
    void receiveXianShiInfo(const packet::FeaturedStages& stages);
    void receiveXianShiTime(const packet::FeaturedDraws& draws);
    void receiveBuyVipGift(const packet::VipGiftBought& answer);
    void receiveVipGiftInfo(const packet::VipGiftsBought& gifts) { player_->vipGifts = gifts.bought; }
    void receiveBuyLimitDiscountsGoods(const packet::DiscountBought& answer);
    void receiveZhaiFanInfo(const packet::Meal& meal) { player_->meal = meal; }
    void receiveZhongQiuSongLi(const packet::MoonGift& gift);
    void receiveZhongQiuJuBaoPeng(const packet::MoonBowl& bowl);
    void receiveZhongQiuJuBaoPengLingQu(const packet::MoonBowlRecord& record);
    void receiveZhongQiuDuiHuan(const packet::LanternsExchanged&);
    void receiveZhongQiuDuiHuanAry(const packet::Exchanges& exchanges);

private:
    struct OfPlayer {
        // These four callbacks have one place per kind of request, so two requests of the same
        // kind share it. They live with the player's state and not with a window.
        OnAnswer<std::uint32_t> fedBack;
        OnAnswer<Slots> spun;
        OnAnswer<Winners> winners;
        OnAnswer<bool> answered;
        // Day to ingots spent on it; a missing day reads as 0.
        std::map<int, std::uint32_t> wishes;
        // The last entry is taken for the final stage, so the order in which the server sends them
        // matters.
        std::vector<packet::FeaturedStages::Row> stages;
        std::optional<int> draws;
        // One bit a bag, starting with bag 1 at bit 0: the value 5 means that bags 1 and 3 are
        // bought. A bagID must lie between 1 and 32, as shifting by more than the width is
        // undefined.
        std::uint32_t vipGifts = 0;
        std::optional<packet::Meal> meal;
        std::optional<packet::Reward> moonGift;
        // Not optional, unlike the meal and the gift: before the first record the getter returns a
        // default one.
        packet::MoonBowlRecord moonBowl;
        bool moonBowlSeen = false;
        Rewards moonBowlRewards;
        std::vector<packet::Exchanges::Row> exchanges;
    };
    // The one place for data of a player. What is added for him belongs in OfPlayer, not beside
    // the tables, so that it follows the login.
    PerLogin<OfPlayer> player_;
};
extern FestivalDataModule festivalData;
