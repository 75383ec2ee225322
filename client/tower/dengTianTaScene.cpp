/*
 * Runs the tower screen: fighting the guardian of the present layer, climbing by itself through
 * layers won before, and the day's reset. build wires the buttons and asks the server for the
 * state; showData redraws from dengTianTaData, calling showGuardian when the layer has changed and
 * showClimb each time the state is known. The whyNot functions answer a reason to refuse, or an
 * empty string to go ahead. Actions send requests and don't move the layer themselves.
 */
#include "client/tower/dengTianTaScene.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/battle/battleScene.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/countDown.h"
#include "client/common/money.h"
#include "client/common/needs.h"
#include "client/common/sceneManage.h"
#include "client/common/timesCDConfigData.h"
#include "client/lib/askFor.h"
#include "client/menu/wayIn.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/ranking/areaPaiHangBanWindow.h"
#include "client/ranking/awardPreviewWindow.h"
#include "client/text/gameString.h"
#include "client/tower/currAwardWindow.h"
#include "client/tower/dengTianTaData.h"
#include "client/tower/dengTianTaSaoDangWindow.h"
#include "client/trials/shiLianWindow.h"
#include "engine/digital.h"
#include "engine/format.h"
#include "engine/textLabel.h"

using namespace TimesCDType;

DengTianTaScene dengTianTaScene;

namespace {

const Ranking climbers{.heading = "node_dengtian",
                       .ask = [] { dengTianTaData.sendDTTRankListInfo(); },
                       .rows = []() -> const std::vector<RankingRow>& { return dengTianTaData.getDTTRankList(); },
                       .own =
                           [] {
                               const PlayerDTTInfo info = dengTianTaData.getplayerDTTinfo();
                               return RankingRow{.rank = info.rank, .layer = info.maxLayer};  // what the rank goes by
                           }};

// Keeps the order of the table, on which the index passed by btnAwardPre relies.
std::vector<AwardTier> awardTiers() {
    std::vector<AwardTier> tiers;
    for (const DTTAwardRow& row : dengTianTaData.getDTTAwardDataSet())
        tiers.push_back({fmt::format("登天塔{}层", row.layer), awardsOf(row)});
    return tiers;
}

// What the fight itself brings. The layer's own awards have a window.
Settlement settlementOf(const DTTAvatarRow& guardian) {
    // The amounts are copied into the lambda, so it doesn't need the guardian reference when it
    // runs later.
    return {.rewards = [coins = coinsOf(guardian), yuPai = yuPaiOf(guardian)] {
        return std::vector{packet::points(PlayerPoint::PT_GameToken, coins),
                           packet::points(PlayerPoint::PT_YuPai, yuPai)};
    }};
}

// The day's reset would be gone for nothing.
bool needsNoReset() {
    // On layer 1 with no try used, a reset would change neither the layer nor the tries.
    return dengTianTaData.getplayerDTTinfo().currLayer == 1 &&
           timesCDConfigData.getUseTimes(TCDT_ChallengeCountDTT) == 0;
}

bool mayReset() { return timesCDConfigData.getRemainTimes(TCDT_ResetCountDTT) > 0; }
std::string whyNotReset() {
    if (!mayReset()) return GameString::DTT_RetCountNo;
    return needsNoReset() ? GameString::DTT_RetNothing : "";
}

std::string whyNotChallenge() {
    if (timesCDConfigData.getRemainTimes(TCDT_ChallengeCountDTT) > 0) return "";
    return GameString::DTTWindow_NoCount + std::string(mayReset() ? "，重置会恢复次数" : "");
}

std::string whyNotClimb() {
    return dengTianTaData.getplayerDTTinfo().layersToClimb() > 0 ? "" : GameString::dttSaoDangMax;
}

// Why one begins anew: all that was won before pays again.
std::string sweepAnew() {
    // Sums what a climb from layer 1 would pay. With a highest layer of 10 it ends on 9, so layers
    // 1 to 8 count, and each of them needs a row in the table. Up to a highest of 2 there is
    // nothing to sum and the text stays empty.
    std::uint32_t coins = 0;
    bool hasAwards = false;
    for (int layer = 1; layer < dengTianTaData.getplayerDTTinfo().maxLayer - 1; ++layer) {
        coins += coinsOf(*dengTianTaData.getDTTAvatarImg(layer));
        hasAwards |= awardedLayer(layer) != 0;
    }
    return coins ? fmt::format("\n再扫荡一遍得{}铜钱{}", coins, hasAwards ? "和层数奖励" : "") : "";
}

}  // namespace

