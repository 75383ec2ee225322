/*
 * Presents a partner who has just joined and offers to recruit another in the same way. The kind
 * of draw decides which buttons, price and hints appear. recruitAgain() empties the window, sends
 * the draw and polls until either the next partner arrives through showGetParnter() or loading
 * ends without one. The flag `waits` links the two: refresh() clears it, and the polling stops.
 */
#include "client/inn/getPartnerNotice.h"

#include <fmt/format.h>

#include "client/common/actionManage.h"
#include "client/common/getItemNotice.h"
#include "client/common/money.h"
#include "client/common/rewardDetails.h"
#include "client/common/sceneManage.h"
#include "client/common/smallLoading.h"
#include "client/inn/draws.h"
#include "client/lib/commonLib.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/portrait.h"
#include "engine/actions.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"

GetPartnerNotice getPartnerNotice;

// While the window is open a further partner replaces the one shown, and the `ended` given at the
// first opening stays in force.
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
    onTap("btnPartner", [this] { showDetails(getWindow(), {GetGameItemType::Partner, now_->templateID}); });
    onTap("btnJiXuGouMai", [this] { recruitAgain(); });
    refresh(*partner);
}

void GetPartnerNotice::refresh(const PartnerItemInfo& partner) {
    // Tells waitForPartner() that somebody came, so it leaves the buttons alone.
    now_->waits = false;
    now_->templateID = partner.itemID;
    showPortrait(layout(), "card", "imgAvatar", partner);
    auto* name = get<TextLabel>("labPartnerName");
    name->setText(partner.name);
    name->setColor(getColorByQuality(partner.quality));
    actionManage.setPartnerZhiYeIcon(get<Sprite>("imageZhiYe"), partner.itemID);
    get("nodeAvatar")->setVisible(true);
    // They come back in timelineEnded(), once the entrance has played.
    get<Node>("nodeButton")->setVisible(false);

    auto* confirm = get<MenuItem>("btnQueDing");
    // A free draw can't be repeated from here, so the confirm button stands alone in the middle:
    // at 200 if the group is 400 wide.
    confirm->setPosition(
        kind_ != XianGuanHuoBanType::Free ? confirm->position().x : get<Node>("nodeButton")->size().width / 2,
        confirm->position().y);
}

// What another one costs, also when the first one is paid for only now.
void GetPartnerNotice::showData() {
    const bool byToken = kind_ == XianGuanHuoBanType::ZhaoMuLing, again = kind_ != XianGuanHuoBanType::Free;
    get("btnJiXuGouMai")->setVisible(again);
    get<MenuItem>("btnJiXuGouMai")->setRefusing(byToken && recruitTokens() == 0);  // canDraw() says why
    get<Node>("labCost")->setVisible(byToken);
    setText("labCost", fmt::format("再次招募需要1个招募令（拥有{}个）", recruitTokens()));
    get("price")->setVisible(again && !byToken);
    if (again && !byToken) showPrice(get("price"), PlayerPoint::PT_YuanBao, drawPrice(kind_));
    get<Node>("labLeftTime")->setVisible(kind_ == XianGuanHuoBanType::YuanBao288);
    // With a count of 0 this says 6, with 5 it says 1, and with 6 it starts again at 10.
    setText("labLeftTime", fmt::format("再招募{}次必得金色伙伴", drawsToRare()));
}

void GetPartnerNotice::recruitAgain() {
    if (!canDraw(kind_)) return;
    get<Node>("nodeButton")->setVisible(false);
    get("nodeAvatar")->setVisible(false);
    // Set before the draw is sent, so that even an immediate answer finds it set and can clear it.
    now_->waits = true;
    draw(kind_);
    waitForPartner();
}

// If nobody comes, he who was there and the buttons come back.
void GetPartnerNotice::waitForPartner() {
    // Looks every tenth of a second. It goes on while loading lasts, and puts the old partner back
    // only if loading is over and `waits` is still set.
    layout().runAction(sequence(delay(0.1f), call([this] {
                                    if (!now_->waits) return;
                                    if (smallLoading.isLoading()) return waitForPartner();
                                    get<Node>("nodeButton")->setVisible(true);
                                    get("nodeAvatar")->setVisible(true);
                                })));
}

void GetPartnerNotice::timelineEnded(const std::string& timeline) {
    // Other timelines must not bring the buttons back early.
    if (timeline == "Default Timeline") get<Node>("nodeButton")->setVisible(true);
    Window::timelineEnded(timeline);
}

static const TellsGains partnerGains{getPartnerNotice, TellsGains::wait};
