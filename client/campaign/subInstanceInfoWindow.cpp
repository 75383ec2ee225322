/*
 * Shows one stage with up to three difficulties and starts fights or mopping up there. pushWindow
 * fills in what the stage's tables fix, and showData sets what changes with stamina, tries and
 * stars. battle and mopUp first check room, stamina and tries, and offer a reset when no try is
 * left. A fight comes back through battleEnded, which closes the window after a victory, shows a
 * new level if there is one, and lets goOn choose where the campaign continues.
 */
#include "client/campaign/subInstanceInfoWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/activities/activityData.h"
#include "client/battle/levelUpWindow.h"
#include "client/campaign/instanceData.h"
#include "client/campaign/instanceScene.h"
#include "client/campaign/saoDangWindow.h"
#include "client/campaign/stageBattle.h"
#include "client/campaign/stageItem.h"
#include "client/campaign/subInstanceWindow.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/money.h"
#include "client/common/needs.h"
#include "client/common/rewardSlot.h"
#include "client/common/timesCDConfigData.h"
#include "client/guide/guideWindow.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "client/text/gameString.h"
#include "engine/digital.h"
#include "engine/sprite.h"

SubInstanceInfoWindow subInstanceInfoWindow;

// In some hours only mopping up takes stamina.
static bool fightsAreFree() { return activityData.checkActivityOpening(ActivityID::AID_ActivityInstanceFree); }

// One tap takes all that tries and stamina allow.
static int mopUpRuns(const Stage& stage) {
    // The smallest of the three limits counts, and part of a run is dropped: 5 tries and 23
    // stamina at 6 a run give 3, if mostMopUps allows as many.
    return std::min(
        {mostMopUps, instanceData.getRemainTimes(stage), static_cast<int>(playerInfo.getTiLi() / stage.tiLi)});
}

static std::string mopUpText(const Stage& stage) {
    if (playerInfo.getPlayerLv() < mopUpLevel) return fmt::format("{}级可扫荡", mopUpLevel);
    const int runs = mopUpRuns(stage);
    // With no run possible the caption has no number, but the button still answers: mopUp then
    // deals with the missing stamina or tries.
    return runs > 0 ? fmt::format("扫荡{}次", runs) : "扫 荡";
}

void SubInstanceInfoWindow::pushWindow(const Stage& stage) {
    if (!open("fubenwin2")) return;
    // Only the address is kept, so the stage must outlive this opening of the window.
    now_->stage = &stage;
    setText("labInstanceName", stage.instanceName);
    get<Sprite>("land")->setPicture(fmt::format("battle/battleMap/battleMap_{}.png", stage.warScene));
    get<Sprite>("imgFoe")->setFrame(actionManage.createAvatarFrame(foeOf(stage)));
    std::vector<Reward> drops;
    for (const DropInfo* const drop : stage.dropTable) drops.push_back(drop->reward());
    showRewards(get("drops"), drops);
    for (int i = 1; i <= 3; ++i) {
        const Difficulty* const difficulty = stage.difficulty(i);
        get(fmt::format("difficultyGroup{}", i))->setVisible(difficulty != nullptr);
        // A difficulty that the stage lacks has its group hidden above and gets neither texts nor
        // handlers.
        if (!difficulty) continue;
        setText(fmt::format("labInstance_exp{}", i), fmt::to_string(difficulty->daohun));
        setText(fmt::format("labInstance_gold{}", i), fmt::to_string(difficulty->warMoney));
        onTap(fmt::format("btnBattle{}", i), [this, i] { battle(i); });
        onTap(fmt::format("btnSaoDang{}", i), [this, i] { mopUp(i); });
    }
}

static std::string whyNotFight(const Stage& stage, int difficulty) {
    // Each difficulty needs the star of the one below: with 1 star the second is open and the
    // third is locked. The first has no such condition, whatever getStars returns.
    const bool locked = difficulty > 1 && difficulty - 1 > instanceData.getStars(stage);
    return locked ? fmt::format("先赢下{}星的挑战", difficulty - 1) : "";
}
static std::string whyNotMopUp() { return playerInfo.getPlayerLv() < mopUpLevel ? "扫荡功能30级开启" : ""; }

void SubInstanceInfoWindow::showData() {
    const Stage& stage = *now_->stage;
    setText("labCost", fightsAreFree() ? "挑战免费，扫荡" : "消耗体力");
    showPrice(get<Digital>("digital_instanceVIT"), PlayerPoint::PT_TiLi, stage.tiLi);
    get<Digital>("stamina")->SetNumber(playerInfo.getTiLi());
    setText("labInstanceNum1",
            fmt::format("{}/{}", std::max(0, instanceData.getRemainTimes(stage)), instanceData.getTimes(stage)));
    const int stars = instanceData.getStars(stage);
    // Star i belongs to difficulty i, so mopping up is offered just for difficulties whose star
    // has been won.
    for (int i = 1; i <= 3; ++i) {
        get(fmt::format("imgStar{}", i))->setVisible(i <= stars);
        get(fmt::format("diffStar{}", i))->setVisible(i <= stars);
        get(fmt::format("btnSaoDang{}", i))->setVisible(i <= stars);
        setText(fmt::format("btnSaoDang{}", i), mopUpText(stage));
        refuseWhile(fmt::format("btnSaoDang{}", i), whyNotMopUp);
        get<MenuItem>(fmt::format("btnBattle{}", i))->setEnabled(!now_->fighting);
        // The check is kept and may run after showData has returned. `stage` refers to the object
        // behind now_->stage, not to a local copy, so the capture by reference stays valid.
        refuseWhile(fmt::format("btnBattle{}", i), [&stage, i] { return whyNotFight(stage, i); });
    }
}