void DengTianTaScene::build() {
    readLayout("DTTScene", *layer(1));
    offsetNodeByDirection(*get("nodeLeft"), 1);
    offsetNodeByDirection(*get("nodeRight"), 2);
    for (const char* const way : {"btnChallage", "imgTiaoZhan"}) onTap(way, [this] { challenge(); });
    onTap("btnReSet", [this] { reset(); });
    onTap("btnSaoDang", [this] { openOver(layer(4), dengTianTaSaoDangWindow); });
    onTap("btnFinish", [this] { finishClimb(); });
    onTap("btnBuyChallageTimes", [] {
        // Nobody shall pay for one while the day's reset would bring them all back.
        buyTries(TCDT_ChallengeCountDTT, TCDT_BuyChallengeCountDTT, GameString::DTT_BuyTimesNoFinshing,
                 GameString::DTT_BuyTimes + std::string(mayReset() ? "\n今天还能重置，重置会恢复全部次数" : ""));
    });
    onTap("btnBuyTimes", [] {
        if (needsNoReset()) return alert.show(GameString::DTT_RetNothing);  // nor one that is gone by midnight
        buyTries(TCDT_ResetCountDTT, TCDT_BuyResetCountDTT, GameString::DTT_BuyTimesRetCountNoFinshing,
                 GameString::DTT_BuyResets + sweepAnew());
    });
    onTap("btnAward", [this] {
        if (const auto* const awards = dengTianTaData.getAwardSet(now_->layer))
            openOver(layer(4), currAwardWindow, awardsOf(*awards), false);
    });
    onTap("btnAwardPre", [this] {
        // The number of tiers below the present layer is also the index of the first one still
        // ahead: with tiers at 5, 10 and 15, layer 11 gives 2, the tier of 15.
        const auto behind = std::ranges::count_if(dengTianTaData.getDTTAwardDataSet(),
                                                  [this](const DTTAwardRow& row) { return row.layer < now_->layer; });
        openOver(layer(4), awardPreviewWindow, AwardPreview::tower, awardTiers(), static_cast<std::size_t>(behind));
    });
    onTap("btnShiLian", [this] { openOver(layer(4), shiLianWindow); });
    onTap("btnPaiHangBan", [this] { openOver(layer(4), areaPaiHangBanWindow, climbers); });
    onTap("btnQuit", [this] { popScene(); });
    askFor(layout(), [] { dengTianTaData.sendDTTInfo(); });
}

void DengTianTaScene::showData() {
    setText("labChallageCount", fmt::to_string(timesCDConfigData.getRemainTimes(TCDT_ChallengeCountDTT)));
    setText("labCount", fmt::to_string(timesCDConfigData.getRemainTimes(TCDT_ResetCountDTT)));
    get("imgTiShi")->setVisible(timesCDConfigData.canUse(TCDT_ShiLianChallengerTimes));  // as on the hub
    const PlayerDTTInfo info = dengTianTaData.getplayerDTTinfo();
    // The layer is 0 until the server has answered. Fighting, resetting and starting a climb also
    // need the player to stand still, as a climb under way keeps changing the layer.
    const bool told = info.currLayer > 0, stands = told && info.nTrageLayer == 0;
    for (const char* const button : {"btnChallage", "btnReSet", "btnSaoDang"})
        get<MenuItem>(button)->setEnabled(stands);
    // Stays enabled during a climb, as it can also finish the one under way.
    get<MenuItem>("btnFinish")->setEnabled(told);
    get("btnChallage")->setVisible(told && info.currLayer < topLayer);
    get("imgTiaoZhan")->setVisible(stands && info.currLayer < topLayer);
    if (!told) return;

    for (const char* const button : {"btnSaoDang", "btnFinish"}) refuseWhile(button, whyNotClimb, hasRoomForGains);
    get<MenuItem>("imgTiaoZhan")->setRefusing(!whyNotChallenge().empty());  // challenge() says why
    refuseWhile("btnReSet", whyNotReset);

    // The figure is rebuilt and its effect played only when the layer differs from the one shown
    // last.
    if (std::exchange(now_->layer, info.currLayer) != info.currLayer) showGuardian(info.currLayer);
    // One 元宝 a layer. With current and highest both 8, layersToClimb is 7 - 8; without the max, -1
    // would turn into a huge unsigned price.
    showPrice(get<Digital>("playerYuBao"), PlayerPoint::PT_YuanBao,
              static_cast<std::uint32_t>(std::max(info.layersToClimb(), 0)));
    showClimb();
}

void DengTianTaScene::showGuardian(int layer) {
    setText("labCurrLayer", fmt::to_string(layer));
    setText("labLayer", fmt::to_string(layer));
    get("node_Max")->setVisible(layer == topLayer);
    get("node_noMax")->setVisible(layer != topLayer);
    const int awarded = awardedLayer(layer);
    get("btnAward")->setVisible(awarded > 0);
    setText("lab_count_3", fmt::format("第{}层", awarded));

    const DTTAvatarRow* const guardian = dengTianTaData.getDTTAvatarImg(layer);
    if (!guardian) return;
    setText("lab_count_1", fmt::to_string(coinsOf(*guardian)));
    setText("lab_count_2", fmt::to_string(yuPaiOf(*guardian)));
    if (const PartnerItemInfo* const looks = partnerInfoData.getPartnerItemInfo(guardian->hbid)) {
        const auto figure = actionManage.createAvatarFrame(looks->image);
        // A grey copy of the figure serves as the disabled image, which the button needs while a
        // climb goes on.
        const auto resting = make<Sprite>(figure);
        resting->setGrey(true);
        get<MenuItem>("btnChallage")->setNormalImage(figure);
        get<MenuItem>("btnChallage")->setSelectedImage(nullptr);
        get<MenuItem>("btnChallage")->setDisabledImage(resting);
    }
    get("animation_Effect")->setVisible(true);
    get<Layout>("animation_Effect")->run("tl_effect");
}

