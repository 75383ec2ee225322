/*
 * Throws actions at the battle scene and checks that what is shown ends up agreeing with the
 * record. applyAction() first settles an action in the record, then showBattleAction() plays it on
 * the map and reports its end through a callback, while the tests drive time with
 * stepAllActions(). Record and map hold the same Mobile objects, so lives are already final when
 * the showing begins; the fighters on the map have to catch up. Loops over time have an upper
 * bound, so an action that never ends fails a check instead of hanging.
 */
#include "client/battle/battleAction.h"

#include <gtest/gtest.h>

#include "client/battle/battleMap.h"
#include "client/battle/battlePlayer.h"
#include "client/battle/battleSceneData.h"
#include "engine/director.h"
#include "engine/figure.h"
#include "engine/random.h"
#include "model/enumerations.h"

using namespace engine;

namespace {

// Fights without rules: anybody does anything to anybody, as often as chance wants.
struct AnyFight : testing::Test {
    AnyFight() {
        scene->addChild(map);
        director.pushScene(scene);
        for (const auto& [id, skill] : battleSceneData.skillItemInfoAry.rows()) skills.push_back(skill.skillId);
    }
    // The director is shared between tests and would otherwise keep this scene.
    ~AnyFight() override { director.forgetAllScenes(); }

    // The result is a byte, so last must not exceed 255. Both ends belong to the range: any(1) is
    // a coin toss, and any(30) == 0 happens once in 31 times.
    std::uint8_t any(int last) { return static_cast<std::uint8_t>(random.between(0, last)); }

    std::shared_ptr<Mobile> newcomer(int pos) {
        // One in three is a monster, numbered 1 to 6; the others are partners numbered in steps of
        // eight, from 1 to 8*48 + 1 = 385.
        const bool monster = any(2) == 0;
        Mobile mobile{monster ? MobileType::Monster : MobileType::Player,
                      static_cast<std::uint16_t>(monster ? random.between(1, 6) : 8 * random.between(0, 48) + 1)};
        mobile.Pos = static_cast<std::uint8_t>(pos);
        mobile.HP = 1000;
        mobile.CurHP = 1000;
        return std::make_shared<Mobile>(mobile);
    }

    // any(13) also yields 0 and 13, which lie outside the positions 1 to 12 of the field, so an
    // action may name places where nobody can stand. Empty places, repeated targets and a skill
    // number not drawn from the table occur as well.
    BattleRound anyAction() {
        BattleRound action;
        action.attackPos = any(13);
        if (any(1)) action.skillId = any(20) ? random.pick(skills) : 9999;
        for (int i = any(7); i > 0; --i)
            action.beAttackInfoAry.push_back({any(13), any(15), any(200), any(4) ? 0u : any(100)});
        if (any(3) == 0) action.beAttackInfoAry.clear();
        for (int i = any(3); i > 0; --i) action.assistInfoAry.push_back({any(13), any(250)});
        for (int i = any(3); i > 0; --i) action.addBufInfoAry.push_back({any(13), any(60)});
        for (int i = any(3); i > 0; --i) action.removeBufInfoAry.push_back({any(13), any(60)});
        if (any(3) == 0) action.dotInfoAry.push_back({any(13), any(250)});
        if (any(3) == 0) action.hotInfoAry.push_back({any(13), any(250)});
        if (any(30) == 0) action.juQingPartnerAry.push_back(newcomer(1 + any(11)));
        if (any(30) == 0) action.helpPartnerAry.push_back(newcomer(1 + any(11)));
        // Two helpers for the same position in one action: the second has to take the place of the
        // first.
        if (any(100) == 0) action.helpPartnerAry = {newcomer(3), newcomer(3)};
        return action;
    }

    // The fixed seed repeats the same fights on each run, so a failing action number can be found
    // again.
    Random random{7};
    std::shared_ptr<Scene> scene = make<Scene>();
    std::shared_ptr<BattleMap> map = make<BattleMap>("battleMap_3");
    std::vector<std::uint16_t> skills;
};

}  // namespace

