// The player's own figures, and the buttons beside them.
#include <fmt/format.h>

#include "client/common/actionManage.h"
#include "client/common/sceneManage.h"
#include "client/common/timesCDConfigData.h"
#include "client/guide/guideWindow.h"
#include "client/headSet/headSetWindow.h"
#include "client/home/homeScene.h"
#include "client/menu/menuWindow.h"
#include "client/partnerInfo/partnerInfoData.h"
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
    refreshPower();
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

void HomeScene::refreshPower() { setText("labPower", std::to_string(playerInfo.getPower())); }

void HomeScene::buildButtons() {
    const auto leadsTo = [this](const char* group, const char* button, Door door) {
        onTap(get<Node>(group)->get<MenuItem>(button), [this, door] { visit(door); });
    };
    leadsTo("leftMenu", "btnHeadBg", opens(headSetWindow));
    // Their windows aren't built yet.
    leadsTo("leftMenu", "btnLeftMenuVip", nullptr);
    leadsTo("leftMenu", "btnChongZhi", nullptr);
    leadsTo("rightMenu", "btnChongZhi", nullptr);

    onTap("btnBuyTiLi", [this] { buyTiLi(); });
    onTap("btnMenu", [this] {
        // The hint for this step shows on the campaign map.
        guideWindow.endStep(MainStepType::HuoBanJinJie);
        visit(opens(menuWindow));
    });
    onTap("btnXiTianQuJing", [this] {
        if (!find(SceneID::InstanceSceneID)) return visit(nullptr);
        // The hub and the campaign map are never there together.
        popScene();
        sceneManage.gotoScene(SceneID::InstanceSceneID, true);
    });
}

void HomeScene::buyTiLi() {
    timesCDConfigData.BuyTimes(GameString::player_BuyTiLi, TimesCDType::TCDT_BuyTiLi,
                               [] { playerInfoData.sendBuyTiLi(); });
}

void HomeScene::setFSBChampion(int imageID, const std::string& name) {
    championImage_ = imageID;
    championName_ = name;
    if (getScene()) showFSBChampion();
}

void HomeScene::showFSBChampion() {
    const auto frame = championImage_ ? actionManage.createAvatarFrame(championImage_) : nullptr;
    get<Node>("champion")->setVisible(frame != nullptr);
    get<Sprite>("imgFSBAvatar")->setFrame(frame);
    setText("labFSBPlayerName", championName_);
}
