/*
 * Declares the messages for sitting in the valley: listing the players there, choosing a cushion,
 * starting and completing, summoning, and robbing or cursing others. Requests and their answers
 * share a packetID and differ by direction. What others may see of a player stands in
 * XiuXianPlayers, while UpdateXiuXianPlayer brings the same state for the player himself, without
 * ID, name or level.
 */
#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

// The valley of the cultivators.
namespace packet {

struct QueryXiuXianPlayers {
    static constexpr auto packetID = netPacketID::QueryXiuXianPlayersPakcetID;
    // Sent as a plain byte, so the numbers are part of the protocol and must stay the same on both
    // sides.
    enum Mode : std::uint8_t { first = 0, others = 1 };
    std::uint8_t mode = first;
};
struct XiuXianPlayers {
    static constexpr auto packetID = netPacketID::QueryXiuXianPlayersPakcetID;
    struct Row {
        std::uint64_t PlayerID = 0;
        std::string Name;
        std::uint16_t Lv = 0;
        std::uint16_t partner = 0;                          // a template; it shows as the player
        std::uint8_t XiuXianID = 1;                         // on what he sits, 1 to 5
        std::uint8_t RemainDJTimes = 0, RemainZZTimes = 0;  // how often he can still be robbed, and cursed
        std::uint32_t EndTime = 0;
    };
    engine::List<std::uint8_t, Row> players;
};
// The player's own.
struct UpdateXiuXianPlayer {
    static constexpr auto packetID = netPacketID::UpdateXiuXianPlayerInfoPacketID;
    std::uint16_t partner = 0;
    std::uint8_t XiuXianID = 1, RemainDJTimes = 0, RemainZZTimes = 0;
    std::uint32_t EndTime = 0;
};

// Another cushion, by chance or by a charm.
struct RefreshZuoDian {
    static constexpr auto packetID = netPacketID::RefreshZuoDianPacketID;
    // 0 is taken as the choice to pay with ingots, so it can't be the ID of a charm.
    std::uint32_t itemID = 0;  // 0: for ingots
};
struct ZuoDianRefreshed {
    static constexpr auto packetID = netPacketID::RefreshZuoDianPacketID;
    std::uint8_t XiuXianID = 1;
};
struct ZhaoHuanZuoDian {
    static constexpr auto packetID = netPacketID::ZhaoHuanZuoDianPacketID;
    std::uint32_t itemID = 0;
};
struct ZuoDianSummoned {
    static constexpr auto packetID = netPacketID::ZhaoHuanZuoDianPacketID;
    // The same content as ZuoDianRefreshed under another ID, which tells the receiver which of the
    // two requests was answered.
    std::uint8_t XiuXianID = 1;
};
struct ZhuFu {
    static constexpr auto packetID = netPacketID::ZhuFuPacketID;
    std::uint8_t unused = 0;
};
struct Blessing {
    static constexpr auto packetID = netPacketID::ZhuFuPacketID;
    std::uint8_t percent = 0;
};

struct StartXiuXian {
    static constexpr auto packetID = netPacketID::StartXiuXianPacketID;
    std::uint8_t XiuXianID = 1;
};
// Neither field says anything; that the packet arrives is the whole message.
struct XiuXianStarted {
    static constexpr auto packetID = netPacketID::StartXiuXianPacketID;
    std::uint8_t unused = 0;
    std::uint32_t alsoUnused = 0;
};
struct CompleteXiuXian {
    static constexpr auto packetID = netPacketID::CompleteXiuXianPacketID;
    std::uint8_t unused = 0;
};

struct ZhaoHuanFoZu {
    static constexpr auto packetID = netPacketID::ZhaoHuanFoZuPacketID;
    std::uint8_t unused = 0;
};
struct FoZuSummoned {
    static constexpr auto packetID = netPacketID::ZhaoHuanFoZuPacketID;
    // A FoZuSummoned that nobody fills in says refused. In DaJieAnswer it is the other way round:
    // there 0, the default, means that the fight takes place.
    enum Result : std::uint8_t { refused = 0, came = 1, preaches = 2, noTimes = 3 };
    std::uint8_t result = refused;
};
struct FoZuList {
    static constexpr auto packetID = netPacketID::FoZuListPacketID;
    struct Row {
        std::uint64_t playerID = 0;  // who summoned him
        std::string Name;
        std::uint32_t endTime = 0;
    };
    engine::List<std::uint8_t, Row> list;
};

// The fight follows.
struct DaJie {
    static constexpr auto packetID = netPacketID::DaJiePacketID;
    std::uint64_t playerID = 0;
};
// Repeats the playerID of the request, so the receiver can find the row in XiuXianPlayers to which
// the new RemainDJTimes belongs.
struct DaJieAnswer {
    static constexpr auto packetID = netPacketID::DaJiePacketID;
    enum Result : std::uint8_t { fights = 0, isOver = 1, tooOften = 2 };
    std::uint8_t result = fights;
    std::uint64_t playerID = 0;
    std::uint8_t RemainDJTimes = 0;
};
struct ZuZhou {
    static constexpr auto packetID = netPacketID::ZuZhouPacketID;
    std::uint64_t playerID = 0;
};
struct ZuZhouAnswer {
    static constexpr auto packetID = netPacketID::ZuZhouPacketID;
    // Shares the byte with the number of curses left, so it must be tested first: 3 means three
    // more, 100 means that it is over. A real count therefore has to stay clear of 100.
    static constexpr std::uint8_t isOver = 100;
    std::uint64_t playerID = 0;
    std::uint8_t RemainZZTimes = 0;  // or isOver
};

}  // namespace packet
