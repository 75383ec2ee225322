// Which systems of the game are open at a player's level.
#include <algorithm>

#include "engine/table.h"
#include "model/packets/openSystems.h"
#include "model/tables/systemTables.h"
#include "server/player.h"

namespace {

// Tells the client which systems are open, at login and again at each level up, by comparing the
// table's openValue with the player's level for every id from BeiBao to JingYinFuBen.
void sendOpenSystems(Account& account) {
    static const auto systems = engine::readTable<OpenSystemInfo>("xml/opensystem.xml");
    packet::OpenSystems packet;
    for (std::uint8_t id = SysytemID::BeiBao; id <= SysytemID::JingYinFuBen; ++id) {
        const auto row = std::ranges::find(systems, id, &OpenSystemInfo::id);
        // A system without a row counts as open.
        if (row == systems.end() || row->openValue <= account.of<Player>().info.playerLv) packet.systems.push_back(id);
    }
    account.send(packet);
}
const AtLogin opensAtLogin{sendOpenSystems};
const AtLevelUp opensAtLevelUp{sendOpenSystems};

}  // namespace