void DengTianTaScene::showClimb() {
    const PlayerDTTInfo info = dengTianTaData.getplayerDTTinfo();
    get("climbing")->setVisible(info.nTrageLayer > 0);
    // showData may run several times during a climb; stopping the last timer first leaves only one
    // pending.
    now_->nextLayer.stop();
    if (!info.nTrageLayer) return;
    const std::int64_t left = secondsLeft(info.nSaoDangEndTimes);
    countDown(get<TextLabel>("labSaoDang"), left, nullptr, GameString::DTT_Refresh);
    // Wakes when the next layer is due. If a layer took 60 seconds, 125 left would give 5 and 120
    // would give 60, where a plain remainder would give 0 and fire at once. showClimb then sets
    // the timer for the layer after.
    now_->nextLayer = scheduler.after(static_cast<float>((left - 1) % secondsPerLayer + 1), dataChanged);
}

void DengTianTaScene::challenge() {
    if (!hasRoomForGains()) return;
    if (const std::string why = whyNotChallenge(); !why.empty()) return alert.show(why);
    const DTTAvatarRow* const guardian = dengTianTaData.getDTTAvatarImg(now_->layer);
    if (!guardian) return;
    // The fought layer is captured, as now_->layer may have moved on by the time the result
    // arrives.
    const auto ended = [this, fought = now_->layer](BattleResult::Value result, bool) {
        const int awarded = awardedLayer(fought);
        // awarded is tested first, since getAwardSet(0) would answer with the first row of the
        // table.
        const DTTAwardRow* const awards = awarded ? dengTianTaData.getAwardSet(awarded) : nullptr;
        if (result == BattleResult::Win && awards) openOver(layer(4), currAwardWindow, awardsOf(*awards), true);
    };
    // Set before the request goes out, so that source and pay are in place when the answer comes.
    battleScene.setBattleSource(BattleSource::DTT, whileOpen(ended), fmt::format("第{}层守将", now_->layer),
                                {.settlement = settlementOf(*guardian)});
    dengTianTaData.sendDTT_Challenge(now_->layer);
}

void DengTianTaScene::reset() {
    // The last one that was won has to be fought again, as no climb by itself leads past it. Whoever could still climb
    // does better to do it first: after the reset those layers pay once, not twice.
    const PlayerDTTInfo info = dengTianTaData.getplayerDTTinfo();
    // Layers won before but not yet again on this way up. With current 7 and highest 10 these are
    // 7, 8 and 9, while a climb could still take 7 and 8. Once nothing is left to climb, as on 9,
    // the question adds what a new climb would bring.
    const int unpaid = info.maxLayer - info.currLayer;
    alert.show((unpaid > 0 ? format(GameString::DTT_RetUnpaid, unpaid) : GameString::DTT_RetCountTitel) +
                   (info.layersToClimb() > 0 ? "" : sweepAnew()),
               Alert::OK_And_CANCEL, [] { dengTianTaData.sendDTTResetInfo(); });
}

void DengTianTaScene::finishClimb() {
    const PlayerDTTInfo info = dengTianTaData.getplayerDTTinfo();
    // whyNotClimb has the button refuse at 0 or less; the cast to an unsigned price relies on
    // that.
    const int layers = info.layersToClimb();
    const auto price = static_cast<std::uint32_t>(layers);
    if (!playerInfo.isPointEnough(PlayerPoint::PT_YuanBao, price, true)) return;
    // The minutes are rounded up: 90 seconds give (90 + 59) / 60, so 2.
    const std::string question = GameString::DTTWindow_btnRefresh +
                                 fmt::format("\n等{}分钟，不花元宝也能扫荡完", (layers * secondsPerLayer + 59) / 60);
    // target is 0 when no climb was under way; the check then asks that none has begun since.
    alert.ConsumePrompt(price, PlayerPoint::PT_YuanBao, question, [target = info.nTrageLayer] {
        // That climb may have ended meanwhile: the server would take this for one up to the highest layer.
        if (dengTianTaData.getplayerDTTinfo().nTrageLayer == target) dengTianTaData.sendDTTQuickWipeOutInfo();
    });
}

// waits goes by the same count as imgTiShi in showData, not by the tower's own tries.
static const WayIn wayIn({.system = SysytemID::ShiLian, .door = enters(SceneID::DengTianTaSceneID), .waits = [] {
                              return timesCDConfigData.canUse(TCDT_ShiLianChallengerTimes);
                          }});
