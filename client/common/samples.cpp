// What scripted runs open of the popups that all features share.
#include "client/common/alert.h"
#include "client/common/dataManage.h"
#include "client/common/gainsWindow.h"
#include "client/common/rewardFrame.h"
#include "client/common/sceneManage.h"
#include "client/common/smallLoading.h"
#include "client/item/itemTemplateData.h"
#include "client/text/gameString.h"
#include "engine/script.h"
#include "model/enumerations.h"

namespace {
const SampleWindow toast("toast", [] { alert.show(GameString::errorTip_noYuanBao); });
const SampleWindow notice("alertOK", [] { alert.show(GameString::Login_Full, Alert::OK); });
const SampleWindow question("alertOKAndCancel",
                            [] { alert.show(GameString::DTT_RetCountTitel, Alert::OK_And_CANCEL); });
const SampleWindow price("consumePrompt", [] {
    alert.ConsumePrompt(
        20, PlayerPoint::PT_YuanBao, GameString::player_BuyTiLi, [] { alert.show("购买成功"); }, 3);
});
const SampleWindow busy("smallLoading", [] { smallLoading.startLoading(); });

const std::vector<Reward> rewards{{GetGameItemType::Point, PlayerPoint::PT_YuanBao, 888},
                                  {GetGameItemType::Item, 2, 1},
                                  {GetGameItemType::Partner, 17, 1},
                                  {GetGameItemType::PartnerShred, 41, 12},
                                  {GetGameItemType::Item, 445, 3},
                                  {GetGameItemType::Point, PlayerPoint::PT_GameToken, 125000},
                                  {GetGameItemType::Item, 300, 25}};
template <class SomeWindow, class... Arguments>
void openOverScene(SomeWindow& window, const Arguments&... arguments) {
    if (itemTemplateData.itemTemplateInfoAry.empty()) parseXMLData();
    window.pushWindow(arguments...);
    window.addToParent(sceneManage.getCurrScene(), 100);
}
const SampleWindow frame("rewardFrame", [] {
    openOverScene(rewardFrame, std::vector(rewards.begin(), rewards.begin() + 4));
    rewardFrame.setBtnStatus(true, true);
});
const SampleWindow gains("mutilGetItemNotice", [] { openOverScene(mutilGetItemNotice, rewards); });
const SampleWindow refined("huoDeJiangLiWindow", [] {
    openOverScene(huoDeJiangLiWindow, std::vector(rewards.begin(), rewards.begin() + 2));
});
}  // namespace
