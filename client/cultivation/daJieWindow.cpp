/*
 * Shows one cultivator, what a raid on him would bring, and the buttons to rob or curse him. The
 * window works on its own copy of his record, which showData renews from xiuXianData while he is
 * still listed there. The answers to a raid or a curse change the counts in that list, and the
 * whyNot functions turn the counts into the reason for refusing a button.
 */
#include "client/cultivation/daJieWindow.h"

#include <fmt/format.h>

#include "client/battle/battleScene.h"
#include "client/common/actionManage.h"
#include "client/common/timesCDConfigData.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/sprite.h"

using namespace TimesCDType;

DaJieWindow daJieWindow;

void showCultivator(const Node& seat, const XiuXianPlayer& player) {
    // A partner without a record leaves the seat with no portrait.
    const PartnerItemInfo* const looks = partnerInfoData.getPartnerItemInfo(player.partner);
    seat.get<MenuItem>("btnPlayer")
        ->setNormalImage(looks ? ButtonImage(actionManage.createAvatarFrame(looks->image)) : nullptr);
    seat.get<Sprite>("imgZuoQi")->setPicture(fmt::format("xiuxianwin_{}.png", player.XiuXianID));
}

// An empty text means that he may. The player's own raids are checked first, then how often this
// cultivator can still be robbed, then whether he was already robbed in this visit.
std::string DaJieWindow::whyNotRob() const {
    if (timesCDConfigData.getRemainTimes(TCDT_XiuXianRobbe) <= 0) return GameString::XiuXian_DaJieUsedUp;
    if (!now_->player.RemainDJTimes) return GameString::XiuXian_DaJie2;
    return now_->robbed ? GameString::XiuXian_DaJieOnce : "";
}
static std::string whyNotCurse(const XiuXianPlayer& player) {
    if (timesCDConfigData.getRemainTimes(TCDT_XiuXianCursed) <= 0) return GameString::XiuXian_ZuZhouUsedUp;
    return player.RemainZZTimes ? "" : GameString::XiuXian_ZuZhouOften;
}

void DaJieWindow::pushWindow(std::uint64_t playerID) {
    const XiuXianPlayer* const player = xiuXianData.getXiuXianPlayerInfo(playerID);
    if (!player || !open("dajieWindow")) return;
    // A copy, because the pointer leads into a list that the next answer from the server replaces.
    now_->player = *player;
    setText("labName", player->Name);
    setText("labLevel", fmt::format("Lv.{}", player->Lv));
    const XiuXianRow* const row = xiuXianData.xiuXianInfoAry.find(player->XiuXianID);
    // The share depends on both levels and is worked out once, at opening. A cushion that the
    // table doesn't know shows 0 for both goods.
    const int share = robbedShare(playerInfo.getPlayerLv(), player->Lv);
    setText("labTongQian", fmt::to_string(row ? shareOf(row->tongQian, share) : 0));
    setText("labYuPai", fmt::to_string(row ? shareOf(row->yuPai, share) : 0));
    showCultivator(*get("nodePlayer"), *player);
    get("nodePlayer")->get("btnPlayer")->setTouchEnabled(false);
    onTap("btnDaJie", [this] { rob(); });
    onTap("btnzuzhou", [this] { curse(); });
}

void DaJieWindow::showData() {
    XiuXianPlayer& player = now_->player;
    // If he has left the list, the last copy stays, so the window still has somebody to show.
    if (const XiuXianPlayer* const still = xiuXianData.getXiuXianPlayerInfo(player.PlayerID)) player = *still;
    // The player can open this window on his own cushion too; there both buttons are off.
    const bool own = player.PlayerID == playerInfo.getPlayerID();
    setText("labDaJieTiems", fmt::to_string(player.RemainDJTimes));
    setText("labZuZhouTimes", fmt::to_string(player.RemainZZTimes));
    get<MenuItem>("btnDaJie")->setEnabled(!own);
    refuseWhile("btnDaJie", [this] { return whyNotRob(); });
    get<MenuItem>("btnzuzhou")->setEnabled(!own);
    refuseWhile("btnzuzhou", [this] { return whyNotCurse(now_->player); });
}

void DaJieWindow::rob() {
    // The battle's source is set before the request goes out, so it is in place when the answer
    // brings the battle. robbed is set by the battle's callback, whatever the result, and only if
    // the window is still open.
    battleScene.setBattleSource(BattleSource::XiuXian,
                                whileOpen([this](BattleResult::Value, bool) { now_->robbed = true; }),
                                now_->player.Name);
    xiuXianData.sendDaJie(now_->player.PlayerID);
}

void DaJieWindow::curse() {
    auto* const effect = get<Layout>("curse");
    // The effect runs at once, without waiting for the server's answer.
    effect->setVisible(true);
    effect->run("tl_zuZhou");
    xiuXianData.sendZuZhou(now_->player.PlayerID);
}
