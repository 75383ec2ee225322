#pragma once
#include <functional>
#include <optional>

#include "client/lib/onAnswer.h"
#include "client/lib/perLogin.h"
#include "model/packets/rechargeAwards.h"

// What waits for those who recharged.
struct RechargeDataModule {
    void sendFirstRechargeAward();

    // --- feedback on the ingots bought
    bool isMoneyBackClaimed(int tier) const { return player_->moneyBack >> tier & 1; }
    void sendRechargeMoneyBack(int tier);

    // --- the cumulative total, in yuan
    std::uint32_t getTotal() const { return player_->total.total; }
    bool isTotalClaimed(int tier) const { return player_->total.claimed >> (tier - 1) & 1; }
    void sendLingQuLeiJi(std::uint32_t sum);

    // --- daily welfare
    bool hadDailyWelfare() const;
    void sendMeiRiFuLi(std::function<void(const packet::Reward&)> answered);
    void sendMeiRiFuLiLingQu();

    // --- month card; nothing until the server has told
    const std::optional<packet::MonthCard>& getMonthCardInfo() const { return player_->monthCard; }
    void sendMonthCardInfo();
    void sendReceiveMonthAward(int awardType);

    void receiveFirstRechargeAward(const packet::FirstRechargeClaimed&);
    void receiveRechargeMoneyBack(const packet::MoneyBackClaimed& answer);
    void receiveRechargeMoneyBackRecord(const packet::MoneyBackRecord& record) { player_->moneyBack = record.claimed; }
    void receiveChaXunLeiJi(const packet::RechargeTotal& total) { player_->total = total; }
    void receiveMeiRiFuLi(const packet::DailyWelfare& welfare) { player_->welfare(welfare.reward); }
    void receiveMonthCardInfo(const packet::MonthCard& card) { player_->monthCard = card; }

private:
    struct OfPlayer {
        std::uint32_t moneyBack = 0;
        packet::RechargeTotal total;
        std::optional<packet::MonthCard> monthCard;
        OnAnswer<packet::Reward> welfare;
    };
    PerLogin<OfPlayer> player_;
};
extern RechargeDataModule rechargeData;

// To the catalogue of what can be had for money.
void showRecharge(Node* over);
