/*
 * Shows the valley: the other cultivators on their seats, the player himself, the Buddhas present
 * and what he can still do today. build wires the buttons and begins asking for the list; showData
 * then draws everything from xiuXianData. Seats are kept in now_->sitting between two drawings, so
 * people don't jump about when the list is renewed. Paid actions ask for consent first, and their
 * callbacks run only while the scene is open.
 */
#include "client/cultivation/xiuXianScene.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/countDown.h"
#include "client/common/sceneManage.h"
#include "client/common/timesCDConfigData.h"
#include "client/cultivation/daJieWindow.h"
#include "client/cultivation/xiuXianWindow.h"
#include "client/lib/askFor.h"
#include "client/lib/ownTimer.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/digital.h"
#include "engine/lookUp.h"
#include "engine/random.h"
#include "engine/textLabel.h"

using namespace TimesCDType;

XiuXianScene xiuXianScene;
using packet::QueryXiuXianPlayers;

void XiuXianScene::build() {
    readLayout("xiuxian", *layer(1));
    offsetNodeByDirection(*get("nodeLeftTop"), 1);
    offsetNodeByDirection(*get("nodeRightTop"), 2);
    onTap("btnClose", [this] { popScene(); });
    onTap("btnHelp", [this] { openOver(layer(1), xiuXianShuoMingWindow); });
    onTap("btnRefresh", unhurried([this] { lookForOthers(); }));
    onTap("btnXiuXian", [this] { openOver(layer(1), xiuXianWindow); });
    onTap("btnRuLai", [this] { summonBuddha(); });
    keepAsking(layout(), [] { xiuXianData.sendXiuXianPlayerList(QueryXiuXianPlayers::first); });
}

// Whoever comes sits down anywhere, and stays there.
void XiuXianScene::seatOthers() {
    const auto& others = xiuXianData.xiuXianPlayerAry();
    // Points into now_->sitting, where 0 marks an empty seat. With three seats holding 7, 0 and 9,
    // and a list of 9 and 4, player 7 has gone: seats one and two are free, 9 stays on the third,
    // and 4 gets one of the free two by chance.
    std::vector<std::uint64_t*> free;
    for (std::uint64_t& playerID : now_->sitting) {
        if (!lookUp(others, playerID, &XiuXianPlayer::PlayerID)) playerID = 0;
        if (!playerID) free.push_back(&playerID);
    }
    for (const XiuXianPlayer& other : others) {
        // Whoever already sits keeps his place. When the seats run out, the rest of the list isn't
        // shown.
        if (free.empty() || std::ranges::count(now_->sitting, other.PlayerID)) continue;
        std::uint64_t* const seat = chance.pick(free);
        *seat = other.PlayerID;
        // Taken out at once, or the next newcomer could be put on the same seat.
        std::erase(free, seat);
    }
}

void XiuXianScene::showData() {
    // Must come first, since the loop below looks up whoever sitting names. An empty seat finds
    // nobody and is hidden.
    seatOthers();
    for (std::size_t place = 0; place < seats; ++place)
        showPlayer(*get<Layout>(fmt::format("xiuxianPlayer{}", place + 1)),
                   lookUp(xiuXianData.xiuXianPlayerAry(), now_->sitting[place], &XiuXianPlayer::PlayerID));
    const auto& self = xiuXianData.selfXiuXianInfo();
    showPlayer(*get<Layout>("xiuxianSelf"), self ? &*self : nullptr);

    get<Digital>("digitalXiuXianTimes")->SetNumber(timesCDConfigData.getRemainTimes(TCDT_XiuXianStart));
    get<Digital>("digitalDaJieTimes")->SetNumber(timesCDConfigData.getRemainTimes(TCDT_XiuXianRobbe));
    get<Digital>("digitalZuZhouTimes")->SetNumber(timesCDConfigData.getRemainTimes(TCDT_XiuXianCursed));
    // If busy is true, self has a value, so the countdown below can read its EndTime.
    const bool busy = xiuXianData.getSelfIsXiuXian();
    for (const char* const part : {"btnXiuXian", "imgXiuXian"}) get(part)->setVisible(!busy);
    refuseWhile("btnXiuXian", [] {
        return timesCDConfigData.getRemainTimes(TCDT_XiuXianStart) > 0 ? "" : GameString::XiuXian_onXiuXian;
    });
    get("countdown")->setVisible(busy);
    // When he isn't cultivating the countdown is stopped as well as hidden, so an earlier one
    // doesn't go on writing to the label.
    auto* const label = get<TextLabel>("labXiuXian");
    if (busy)
        countDown(label, secondsLeft(self->EndTime), dataChanged, GameString::XiuXian_xiuXianTimeLabel);
    else
        stopCountDown(label);

    const auto& buddhas = xiuXianData.foZuList();
    get("nobody")->setVisible(buddhas.empty());
    // Goes through all the places, not just the Buddhas present, so that names from an earlier
    // list are blanked.
    for (std::size_t i = 0; i < mostBuddhas; ++i)
        setText(fmt::format("labName{}", i + 1), i < buddhas.size() ? buddhas[i].Name : "");
}

