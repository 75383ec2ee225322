/*
 * Blocks touches while a request is under way. sign_ stands for the waiting itself, while shield_,
 * which holds it, may outlast it so that touches are kept off for at least 0.3 seconds. timer_
 * serves both: first for the time-out, then for the late removal of the shield.
 */
#include "client/common/smallLoading.h"

#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/lib/commonLib.h"
#include "client/login/logOut.h"
#include "client/player/playerInfoData.h"
#include "client/text/gameString.h"
#include "engine/clock.h"
#include "engine/layout.h"

SmallLoading smallLoading;

void SmallLoading::startLoading(bool relogin) {
    alert.withdraw(GameString::error_Relogin);  // he hasn't waited in vain yet
    // A second start while waiting changes neither the time-out nor relogin_.
    if (sign_) return;
    // A shield from the last wait may still stand, with its removal pending.
    scheduler.remove(timer_);
    if (shield_) shield_->removeFromParent();
    relogin_ = relogin;
    shield_ = sceneManage.getCurrScene()->add(make<Layer>(), 900);
    addMaskLayer(*shield_, false);
    sign_ = addLayout(*shield_, "xiaoLoading");
    began_ = clock::seconds();
    timer_ = scheduler.after(timeOut, [this] { giveUp(); });
}

void SmallLoading::endLoading() {
    if (!sign_) return;
    sign_->removeFromParent();
    scheduler.remove(timer_);
    constexpr double shortest = 0.3;
    // A reply after 0.1 seconds leaves the shield for another 0.2.
    const double left = began_ + shortest - clock::seconds();
    if (left <= 0) return shield_->removeFromParent();
    timer_ = scheduler.after(static_cast<float>(left), [shield = shield_] {
        if (shield) shield->removeFromParent();
    });
}

void SmallLoading::giveUp() {
    if (!sign_) return;  // the reply led to another scene
    endLoading();
    playerInfoData.sendQueryPlayerInfo();
    if (relogin_) alert.show(GameString::error_Relogin, Alert::OK, loginOut, {.mustAnswer = true});
}
