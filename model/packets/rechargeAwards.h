#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"
#include "model/packets/reward.h"

// What those get who recharged.
namespace packet {

struct ClaimFirstRecharge {
    static constexpr auto packetID = netPacketID::FirstRechargeAwardPacketID;
    std::uint8_t unused = 0;
};
struct FirstRechargeClaimed {
    static constexpr auto packetID = netPacketID::FirstRechargeAwardPacketID;
};

// Chests for the ingots that were bought. Tier i is bit i here, not i - 1.
struct ClaimMoneyBack {
    static constexpr auto packetID = netPacketID::RechargeMoneyBackPacketID;
    std::uint8_t tier = 0;  // 1 to 5
};
struct MoneyBackClaimed {
    static constexpr auto packetID = netPacketID::RechargeMoneyBackPacketID;
    std::uint8_t tier = 0;
};
struct MoneyBackRecord {
    static constexpr auto packetID = netPacketID::RechargeMoneyBackRecordPacketID;
    std::uint32_t claimed = 0;
};

// Chests for the yuan that were paid while the activity runs. A claim names the sum of its tier.
struct RechargeTotal {
    static constexpr auto packetID = netPacketID::ChaXuanLeiJiPacketID;
    std::uint32_t total = 0;
    std::uint16_t claimed = 0;  // tier i is bit i - 1
};
struct ClaimRechargeTotal {
    static constexpr auto packetID = netPacketID::LingQuLeiJiPacketID;
    std::uint32_t sum = 0;
};
struct RechargeTotalClaimed {
    static constexpr auto packetID = netPacketID::LingQuLeiJiPacketID;
};

// One thing a day for whoever has recharged on it.
struct QueryDailyWelfare {
    static constexpr auto packetID = netPacketID::MeiRiFuLiPacketID;
    std::uint8_t unused = 0;
};
struct DailyWelfare {
    static constexpr auto packetID = netPacketID::MeiRiFuLiPacketID;
    Reward reward;
};
struct ClaimDailyWelfare {
    static constexpr auto packetID = netPacketID::MeiRiFuLiClaimPacketID;
    std::uint8_t unused = 0;
};

// The month card pays every day, and once a pack.
struct QueryMonthCard {
    static constexpr auto packetID = netPacketID::MonthCardInfo;
    std::uint8_t unused = 0;
};
struct MonthCard {
    static constexpr auto packetID = netPacketID::MonthCardInfo;
    std::uint16_t remainDays = 0;
    std::uint8_t hadPackAward = 0;  // 1 while the pack waits
    struct Award {
        std::uint8_t awardType = 0;  // 1 every day, 2 in the pack
        Reward reward;
    };
    engine::List<std::uint8_t, Award> awards;
};
struct ClaimMonthAward {
    static constexpr auto packetID = netPacketID::ReceiveMonthAward;
    std::uint8_t awardType = 0;
};

}  // namespace packet
