#pragma once
#include <functional>
#include <string>

#include "client/lib/onAnswer.h"
#include "client/lib/perLogin.h"
#include "model/packets/player.h"

// Keeps the player's record in step with the server, and writes his small requests. Who asks checks first.
struct PlayerInfoDataModule {
    void sendBuyTimes(std::uint16_t timesType);  // more uses of a daily counter: TimesCDType
    void sendBuyTiLi();
    void sendBuyNaiLi();
    void sendYaoQianShu();
    void sendPlayerZhuXianAward();
    void sendPlayerHeadID(std::uint16_t headID);
    void sendUpdateNickName(const std::string& name);
    // `answered` hears whether the name was free.
    void sendChangePlayerName(const std::string& name, std::function<void(bool)> answered = nullptr);
    void sendReceiveAward(std::uint32_t awardID);
    void sendQueryPlayerInfo();
    void sendGMCommand(const std::string& text);

    void receivePlayerPointValue(const packet::PlayerPointValue& point);
    void receivePlayerUpgrade(const packet::PlayerUpgradeNotice& notice);
    void receivePlayerXianYuanList(const packet::PlayerXianYuanList& list);
    void receivePlayerPower(const packet::UpdatePlayerPower& update);
    void receivePlayerZhuXian(const packet::PlayerZhuXian& quest);
    void receivePlayerHeadID(const packet::PlayerHeadImage& head);
    void receiveUpdateNickName(const packet::NickNameUpdated& answer);
    void receiveChangePlayerName(const packet::PlayerNameChanged& answer);

    // The player's level before those that no screen has celebrated yet; 0 if there are none. Who does sets it back.
    int& levelBefore() const { return player_->levelBefore; }
    bool isLevelUp() const { return levelBefore() > 0; }

private:
    struct OfPlayer {
        int levelBefore = 0;
        std::string wantedName;
        OnAnswer<bool> renamed;
    };
    PerLogin<OfPlayer> player_;
};
extern PlayerInfoDataModule playerInfoData;
