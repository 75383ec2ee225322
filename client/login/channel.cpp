/*
 * Evens out the differences between the channels a player can log in through, picked by
 * Config.PLATFORM_ID. A table says which fields of an answer hold user and token, and
 * readChannelUser() uses it to turn the answer into a ChannelUser. Channels that differ in other
 * ways are listed by id in the functions concerned. Calls go out through a bridge class on iOS and
 * through static methods of channelClass on Android.
 */
#include "client/login/channel.h"

#include <algorithm>
#include <initializer_list>

#include "client/config/config.h"
#include "client/login/device.h"
#include "client/login/loginData.h"
#include "client/login/monitor.h"
#include "client/player/playerInfo.h"
#include "engine/utils.h"

using namespace engine;

namespace {
bool isOneOf(std::initializer_list<Platform::Value> channels) {
    return std::find(channels.begin(), channels.end(), Config.PLATFORM_ID) != channels.end();
}

// Which fields of an answer name the user and the token.
struct Channel {
    Platform::Value id;
    const char *user, *token;
    const char* loggedOut;  // the user id that stands for nobody; nothing if there is none
    bool maySwitch;
    const char* bridge;  // iOS: the class that opens the login
};
constexpr Channel channels[] = {
    {Platform::IOS_91, "loginuin", "sessionid", "", true, "LoginTest"},
    {Platform::PP, "", "token", nullptr, false, "PPInterface"},
    {Platform::TongBu, "userid", "sessionid", "0", false, "TBInterface"},
    {Platform::KuaiYong, "", "token", nullptr, false, "KYInterface"},
    {Platform::Easou, "userid", "sessionid", nullptr, true, "YSInterface"},
    {Platform::IOS_ITools, "userid", "sessionid", "0", false, "ITInterface"},
    {Platform::IOS_HM, "username", "", nullptr, false, "HMInterface"},
    {Platform::IOS_I4, "userid", "token", nullptr, false, "ASInterface"},
    {Platform::IOS_WeiFeng, "openid", "openkey", "", false, "WFInterface"},
    {Platform::Android_91, "uin", "sessionId", nullptr, false, nullptr},
    {Platform::Android_360, "uin", "sessionId", nullptr, false, nullptr},
    {Platform::Android_mi, "uin", "sessionId", nullptr, false, nullptr},
    {Platform::Android_uc, "uin", "sessionId", nullptr, false, nullptr},
    {Platform::Android_lenovo, "uin", "sessionId", nullptr, false, nullptr},
    {Platform::Android_HuaWei, "uin", "sessionId", nullptr, false, nullptr},
    {Platform::Android_a37, "uin", "sessionId", nullptr, true, nullptr},
    {Platform::Android_Oppo, "uin", "sessionId", nullptr, true, nullptr},
    {Platform::Android_BaiDu, "uin", "sessionId", "0", false, nullptr},
    {Platform::Android_Ppw, "uin", "sessionId", nullptr, false, nullptr},
};
constexpr Channel otherAndroid{{}, "uin", "sessionId", "0", true, nullptr};
constexpr Channel otherIOS{{}, "userid", "sessionid", nullptr, false, nullptr};

// An id that the table lacks gets otherIOS or otherAndroid, so there is always a result. The id of
// these two is never compared.
const Channel& channel() {
    const auto found = std::find_if(std::begin(channels), std::end(channels),
                                    [](auto& each) { return each.id == Config.PLATFORM_ID; });
    return found != std::end(channels) ? *found : onIOS() ? otherIOS : otherAndroid;
}
}  // namespace

bool hasServerList() { return Config.PLATFORM_ID != Platform::Other; }
// Platform::Other has the panel but no server list, the two test ids have both, and the remaining
// ids have a server list without the panel.
bool hasTestPanel() { return isOneOf({Platform::Other, Platform::IOS_Test, Platform::Andorid_Test}); }

// Opens nothing on a system that is neither iOS nor Android, nor on iOS for a channel whose bridge
// is null, as in otherIOS.
void openChannelLogin(PhoneCallback answered) {
    if (onIOS()) {
        monitor(MonitorPoint::LoadSDK);
        std::map<std::string, PhoneValue> record{{"callback", std::move(answered)}};
        if (isOneOf({Platform::Easou})) record["qn"] = Config.Channel_MARK;
        if (channel().bridge) phone->callBridge(channel().bridge, "login", std::move(record));
    } else if (onAndroid()) {
        phone->callStatic(channelClass, "doLogin",
                          {Config.PLATFORM, std::int64_t{11}, std::int64_t{19}, std::move(answered)});
    }
}

ChannelUser readChannelUser(const PhoneAnswer& answer) {
    if (isOneOf({Platform::EasouAndroid, Platform::Android_Coolpad})) {
        // These two answer in a single text, token first: "abc:42" gives token "abc" and user
        // "42". Empty pieces are dropped, so ":abc:42" reads the same, and with fewer than two
        // left the user stays unknown.
        auto pieces = split(answer.text, ':');
        std::erase(pieces, "");
        if (pieces.size() < 2) return {};
        return {.userID = pieces[1], .token = pieces[0], .maySwitch = true};
    }
    const Channel& from = channel();
    ChannelUser user{.userID = answer[from.user], .token = answer[from.token], .maySwitch = from.maySwitch};
    // Token "abc" and time "170" become "abc|170". known() must be asked first, as the "|" alone
    // would make an answer without user and token look like a login.
    if (isOneOf({Platform::Android_Ppw}) && user.known()) user.token += "|" + answer["time"];
    // A log-out needs the user field to be there and to hold exactly the channel's loggedOut
    // value: for TongBu a userid of "0". Where loggedOut is null this stays false.
    user.loggedOut = from.loggedOut && answer.fields.contains(from.user) && user.userID == from.loggedOut;
    return user;
}

// This list isn't derived from Channel::maySwitch, so a new channel has to be considered in both
// places.
bool switchKeepsAnswer() {
    return isOneOf({Platform::EasouAndroid, Platform::Easou, Platform::Android_Coolpad, Platform::Android_6637,
                    Platform::Android_Htc, Platform::IOS_91, Platform::Android_MuMaYi, Platform::Android_JinLi,
                    Platform::Android_Oppo, Platform::Android_a37, Platform::Android_a37w, Platform::Android_360});
}

void tellChannelOfLogin() {
    if (isOneOf({Platform::Android_360, Platform::Android_uc, Platform::Android_lenovo, Platform::Android_Oppo,
                 Platform::Android_Ppw, Platform::Andorid_Test}) &&
        onAndroid())
        phone->callStatic(channelClass, "doGame", {loginData.uId});
}

void tellChannelOfRole() {
    if (!onAndroid() || !isOneOf({Platform::Android_a37, Platform::Android_a37w, Platform::Android_PPS,
                                  Platform::Android_uc, Platform::Android_6637}))
        return;
    const std::string server = loginData.GetServerName();
    // Without a server name the id is sent empty as well, so the channel doesn't get a number with
    // no name to it.
    phone->callStatic(channelClass, "submitRoleInfo",
                      {server.empty() ? "" : std::to_string(Config.ServerID), server, loginData.accountName,
                       playerInfo.getPlayerName(), std::to_string(playerInfo.getPlayerLv())});
}
