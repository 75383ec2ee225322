// What scripted runs open of the popups that all features share.
#include "client/common/alert.h"
#include "client/common/gainsWindow.h"
#include "client/common/getItemNotice.h"
#include "client/common/propChange.h"
#include "client/common/rewardDetails.h"
#include "client/common/rewardFrame.h"
#include "client/common/sceneManage.h"
#include "client/common/smallLoading.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/script.h"
#include "model/enumerations.h"

namespace {
// Each sample pairs a name with the function that opens the popup.
const SampleWindow toast("toast", [] { alert.show(GameString::errorTip_noYuanBao); });
const SampleWindow errorTip("labErrorTip", [] { sceneManage.showLabErrorTip("密码错误，请重新输入"); });
const SampleWindow notice("alertOK", [] { alert.show(GameString::Login_Full, Alert::OK); });
const SampleWindow question("alertOKAndCancel",
                            [] { alert.show(GameString::DTT_RetCountTitel, Alert::OK_And_CANCEL); });
// The last argument stands where BuyTimes passes the purchases left, here 3. The inner function is
// what a purchase would do, so the sample needs no server for it.
const SampleWindow price("consumePrompt", [] {
    alert.ConsumePrompt(
        20, PlayerPoint::PT_YuanBao, GameString::player_BuyTiLi, [] { alert.show("购买成功"); }, 3);
});
// Nothing here ends the loading, so it stays until its time-out of 10 seconds, after which giveUp
// asks the server for the player's state.
const SampleWindow busy("smallLoading", [] { smallLoading.startLoading(); });

// The order matters, as the samples below pick by position: the first four have one of each type,
// and rewards[3] is the shred. The counts cover a single thing, whose number is hidden, and
// 125000, which is no multiple of 10000 and so is told in full as a gain.
const std::vector<Reward> rewards{{GetGameItemType::Point, PlayerPoint::PT_YuanBao, 888},
                                  {GetGameItemType::Item, 2, 1},
                                  {GetGameItemType::Partner, 17, 1},
                                  {GetGameItemType::PartnerShred, 41, 12},
                                  {GetGameItemType::Item, 445, 3},
                                  {GetGameItemType::Point, PlayerPoint::PT_GameToken, 125000},
                                  {GetGameItemType::Item, 300, 25}};
// The buttons can be set only once the window is open, so setBtnStatus comes second.
const SampleWindow frame("rewardFrame", [] {
    openOver(sceneManage.getCurrScene(), rewardFrame, std::vector(rewards.begin(), rewards.begin() + 4));
    rewardFrame.setBtnStatus(true, true);
});
const SampleWindow gains("mutilGetItemNotice",
                         [] { openOver(sceneManage.getCurrScene(), mutilGetItemNotice, rewards); });
const SampleWindow refined("huoDeJiangLiWindow", [] {
    openOver(sceneManage.getCurrScene(), huoDeJiangLiWindow, std::vector(rewards.begin(), rewards.begin() + 2));
});
// A shred, because showDetails opens other windows for a partner and, as a rule, for an item.
const SampleWindow tip("itemEasyDesTip", [] { showDetails(sceneManage.getCurrScene(), rewards[3]); });
const SampleWindow notices("getItemNotice", [] {
    playerInfo.setIsLogined();
    for (const Reward& reward : rewards) getItemNotice.addNotice(reward);
});
// One gain and one loss, to see both signs.
const SampleWindow changes("propChange", [] {
    playerInfo.setIsLogined();
    propChange.addNotice(PlayerProperty::Attack, 120);
    propChange.addNotice(PlayerProperty::HP, -35);
});
}  // namespace
