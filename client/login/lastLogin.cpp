#include "client/login/lastLogin.h"

#include "client/config/config.h"
#include "client/login/channel.h"
#include "client/login/loginData.h"
#include "engine/storage.h"

using namespace engine;

namespace {
constexpr char accountKey[] = "labUserName", serverKey[] = "curServerID";
}

std::string lastAccount() { return storage.getString(accountKey); }

static std::string ownServerKey() { return loginData.accountName + "_" + serverKey; }

std::uint16_t lastServer() {
    const auto own = storage.getInteger(ownServerKey());
    return static_cast<std::uint16_t>(own ? own : storage.getInteger(serverKey));
}

void keepLogin() {
    storage.setInteger(serverKey, Config.ServerID);
    storage.setInteger(ownServerKey(), Config.ServerID);
    if (hasTestPanel()) storage.setString(accountKey, hasServerList() ? loginData.uId : loginData.accountName);
}

void keepFirstAccount(const std::string& account) {
    if (lastAccount().empty()) storage.setString(accountKey, account);
}
