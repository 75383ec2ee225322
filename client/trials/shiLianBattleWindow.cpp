/*
 * Shows one trial with its drops and the player's line-up, and starts the fight there. pushWindow
 * keeps a copy of the trial in trial_, which showData, the taps and fight read later. fight checks
 * the gate, the line-up and the room for items, then hands battleScene a plan and changes the
 * scene. The outcome comes back through the plan's report, which passes it to tell.
 */
#include "client/trials/shiLianBattleWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/battle/battleScene.h"
#include "client/battle/lots.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/needs.h"
#include "client/common/rewardSlot.h"
#include "client/common/sceneManage.h"
#include "client/common/timesCDConfigData.h"
#include "client/lib/askFor.h"
#include "client/lineup/formationData.h"
#include "client/lineup/formationWindow.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "client/trials/shiLianData.h"
#include "client/trials/shiLianWindow.h"
#include "model/battle/fighters.h"

ShiLianBattleWindow shiLianBattleWindow;

// Drops and team share this number: pushWindow cuts the drops to it, and showData counts its
// places from 1 up to it.
constexpr int places = 6;

SpriteFramePointer leaderOf(const ShiLianRow& trial) {
    // The first fighter of the second wave counts as the leader. An empty wave or an unknown
    // monster gives nullptr instead of a picture.
    const auto wave = monsterFighters(trial.war2_info);
    const auto* const leader = wave.empty() ? nullptr : partnerInfoData.getMonsterItemInfo(wave.front()->MobileItemID);
    return leader ? actionManage.createAvatarFrame(leader->image) : nullptr;
}

void ShiLianBattleWindow::pushWindow(const ShiLianRow& trial) {
    if (!open("shilianwin3")) return;
    *trial_ = trial;
    get(fmt::format("imgTitle{}", trial.shiliannum))->setVisible(true);
    // This list is a copy, so cutting it leaves the table alone: of eight drops the first six are
    // shown.
    auto drops = shiLianData.dropsOf(trial);
    if (drops.size() > places) drops.resize(places);
    showRewards(get("drops"), drops);
    setText("labExcluded",
            fmt::format("{}族不能出战，点一下换人", GameString::PartnerType[formationData.getExcludedRace()]));
    onTap("btnBattle", [this] { fight(); });
}

void ShiLianBattleWindow::showData() {
    const auto team = formationData.getCurrShiLianPartnerFormationAry();
    for (int place = 1; place <= places; ++place) {
        const auto held = team.find(place);
        // A place that is missing from the line-up and a partner who can't be found look the same:
        // an empty slot with its add sign.
        const auto partner = held == team.end() ? nullptr : playerInfo.getPartner(held->second);
        showReward(get(fmt::format("team{}", place)),
                   partner ? Reward{GetGameItemType::Partner, partner->partnerItemInfo->itemID, 1} : Reward{},
                   [this] { formationWindow.openForTrial(getWindow(), trial_->shiliantype); });
        get(fmt::format("add{}", place))->setVisible(!partner);
    }
}

// Told twice it counts once, as the next trial has to be waited for. That wait tells that it has been counted: whoever
// stays until it is over would pay for another one.
static void tell(const ShiLianRow& trial, bool won) {
    const auto wait = [] { return timesCDConfigData.getCDTime(TimesCDType::TCDT_ShiLianChallengerTimes); };
    // `before` is read once, when tell runs, but the body reads the wait anew whenever it is
    // called. As soon as the two differ, nothing more is sent.
    askFor(battleScene.layout(), [=, before = wait()] {
        if (wait() == before) shiLianData.sendShiLianChallenge(trial, won);
    });
}

void ShiLianBattleWindow::fight() {
    // Midnight may have closed the gate behind him.
    if (!shiLianData.isOpen(trial_->shiliantype))
        return alert.show(GameString::ShiLianWindow_btnShiLianHandler[trial_->shiliantype]);
    // A place may be in the line-up and still hold 0, so the check looks at the partner IDs and
    // not at the size of the map.
    const auto team = formationData.getCurrShiLianPartnerFormationAry();
    if (std::ranges::none_of(team, [](const auto& place) { return place.second > 0; }))
        return alert.show(GameString::ShiLianBattleWindow_btnBattleHandler);
    if (!hasRoomForItem()) return;
    // The report holds its own copy of the trial, so it doesn't depend on trial_ or on this window
    // when the battle ends.
    BattlePlan plan{.waves = {{trial_->war1_info}, {trial_->war2_info}},
                    .lineUp = team,
                    .report = [trial = *trial_](auto result, auto) { tell(trial, result == BattleResult::Win); },
                    .map = trial_->war_scene,
                    .lots = lotsOfVictory()};
    // The source has to be set before the change of scene below. Of the two windows this one
    // closes first, then the one it was opened over.
    battleScene.setBattleSource(BattleSource::ShiLian, whileOpen([this](BattleResult::Value, bool) {
                                    popWindow();
                                    shiLianTypeWindow.popWindow();
                                }),
                                trial_->name, std::move(plan));
    sceneManage.gotoScene(SceneID::BattleSceneID);
}
