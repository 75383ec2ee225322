#pragma once
#include <gtest/gtest.h>

#include "client/player/playerInfo.h"
#include "engine/clientNet.h"
#include "server/gameServer.h"
#include "server/player.h"

// A player who has just come in: client and server in this thread, all tables read. Ask as the client does, `serve`,
// and look at both sides.
struct Playing : testing::Test {
    Playing();
    ~Playing() override;
    // Lets both work until neither has more to do.
    void serve();
    // "" if there is none.
    static std::string toast();

    GameServer server;
    Account& account;
};
