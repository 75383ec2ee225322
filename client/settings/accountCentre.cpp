/*
 * Opens the account screen of the player's channel and lets the game follow what he does there.
 * centre() turns the platform into a Centre record, or nullptr if there is no such place, and the
 * public functions work from that record. Answers from the phone come back through a callback,
 * which leaves the log-out or the change of account to soon().
 */
#include "client/settings/accountCentre.h"

#include <utility>

#include "client/config/config.h"
#include "client/login/device.h"
#include "client/login/logOut.h"
#include "engine/phone.h"
#include "engine/scheduler.h"

using namespace engine;

namespace {

// The channel's own screens need a moment to close.
void soon(std::function<void()> act) {
    static Scheduler::Timer pending = 0;
    // The new timer takes the place of the old, which is removed: of two answers within half a
    // second, the later one acts.
    scheduler.remove(std::exchange(pending, scheduler.after(0.5f, std::move(act))));
}
const PhoneCallback leaves = [](const PhoneAnswer&) { soon(loginOut); };
const PhoneCallback changesAccount = [](const PhoneAnswer& newAccount) {
    // Captured by copy, since the answer may be gone when the timer fires.
    soon([newAccount] { refreshRole(newAccount); });
};

// A bridge class decides for iOS, and method then plays no part. callback may be null only beside
// a bridge, as the Android call dereferences it.
struct Centre {
    const char* bridge = nullptr;          // iOS: its class
    const char* method = "accountCenter";  // Android
    const PhoneCallback* callback = &leaves;
    bool needsNoPhone = false;  // elsewhere the player just leaves
};

const Centre* centre() {
    // Static, so the returned pointers stay valid.
    static const Centre pp{"PPInterface"}, kuaiYong{"KYInterface"}, iTools{"ITInterface"}, i4{"ASInterface"},
        weiFeng{"WFInterface"}, easou{"YSInterface", nullptr, nullptr}, leaving{},
        changing{.callback = &changesAccount}, changingOrLeaving{.callback = &changesAccount, .needsNoPhone = true},
        logsOut{.method = "loginOut"};
    switch (Config.PLATFORM_ID) {
        case Platform::PP:
            return &pp;
        case Platform::KuaiYong:
            return &kuaiYong;
        case Platform::IOS_ITools:
            return &iTools;
        case Platform::IOS_I4:
            return &i4;
        case Platform::IOS_WeiFeng:
            return &weiFeng;
        case Platform::Easou:
            return &easou;
        case Platform::EasouAndroid:
        case Platform::Android_360:
            return &changing;
        case Platform::Android_91:
            return &leaving;
        case Platform::Android_Coolpad:
        case Platform::Android_MuMaYi:
            return &changingOrLeaving;
        case Platform::Android_wdj:
        case Platform::Android_HuaWei:
        case Platform::Android_JiFeng:
        case Platform::Android_Htc:
            return &logsOut;
        default:
            return nullptr;
    }
}

}  // namespace

bool hasAccountCentre() { return centre() != nullptr; }

bool accountCentreOnlyLogsOut() {
    // The bridge must be tested before method: easou has a null method, from which no string_view
    // may be made.
    return centre() && !centre()->bridge && std::string_view(centre()->method) == "loginOut";
}

void openAccountCentre() {
    const Centre* const place = centre();
    if (!place) return;
    if (place->bridge) {
        std::map<std::string, PhoneValue> record;
        if (place->callback) record["callback"] = *place->callback;
        phone->callBridge(place->bridge, "enterPlatform", std::move(record));
    } else if (onAndroid()) {
        phone->callStatic(channelClass, place->method, {*place->callback});
    } else if (place->needsNoPhone) {
        // Off Android there is no screen to open, so the callback is run directly, and the log-out
        // still waits its half second.
        leaves({});
    }
}
