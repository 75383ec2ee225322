/*
 * Shows the player's figures on a hub's layout and connects the buttons beside them.
 * showPlayerPanel() reads the current values each time it is called and can be repeated, while
 * connectPlayerPanel() sets the taps. What opens a window goes through the caller's `visit`, so
 * this code needn't know which hub it serves; buying stamina and the hint about free stamina are
 * dealt with here.
 */
#include "client/home/playerPanel.h"

#include <fmt/format.h>

#include "client/activities/activityData.h"
#include "client/common/actionManage.h"
#include "client/common/needs.h"
#include "client/festival/daZhuangPanWindow.h"
#include "client/lib/screen.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/profile/headSetWindow.h"
#include "client/quests/zhuXianWindow.h"
#include "engine/actions.h"
#include "engine/digital.h"
#include "engine/progressTimer.h"
#include "model/duelRules.h"
#include "model/playerPoints.h"

namespace {

// It has no door, since a tap only explains. showPlayerPanel() asks it by the button's name
// whether to show.
const WayIn freeStamina({.button = "btnMianTi", .shown = [] {
                             return activityData.checkActivityOpening(ActivityID::AID_ActivityInstanceFree);
                         }});

// Tells for a moment what is free now.
void explainFreeStamina(Node* hint) {
    // A visible hint still has its timer running. A second timer would overlap it, and the first
    // would hide the hint too early.
    if (hint->visible()) return;
    hint->setVisible(true);
    hint->runAction(sequence(delay(2), call([hint] { hint->setVisible(false); })));
}

}  // namespace

void showPlayerPanel(Layout& hub) {
    // Returns the whole percentage for the label, rounded down: 6180 of 9400 gives 65. The 64-bit
    // values leave room for the multiplication by 100.
    const auto bar = [&](const char* progress, std::uint64_t have, std::uint64_t full) {
        // Who needs nothing more has all.
        const auto percent = full ? have * 100 / full : 100;
        hub.get<ProgressTimer>(progress)->setPercentage(static_cast<float>(percent));
        return percent;
    };
    hub.setText("labExpPer", fmt::format("{}%", bar("progressExp", playerInfo.getExp(), playerInfo.getMaxExp())));
    bar("progressHuoLi", playerInfo.getNaiLi(), fullEnergy);
    hub.setText("labHuoLiPer", fmt::format("{}/{}", playerInfo.getNaiLi(), fullEnergy));
    hub.setText("labPlayerName", playerInfo.getPlayerName());
    hub.setText("labPlayerLv", fmt::format("Lv.{}", playerInfo.getPlayerLv()));
    hub.setText("labPower", std::to_string(playerInfo.getPower()));
    hub.get<Digital>("digital_vip")->SetNumber(playerInfo.getVipLevel());
    hub.setText("digital_tili", fmt::format("{}/{}", playerInfo.getTiLi(), fullStamina));
    const auto balances = daZhuangPanWindow.balances();
    hub.get<Digital>("digital_tongQian")->SetNumber(balances.gold);
    hub.get<Digital>("digital_yuanBao")->SetNumber(balances.yuanBao);

    hub.get("btnMianTi")->parent()->setVisible(WayIn::to("btnMianTi").shown());
    showQuestBar(*hub.get<Layout>("mainQuest"));
    const std::uint16_t head = playerInfo.getPlayerHeadImg();
    // For a head without partner data the picture and its frame stay as they are.
    if (const PartnerItemInfo* const info = partnerInfoData.getPartnerItemInfo(head)) {
        hub.get<Sprite>("imgHead")->setFrame(actionManage.createAvatarHeadFrame(head));
        hub.get<MenuItem>("btnHeadBg")->setNormalImage(actionManage.createItemQualityIcon(info->quality));
    }
}

// Each tap handler keeps its own copy of `visit`, because the reference may be dead by the time of
// a tap.
void connectPlayerPanel(const Layout& hub, const std::function<void(const WayIn::Told&)>& visit) {
    Screen::onTap(hub.get<MenuItem>("btnHeadBg"), [visit] { visit({.door = opens(headSetWindow)}); });
    for (const char* const button : {"btnLeftMenuVip", "btnZhuXian"})
        Screen::onTap(hub.get<MenuItem>(button), [visit, button] { visit(WayIn::to(button)); });
    // Both groups have a button of this name, so each is looked up within its own group.
    for (const char* const group : {"leftMenu", "rightMenu"})
        Screen::onTap(hub.get(group)->get<MenuItem>("btnChongZhi"), [visit] { visit(WayIn::to("btnChongZhi")); });
    Screen::onTap(hub.get<MenuItem>("btnBuyTiLi"), [] { buyTiLi(); });
    Screen::onTap(hub.get<MenuItem>("btnMianTi"), [hint = hub.get("imgbtnMianTi")] { explainFreeStamina(hint); });
}
