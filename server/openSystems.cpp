// Which systems of the game are open at a player's level.
#include "model/packets/openSystems.h"

#include "engine/gameTable.h"
#include "model/tables/systemTables.h"
#include "server/player.h"

namespace {

const engine::GameTable<&OpenSystemInfo::id> systems{"xml/opensystem.xml"};

// Sends the whole list each time, not just what is new.
void sendOpenSystems(Account& account) {
    packet::OpenSystems packet;
    for (std::uint8_t id = SysytemID::BeiBao; id <= SysytemID::JingYinFuBen; ++id) {
        const OpenSystemInfo* const row = systems.find(id);
        // A system without a row is open to everybody. With an openValue of 15 it is missing at
        // level 14 and listed from 15 on.
        if (!row || row->openValue <= account.of<Player>().info.playerLv) packet.systems.push_back(id);
    }
    account.send(packet);
}
const AtLogin opensAtLogin{sendOpenSystems};
const AtLevelUp opensAtLevelUp{sendOpenSystems};

}  // namespace
