// What scripted runs open of the popups that all features share.
#include "client/common/alert.h"
#include "client/common/smallLoading.h"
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
}  // namespace
