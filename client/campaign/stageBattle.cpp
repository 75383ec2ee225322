/*
 * Turns a stage and a difficulty number into a battle plan, starts the battle scene and reports
 * the result. What the stage brings is worked out before the fight and waits in the report
 * callback until the server's answer adds the rewards.
 */
#include "client/campaign/stageBattle.h"

#include "client/battle/battleScene.h"
#include "client/campaign/instanceData.h"
#include "client/common/sceneManage.h"
#include "client/player/playerInfo.h"

namespace {

// The numbers that it brings at the level with which the player fought. A stage of an activity brings only things.
Settlement settlementOf(const Stage& stage, const Difficulty& difficulty, int level) {
    if (stage.instanceType == InstanceType::activity) return {};
    // Each difficulty is worth one more star: a win on the second of three shows 2 of 3.
    return {.exp = stageExp(level),
            .copper = difficulty.warMoney,
            .daohun = difficulty.daohun,
            .possibleStars = static_cast<int>(stage.difficulties.size()),
            .stars = difficulty.difficulty};
}

}  // namespace

void fightStage(const Stage& stage, int number, std::function<void(BattleResult::Value)> ended) {
    const Difficulty* const difficulty = stage.difficulty(number);
    // An unknown number starts nothing, and ended is not called either.
    if (!difficulty) return;

    // The story is told once.
    const bool first = stage.instanceID == playerInfo.getCompleteInstanceID() + 1;
    BattlePlan plan{
        .map = stage.warScene,
        .stage = Defeat::Stage{stage.instanceName, stage.instanceType == InstanceType::common ? number : 0}};
    for (Wave& wave : difficulty->waves(!first && stage.instanceType != InstanceType::activity)) {
        // Waves count from 1, as the keys of screenTalks do: with no wave in the plan yet, war is
        // 1.
        const int war = static_cast<int>(plan.waves.size()) + 1;
        const auto talks = stage.screenTalks.find(war);
        plan.waves.push_back({std::move(wave.fighters)});
        if (first && talks != stage.screenTalks.end()) plan.waves.back().talks = talks->second;
    }

    packet::PlayInstance fight{stage.instanceID, static_cast<std::uint8_t>(number)};
    // Taken before the fight, because its gains may raise the level and stageExp would then give
    // another number.
    Settlement brings = settlementOf(stage, *difficulty, playerInfo.getPlayerLv());
    plan.report = [fight, brings](BattleResult::Value result, std::uint64_t hurt) mutable {
        fight.result = result;
        fight.hurt = wholePoints(static_cast<std::int64_t>(hurt));
        instanceData.sendPlayInstance(fight, [brings](const InstanceDataModule::Gains& gains) {
            Settlement settlement = brings;
            settlement.rewards = [rewards = gains.rewards] { return rewards; };
            battleScene.endInstance(settlement);
        });
    };
    // The plan must be handed over before the scene opens. ended gets the result alone; the second
    // argument is dropped.
    battleScene.setBattleSource(
        BattleSource::Instance, [ended = std::move(ended)](BattleResult::Value result, bool) { ended(result); }, "",
        std::move(plan));
    sceneManage.gotoScene(SceneID::BattleSceneID);
}
