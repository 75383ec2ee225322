#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"
#include "model/packets/reward.h"

// The player's record: who he is, what he has besides items and partners.
namespace packet {

// After login, and whenever the client asks anew.
struct UserInfo {
    static constexpr auto packetID = netPacketID::UserInfoPacketID;
    std::uint64_t playerID = 0;
    std::string playerName;
    std::uint32_t gold = 0;                // coins
    std::uint16_t completeInstanceID = 0;  // the last stage won
    std::uint16_t completeEliteInstanceID = 0;
    std::uint32_t yuanBao = 0;
    std::uint8_t firstRecordOfXianGuan = 0;
    std::uint16_t yuPai = 0;
    std::uint16_t kongQueYuPai = 0;
    std::uint16_t playerLv = 0;
    std::uint32_t exp = 0;  // within the level
    std::uint32_t maxExp = 0;
    std::uint8_t bagCapacity = 0;
    std::uint32_t areaRank = 0;
    std::uint16_t tiLi = 0;
    std::uint32_t lingQi = 0;
    std::uint32_t power = 0;
    std::uint32_t vipExp = 0;
    std::uint8_t vipLevel = 0;
    std::uint8_t baiTanXiang = 0;
    std::uint16_t tianMuXiang = 0;
    std::uint8_t suHeXiang = 0;
    std::uint32_t rechargeAmount = 0;
    std::uint8_t curXiuXianID = 1;
    std::string unused;
    std::uint32_t guildID = 0;  // 0 for none
    std::uint32_t daoHun = 0;
    std::string serverMark;
    std::uint8_t rechargeRecord = 0;
    std::uint16_t naiLi = 0;
    std::uint32_t lingHun = 0;
    std::uint32_t shengWang = 0;
    std::uint32_t xianDan = 0;
    std::uint32_t rongYu = 0;
    std::uint32_t gongXian = 0;
    std::uint32_t jiFen = 0;
    std::uint32_t xiLianShi = 0;
};

// A point's new value.
struct PlayerPointValue {
    static constexpr auto packetID = netPacketID::PlayerPointValuePacketID;
    std::uint8_t type = 0;  // PlayerPoint
    std::uint32_t value = 0;
    std::uint8_t show = 0;  // 1: the player is told what he gained
};

struct PlayerUpgradeNotice {
    static constexpr auto packetID = netPacketID::PlayerUpgradeNoticePacketID;
    std::uint16_t playerLv = 0;
};

struct PlayerXianYuanList {
    static constexpr auto packetID = netPacketID::PlayerXianYuanListPacketID;
    struct Bond {
        std::uint16_t xianYuanID = 0;
        std::uint8_t status = 0;  // XianYuanStatus
    };
    engine::List<std::uint8_t, Bond> bonds;
};

struct UpdatePlayerPower {
    static constexpr auto packetID = netPacketID::UpdatePlayerPowerPacketID;
    std::uint32_t power = 0;
};

// The main quest.
struct PlayerZhuXian {
    static constexpr auto packetID = netPacketID::PlayerZhuXianPacketID;
    std::uint16_t taskID = 0, progress = 0;
};
struct ClaimZhuXianAward {
    static constexpr auto packetID = netPacketID::PlayerZhuXianAwardPacketID;
    std::uint8_t unused = 0;
};

// More uses of a daily counter.
struct BuyTimes {
    static constexpr auto packetID = netPacketID::BuyTimes;
    std::uint16_t timesType = 0;  // TimesCDType
};
struct ShakeMoneyTree {
    static constexpr auto packetID = netPacketID::YaoQianShu;
    std::uint8_t unused = 0;
};
struct BuyTiLi {
    static constexpr auto packetID = netPacketID::BuyTiLiPacketID;
    enum Kind : std::uint8_t { tiLi = 1, naiLi = 2 };
    std::uint8_t kind = tiLi;
};

// Asked for and answered: a partner template, 0 for the default head.
struct PlayerHeadImage {
    static constexpr auto packetID = netPacketID::PlayerHeadImgageIDPacketID;
    std::uint16_t headImageID = 0;
};

struct UpdateNickName {
    static constexpr auto packetID = netPacketID::UpdateNickNamePacketID;
    std::string playerName;
};
struct NickNameUpdated {
    static constexpr auto packetID = netPacketID::UpdateNickNamePacketID;
    std::string playerName;
    std::uint8_t result = 0;  // 0 if it is accepted
};
struct ChangePlayerName {
    static constexpr auto packetID = netPacketID::ChangePlayerNamePacketID;
    std::string playerName;
};
struct PlayerNameChanged {
    static constexpr auto packetID = netPacketID::ChangePlayerNamePacketID;
    std::uint8_t result = 0;  // 0 if the name is taken
};

// What lies in the gift box.
struct PlayerAwardList {
    static constexpr auto packetID = netPacketID::PlayerAwardListPacketID;
    struct Award {
        std::uint32_t awardID = 0;
        std::uint8_t awardType = 0;  // AwardType
        Reward reward;
        std::string title;
    };
    engine::List<std::uint8_t, Award> awards;
};
struct ReceiveAward {
    static constexpr auto packetID = netPacketID::ReceiveAwardPacketID;
    std::uint32_t awardID = 0;
};

// Asks for everything anew, after an answer that never came.
struct QueryPlayerInfo {
    static constexpr auto packetID = netPacketID::QueryPlayerInfo;
    std::uint8_t unused = 1;
};

struct GMCommand {
    static constexpr auto packetID = netPacketID::GMCommandPacketID;
    std::string text;
};

}  // namespace packet
