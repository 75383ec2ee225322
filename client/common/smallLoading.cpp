#include "client/common/smallLoading.h"

#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/lib/commonLib.h"
#include "client/login/logOut.h"
#include "client/player/playerInfoData.h"
#include "client/text/gameString.h"
#include "engine/layout.h"

void SmallLoading::startLoading(Node* parent, bool relogin) {
    if (node_) return;
    endLoading();
    relogin_ = relogin;
    node_ = (parent ? parent : sceneManage.getCurrScene())->add(make<Layer>(), 100);
    addMaskLayer(*node_, false);
    addLayout(*node_, "xiaoLoading");
    timer_ = scheduler.after(timeOut, [this] { giveUp(); });
}

void SmallLoading::endLoading() {
    if (node_) node_->removeFromParent();
    scheduler.remove(std::exchange(timer_, 0));
}

void SmallLoading::giveUp() {
    endLoading();
    playerInfoData.sendQueryPlayerInfo();
    if (relogin_) alert.show(GameString::error_Relogin, Alert::OK, loginOut, {.mustAnswer = true});
}
