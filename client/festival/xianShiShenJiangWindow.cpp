/*
 * Shows a featured partner, the prices of one draw and of ten, and how far the player has come
 * along the stages. Both buttons go through the member draw, which asks canDraw before it hands
 * over to the inn's own draw. showData works from top to bottom and stops early when the activity
 * is closed or no partner is found, so whatever lies below that point keeps its former look.
 */
#include "client/festival/xianShiShenJiangWindow.h"

#include <fmt/format.h>

#include "client/activities/activityData.h"
#include "client/common/money.h"
#include "client/common/rewardDetails.h"
#include "client/festival/festivalData.h"
#include "client/inn/draws.h"
#include "client/lib/colorLib.h"
#include "client/menu/wayIn.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/portrait.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"

XianShiShenJiangWindow xianShiShenJiangWindow;

using XianGuanHuoBanType::YuanBao288;

void XianShiShenJiangWindow::pushWindow() {
    if (!open("xianshishenjiangwin")) return;
    onTap("btnUseOneTime", [this] { draw(1); });
    onTap("btnUseTenTime", [this] { draw(10); });
}

void XianShiShenJiangWindow::showData() {
    activityTimeCount(layout(), ActivityID::AID_XianShiShenJiang);
    const bool runs = activityData.checkActivityOpening(ActivityID::AID_XianShiShenJiang);
    // Set before the early return below, so that the buttons are also switched off when the
    // activity is over.
    for (const char* const button : {"btnUseOneTime", "btnUseTenTime"}) get<MenuItem>(button)->setEnabled(runs);
    showPrice(get("digitalYuanBao1"), PlayerPoint::PT_YuanBao, drawPrice(YuanBao288));
    showPrice(get("digitalYuanBao2"), PlayerPoint::PT_YuanBao, drawPrice(YuanBao288, 10));
    if (!runs) return;  // the server tells of the next one already

    // As long as the number isn't known it counts as 0.
    const int draws = festivalData.getFeaturedDraws().value_or(0);
    for (const auto& stage : festivalData.getXianShiShenJiangAry()) {
        // Only ids 1 to 4 are made into node names; other rows are skipped.
        if (stage.id < 1 || stage.id > 4) continue;
        // A stage with a cishu of 10 is grey at 9 draws and lights up at 10.
        get<Sprite>(fmt::format("imgStage{}", stage.id))->setGrey(draws < stage.cishu);
        setText(fmt::format("labStage{}", stage.id), format(GameString::xianShiShenJiang_draws, stage.cishu));
    }
    get("nodeEnd")->setVisible(festivalData.haveGetShenJiang().value_or(false));
    setText("labLeft", std::to_string(drawsToRare()));

    const auto& stages = festivalData.getXianShiShenJiangAry();
    // The first stage names the partner for the whole window. An empty table gives null, as if the
    // partner were unknown.
    const auto* const partner = stages.empty() ? nullptr : partnerInfoData.getPartnerItemInfo(stages.front().partner);
    if (!partner) return;
    showPortrait(layout(), "card", "imgPartner", *partner);
    setText("labPartnerName", partner->name);
    get("labPartnerName")->setColor(getInkByQuality(partner->quality));
    // The tap keeps a copy of the id and needs no pointer to the partner later.
    onTap("btnPartnerDetail", [this, templateID = partner->itemID] {
        showDetails(getWindow(), {GetGameItemType::Partner, templateID, 1});
    });
}

void XianShiShenJiangWindow::draw(int count) {
    // The leading :: is needed: a plain draw would find this member, which takes one argument.
    if (canDraw(YuanBao288, count)) ::draw(YuanBao288, count);
}

static const WayIn xianShiShenJiangWayIn({.button = "btnXianShiShenJiang",
                                          .door = opens(xianShiShenJiangWindow),
                                          .waits = [] { return true; },
                                          .shown =
                                              [] {
                                                  // An answer that isn't there yet is not equal to
                                                  // false, so the button stays hidden until it is
                                                  // known that the partner hasn't been won.
                                                  return activityData.checkActivityOpening(
                                                             ActivityID::AID_XianShiShenJiang) &&
                                                         festivalData.haveGetShenJiang() == false;
                                              }});
