// A fight action by action, and what the player may do meanwhile.
#include "client/battle/battleAction.h"
#include "client/battle/battleMap.h"
#include "client/battle/battlePlayer.h"
#include "client/battle/battleQTE.h"
#include "client/battle/battleScene.h"
#include "client/battle/battleTalk.h"
#include "client/battle/pveBattleSceneData.h"
#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/digital.h"
#include "engine/director.h"

namespace {
// Indexed by speed less one, so even the lowest speed plays at 1.2.
constexpr float timeScales[] = {1.2f, 2, 3};
constexpr int levelOfThirdSpeed = 40;
}  // namespace

// ---- Speed, automatic release, skipping

void BattleScene::connectControls() {
    offsetNodeByDirection(*get("leftPowerPanel"), 1);
    for (const char* const panel : {"rightPowerPanel", "btnSkip"}) offsetNodeByDirection(*get(panel), 2);
    get<Digital>("totalHuiHe")->SetNumber(armed_->source == BattleSource::YaoQianShu ? 5 : BattleRoundLimit);
    // Two toggles stand for one button; showControls() shows one of them at a time.
    for (const char* const toggle : {"chkBattleSpeed", "chkBattleSpeed3"}) onTap(toggle, [this] { changeSpeed(); });
    onTap("autoRelease", [this] {
        armed_->autoRelease = !armed_->autoRelease;
        showControls(true);
        // While a treasure is being aimed, the fight waits for the callback that leads to
        // strike(), so a change of this switch has to end the aiming.
        endFaBaoQTE(*layer(1));
    });
    onTap("btnSkip", [this] {
        // Only a flag: the action under way plays out, and nextAction() looks at it before the
        // next one.
        now_->skips = true;
        endFaBaoQTE(*layer(1));
    });
    get("bossPanel")->setVisible(false);
}

void BattleScene::changeSpeed() {
    // Comes when a player below the level leaves speed 2, where the third would follow.
    if (armed_->speed == 2 && playerInfo.getPlayerLv() < levelOfThirdSpeed)
        alert.show(GameString::BattleScene_chkBattleSpeedFu1);
    // Below level 40 the speeds go 1, 2, 1; from 40 on they go 1, 2, 3, 1, since 3 % 3 + 1 is 1.
    const int highest = playerInfo.getPlayerLv() < levelOfThirdSpeed ? 2 : 3;
    armed_->speed = armed_->speed % highest + 1;
    showControls(true);
}

// Sets the toggles from the stored state, so it has to be called after each change of that state.
// Hiding the controls also brings time back to 1.
void BattleScene::showControls(bool visible) {
    const int speed = armed_->speed;
    // The scale is the director's, so it isn't confined to the fighters.
    director.setTimeScale(visible ? timeScales[speed - 1] : 1);
    get("chkBattleSpeed")->setVisible(visible && speed < 3);
    get("chkBattleSpeed3")->setVisible(visible && speed == 3);
    get<ToggleMenuItem>("chkBattleSpeed")->setSelectedIndex(speed == 2);
    get("autoRelease")->setVisible(visible);
    get<ToggleMenuItem>("autoRelease")->setSelectedIndex(armed_->autoRelease);
    get("btnSkip")->setVisible(visible && armed_->source != BattleSource::Instance);
}

// ---- Actions

void BattleScene::nextAction() {
    // Has to come before the flag is read, as it sets the flag when the world's boss has just been
    // felled by others.
    showBossLife();
    if (now_->skips) return skipToEnd();
    // Both ways hand nextAction() on as what follows the action, and so the fight runs until one
    // of them finds its end.
    now_->told ? nextTold() : nextReckoned();
}

void BattleScene::showRound(std::size_t round) { get<Digital>("currHuiHe")->SetNumber(round); }

void BattleScene::nextTold() {
    auto& rounds = now_->told->battleRoundAry;
    // A loop, as a round may be empty: with rounds of 2, 0 and 1 actions, the third action is
    // found in round index 2 and shown as round 3.
    while (now_->round < rounds.size() && now_->action == rounds[now_->round].size()) {
        ++now_->round;
        now_->action = 0;
    }
    if (now_->round == rounds.size()) return endBattlePlay();
    showRound(now_->round + 1);
    // The counter moves on before the action is shown, so the callback finds the next one. The
    // reference points into the record, not into this function, and so still holds when talks put
    // off the playing.
    const BattleRound& action = rounds[now_->round][now_->action++];
    const auto play = [this, &action] {
        // The record is changed first and the picture follows, so while an action plays, the
        // fighters' data are already ahead of what is seen.
        applyAction(*now_->told, action);
        showBattleAction(*now_->map, action, [this] { nextAction(); });
    };
    if (action.talks.empty()) return play();
    showTalks(*getScene(), action.talks, play);
}

