#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "model/packets/login.h"

// Talks to the login server and the game server until the player is in.
class LoginDataModule {
public:
    // The channel's user and token, or what was typed in: account and password.
    void sendLoginServer(const std::string& userID, const std::string& loginToken);
    void sendSelectGameServer(std::uint16_t serverID);
    void sendLogin();
    void sendGuideStep(std::uint8_t mainStep, std::uint8_t subStep);

    void receiveLoginServer(const packet::Servers& answer);
    void receiveSelectGameServer(const packet::ServerChosen&);
    void receiveLogin(const packet::LoginAnswer& answer);
    void receiveReconnection(const packet::ReconnectAnswer& answer);
    void receiveHeart(const packet::HeartbeatAnswer& answer);
    void receiveAnnouncement(const packet::Announcement& texts);

    // What follows a login or the creation of a role: a LoginResult.
    void resultFun(std::uint8_t result);

    // The channel's mark, "@@" and its user id; what was typed in on the channel `Other`. Empty while nobody is logged
    // in.
    std::string accountName;
    // As the login server confirmed them last.
    std::string uId, tokenID;

    // The last list, by server id.
    std::map<std::uint16_t, packet::ServerRow> servers;
    // Of the chosen server; "" if it isn't in the list.
    std::string GetServerName() const;

private:
    void sendCreateCallBack();
};
extern LoginDataModule loginData;
