#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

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

}  // namespace packet