// Each action is reckoned when its turn comes, so that the player can aim a treasure.
void BattleScene::nextReckoned() {
    Fight& fight = *pveBattleSceneData.fight;
    // Null means that nobody in this round is left to act, and then a new round is made. That may
    // also bring the result, which is why it is tested again after the loop.
    BattleMobilerData* attacker = nullptr;
    while (!fight.record().battleResult && !(attacker = fight.getAttacker())) fight.CreateNewRound();
    if (fight.record().battleResult) return endBattlePlay();
    showRound(fight.record().battleRoundAry.size());
    const std::uint16_t faBaoID = fight.CheckFaBao(*attacker);
    // Without a treasure, or with automatic release, target and hits are 0 and nothing is asked of
    // the player.
    if (!faBaoID || armed_->autoRelease) return strike(*attacker, faBaoID, 0, 0);
    showFaBaoQTE(*layer(1), *now_->map, *attacker, faBaoID, bosses(),
                 [=, this](std::uint8_t target, int hits) { strike(*attacker, faBaoID, target, hits); });
}

void BattleScene::strike(BattleMobilerData& attacker, std::uint16_t faBaoID, std::uint8_t target, int hits) {
    Fight& fight = *pveBattleSceneData.fight;
    fight.Battle(attacker, faBaoID, target, hits);
    // Shows the newest action of the newest round, so the fight must have been reckoned on before
    // this line.
    showBattleAction(*now_->map, fight.record().battleRoundAry.back().back(), [this] { nextAction(); });
}

// Everybody gets at once what the rest of the fight would have done to him.
void BattleScene::skipToEnd() {
    // Life by place before anything changes, with entry 0 unused; what lies below 0 counts as 0.
    std::array<std::int64_t, 13> before{};
    const auto& fighters = record().mobilesInfoAry;
    for (std::size_t pos = 1; pos < fighters.size(); ++pos)
        if (fighters[pos]) before[pos] = std::max<std::int64_t>(0, fighters[pos]->CurHP);
    if (now_->told) {
        // Puts in every assistant of the record, wherever the playing had got to.
        for (const auto& round : now_->told->battleRoundAry)
            for (const BattleRound& action : round)
                for (const auto& assistant : action.helpPartnerAry)
                    now_->told->mobilesInfoAry[assistant->Pos] = assistant;
        const bool won = record().battleResult == BattleResult::Win;
        // The losing side falls, the other gets its final life. After a win, place 8 goes to 0 and
        // place 2 to LastHP; after a defeat it is the other way round. The fallen stay as they
        // are.
        for (const auto& fighter : fighters)
            if (fighter && fighter->CurHP > 0) fighter->CurHP = won == (fighter->Pos > 6) ? 0 : fighter->LastHP;
    } else {
        pveBattleSceneData.fight->toEnd();
    }
    for (std::size_t pos = 1; pos < fighters.size(); ++pos) {
        BattlePlayer* const player = now_->map->player(static_cast<int>(pos));
        // Passes over empty places and those who had already fallen, unless somebody else has
        // taken the place since.
        if (!fighters[pos] || (player && player->getMobile() == fighters[pos] && before[pos] == 0)) continue;
        // From 800 down to 300 gives 500 as a wound; from 300 up to 450 gives -150, shown as
        // healing.
        const std::int64_t hurt = before[pos] - std::max<std::int64_t>(0, fighters[pos]->CurHP);
        // The assistant may have come meanwhile.
        if (!player || player->getMobile() != fighters[pos])
            now_->map->addPlayer(fighters[pos])->agree();
        else if (hurt > 0)
            player->injuredAction(wholePoints(hurt));
        else if (hurt < 0)
            player->addHpAction(wholePoints(-hurt));
    }
    // Doesn't wait for the numbers and movements just started.
    endBattlePlay();
}