void XiuXianScene::showPlayer(Layout& seat, const XiuXianPlayer* player) {
    // The list may be older than the clock: somebody whose time has run out since it came is
    // hidden without a new answer from the server.
    const bool sits = player && playerInfo.getNowForServerTime() < player->EndTime;
    seat.setVisible(sits);
    if (!sits) return;
    showCultivator(seat, *player);
    // Takes the id by value, because the record that player points to may be replaced before the
    // tap.
    onTap(seat.get<MenuItem>("btnPlayer"),
          [this, playerID = player->PlayerID] { openOver(layer(1), daJieWindow, playerID); });
}

void XiuXianScene::lookForOthers() {
    const std::uint32_t cost = timesCDConfigData.getUseCost(TCDT_XiuXianPlayerList);
    const auto look = whileOpen([] { xiuXianData.sendXiuXianPlayerList(QueryXiuXianPlayers::others); });
    // A free look needs no consent and is sent at once.
    if (!cost) return look();
    alert.ConsumePrompt(cost, PlayerPoint::PT_GameToken, GameString::XiuXian_RefreshPlayer, look);
}

void XiuXianScene::summonBuddha() {
    if (playerInfo.getVipLevel() < buddhaVipLevel) return alert.show(GameString::XiuXian_ZhaoHuanFoZu);
    // Before the price is named: nobody shall recharge for it in vain.
    if (!timesCDConfigData.getRemainTimes(TCDT_XiuXianFoZu)) return alert.show(GameString::errorTip_noTimes);
    // With every place taken the prompt asks another question, without the words on what he would
    // gain.
    const bool full = xiuXianData.foZuList().size() == mostBuddhas;
    // He gains from it himself if he is cultivating now or can still start; otherwise the prompt
    // tells him that only others would.
    const bool sits = xiuXianData.getSelfIsXiuXian() || timesCDConfigData.getRemainTimes(TCDT_XiuXianStart) > 0;
    alert.ConsumePrompt(
        timesCDConfigData.getUseCost(TCDT_XiuXianFoZu), PlayerPoint::PT_YuanBao,
        full ? GameString::XiuXian_ZhaoHuan2
             : GameString::XiuXian_ZhaoHuan1 + (sits ? "\n坐金身法座，是" + xiuXianData.tenthOf(bestCushion)
                                                     : "\n您今天不能再修仙了，只有别人多得"),
        whileOpen([this] {
            // Guarded a second time, since the answer may come after he has left the scene, and
            // the effect needs its layer.
            xiuXianData.sendZhaoHuanFoZu(whileOpen([this] { actionManage.createCCBAction("foZhu", layer(1)); }));
        }));
}

// The dot stays dark while he cultivates.
static const WayIn wayIn({.system = SysytemID::XiuXian, .door = enters(SceneID::XiuXianSceneID), .waits = [] {
                              return !xiuXianData.getSelfIsXiuXian() &&
                                     timesCDConfigData.getRemainTimes(TCDT_XiuXianStart) > 0;
                          }});