TEST_F(AnyFight, EveryActionEndsOnceAndLeavesTheFieldAsTheRecordHasIt) {
    BattleData record;
    for (int number = 0; number < 10'000; ++number) {
        // A new line-up for every 500 actions, with about one place in six left empty.
        if (number % 500 == 0) {
            map->removeAllPlayer();
            for (std::size_t pos = 1; pos <= 12; ++pos) {
                record.mobilesInfoAry[pos] = any(5) ? newcomer(static_cast<int>(pos)) : nullptr;
                if (record.mobilesInfoAry[pos]) map->addPlayer(record.mobilesInfoAry[pos]);
            }
        }
        // The fallen come back now and then.
        if (number % 20 == 0)
            map->eachPlayer([](BattlePlayer& player) {
                player.getMobile()->CurHP = 1000;
                player.agree();
            });
        const BattleRound action = anyAction();
        applyAction(record, action);
        int reports = 0;
        showBattleAction(*map, action, [&] { ++reports; });
        // At most 12 seconds of play, in coarse steps.
        for (int step = 0; step < 60 && !reports; ++step) stepAllActions(0.2f);
        ASSERT_EQ(reports, 1) << "action " << number;
        map->eachPlayer([&](BattlePlayer& player) {
            // This compares pointers: a helper who has taken over a position in the record must
            // stand on the map too, not merely somebody like him.
            EXPECT_EQ(player.getMobile(), record.mobilesInfoAry[player.getMobile()->Pos]);
            EXPECT_EQ(player.isDie(), player.getMobile()->CurHP <= 0);
            EXPECT_EQ(player.position(), map->home(player));
            EXPECT_TRUE(player.visible());
        });
        // Time goes on a little after the end, to catch a second report.
        stepAllActions(0.1f);
        ASSERT_EQ(reports, 1) << "action " << number;
        emptyGraveyard();
        // After four actions in five the next one starts at once, while fading may still be under
        // way. The fifth gets a full second, so that opacity can be checked.
        if (number % 5) continue;
        stepAllActions(1);
        map->eachPlayer([](BattlePlayer& player) {
            const bool gone = player.get<Figure>("battlePlayer_1")->opacity() == 0;
            EXPECT_EQ(gone, player.isDie()) << "whoever has no life left lies down";
        });
    }
}

TEST_F(AnyFight, WhoIsDraggedAlongByAFallenFoeHasStruckBefore) {
    BattleData record;
    for (const std::size_t pos : {1, 7}) map->addPlayer(record.mobilesInfoAry[pos] = newcomer(static_cast<int>(pos)));
    BattleRound action;
    action.attackPos = 1;
    action.beAttackInfoAry = {{7, 0, 1000}};
    // The attacker loses all his life in the same action that fells his foe. The record has both
    // dead from the start, so the loop below watches the order in which the map shows it.
    action.dotInfoAry = {{1, 1000}};
    applyAction(record, action);
    bool ended = false, struckByNobody = false;
    showBattleAction(*map, action, [&] { ended = true; });
    for (int step = 0; step < 100 && !ended; ++step) {
        stepAllActions(0.1f);
        struckByNobody |= map->player(1)->isDie() && !map->player(7)->isDie();
    }
    EXPECT_TRUE(ended && map->player(1)->isDie() && map->player(7)->isDie());
    EXPECT_FALSE(struckByNobody);
}

TEST_F(AnyFight, WhatBuffsGiveCanBeReadOverWhoeverGetsIt) {
    BattleData record;
    const auto enter = [&](std::uint16_t partner, std::uint8_t pos) {
        Mobile mobile{MobileType::Player, partner};
        mobile.Pos = pos;
        mobile.HP = mobile.CurHP = 1000;
        map->addPlayer(record.mobilesInfoAry[pos] = std::make_shared<Mobile>(mobile));
    };
    constexpr std::uint16_t heroine = 249, herGreatSkill = 162;
    enter(heroine, 1);
    enter(1, 2);
    enter(1, 7);
    BattleRound action;
    action.attackPos = 1;
    action.skillId = herGreatSkill;  // it hides who takes no part
    action.beAttackInfoAry = {{7, HitState::dodged}};
    // Two heals for the heroine have to appear apart from each other, and one goes to position 2,
    // who takes no part in the blow and must be visible again by then.
    action.hotInfoAry = {{1, 100}, {1, 200}, {2, 100}};
    applyAction(record, action);
    bool ended = false, seen = false;
    showBattleAction(*map, action, [&] { ended = true; });
    for (int step = 0; step < 200 && !ended; ++step) {
        stepAllActions(0.1f);
        const auto& numbers = map->numberLayer()->children();
        // The comparison needs all three numbers at once; seen makes sure that such a moment came.
        if (numbers.size() != 3) continue;
        seen = true;
        const auto place = [&](std::size_t number) { return numbers[number]->get("digital_number")->screenBox(); };
        EXPECT_LT(place(0).intersection(place(1)).height, place(0).height / 2);
        EXPECT_TRUE(map->player(2)->visible());
    }
    EXPECT_TRUE(seen && ended);
}

TEST_F(AnyFight, LargeNumbersStayOnTheScreen) {
    for (const int pos : {5, 11}) {
        const auto fighter = newcomer(pos);
        // A life of a million lets the fighter survive the blow, so the large number is all that
        // is tested.
        fighter->HP = fighter->CurHP = 1'000'000;
        map->addPlayer(fighter)->injuredAction(123'456, pos == 5 ? HitState::critical : 0);
    }
    stepAllActions(0.3f);
    for (const auto& number : map->numberLayer()->children()) {
        const Rect box = number->get("digital_number")->screenBox();
        EXPECT_GE(box.x, -1);
        EXPECT_LE(box.x + box.width, map->size().width + 1);
    }
}
