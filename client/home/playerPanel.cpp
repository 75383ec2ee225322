#include "client/home/playerPanel.h"

#include <fmt/format.h>

#include "client/activities/activityData.h"
#include "client/common/actionManage.h"
#include "client/common/timesCDConfigData.h"
#include "client/festival/daZhuangPanWindow.h"
#include "client/lib/screen.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "client/profile/headSetWindow.h"
#include "client/quests/zhuXianWindow.h"
#include "client/text/gameString.h"
#include "engine/actions.h"
#include "engine/digital.h"
#include "engine/progressTimer.h"

namespace {

constexpr std::uint32_t fullVigour = 25, fullStamina = 150;

const WayIn freeStamina({.button = "btnMianTi", .shown = [] {
                             return activityData.checkActivityOpening(ActivityID::AID_ActivityInstanceFree);
                         }});

// Tells for a moment what is free now.
void explainFreeStamina(Node* hint) {
    if (hint->visible()) return;
    hint->setVisible(true);
    hint->runAction(sequence(delay(2), call([hint] { hint->setVisible(false); })));
}

}  // namespace

void buyTiLi() {
    timesCDConfigData.BuyTimes(GameString::player_BuyTiLi, TimesCDType::TCDT_BuyTiLi,
                               [] { playerInfoData.sendBuyTiLi(); });
}

void showPlayerPanel(const Layout& hub) {
    const auto bar = [&](const char* progress, std::uint64_t have, std::uint64_t full) {
        // Who needs nothing more has all.
        const auto percent = full ? have * 100 / full : 100;
        hub.get<ProgressTimer>(progress)->setPercentage(static_cast<float>(percent));
        return percent;
    };
    const auto say = [&](const char* name, const std::string& text) { const_cast<Layout&>(hub).setText(name, text); };
    say("labExpPer", fmt::format("{}%", bar("progressExp", playerInfo.getExp(), playerInfo.getMaxExp())));
    bar("progressHuoLi", playerInfo.getNaiLi(), fullVigour);
    say("labHuoLiPer", fmt::format("{}/{}", playerInfo.getNaiLi(), fullVigour));
    say("labPlayerName", playerInfo.getPlayerName());
    say("labPlayerLv", fmt::format("Lv.{}", playerInfo.getPlayerLv()));
    say("labPower", std::to_string(playerInfo.getPower()));
    hub.get<Digital>("digital_vip")->SetNumber(playerInfo.getVipLevel());
    say("digital_tili", fmt::format("{}/{}", playerInfo.getTiLi(), fullStamina));
    const auto balances = daZhuangPanWindow.balances();
    hub.get<Digital>("digital_tongQian")->SetNumber(balances.gold);
    hub.get<Digital>("digital_yuanBao")->SetNumber(balances.yuanBao);

    hub.get("btnMianTi")->parent()->setVisible(WayIn::to("btnMianTi").shown());
    showQuestBar(*hub.get<Layout>("mainQuest"));
    const std::uint16_t head = playerInfo.getPlayerHeadImg();
    if (const PartnerItemInfo* const info = partnerInfoData.getPartnerItemInfo(head)) {
        hub.get<Sprite>("imgHead")->setFrame(actionManage.createAvatarHeadFrame(head));
        hub.get<MenuItem>("btnHeadBg")->setNormalImage(actionManage.createItemQualityIcon(info->quality));
    }
}

void connectPlayerPanel(const Layout& hub, const std::function<void(const WayIn::Told&)>& visit) {
    const auto onTap = [](MenuItem* button, std::function<void()> tapped) {
        button->onTap([tapped = std::move(tapped)](std::int64_t, MenuItem*) {
            dataChanged();
            tapped();
        });
    };
    onTap(hub.get<MenuItem>("btnHeadBg"), [visit] { visit({.door = opens(headSetWindow)}); });
    for (const char* const button : {"btnLeftMenuVip", "btnZhuXian"})
        onTap(hub.get<MenuItem>(button), [visit, button] { visit(WayIn::to(button)); });
    for (const char* const group : {"leftMenu", "rightMenu"})
        onTap(hub.get(group)->get<MenuItem>("btnChongZhi"), [visit] { visit(WayIn::to("btnChongZhi")); });
    onTap(hub.get<MenuItem>("btnBuyTiLi"), buyTiLi);
    onTap(hub.get<MenuItem>("btnMianTi"), [hint = hub.get("imgbtnMianTi")] { explainFreeStamina(hint); });
}
