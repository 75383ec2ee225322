// The login scene's way to an account: a channel's own login, or the test panel.
#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/config/config.h"
#include "client/login/channel.h"
#include "client/login/device.h"
#include "client/login/logOut.h"
#include "client/login/loginData.h"
#include "client/login/loginScene.h"
#include "client/login/monitor.h"
#include "engine/editBox.h"
#include "engine/storage.h"

namespace {
constexpr char lastAccount[] = "labUserName";
}

// Chooses between the typed account and the channel's own login. restartChannelLogin() and
// resumeSwitch() come back here, so it has to work on a scene that was set up before.
void LoginScene::startChannelLogin() {
    get<Node>("nodeVersion")->setVisible(false);
    if (hasTestPanel()) return createLoginModule();
    openChannelLogin([this](const PhoneAnswer& answer) { onLoginCallback(answer); });
    createSDKLoginModule();
}

void LoginScene::createLoginModule() {
    get<Node>("nodeLoginForSDK")->setVisible(false);
    get<Node>("nodeLogin")->setVisible(true);
    get<EditBox>("account")->setText(storage.getString(lastAccount));
    get<EditBox>("password")->setText("");  // a server that refuses him leads back here
    onTap("btnLogin", [this] { onTestLogin(); });
    get<EditBox>("password")->onEnter([this] { onTestLogin(); });
    onTap("btnReset", [this] {
        get<EditBox>("account")->setText("");
        get<EditBox>("password")->setText("");
    });
}

void LoginScene::onTestLogin() {
    const std::string account = get<EditBox>("account")->text(), password = get<EditBox>("password")->text();
    // Without a server list the password isn't looked at and the game login goes out directly.
    // Otherwise both texts are required and go to the login server.
    if (!hasServerList()) {
        if (account.empty()) return sceneManage.showLabErrorTip("用户名不能为空！！！");
        storage.setString(lastAccount, account);
        loginData.accountName = account;
        return sendGameLogin();
    }
    if (account.empty()) return alert.show("邀请码不能为空！！！", Alert::OK);
    if (password.empty()) return alert.show("密码不能为空！！！", Alert::OK);
    storage.setString(lastAccount, account);
    loginData.sendLoginServer(account, password);
}

void LoginScene::loginRefused() {
    if (isOpen() && hasTestPanel()) alert.show("邀请码或密码不正确", Alert::OK);
}

void LoginScene::createSDKLoginModule() {
    get<Node>("nodeLogin")->setVisible(false);
    get<Node>("nodeLoginForSDK")->setVisible(true);
    get("nodeServerName")->setVisible(false);
    showStatus("");
    onTap("btnLoginSDK", [this] { onLoginBySDK(); });
}

void LoginScene::onLoginCallback(const PhoneAnswer& answer) {
    // Android's channels answer while their own window still closes.
    if (onAndroid())
        scheduler.after(0.5f, [this, answer] { onLoginCallbackDelay(answer); });
    else
        onLoginCallbackDelay(answer);
}

// The order of the checks matters. A log-out ends the present account; if there is none, or the
// answer has neither user nor token, the login starts over. Next comes a change to another user,
// which goes to refreshRole(), and only what is left asks the login server.
void LoginScene::onLoginCallbackDelay(const PhoneAnswer& answer) {
    const ChannelUser user = readChannelUser(answer);
    if (user.loggedOut && !loginData.accountName.empty()) return loginOut();
    if (user.loggedOut || !user.known()) return restartChannelLogin();
    const std::string name = Config.PLATFORM + "@@" + user.userID;
    const bool same = name == loginData.accountName;
    if (user.maySwitch && !switching_ && !loginData.accountName.empty() && !same) {
        loginData.accountName = name;
        return refreshRole(answer);
    }
    // Drops an answer that names the present account again. switching_ lets the one from
    // resumeSwitch() through, whose name may already be stored. Without a user id the names of a
    // channel are all alike, so sameness proves nothing there.
    if ((same && !switching_ && !user.userID.empty()) || !isOpen()) return;
    switching_ = false;
    loginData.accountName = name;
    // Holds its own copy of the user, because it is called again long after this function has
    // returned, until now_->asking is stopped.
    const auto ask = [user] { loginData.sendLoginServer(user.userID, user.token); };
    ask();
    now_->asking = scheduler.every(5, ask);
    monitor(MonitorPoint::StartLoadServerInfo);
}

void LoginScene::restartChannelLogin() {
    // The scene may have closed during the wait, so isOpen() is asked at its end.
    scheduler.after(0.5f, [this] {
        if (isOpen()) startChannelLogin();
    });
}

void LoginScene::SwitchAccount(const PhoneAnswer& answer) {
    switching_ = true;
    switchedTo_ = answer;
}

// Takes the stored answer and leaves an empty one behind, so it is used once. If it names
// somebody, the page is set up as in startChannelLogin(), but without opening the channel's login
// a second time.
void LoginScene::resumeSwitch() {
    const PhoneAnswer answer = std::exchange(switchedTo_, {});
    now_->asking.stop();  // that was for the last player
    if (!readChannelUser(answer).known()) return startChannelLogin();
    get<Node>("nodeVersion")->setVisible(false);
    createSDKLoginModule();
    onLoginCallback(answer);
}
