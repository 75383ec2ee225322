#include "client/net/netdataHandler.h"

#include "client/campaign/instanceData.h"
#include "client/common/alert.h"
#include "client/common/smallLoading.h"
#include "client/config/config.h"
#include "client/lib/askFor.h"
#include "client/login/device.h"
#include "client/mail/mailData.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "client/snatching/duobaoData.h"
#include "client/social/friendData.h"
#include "engine/clientNet.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/scheduler.h"
#include "model/packets/login.h"

namespace {
// Links in a row, this one included, on which the server has sent nothing that the client understands.
int uselessLinks = 0;

void processNetCallback(const Frame& packet) {
    if (netEventListeners.dispatchNetPacket(packet.packetID, packet.fields)) uselessLinks = 0;
    answersCome();
}

constexpr float heartbeat = 50;

// The answer tells the server's time.
void timeElapse() {
    clientNet.send(packet::Heartbeat{static_cast<std::uint32_t>(clock::now())});
    // After a sleep screens show what others did long ago.
    static double last = clock::seconds();
    const double now = clock::seconds();
    if (now - std::exchange(last, now) > 2 * heartbeat) askAgain();
}

void processConnectSuccess() {
    debugLog("processConnectSuccess ConnectSuccess!!!!");
    uselessLinks = 1;
    clientNet.send(packet::VisitLog{Config.Channel_MARK, Config.MAC_ADDRESS, Config.IOS_IDFA, platformLetter()});
    timeElapse();  // each server has a clock of its own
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

// Such a server (it closes at once, or speaks something else) would otherwise be tried for ever.
void processNetDisconnect() {
    debugLog("disconnection!!!!");
    constexpr int patience = 5;
    if (uselessLinks < patience) return clientNet.ReconnectServer();
    uselessLinks = 0;
    proceConnectFail();
}

void processReconnect() {
    ++uselessLinks;
    clientNet.send(packet::Reconnect{playerInfo.getPlayerID()});
    smallLoading.endLoading();
    instanceData.reportAgain();
    duobaoData.askForTenAgain();
    mailData.forgetUnanswered();
    friendData.forgetUnanswered();
    smallLoading.startLoading();  // what the old link has lost may have been bought: he sees that before he asks again
}
}  // namespace

void dealClientNet() {
    clientNet.registerScriptHandler(processNetCallback);
    clientNet.registerDisconnectionHandler(processNetDisconnect);
    clientNet.registerReconnectionHandler(processReconnect);
    clientNet.registerConnectionHandler(processConnectSuccess);
    clientNet.registerConnectFailHandler(proceConnectFail);
    clientNet.registerStartReconnectionHandler([] {
        debugLog("StartReconnect!!!!");
        smallLoading.startLoading();
    });
    clientNet.ConnectServer(Config.ServerIP, Config.ServerPort);
    scheduler.every(heartbeat, timeElapse);
}
