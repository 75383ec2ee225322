#include "client/login/logOut.h"

#include "client/common/alert.h"
#include "client/common/refreshWindowProtocol.h"
#include "client/common/sceneManage.h"
#include "client/common/smallLoading.h"
#include "client/config/config.h"
#include "client/lib/perLogin.h"
#include "client/login/loginData.h"
#include "client/login/loginScene.h"
#include "client/player/playerInfo.h"
#include "engine/clientNet.h"
#include "engine/director.h"
#include "engine/script.h"

namespace {
bool closing = false;

void backToLogin(const PhoneAnswer& newAccount) {
    // The login scene stays if there is nothing else: the start may still go on in it.
    const bool fromGame = !loginScene.isOpen() || playerInfo.getPlayerID() || sceneOf(SceneID::HomeSceneID);
    if (fromGame) {
        closing = true;
        refreshWindowProtocol.dispatchEvent({.name = RWPType::CloseWindows});
        director.popToRootScene();
        closing = false;
    }
    alert.forgetAll();
    forgetPlayer();
    loginData.uId.clear();
    loginData.tokenID.clear();
    Config.ServerID = 0;
    // The login server again, on a new link; what the next login sends goes there.
    clientNet.forgetUnsent();
    clientNet.ConnectServer(Config.ServerIP, Config.ServerPort);
    loginScene.SwitchAccount(newAccount);
    if (fromGame)
        sceneManage.gotoScene(SceneID::LoginSceneID);
    else
        loginScene.resumeSwitch();
    smallLoading.endLoading();  // one that began before this scene showed
    smallLoading.startLoading();
}
}  // namespace

const ScriptWord logOutWord("logout", "logs the player out", loginOut);

bool loggingOut() { return closing; }

void loginOut() {
    loginData.accountName.clear();
    backToLogin({});
}

void refreshRole(const PhoneAnswer& newAccount) { backToLogin(newAccount); }
