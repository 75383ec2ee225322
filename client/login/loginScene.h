#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "client/lib/ownTimer.h"
#include "client/lib/sceneModule.h"
#include "engine/phone.h"

// The first scene, and where a log-out leads back to. The first time, it also carries the start: configuration, update,
// the game's data. Then the channel logs the player in, and he chooses a game server.
class LoginScene final : public SceneModule {
public:
    LoginScene() : SceneModule(SceneID::LoginSceneID, {.layers = 1}) {}
    std::vector<std::string> getPreLoadImages() override;

    // --- for the update check
    void alertUpdate();
    void packFailed();
    void parseVersionComplete();

    // --- for the answers of the servers
    void bindServerList();
    void loginRefused();
    void sendGameLogin();
    // One line about what the player waits for; nothing hides it.
    void showStatus(std::string_view text);

    // --- for the list of game servers
    std::uint16_t chosenServer() const { return now_->chosen; }
    void chooseServer(std::uint16_t serverID);
    // Fills in number, name and mark.
    void showServer(Node& holder, std::uint16_t serverID) const;

    // Asks the channel who plays.
    void startChannelLogin();
    void onLoginCallback(const engine::PhoneAnswer& answer);
    // The next login scene, or the one that shows, goes on with this answer of the channel's, if there is one.
    void SwitchAccount(const engine::PhoneAnswer& answer);
    void resumeSwitch();

private:
    void build() override;

    // The start
    void startUp();
    void loadingCallBack();
    void loadGame();
    void setProgress(double percentage);

    // The channel's login
    void createLoginModule();
    void createSDKLoginModule();
    void onTestLogin();
    void onLoginCallbackDelay(const engine::PhoneAnswer& answer);
    void restartChannelLogin();

    void onLoginBySDK();

    struct State {
        std::uint16_t chosen = 0;
        OwnTimer asking;  // for the server list, again and again
    };
    PerOpening<State> now_{*this};
    engine::Scheduler::Timer poll_ = 0;
    engine::PhoneAnswer switchedTo_;
    bool started_ = false, switching_ = false;
};
extern LoginScene loginScene;
