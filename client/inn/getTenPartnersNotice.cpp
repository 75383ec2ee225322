#include "client/inn/getTenPartnersNotice.h"

#include <fmt/format.h>

#include "client/common/actionManage.h"
#include "client/common/money.h"
#include "client/common/sceneManage.h"
#include "client/inn/draws.h"
#include "client/inn/jinXianWindows.h"
#include "client/lib/colorLib.h"
#include "client/partner/partnerInfoData.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"
#include "model/enumerations.h"

using XianGuanHuoBanType::YuanBao288;

void GetTenPartnersNotice::showTenPartnerResult(const std::vector<std::uint16_t>& templates) {
    popWindow();
    open("getPartner10", Mask::clear);
    onTap("btnQueDing", [this] { close(); });
    onTap("btnZaiChouYiCi", [this] { drawAgain(1); });
    onTap("btnZaiChouShiCi", [this] { drawAgain(10); });
    constexpr std::size_t cards = 10;
    for (std::size_t index = 0; index < cards; ++index) {
        const auto named = [number = index + 1](const char* node) { return fmt::format("{}{}", node, number); };
        const auto* const partner =
            index < templates.size() ? partnerInfoData.getPartnerItemInfo(templates[index]) : nullptr;
        get(named("one"))->setVisible(partner);
        if (!partner) continue;
        get<Sprite>(named("card"))->setPicture(fmt::format("card_{}.png", partner->quality));
        get<Sprite>(named("imgAvatar"))->setFrame(actionManage.createAvatarFrame(partner->image));
        actionManage.setPartnerZhiYeIcon(get<Sprite>(named("imageZhiYe")), partner->itemID);
        setText(named("labPartnerName"), partner->name);
        get(named("labPartnerName"))->setColor(getColorByQuality(partner->quality));
        get(named("particle"))->setVisible(partner->quality >= PartnerQuality::silver);
    }
    addToParent(sceneManage.getCurrScene(), 100);
}

void GetTenPartnersNotice::showData() {
    showPrice(get("price1"), PlayerPoint::PT_YuanBao, drawPrice(YuanBao288));
    showPrice(get("price10"), PlayerPoint::PT_YuanBao, drawPrice(YuanBao288, 10));
    setText("digitalLeftTime", std::to_string(drawsBeforeRare()));
}

void GetTenPartnersNotice::timelineEnded(const std::string& timeline) {
    if (timeline == "Default Timeline") get("nodeButtons")->setVisible(true);
    Window::timelineEnded(timeline);
}

void GetTenPartnersNotice::drawAgain(int count) {
    if (!canDraw(YuanBao288, count)) return;
    setEndFun([count] { jinXianWindows.draw(count); });
    close();
}
