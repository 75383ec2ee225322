#include "client/net/netdataHandler.h"

#include "client/common/alert.h"
#include "client/common/smallLoading.h"
#include "client/config/config.h"
#include "client/login/device.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "engine/clientNet.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/scheduler.h"
#include "model/packets/login.h"

namespace {
void processConnectSuccess() {
    debugLog("processConnectSuccess ConnectSuccess!!!!");
    clientNet.send(packet::VisitLog{Config.Channel_MARK, Config.MAC_ADDRESS, Config.IOS_IDFA, platformLetter()});
    smallLoading.endLoading();
}

void proceConnectFail() {
    debugLog("ConnectFail!!!!");
    smallLoading.endLoading();
    alert.show("网络连接异常,请重试", Alert::OK,
               [] {
                   clientNet.ReconnectServer();
                   smallLoading.startLoading();
               },
               {.mustAnswer = true});
}

void processReconnect() {
    clientNet.send(packet::Reconnect{playerInfo.getPlayerID()});
    smallLoading.endLoading();
}

void timeElapse() { clientNet.send(packet::Heartbeat{static_cast<std::uint32_t>(clock::now())}); }
}  // namespace

void dealClientNet() {
    clientNet.registerScriptHandler(
        [](const Frame& packet) { netEventListeners.dispatchNetPacket(packet.packetID, packet.fields); });
    clientNet.registerDisconnectionHandler([] {
        debugLog("disconnection!!!!");
        clientNet.ReconnectServer();
    });
    clientNet.registerReconnectionHandler(processReconnect);
    clientNet.registerConnectionHandler(processConnectSuccess);
    clientNet.registerConnectFailHandler(proceConnectFail);
    clientNet.registerStartReconnectionHandler([] {
        debugLog("StartReconnect!!!!");
        smallLoading.startLoading();
    });
    clientNet.ConnectServer(Config.ServerIP, Config.ServerPort);
    constexpr float heartbeat = 50;
    scheduler.every(heartbeat, timeElapse);
}
