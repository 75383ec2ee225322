/*
 * Shows the level of the guild's dungeon building, the player's remaining tries and a row for each
 * dungeon. pushWindow wires the purchase of tries and asks for the dungeons; showData fills in the
 * totals and passes each dungeon to showGate together with the one before it. From the dungeon's
 * state and the building's level, showGate derives the marks on the row and whether its button
 * opens the team window.
 */
#include "client/guild/xianMengFuBenMainWin.h"

#include <fmt/format.h>

#include "client/common/needs.h"
#include "client/common/timesCDConfigData.h"
#include "client/guild/awardShowWindow.h"
#include "client/guild/xianMengData.h"
#include "client/guild/xianMengFuBenTeamWin.h"
#include "client/lib/askFor.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/digital.h"
#include "engine/pictures.h"
#include "engine/sprite.h"

using namespace TimesCDType;

XianMengFuBenMainWin xianMengFuBenMainWin;
using packet::XMFuBenList;

static int fuBenLevel() {
    const MyGuildInfo* const guild = xianMengData.getMyGuildInfo();
    // Without a guild the level is 0, which is too low for a dungeon that asks for 1 or more.
    return guild ? guild->fuBenLv : 0;
}

void XianMengFuBenMainWin::pushWindow() {
    if (!open("xianmengfubenwin")) return;
    onTap("btnBuyTimes", [] {
        buyTries(TCDT_GuildDungeonAtk, TCDT_GuildBuyAtkCount, GameString::DTT_BuyTimesNoFinshing,
                 GameString::DTT_BuyTimesXMFBChallage);
    });
    keepAsking(layout(), [] { guildDungeonData.sendXMFuBenInfo(); });
}

void XianMengFuBenMainWin::showData() {
    const MyGuildInfo* const guild = xianMengData.getMyGuildInfo();
    if (!guild) return;
    setText("lab_XMLv", fmt::to_string(guild->fuBenLv));
    setText("lab_XM_Exp", fmt::to_string(guild->exp));
    const std::uint32_t need = xianMengData.nextNeed(XianMengBuildType::FuBen);
    get("nodeNextLevel")->setVisible(need > 0);
    setText("lab_XM_NeedExp", fmt::to_string(need));
    const TimesRule* const rule = timesCDConfigData.getTimeCDTemplateInfo(TCDT_GuildDungeonAtk);
    // Without a rule in the table the total reads 0.
    setText("labAtkCount",
            fmt::format("{}/{}", timesCDConfigData.getRemainTimes(TCDT_GuildDungeonAtk), rule ? rule->times : 0));
    get<Digital>("lab_xieZhuCount")->SetNumber(timesCDConfigData.getRemainTimes(TCDT_GuildDungeonHelp));
    // std::exchange gives showGate the previous dungeon and keeps the present one for the next
    // row: A, B and C are called with null, A and B. As before is a local captured by reference,
    // showRows has to fill the rows in order and within this call.
    const FuBen* before = nullptr;
    get<KXDataList>("tableView_FuBenList")
        ->showRows(guildDungeonData.getXMFuBenMainAry(),
                   [&](Layout& row, const FuBen& fuBen) { showGate(row, fuBen, std::exchange(before, &fuBen)); });
}

void XianMengFuBenMainWin::showGate(Layout& row, const FuBen& fuBen, const FuBen* before) {
    // Each dungeon in the list must have a row in fuBenBaseData, since the result is dereferenced
    // at once.
    const XMFuBenRow& base = *guildDungeonData.fuBenBaseData.find(fuBen.id);
    row.setText("labInstanceName", base.name);
    row.get<Digital>("labTeamCount")->SetNumber(fuBen.nTeamCount);
    row.get<Sprite>("imgInstance")->setFrame(pictures.find(fmt::format("instance_sceneID_{}.png", base.sceneId)));
    // A closed dungeon shows one of two signs. If it asks for level 3 and the building has 2,
    // node_noOpen_1 shows; at level 3, node_noOpen_2 does.
    const bool closed = fuBen.nPass == XMFuBenList::closed, tooLow = fuBenLevel() < base.buildlevel;
    row.get("node_noOpen_1")->setVisible(closed && tooLow);
    row.setText("lab_Lv", fmt::to_string(base.buildlevel));
    row.get("node_noOpen_2")->setVisible(closed && !tooLow);
    // The first row has no dungeon before it, so its label is left alone.
    if (before) row.setText("next_PassName", guildDungeonData.fuBenBaseData.find(before->id)->name);
    row.get("imgTongGuan_1")->setVisible(fuBen.nPass == XMFuBenList::open);
    row.get("imgTongGuan_0")->setVisible(fuBen.nPass == XMFuBenList::cleared);
    onTap(row.get<MenuItem>("btnInstance"), [this, id = fuBen.id] { openOver(getWindow(), xianMengFuBenTeamWin, id); });
    // The level is tested first, so a dungeon that is closed and also too high tells of the level.
    // Too low a level refuses even when the dungeon isn't closed.
    refuseWhile(row.get<MenuItem>("btnInstance"), [=] {
        return tooLow ? GameString::XMFB_TeamLeveLose : closed ? GameString::XMFB_TeamNoPass : "";
    });
    onTap(row.get<MenuItem>("btnAward"), [this, id = fuBen.id] { openOver(getWindow(), awardShowWindow, id); });
}
