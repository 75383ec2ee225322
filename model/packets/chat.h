#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

namespace ChatChannel {
enum Value : std::uint8_t { world = 0, guild = 1 };
}

namespace packet {

// To everybody on the game server, or in the guild. Nobody is answered, but whoever is there hears it, the sender too.
struct SendWorldChat {
    static constexpr auto packetID = netPacketID::WorldChatPacketID;
    std::string text;
    std::uint8_t channel = ChatChannel::world;
};
struct WorldChat {
    static constexpr auto packetID = netPacketID::WorldChatPacketID;
    std::uint64_t playerID = 0;
    std::string playerName, text;
    std::uint8_t channel = ChatChannel::world;
    std::uint8_t vipLev = 0;
};

// To one player. The sender hears it too.
struct SendWhisper {
    static constexpr auto packetID = netPacketID::WhisperPacketID;
    std::uint64_t playerID = 0;
    std::string text;
};
struct Whisper {
    static constexpr auto packetID = netPacketID::WhisperPacketID;
    std::uint64_t playerID = 0;  // who says it
    std::string playerName, text;
};

// News that run over the hubs, again and again, until they are over.
struct Broadcasting {
    static constexpr auto packetID = netPacketID::BroadcastingPacketID;
    std::string text;  // may hold markup
    std::uint32_t start = 0, end = 0;
    std::uint32_t interval = 0;  // seconds from one end to the next beginning
};

}  // namespace packet
