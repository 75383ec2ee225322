#include "client/login/loginData.h"

#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/common/smallLoading.h"
#include "client/config/config.h"
#include "client/createAction/createActionScene.h"
#include "client/createRole/createNameWindow.h"
#include "client/guide/guideWindow.h"
#include "client/lib/askFor.h"
#include "client/login/device.h"
#include "client/login/logOut.h"
#include "client/login/loginScene.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "client/text/gameString.h"
#include "client/version/announcement.h"
#include "client/version/version.h"
#include "engine/clientNet.h"
#include "engine/lookUp.h"
#include "engine/phone.h"

LoginDataModule loginData;

void LoginDataModule::sendLoginServer(const std::string& userID, const std::string& loginToken) {
    clientNet.send(packet::RequestServers{Config.PLATFORM_ID, userID, loginToken, Config.Channel_MARK,
                                          Config.MAC_ADDRESS, Config.IOS_IDFA, Config.PLATFORM, phone->deviceName()});
    smallLoading.startLoading();
}

void LoginDataModule::sendSelectGameServer(std::uint16_t serverID) {
    clientNet.send(packet::ChooseServer{Config.PLATFORM, serverID, accountName, Config.Channel_MARK, Config.MAC_ADDRESS,
                                        Config.IOS_IDFA, phone->deviceName()});
    smallLoading.startLoading();
}

void LoginDataModule::sendLogin() {
    smallLoading.startLoading();
    clientNet.send(packet::Login{.serverID = static_cast<std::uint16_t>(Config.ServerID),
                                 .accountName = accountName,
                                 .contentVersion = static_cast<std::uint8_t>(version.GetLocalVersion())});
}

void LoginDataModule::sendGuideStep(std::uint8_t mainStep, std::uint8_t subStep) {
    clientNet.send(packet::GuideStep{mainStep, subStep});
}

void LoginDataModule::sendCreateCallBack() {
    clientNet.send(packet::CreateCallBack{Config.CreateCallBack, Config.MAC_ADDRESS, Config.Channel_MARK,
                                          Config.IOS_IDFA, Config.version ? std::to_string(*Config.version) : "",
                                          platformLetter(), static_cast<std::uint16_t>(Config.ServerID)});
}

const Receives<&LoginDataModule::receiveLoginServer> receivesLoginServer{loginData};
void LoginDataModule::receiveLoginServer(const packet::Servers& answer) {
    smallLoading.endLoading();
    if (answer.result != 1) return loginScene.loginRefused();
    uId = answer.accepted->userID;
    accountName = Config.PLATFORM + "@@" + uId;
    tokenID = answer.accepted->token;
    if (answer.accepted->servers.empty()) return;
    servers.clear();
    for (const packet::ServerRow& row : answer.accepted->servers) servers[row.serverID] = row;
    loginScene.bindServerList();
}

const Receives<&LoginDataModule::receiveSelectGameServer> receivesSelectGameServer{loginData};
void LoginDataModule::receiveSelectGameServer(const packet::ServerChosen&) {
    smallLoading.endLoading();
    // A new link to the chosen server carries the login.
    clientNet.Stop();
    loginScene.sendGameLogin();
}

// The server doesn't know the player any more.
static void endGame() {
    clientNet.forgetUnsent();  // or it would ask again once this link breaks, too
    alert.show(GameString::Disconnection, Alert::OK, ExitGame, {.mustAnswer = true});
}

const Receives<&LoginDataModule::receiveLogin> receivesLogin{loginData};
void LoginDataModule::receiveLogin(const packet::LoginAnswer& answer) {
    smallLoading.endLoading();
    loginScene.showStatus("");
    using namespace packet;
    // Who entered again after a lost link has begun already.
    if (answer.result == LoginResult::newPlayer && !loginScene.isOpen()) return;
    if (answer.result == LoginResult::wrongAccount && !loginScene.isOpen()) return endGame();
    // Or his role is there, and only the answer that said so got lost.
    if (answer.result == LoginResult::returningPlayer && createNameWindow.isOpen())
        return resultFun(LoginResult::roleCreated);
    resultFun(answer.result);
}

void LoginDataModule::resultFun(std::uint8_t result) {
    using namespace packet;
    if (sceneOf(SceneID::HomeSceneID)) return;
    switch (result) {
        case LoginResult::unknownError:
            return sceneManage.showLabErrorTip("未知错误");
        case LoginResult::wrongAccount:
            // Another try would fare no better: he shows anew who he is.
            if (loginScene.isOpen()) loginOut();
            return sceneManage.showLabErrorTip("帐号错误");
        case LoginResult::newPlayer:
            // The game may be closed before his role's answer comes.
            guideWindow.keepStep(MainStepType::FuBen1Battle);
            sceneManage.gotoScene(SceneID::CreateActionSceneID);
            return sendCreateCallBack();
        case LoginResult::returningPlayer:
            guideWindow.goOn();
            return createActionScene.goOn();
        case LoginResult::roleCreated:
            guideWindow.initStep(MainStepType::FuBen1Battle);
            return createNameWindow.answered(0);
        case LoginResult::nameTaken:
            return createNameWindow.answered(1);
        case LoginResult::closing:
            alert.show(GameString::Login_Closing, Alert::OK);
            break;
        case LoginResult::full:
            alert.show(GameString::Login_Full, Alert::OK);
            break;
        case LoginResult::forbidden:
            alert.show(GameString::Login_Forbidden, Alert::OK);
            break;
        default:
            break;
    }
}

const Receives<&LoginDataModule::receiveReconnection> receivesReconnection{loginData};
void LoginDataModule::receiveReconnection(const packet::ReconnectAnswer& answer) {
    smallLoading.endLoading();
    // What was asked for before may be lost: the player can ask again.
    loginScene.showStatus("");
    if (playerInfo.getPlayerID()) {
        // What was paid and given meanwhile shows, too.
        if (answer.result != 0) {
            playerInfoData.sendQueryPlayerInfo();
            smallLoading.startLoading();
            return askAgain();
        }
        endGame();
    } else if (!loginScene.isOpen()) {
        sendLogin();  // before his role has a name, only the account tells who plays
    }
}

const Receives<&LoginDataModule::receiveHeart> receivesHeart{loginData};
void LoginDataModule::receiveHeart(const packet::HeartbeatAnswer& answer) {
    playerInfo.setServerTimeMistake(answer.serverTime);
}

const Receives<&LoginDataModule::receiveAnnouncement> receivesAnnouncement{loginData};
void LoginDataModule::receiveAnnouncement(const packet::Announcement& texts) {
    announcement.updateContent(texts.events, texts.news);
}

std::string LoginDataModule::GetServerName() const {
    const packet::ServerRow* row = lookUp(servers, static_cast<std::uint16_t>(Config.ServerID));
    return row ? row->serverName : "";
}
