#include "client/login/device.h"

#include "client/config/config.h"
#include "engine/events.h"
#include "engine/phone.h"

using namespace engine;

namespace {
constexpr char utilities[] = "com/talvoric/QRV/util/QRVUtil";
}

bool onAndroid() { return phone->platform() == 3; }
bool onIOS() { return phone->platform() == 4 || phone->platform() == 5; }
std::string platformLetter() { return onIOS() ? "o" : onAndroid() ? "a" : "w"; }

void getMInfo() {
    if (onIOS())
        phone->callBridge("APPHelpers", "getMacAndIDFA", {{"callback", PhoneCallback([](const PhoneAnswer& answer) {
                                                               const auto known = [&](const char* name) {
                                                                   return answer[name].empty() ? "0" : answer[name];
                                                               };
                                                               Config.MAC_ADDRESS = known("mac");
                                                               Config.IOS_IDFA = known("idfa");
                                                           })}});
    if (onAndroid())
        phone->callStatic(utilities, "getDevInfo", {PhoneCallback([](const PhoneAnswer& answer) {
                              if (!answer["mac"].empty()) Config.MAC_ADDRESS = answer["mac"];
                              if (!answer["imei"].empty()) Config.IOS_IDFA = answer["imei"];
                          })});
}

void openBrowser(const std::string& address) { phone->callStatic(utilities, "openBrowser", {address}); }

void ExitGame() {
    if (onAndroid()) return phone->callStatic(utilities, "exitGame");
    events.close();
}
