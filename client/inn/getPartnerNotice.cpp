#include "client/inn/getPartnerNotice.h"

#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/common/smallLoading.h"
#include "client/lib/commonLib.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/actions.h"
#include "engine/format.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"

namespace {
constexpr std::uint16_t recruitToken = 445;

// In ingots; a token costs none.
std::uint32_t priceOf(int kind) {
    if (kind == XianGuanHuoBanType::YuanBao88) return 88;
    return kind == XianGuanHuoBanType::YuanBao288 ? 288 : 0;
}

int tokensHeld() { return playerInfo.getBag().getPlayerItemNumByItemTemplateID(recruitToken); }
}  // namespace

void GetPartnerNotice::showGetParnter(std::uint16_t partnerTemplateID, std::function<void()> ended) {
    const auto* const partner = partnerInfoData.getPartnerItemInfo(partnerTemplateID);
    if (!partner) return;
    if (isOpen()) {
        refresh(*partner);
        return reopen();
    }
    if (!open("getPartner")) return;
    setEndFun(std::move(ended));
    addToParent(sceneManage.getCurrScene());
    onTap("btnQueDing", [this] { close(); });
    onTap("btnJiXuGouMai", [this] { recruitAgain(); });
    refresh(*partner);
}

void GetPartnerNotice::refresh(const PartnerItemInfo& partner) {
    now_->waits = false;
    get<Sprite>("imgAvatar")->setFrame(actionManage.createAvatarFrame(partner.image));
    auto* name = get<TextLabel>("labPartnerName");
    name->setText(partner.name);
    name->setColor(getColorByQuality(partner.quality));
    actionManage.setPartnerZhiYeIcon(get<Sprite>("imageZhiYe"), partner.itemID);
    get<Node>("imgAvatar")->setVisible(true);
    get<Node>("nodeButton")->setVisible(false);

    const int kind = recruited_.kind;
    const bool byToken = kind == XianGuanHuoBanType::ZhaoMuLing, again = byToken || priceOf(kind) > 0;
    get("btnJiXuGouMai")->setVisible(again);
    get<Node>("labCost")->setVisible(again);
    setText("labCost", byToken ? format("再次招募需要1个招募令（拥有%d个）", tokensHeld())
                               : format("再次招募需要%d元宝", priceOf(kind)));
    get<Node>("labLeftTime")->setVisible(kind == XianGuanHuoBanType::YuanBao288);
    setText("labLeftTime", format("再招募%d次必得稀有伙伴", recruited_.drawsLeft));
    auto* confirm = get<MenuItem>("btnQueDing");
    confirm->setPosition(again ? confirm->position().x : get<Node>("nodeButton")->size().width / 2,
                         confirm->position().y);
}

void GetPartnerNotice::recruitAgain() {
    const int kind = recruited_.kind;
    if (kind == XianGuanHuoBanType::ZhaoMuLing && tokensHeld() == 0) return alert.show(GameString::errorTip_noToken);
    if (!playerInfo.isPointEnough(PlayerPoint::PT_YuanBao, priceOf(kind)))
        return alert.show(GameString::errorTip_noYuanBao);
    if (!playerInfo.checkPartnerCount(1)) return;
    get<Node>("nodeButton")->setVisible(false);
    get<Node>("imgAvatar")->setVisible(false);
    now_->waits = true;
    partnerInfoData.sendGetPartner(static_cast<std::uint8_t>(kind), 1);
    waitForPartner();
    if (kind != XianGuanHuoBanType::YuanBao288) return;
    playerInfo.setTianMuXiang(playerInfo.getTianMuXiang() + 1);
    if (--recruited_.drawsLeft < 0) recruited_.drawsLeft = 9;
}

// If nobody comes, he who was there and the buttons come back.
void GetPartnerNotice::waitForPartner() {
    layout().runAction(sequence(delay(0.1f), call([this] {
                                    if (!now_->waits) return;
                                    if (smallLoading.isLoading()) return waitForPartner();
                                    get<Node>("nodeButton")->setVisible(true);
                                    get<Node>("imgAvatar")->setVisible(true);
                                })));
}

void GetPartnerNotice::timelineEnded(const std::string& timeline) {
    if (timeline == "Default Timeline") get<Node>("nodeButton")->setVisible(true);
    Window::timelineEnded(timeline);
}
