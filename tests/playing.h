#pragma once
#include <gtest/gtest.h>

#include <list>
#include <map>

#include "client/lib/screen.h"
#include "client/player/playerInfo.h"
#include "engine/clientNet.h"
#include "server/gameServer.h"
#include "server/player.h"

inline constexpr std::uint32_t hero = 1, yaksha = 2, shrimp = 3, monk = 4;  // whom a new player has

// A player who has just come in: client and server in this thread, all tables read. Ask as the client does, `serve`,
// and look at both sides.
struct Playing : testing::Test {
    Playing();
    ~Playing() override;
    // Lets all work until nobody has more to do.
    void serve();
    // So much later, in a single frame.
    void pass(double seconds = 1);
    // "" if there is none.
    static std::string toast();
    // As a finger does: what lies under a mask isn't reached.
    static void tap(const Screen& screen, const char* button);

    // Somebody else on the same server. He has no screen: he sends packets, and keeps the last one of each kind that he
    // is sent.
    struct Other {
        ClientNet link;
        std::map<std::uint16_t, std::string> heard;
        Account* account = nullptr;

        template <class Packet>
        Packet last() const {
            Packet packet;
            const auto found = heard.find(Packet::packetID);
            EXPECT_TRUE(found != heard.end() && decode(found->second, packet));
            return packet;
        }
    };
    Other& comeIn(const std::string& name);

    GameServer server;
    Account& account;

private:
    std::list<Other> others_;
};
