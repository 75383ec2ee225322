#pragma once
#include <string>

#include "engine/phone.h"

// The channel's own login and what it wants to know, by PLATFORM_ID of Config.

// Whether accounts are typed in here, instead of a login of the channel's own.
bool hasTestPanel();
// Whether that panel asks the login server for the game servers (or enters the configured one at once).
bool hasServerList();

// Opens the channel's login. Its answers may come any time, more than one.
void openChannelLogin(engine::PhoneCallback answered);

// Who logged in, as a channel's answer says.
struct ChannelUser {
    std::string userID, token;
    bool loggedOut = false;  // the player left the channel's account
    bool maySwitch = false;  // another user than before means an account switch
    bool known() const { return !userID.empty() || !token.empty(); }
};
ChannelUser readChannelUser(const engine::PhoneAnswer& answer);
// Whether the channel's answer that brought an account switch counts as the new login when it came during the game.
bool switchKeepsAnswer();

// For channels that want to know: when the player enters a game server, and who he is there.
void tellChannelOfLogin();
void tellChannelOfRole();
