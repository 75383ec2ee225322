/*
 * Shows the guild hall's level and points, today's builders and four ways to build, each with its
 * price and gain. pushWindow fills in what comes from the table and asks for the builders;
 * showData fills in what depends on the guild and the player. A tap leads to build, which checks
 * the price and sends the request through xianMengData. The answer changes the player's own member
 * record, from which showData then disables the buttons.
 */
#include "client/guild/xianMengDaTingWindow.h"

#include <fmt/format.h>

#include "client/common/alert.h"
#include "client/common/money.h"
#include "client/common/rewardSlot.h"
#include "client/guild/xianMengData.h"
#include "client/lib/askFor.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/digital.h"

XianMengDaTingWindow xianMengDaTingWindow;

constexpr int kinds = 4, lines = 6;

void XianMengDaTingWindow::pushWindow() {
    if (!open("xianmengdating")) return;
    for (int kind = 1; kind <= kinds; ++kind) {
        const auto named = [kind](const char* name) { return fmt::format("{}{}", name, kind); };
        onTap(named("btnJianShe"), [this, kind] { build(kind); });
        const JianSheRow* const row = xianMengData.daTingJianSheAry.find(kind);
        // Without a table row the tap handler stays, but build finds no row either and returns.
        if (!row) continue;
        const Reward price{row->itemtype, row->itemid, row->itemnum};
        Node* const icon = get(named("puTongAward"));
        showReward(icon, {price.type, price.itemID, 1});
        icon->get("count")->setVisible(false);  // the text beside it tells
        setText(named("labCostInfo"), fmt::format("消耗{}{}", price.number, rewardName(price)));
        setText(named("labAddJianshe"), fmt::format("增加{}点", row->jianshe));
        setText(named("labAddGongXian"), fmt::format("增加{}点", row->gongxian));
    }
    keepAsking(layout(), [] { xianMengData.sendDaTingJianShe(); });
}

static std::string whyNotBuild(int kind) {
    if (playerInfo.getVipLevel() >= vipLevelOfJianShe(kind)) return "";
    return kind == 3 ? GameString::XianMengDaTing_JianSheType3 : GameString::XianMengDaTing_JianSheType4;
}

void XianMengDaTingWindow::showData() {
    const MyGuildInfo* const guild = xianMengData.getMyGuildInfo();
    if (!guild) return;
    get<Digital>("digitalLV")->SetNumber(guild->daTingLv);
    get<Digital>("digitalJianShe")->SetNumber(guild->exp);
    const std::uint32_t need = xianMengData.nextNeed(XianMengBuildType::DaTing);
    get("nodeNextLevel")->setVisible(need > 0);
    get<Digital>("digitalShengJiSuoXu")->SetNumber(need);
    const auto& builders = xianMengData.buildersOfToday();
    for (std::size_t i = 0; i < lines; ++i) {
        const std::string line = fmt::format("labelTiGongInfo{}", i + 1);
        // Labels past the last builder, or whose builder's type has no table row, get a null row
        // and are hidden. With two builders, i = 2 to 5 hide labelTiGongInfo3 to 6. Builders after
        // the sixth aren't shown.
        const JianSheRow* const row =
            i < builders.size() ? xianMengData.daTingJianSheAry.find(builders[i].type) : nullptr;
        get(line)->setVisible(row);
        if (row) setText(line, fmt::format("{}提供了{}建设度", builders[i].name, row->jianshe));
    }
    const GuildMember* const self = guild->mySelfInfo();
    for (int kind = 1; kind <= kinds; ++kind) {
        auto* const button = get<MenuItem>(fmt::format("btnJianShe{}", kind));
        // One build of whatever kind makes jianSheType non-zero and so disables all four buttons;
        // a missing member record does the same.
        button->setEnabled(self && !self->jianSheType);
        refuseWhile(button, [kind] { return whyNotBuild(kind); });
        get(fmt::format("built{}", kind))->setVisible(self && self->jianSheType == kind);
        if (const JianSheRow* const row = xianMengData.daTingJianSheAry.find(kind))
            get(fmt::format("labCostInfo{}", kind))->setColor(priceInk(row->itemid, row->itemnum));
    }
}

void XianMengDaTingWindow::build(int kind) {
    const JianSheRow* const row = xianMengData.daTingJianSheAry.find(kind);
    // Only prices paid in points go on, because the check below takes the id of a point.
    if (!row || row->itemtype != GetGameItemType::Point) return;
    if (!playerInfo.isPointEnough(row->itemid, row->itemnum, true)) return;
    const auto build = [kind] { xianMengData.sendXianMengJianShe(kind); };
    // Only YuanBao asks first; a price in other points is sent at once.
    if (row->itemid != PlayerPoint::PT_YuanBao) return build();
    alert.ConsumePrompt(row->itemnum, row->itemid, "每天只能建设一次，是否花费%d元宝建设？", build);
}
