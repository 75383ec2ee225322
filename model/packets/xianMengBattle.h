#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

namespace packet {

// A fight of two guild teams that the server has fought, bout by bout.
struct XianMengBattle {
    static constexpr auto packetID = netPacketID::XianMengBattlePacketID;
    struct Player {
        std::uint8_t Pos = 0;  // 1 to 3 on the left, the player's own team; 4 to 6 on the right
        std::string name;      // tells whether somebody stays from one bout to the next
        std::uint32_t HP = 0;
        std::uint16_t image = 0;
        std::uint8_t imageIsPartner = 0;  // then `image` is a partner template, else the picture itself
    };
    struct Hurt {
        std::uint8_t Pos = 0;
        std::uint8_t isCut = 0;  // 1: lost, else won back
        std::uint32_t hurt = 0;
    };
    struct Win {
        std::uint8_t Pos = 0;
        std::uint8_t winNum = 0;  // victories in a row, after this bout
    };
    struct HuiHe {
        engine::List<std::uint8_t, Player> xianMengPlayerAry;  // all who stand there
        engine::List<std::uint8_t, Hurt> hurtInfoAry;
        engine::List<std::uint8_t, std::uint8_t> removePlayerAry;  // places of those who withdraw afterwards
        engine::List<std::uint8_t, Win> winInfoAry;
    };
    std::uint8_t battleResult = 0;
    engine::List<std::uint8_t, HuiHe> huiHeInfoAry;
};

}  // namespace packet
