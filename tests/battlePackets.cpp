/*
 * Pins down how a fight travels as bytes and how an action changes lives. The first test encodes a
 * battle, compares it with bytes written out by hand, and decodes it again. The others run
 * applyAction() on small records, where the order of blows and heals decides the result.
 */
#include <gtest/gtest.h>

#include "model/enumerations.h"
#include "model/packets/battle.h"

using namespace std::string_literals;

TEST(BattlePackets, TellAFightByteByByte) {
    BattleData battle{BattleResult::Win, 300, 2, {}, {}};
    battle.mobilesInfoAry[2] =
        std::make_shared<Mobile>(Mobile{MobileType::Player, 217, ZhiYe::YongShi, 1376, 255, 3, 2, 1364, 4});
    // A life of -5 cannot be sent as it is: the last four bytes of this fighter are 0.
    battle.mobilesInfoAry[8] =
        std::make_shared<Mobile>(Mobile{MobileType::Monster, 311, ZhiYe::YongShi, 490, 0, 0, 8, -5, 2});
    BattleRound action;
    action.attackPos = 2;
    action.skillId = 126;
    action.beAttackInfoAry = {{8, HitState::blocked, 495, 12}};
    action.assistInfoAry = {{1, 7}};
    action.addBufInfoAry = {{8, BuffType::Burning}};
    action.removeBufInfoAry = {{2, BuffType::Dizzy}};
    action.dotInfoAry = {{2, 5}};
    action.hotInfoAry = {{2, 6}};
    action.helpPartnerAry = {std::make_shared<Mobile>(Mobile{MobileType::Player, 8, 0, 900, 100, 0, 2, 900, 2})};
    action.angerChangeAry = {{2, 0}};
    battle.battleRoundAry = {{action}};

    const std::string bytes = engine::encode(packet::battleInfoOf(battle));
    // Numbers go low byte first, so 300 is 2c 01 00 00, and a list begins with its length in one
    // byte. A helper is sent without type or current life.
    EXPECT_EQ(bytes,
              "\x01\x2c\x01\0\0\x02\0\0\0"
              "\x02"
              "\x01\xd9\0\x02\x60\x05\0\0\xff\0\x03\x04\x54\x05\0\0"
              "\x02\x37\x01\x08\xea\x01\0\0\0\0\0\x02\0\0\0\0"
              "\x01\x01"
              "\x02\x7e\0"
              "\x01\x08\x04\xef\x01\0\0\x0c\0\0\0"
              "\x01\x01\x07\0\0\0"
              "\x01\x08\x01"
              "\x01\x02\x02"
              "\x01\x02\x05\0\0\0"
              "\x01\x02\x06\0\0\0"
              "\x01\x08\0\x02\x84\x03\0\0\x64\0\x02"
              "\x01\x02\0"s);

    packet::BattleInfo info;
    ASSERT_TRUE(engine::decode(bytes, info));
    const BattleData shown = packet::battleDataOf(info);
    ASSERT_TRUE(shown.mobilesInfoAry[2] && shown.mobilesInfoAry[8] && !shown.mobilesInfoAry[1]);
    EXPECT_EQ(shown.mobilesInfoAry[2]->CurHP, 1376) << "before the first action everybody is whole";
    EXPECT_EQ(shown.mobilesInfoAry[2]->LastHP, 1364);
    // The helper takes over position 2, so his last life is the one sent for that position, 1364
    // and not his own 900.
    EXPECT_EQ(shown.battleRoundAry.at(0).at(0).helpPartnerAry.at(0)->LastHP, 1364);
    // Only the sizes can match: the decoded fighter starts with 1376, where the original had 1364.
    EXPECT_EQ(engine::encode(packet::battleInfoOf(shown)).size(), bytes.size());

    // Position 13 is off the field and type 0 is no known type; decoding has to cope with both and
    // takes the second for a monster.
    info.mobilesInfoAry[0].Pos = 13;
    info.mobilesInfoAry[1].MobileType = 0;
    EXPECT_EQ(packet::battleDataOf(info).mobilesInfoAry[8]->MobileType, MobileType::Monster);
}

TEST(BattleRecord, ADodgedHitTakesNothing) {
    BattleData battle;
    battle.mobilesInfoAry[7] = std::make_shared<Mobile>(Mobile{.HP = 100, .Pos = 7, .CurHP = 100});
    BattleRound action;
    action.beAttackInfoAry = {{7, HitState::dodged, 60}, {7, 0, 30}};
    applyAction(battle, action);
    EXPECT_EQ(battle.mobilesInfoAry[7]->CurHP, 70);
}

TEST(BattleRecord, AHealComesAfterTheBlowThatBroughtIt) {
    BattleData battle;
    const auto fighter = [&](std::uint8_t pos, std::int64_t life) {
        battle.mobilesInfoAry[pos] = std::make_shared<Mobile>(Mobile{.HP = 1000, .Pos = pos, .CurHP = life});
        return battle.mobilesInfoAry[pos];
    };
    const auto striker = fighter(1, 200), struck = fighter(7, 1000), fallen = fighter(8, 100);
    const auto hardened = fighter(9, 500);
    BattleRound action;
    action.attackPos = 1;
    action.beAttackInfoAry = {{7, HitState::blocked, 600, 300}, {9, 0, 550}, {8, 0, 100}};
    action.hotInfoAry = {{1, 250}, {7, 300}, {9, 300}};
    applyAction(battle, action);
    // 200 - 300 stops at 0, and the heal then gives 250. Healing first would leave 150.
    EXPECT_EQ(striker->CurHP, 250) << "a counter has felled him, and his skill heals him";
    EXPECT_EQ(struck->CurHP, 700) << "healed by the last breath of who fell beside him";
    // 500 + 300 - 550 = 250; with the blow first he would have fallen.
    EXPECT_EQ(hardened->CurHP, 250) << "healed before a buff made the blow too hard for him";
    EXPECT_EQ(fallen->CurHP, 0);
}
