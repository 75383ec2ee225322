#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

// Havoc in heaven: five games, one after another.
namespace packet {

template <std::uint16_t id>
struct HavocRequest {
    static constexpr auto packetID = id;
    std::uint8_t unused = 0;
};
// What comes of a horse or a gourd: a row of the stage's rewards, after a fight if there is one.
template <std::uint16_t id>
struct HavocPrize {
    static constexpr auto packetID = id;
    std::uint8_t fights = 0;
    std::uint8_t award = 0;  // its place in the list, from 1
};

using RequestHavoc = HavocRequest<netPacketID::DNTG_InitInfoID>;
struct HavocState {
    static constexpr auto packetID = netPacketID::DNTG_InitInfoID;
    std::uint8_t guanQia = 1;      // the HavocGame that is played now
    std::uint8_t finishTimes = 0;  // how much of it is done
};
using RequestLingXiao = HavocRequest<netPacketID::DNTG_LingXiaoInfoID>;
struct LingXiaoState {
    static constexpr auto packetID = netPacketID::DNTG_LingXiaoInfoID;
    std::uint8_t zhanHun = 0;                          // war souls
    engine::List<std::uint8_t, std::uint16_t> bosses;  // partners' templates, in the order in which they are fought
};

using ReleaseHorse = HavocRequest<netPacketID::DNTG_YuMaJianID>;
using HorseReleased = HavocPrize<netPacketID::DNTG_YuMaJianID>;
using OpenGourd = HavocRequest<netPacketID::DNTG_DouShuaiGongID>;
using GourdOpened = HavocPrize<netPacketID::DNTG_DouShuaiGongID>;

using BeginPeaches = HavocRequest<netPacketID::DNTG_KaiShiTouTaoID>;
using PeachesBegun = HavocRequest<netPacketID::DNTG_KaiShiTouTaoID>;
using PickPeach = HavocRequest<netPacketID::DNTG_PanTaoYuanID>;
struct PeachPicked {
    static constexpr auto packetID = netPacketID::DNTG_PanTaoYuanID;
    std::uint8_t fights = 0;
    std::uint8_t peaches = 0;  // of this turn
};
using EndPeaches = HavocRequest<netPacketID::DNTG_JieShuTouTaoID>;
using PeachesEnded = HavocRequest<netPacketID::DNTG_JieShuTouTaoID>;

using BeginPool = HavocRequest<netPacketID::DNTG_KaiShiYaoChiID>;
using PoolBegun = HavocRequest<netPacketID::DNTG_KaiShiYaoChiID>;
struct EndPool {
    static constexpr auto packetID = netPacketID::DNTG_YaoChiID;
    struct Catch {
        std::uint8_t kind = 1;
        std::uint16_t count = 0;
    };
    engine::List<std::uint8_t, Catch> catches;
};
struct PoolEnded {
    static constexpr auto packetID = netPacketID::DNTG_YaoChiID;
    struct Paid {
        std::uint8_t type = 0;
        std::uint32_t num = 0;
    };
    engine::List<std::uint8_t, Paid> paid;  // by kind
};

using FightBoss = HavocRequest<netPacketID::DNTG_LingXiaoBaoDianID>;
struct BossFought {
    static constexpr auto packetID = netPacketID::DNTG_LingXiaoBaoDianID;
    std::uint8_t beaten = 0, zhanHun = 0;
};
struct ExchangeBoss {
    static constexpr auto packetID = netPacketID::DNTG_LingXiaoDuiHuanID;
    std::uint16_t partner = 0;
};
struct BossExchanged {
    static constexpr auto packetID = netPacketID::DNTG_LingXiaoDuiHuanID;
    std::uint8_t zhanHun = 0;
};

// ---- The floors, which no screen leads to

struct FightFloor {
    static constexpr auto packetID = netPacketID::DNTG_ChallengeID;
    std::uint8_t floor = 1;
};
// The answer if there is no fight.
struct FloorNotFought {
    static constexpr auto packetID = netPacketID::DNTG_ChallengeID;
    std::uint8_t passed = 0;  // it is done until the floors begin anew
};
using RefreshFloors = HavocRequest<netPacketID::DNTG_RefreshID>;

}  // namespace packet
