// The player's own figures, and the buttons beside them.
#include <fmt/format.h>

#include "client/common/actionManage.h"
#include "client/common/sceneManage.h"
#include "client/common/timesCDConfigData.h"
#include "client/guide/guideWindow.h"
#include "client/profile/headSetWindow.h"
#include "client/home/homeScene.h"
#include "client/ladder/fengshenbangData.h"
#include "client/menu/menuWindow.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "client/text/gameString.h"
#include "engine/digital.h"
#include "engine/progressTimer.h"

namespace {

constexpr std::uint32_t fullVigour = 25, fullStamina = 150;

}  // namespace

void HomeScene::refreshLeftMenu() {
    const auto bar = [this](const char* progress, std::uint64_t have, std::uint64_t full) {
        // Who needs nothing more has all.
        const auto percent = full ? have * 100 / full : 100;
        get<ProgressTimer>(progress)->setPercentage(static_cast<float>(percent));
        return percent;
    };
    const auto percent = bar("progressExp", playerInfo.getExp(), playerInfo.getMaxExp());
    setText("labExpPer", fmt::format("{}%", percent));
    bar("progressHuoLi", playerInfo.getNaiLi(), fullVigour);
    setText("labHuoLiPer", fmt::format("{}/{}", playerInfo.getNaiLi(), fullVigour));
    setText("labPlayerName", playerInfo.getPlayerName());
    setText("labPlayerLv", fmt::format("Lv.{}", playerInfo.getPlayerLv()));
    setText("labPower", std::to_string(playerInfo.getPower()));
    get<Digital>("digital_vip")->SetNumber(playerInfo.getVipLevel());
    setText("digital_tili", fmt::format("{}/{}", playerInfo.getTiLi(), fullStamina));
    get<Digital>("digital_tongQian")->SetNumber(playerInfo.getGold());
    get<Digital>("digital_yuanBao")->SetNumber(playerInfo.getYuanBao());

    const std::uint16_t head = playerInfo.getPlayerHeadImg();
    if (const PartnerItemInfo* const info = partnerInfoData.getPartnerItemInfo(head)) {
        get<Sprite>("imgHead")->setFrame(actionManage.createAvatarHeadFrame(head));
        get<MenuItem>("btnHeadBg")->setNormalImage(actionManage.createItemQualityIcon(info->quality));
    }
}

void HomeScene::buildButtons() {
    onTap("btnHeadBg", [this] { visit({.door = opens(headSetWindow)}); });
    onTap("btnLeftMenuVip", [this] { visit(WayIn::to("btnLeftMenuVip")); });
    for (const char* const group : {"leftMenu", "rightMenu"})
        onTap(get<Node>(group)->get<MenuItem>("btnChongZhi"), [this] { visit(WayIn::to("btnChongZhi")); });

    onTap("btnBuyTiLi", [this] { buyTiLi(); });
    onTap("btnMenu", [this] {
        // The hint for this step shows on the campaign map.
        guideWindow.endStep(MainStepType::HuoBanJinJie);
        visit({.door = opens(menuWindow)});
    });
    onTap("btnXiTianQuJing", [this] {
        if (!find(SceneID::InstanceSceneID)) return visit({});
        // The hub and the campaign map are never there together.
        popScene();
        sceneManage.gotoScene(SceneID::InstanceSceneID, true);
    });
}

void HomeScene::buyTiLi() {
    timesCDConfigData.BuyTimes(GameString::player_BuyTiLi, TimesCDType::TCDT_BuyTiLi,
                               [] { playerInfoData.sendBuyTiLi(); });
}

void HomeScene::showFSBChampion() {
    const auto& [image, name] = fengshenbangData.getChampion();
    const auto frame = image ? actionManage.createAvatarFrame(image) : nullptr;
    get<Node>("champion")->setVisible(frame != nullptr);
    get<Sprite>("imgFSBAvatar")->setFrame(frame);
    setText("labFSBPlayerName", name);
}
