// The login scene's choice of a game server.
#include <fmt/format.h>

#include "client/common/alert.h"
#include "client/config/config.h"
#include "client/login/channel.h"
#include "client/login/loginData.h"
#include "client/login/loginScene.h"
#include "client/login/monitor.h"
#include "client/login/serverListWindow.h"
#include "client/text/gameString.h"
#include "engine/clientNet.h"
#include "engine/clock.h"
#include "engine/format.h"
#include "engine/lookUp.h"
#include "engine/storage.h"
#include "engine/textLabel.h"

namespace {
constexpr char lastServer[] = "curServerID";
}

void LoginScene::bindServerList() {
    if (!isOpen()) return;
    now_->asking.stop();
    createSDKLoginModule();
    onTap("nodeServerName", [this] { openOver(layer(1), serverListWindow); });
    // One that has gone gives way to the newest.
    const auto remembered = static_cast<std::uint16_t>(storage.getInteger(lastServer));
    now_->chosen = loginData.servers.contains(remembered) ? remembered : loginData.servers.rbegin()->first;
    showServer(*get("nodeServerName"), now_->chosen);
    get("nodeServerName")->setVisible(true);
    monitor(MonitorPoint::LoginSuccess);
}

void LoginScene::showServer(Node& holder, std::uint16_t serverID) const {
    const packet::ServerRow& server = loginData.servers.at(serverID);
    auto* number = holder.get<TextLabel>("labID");
    number->setText(fmt::format("{}区", serverID));
    number->setVisible(Config.PLATFORM_ID != Platform::Android_360);
    holder.get<TextLabel>("labServerName")->setText(server.serverName);
    const bool newest = serverID == loginData.servers.size();
    holder.get("imgNew")->setVisible(newest);
    holder.get("imgOpen")->setVisible(!newest);
}

void LoginScene::chooseServer(std::uint16_t serverID) {
    now_->chosen = serverID;
    storage.setInteger(lastServer, serverID);
    showServer(*get("nodeServerName"), serverID);
}

void LoginScene::onLoginBySDK() {
    if (loginData.accountName.empty()) return startChannelLogin();
    const packet::ServerRow* server = lookUp(loginData.servers, now_->chosen);
    if (!server) return;
    if (server->startTime > clock::now())
        return alert.show(format(GameString::Login_OpenTime, clock::localText(server->startTime)), Alert::OK);
    const std::uint32_t before = std::exchange(Config.ServerID, server->serverID);
    showStatus("正在连接游戏服务器,请稍后..");
    if (before == server->serverID) return sendGameLogin();
    if (before == 0)
        loginData.sendSelectGameServer(server->serverID);
    else
        sendGameLogin();  // an earlier attempt went to another server
    clientNet.ConnectServer(server->serverIP, server->serverPort);
}

void LoginScene::sendGameLogin() {
    loginData.sendLogin();
    showStatus("正在下载玩家数据,请稍后..");
    tellChannelOfLogin();
}
