#include "client/festival/xianShiShenJiangWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/activities/activityData.h"
#include "client/common/money.h"
#include "client/common/rewardDetails.h"
#include "client/festival/festivalData.h"
#include "client/inn/draws.h"
#include "client/lib/colorLib.h"
#include "client/menu/wayIn.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/portrait.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"
#include "model/recruitRules.h"

XianShiShenJiangWindow xianShiShenJiangWindow;

using XianGuanHuoBanType::YuanBao288;

static const PartnerItemInfo* featured() {
    const auto& stages = festivalData.getXianShiShenJiangAry();
    return stages.empty() ? nullptr : partnerInfoData.getPartnerItemInfo(stages.front().partner);
}

// Those of his kind whom the player has.
static std::vector<const PartnerItemInfo*> hasCome() {
    std::vector<const PartnerItemInfo*> kind;
    for (const auto& partner : playerInfo.getSortPartnerAry())
        if (featured() && partner->partnerItemInfo->fuid == featured()->fuid) kind.push_back(partner->partnerItemInfo);
    return kind;
}

// Two of a kind never fight together: a second one comes only for an advance that takes him.
static std::string whoIsSure(const std::string& name) {
    const auto kind = hasCome();
    if (kind.empty()) return fmt::format("在此必得{}，平时每次{}%", name, drawChances[YuanBao288].back());
    const auto advance = kind.size() == 1 ? partnerInfoData.getAdvanceDataByCount(*kind.front()) : std::nullopt;
    return advance && advance->is_myself ? "再得" + name + "，供他进阶" : name + "已来，再得一位金色";
}

void XianShiShenJiangWindow::pushWindow() {
    if (!open("xianshishenjiangwin")) return;
    onTap("btnUseOneTime", [this] { draw(1); });
    onTap("btnUseTenTime", [this] { draw(10); });
}

void XianShiShenJiangWindow::showData() {
    activityTimeCount(layout(), ActivityID::AID_XianShiShenJiang);
    const bool runs = activityData.checkActivityOpening(ActivityID::AID_XianShiShenJiang);
    for (const char* const button : {"btnUseOneTime", "btnUseTenTime"}) get<MenuItem>(button)->setEnabled(runs);
    showPrice(get("digitalYuanBao1"), PlayerPoint::PT_YuanBao, drawPrice(YuanBao288));
    setText("btnUseOneTime", drawIsFree(YuanBao288) ? "免费抽" : "抽一次");
    showPrice(get("digitalYuanBao2"), PlayerPoint::PT_YuanBao, drawPrice(YuanBao288, 10));
    if (!runs) return;  // the server tells of the next one already

    const int draws = festivalData.getFeaturedDraws().value_or(0);
    setText("labDraws", fmt::format("已抽{}次，抽满另送神将", draws));
    for (const auto& stage : festivalData.getXianShiShenJiangAry()) {
        if (stage.id < 1 || stage.id > 4) continue;
        get<Sprite>(fmt::format("imgStage{}", stage.id))->setGrey(draws < stage.cishu);
        setText(fmt::format("labStage{}", stage.id),
                draws < stage.cishu ? format(GameString::xianShiShenJiang_draws, stage.cishu) : "已送出");
        const auto* const gift = partnerInfoData.getPartnerItemInfo(stage.partner);
        if (!gift) continue;
        const std::string label = fmt::format("labGift{}", stage.id);
        setText(label, gift->name);
        get(label)->setColor(getColorByQuality(gift->quality));
        tellOf(fmt::format("btnGift{}", stage.id), stage.partner);
    }
    get("nodeEnd")->setVisible(festivalData.haveGetShenJiang().value_or(false));
    setText("labLeft", std::to_string(drawsToRare()));

    const auto* const partner = featured();
    if (!partner) return;
    showPortrait(layout(), "card", "imgPartner", *partner);
    setText("labPartnerName", partner->name);
    setText("labSure", whoIsSure(partner->name));
    get("labPartnerName")->setColor(getInkByQuality(partner->quality));
    tellOf("btnPartnerDetail", partner->itemID);
}

void XianShiShenJiangWindow::tellOf(const std::string& button, std::uint16_t partner) {
    onTap(button, [this, partner] { showDetails(getWindow(), {GetGameItemType::Partner, partner, 1}); });
}

void XianShiShenJiangWindow::draw(int count) {
    if (canDraw(YuanBao288, count)) ::draw(YuanBao288, count);
}

static bool isOn() {
    return activityData.checkActivityOpening(ActivityID::AID_XianShiShenJiang) &&
           festivalData.haveGetShenJiang() == false;
}
// His sign shines while a draw is free: at the inn it would bring another golden one. Once he has come, the inn calls.
static const WayIn xianShiShenJiangWayIn({.button = "btnXianShiShenJiang",
                                          .door = opens(xianShiShenJiangWindow),
                                          .waits = [] { return drawIsFree(YuanBao288) && hasCome().empty(); },
                                          .shown = isOn});