// ---- What a fight needs

bool SubInstanceInfoWindow::hasTiLi() const {
    // With purchases left, a shortage leads to the offer to buy; isPointEnough gets true as its
    // last argument only when none is left.
    const bool mayBuy = timesCDConfigData.getRemainTimes(TimesCDType::TCDT_BuyTiLi) > 0;
    if (playerInfo.isPointEnough(PlayerPoint::PT_TiLi, now_->stage->tiLi, !mayBuy)) return true;
    if (mayBuy) buyTiLi(GameString::errorTip_noTiLi + std::string("，"));
    return false;
}

void SubInstanceInfoWindow::offerReset() const {
    const Stage& stage = *now_->stage;
    // This runs when the player answers the dialog, perhaps long after offerReset has returned, so
    // it reads the tries again.
    const auto reset = [&stage] {
        // Midnight may have done it for nothing.
        if (instanceData.getRemainTimes(stage) > 0) return alert.show(GameString::HuoDongFuBenBuyTip);
        instanceData.sendResetBattleTimes(stage.instanceID);
    };
    // A flag in the bag goes before ingots: the price, which depends on earlier resets, is asked
    // only of a player without flags.
    if (const int flags = playerInfo.getBag().getPlayerItemNumByItemTemplateID(resetFlag))
        return alert.show(fmt::format("消耗1个进攻旗(当前拥有:{})可将该关卡挑战次数重置", flags), Alert::OK_And_CANCEL,
                          reset);
    alert.ConsumePrompt(resetPrice(instanceData.getBuyTimes(stage)), PlayerPoint::PT_YuanBao,
                        "花费%d元宝可将该关卡挑战次数重置", reset);
}

void SubInstanceInfoWindow::battle(int difficulty) {
    const Stage& stage = *now_->stage;
    // The order decides what the player hears first: a full bag, then stamina, then tries. In free
    // hours the stamina check is left out, so that nobody is asked to buy any for a fight.
    if (!hasRoomForGains() || (!fightsAreFree() && !hasTiLi())) return;
    if (instanceData.getRemainTimes(stage) <= 0) return offerReset();
    now_->fighting = true;
    // This must be read before the fight, since a victory may raise it. With 1004 completed,
    // winning 1005 is a first victory, and winning 1003 again is not.
    const int before = playerInfo.getCompleteInstanceID();
    fightStage(stage, difficulty, [this, before, stageID = stage.instanceID](BattleResult::Value result) {
        battleEnded(result, before < stageID);
    });
}

void SubInstanceInfoWindow::mopUp(int difficulty) {
    if (!hasRoomForGains() || !hasTiLi()) return;  // nobody pays for tries that he has no stamina for
    const Stage& stage = *now_->stage;
    if (instanceData.getRemainTimes(stage) <= 0) return offerReset();
    openOver(getWindow(), saoDangWindow, stage, difficulty, mopUpRuns(stage));
}

// ---- Afterwards

// To where the tutorial goes on, or to the next stage, part or chapter.
static void goOn(bool firstVictory) {
    if (!subInstanceWindow.isOpen()) return;  // the notice has led home
    const Stage* const last = instanceData.lastCompleted();
    // After a repeated victory `next` stays null, so outside the tutorial the chapter window is
    // just refreshed. It also means that `last` is read only after a first victory.
    const Stage* const next = firstVictory ? instanceData.next() : nullptr;
    if (guideWindow.getIsGuide()) {
        const std::string_view screen = guideWindow.screen();
        if (screen == "fubenwin") return subInstanceWindow.refreshWindow();
        subInstanceWindow.popWindow();
        if (screen == "homeScene") instanceScene.goHome();
    } else if (next && next->sceneID != last->sceneID) {
        // The next stage is in another chapter, so this chapter's window closes.
        subInstanceWindow.popWindow();
    } else {
        // If `last` is in part 1 and `next` in part 2 of the same chapter, the argument is true
        // and the parts show again.
        subInstanceWindow.refreshWindow(next && next->childId != last->childId);
    }
}

void SubInstanceInfoWindow::battleEnded(BattleResult::Value result, bool firstVictory) {
    // now_ belongs to one opening, and the window may have closed during the fight.
    if (isOpen()) now_->fighting = false;
    dataChanged();
    const bool tutorial = guideWindow.getIsGuide();
    if (result != BattleResult::Win) {
        // The tutorial points at the same button again.
        if (!tutorial) popWindow();
        return;
    }
    popWindow();
    if (!playerInfoData.isLevelUp()) return goOn(firstVictory);
    // `tutorial` is the state from before the window closed, while goOn asks the guide again when
    // the notice is done.
    showLevelUp([tutorial, firstVictory] {
        if (!tutorial) goOnAfterLevelUp();
        goOn(firstVictory);
    });
}
