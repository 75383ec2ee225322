#include "client/net/netEventListeners.h"

#include <fmt/format.h>

#include <unordered_map>

#include "client/lib/screen.h"
#include "client/player/playerInfo.h"
#include "engine/error.h"
#include "engine/log.h"

NetEventListeners netEventListeners;

namespace {
// Receivers register while the program starts, in no particular order; the table is made from them later.
constinit const Receiver* firstReceiver = nullptr;
std::unordered_map<std::uint16_t, const Receiver*>& receivers() {
    static std::unordered_map<std::uint16_t, const Receiver*> table;
    return table;
}
}  // namespace

Receiver::Receiver(std::uint16_t packetID) : packetID_(packetID), next_(firstReceiver) { firstReceiver = this; }

void NetEventListeners::regHandlers() {
    if (bound_) return;
    bound_ = true;
    for (const Receiver* each = firstReceiver; each; each = each->next_)
        if (!receivers().emplace(each->packetID_, each).second)
            engine::complain(fmt::format("packet {} has two receivers; one of them is ignored", each->packetID_));
}

bool NetEventListeners::dispatchNetPacket(std::uint16_t packetID, std::string_view fields) const {
    engine::debugLog("**********receive:%d**********", packetID);
    const auto found = receivers().find(packetID);
    if (found == receivers().end()) {
        engine::debugLog("No handler packet id:\t\t%d", packetID);
        return false;
    }
    // What is still on its way when a player logs out belongs to nobody.
    if (packetID > netPacketID::UserInfoPacketID && !playerInfo.getPlayerID()) return true;
    dataChanged();
    if (found->second->receive(fields)) return true;
    engine::complain(fmt::format("packet {} ends before its fields do ({} bytes): dropped", packetID, fields.size()));
    return false;
}
