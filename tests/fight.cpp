/*
 * Runs small fights and compares them, as short texts, with the results the rules demand. Each row
 * of the two tables names the places taken, a function that changes the Field and the expected
 * text. GoesByTheRules builds a fresh Field per row, fightOn plays the wanted number of actions,
 * and describe turns each recorded action into text. Two further tests cover the limit of rounds
 * and a fight with real chance, which a seed must repeat exactly.
 */
#include "model/battle/fight.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "model/packets/battle.h"

// Fights without chance: bounds are equal, chances are 0 or 100. Everybody has 10000 points of life, an attack of 1000
// and a defence of 300, so that a normal attack takes 700 and the skill, with 200 percent, 1700.
namespace {

// Owns all that a fight points to: the fighters hold plain pointers to skill, treasure and the
// rows in talents. A Field therefore must not be copied or moved once it is built, and has to
// outlive the fight.
struct Field {
    explicit Field(std::initializer_list<int> places) {
        for (const int pos : places) {
            const auto fighter = std::make_shared<BattleMobilerData>();
            fighter->MobileType = MobileType::Player;
            fighter->Pos = static_cast<std::uint8_t>(pos);
            fighter->ZhiYe = ZhiYe::YongShi;
            fighter->HP = 10'000;
            fighter->Attack = 1000;
            fighter->Defense = 300;
            // So high that nobody misses by chance. A case that wants a miss sets Hit to 0 or
            // gives the target a Dodge of 20,000.
            fighter->Hit = 20'000;
            // All fighters share this one row, so what a case changes in the skill holds for both
            // sides.
            fighter->Skill = &skill;
            fighters.push_back(fighter);
        }
    }

    BattleMobilerData& operator[](int pos) {
        // The place must be taken: the result of find is used without a check.
        return **std::ranges::find(fighters, pos, [](const auto& fighter) { return fighter->Pos; });
    }
    // From the start on, or from each attack.
    void talent(int pos, BuffType::Value buff, std::uint32_t value = 0, std::uint32_t value2 = 0,
                std::uint8_t turns = 0, TianFuTouchType::Value when = TianFuTouchType::StartBattle) {
        // Each row has its own allocation, because the fighters keep its address while the vector
        // may grow and move its elements. With turns 1 a buff leaves at the end of its bearer's
        // turn, as "-1:9" shows; with 0 the rows below show none running out.
        auto& row = talents.emplace_back(std::make_unique<TianFuRow>());
        *row = {1, 2, "", buff, 101, 0, value, value2, turns, when};
        (*this)[pos].tianfu.push_back(row.get());
    }
    void skillGives(BuffType::Value buff, SkillBuffTarget::Value receiver, std::uint16_t value = 0,
                    std::uint8_t turns = 2) {
        // Changes only the skill, so nothing happens until somebody has the anger to use it. The
        // buff comes after the attack, unless a case sets buffJieDian afterwards.
        skill.buffID = buff;
        skill.buffgailv = 100;
        skill.buffTarget = receiver;
        skill.buffJieDian = BuffTouchStage::AfterAttack;
        skill.buffHuiHe = turns;
        skill.buffNumber = 6;
        skill.buffXishuValue = value;
    }
    // By the first on the left.
    void useSkill(SkillAttackRange::Value range = SkillAttackRange::Single, std::uint8_t number = 1) {
        // Four points of anger are enough for the skill in the first action. The others begin with
        // 2 and gain 2 by a normal attack, hence the many "1@4"; the skill sets the anger back to
        // 0.
        fighters.front()->StartCastValue = 4;
        skill.range = range;
        skill.number = number;
    }
    void treasureOf(int pos) { (*this)[pos].FaBaoSkills[40] = &treasure; }
    // One for each kind of attack; what they give does nothing.
    void threeTalents() {
        // Which of them come is told by the rows that use this: a normal attack brings one (43), a
        // skill two (15 and 43), and a skill whose buff weakens all three (37, 15 and 43). Go by
        // these numbers rather than by the names of the kinds.
        talent(1, BuffType::DouShan, 0, 0, 0, TianFuTouchType::SkillAttack);
        talent(1, BuffType::JinGu, 0, 0, 0, TianFuTouchType::NormalAttack);
        talent(1, BuffType::NuJin, 0, 0, 0, TianFuTouchType::AllAttack);
    }
    // A copy of the first fighter as he is at this moment, so what a case changes in him later
    // doesn't reach the assistant.
    void callAssistant() { assistant = std::make_shared<BattleMobilerData>(*fighters.front()); }

    // Both bounds of the strength are equal, which takes chance out of the damage: 200 percent of
    // 1000, less 300, is 1700.
    SkillRow skill{.skillId = 5, .range = SkillAttackRange::Single, .number = 1, .xiShu = 200, .xiShu2 = 200};
    SkillRow treasure{
        .skillId = 6, .range = SkillAttackRange::All, .number = 6, .xiShu = 150, .xiShu2 = 150, .gailv = 100};
    std::vector<std::unique_ptr<TianFuRow>> talents;
    std::vector<Fight::Fighter> fighters;
    Fight::Fighter assistant;
    std::map<int, int> life;  // what is left of it when the fight begins
    int actions = 1;
    // With target 0 the treasure strikes at full strength, 1500 less 300, which is 1200. With a
    // living target chosen the hits count: 10 bring 720 and 15 bring 960. If the target has died
    // the choice lapses and it is 1200 again.
    int target = 0, hits = 0;  // chosen by the player for the treasure
};

// "1s5>7:1700,8:0d +7:2 -7:1 7~50 1^20 1@4": fighter 1 strikes with skill 5, and 8 dodges; 7 gets buff 2 and loses 1,
// takes 50 and 1 gains 20 by buffs; the anger of 1 is 4. A blocked hit also tells the counter.
std::string describe(const BattleRound& action) {
    // The parts are grouped by kind and not by time: damage by buffs stands behind the hits even
    // where it came first.
    std::string text = std::to_string(action.attackPos);
    if (action.skillId) text += fmt::format("s{}", action.skillId);
    text += '>';
    for (const BeAttackInfo& hit : action.beAttackInfoAry) {
        // The first hit follows the '>' directly, the others get a comma. An action without hits
        // ends in a bare '>', as with the stunned in "1> -1:2".
        text += fmt::format("{}{}:{}", text.back() == '>' ? "" : ",", hit.Pos, hit.hurt);
        if (hit.stateValue & HitState::dodged) text += 'd';
        if (hit.stateValue & HitState::critical) text += 'c';
        if (hit.stateValue & HitState::blocked) text += fmt::format("b{}", hit.blockValue);
    }
    for (const BufInfo& buff : action.addBufInfoAry) text += fmt::format(" +{}:{}", buff.Pos, buff.bufId);
    for (const BufInfo& buff : action.removeBufInfoAry) text += fmt::format(" -{}:{}", buff.Pos, buff.bufId);
    for (const DotInfo& dot : action.dotInfoAry) text += fmt::format(" {}~{}", dot.Pos, dot.hurt);
    for (const HealInfo& heal : action.hotInfoAry) text += fmt::format(" {}^{}", heal.Pos, heal.addHp);
    for (const AngerChange& anger : action.angerChangeAry) text += fmt::format(" {}@{}", anger.Pos, anger.CurAnger);
    for (const auto& helper : action.helpPartnerAry) text += fmt::format(" enters:{}", helper->Pos);
    return text;
}

// All actions, then the life of all who are hurt.
std::string fightOn(Field& field) {
    // Always the same seed, though the rows are meant not to depend on it.
    engine::Random random(1);
    Fight fight(field.fighters, random, BattleRoundLimit, field.assistant);
    // Set after the Fight is built and before the first action. It reaches the fight because both
    // work on the same fighters.
    for (const auto& [pos, life] : field.life) field[pos].CurHP = life;
    std::string text;
    // Stops after the wanted number of actions, or earlier once the fight is decided.
    for (int done = 0; done < field.actions && !fight.record().battleResult;) {
        BattleMobilerData* attacker = fight.getAttacker();
        // Nobody is left to act in this round, so a new one begins. That isn't counted as an
        // action.
        if (!attacker) {
            fight.CreateNewRound();
            continue;
        }
        fight.Battle(*attacker, fight.CheckFaBao(*attacker), static_cast<std::uint8_t>(field.target), field.hits);
        // Battle has just added its action to the last round, so the back of the back is the one
        // to describe.
        text += (done++ ? " | " : "") + describe(fight.record().battleRoundAry.back().back());
    }
    // Lists whoever isn't at exactly full life, so also one with more than that: "1 has 10500".
    for (const auto& fighter : fight.record().mobilesInfoAry)
        if (fighter && fighter->CurHP != fighter->HP) text += fmt::format("; {} has {}", fighter->Pos, fighter->CurHP);
    if (fight.record().battleResult) text += fight.record().battleResult == BattleResult::Win ? "; won" : "; lost";
    return text;
}

// The places are an initializer_list, which doesn't own its numbers. They last here because the
// tables stand at namespace scope. The functions are plain pointers, so the lambdas can't capture
// anything.
struct Case {
    const char* what;
    std::initializer_list<int> places;
    void (*prepare)(Field&);
    const char* expected;
};

// Places 1 to 6 stand on the left and 7 to 12 on the right, three to a column. Numbers three apart
// share a lane, such as 2, 5, 8 and 11, which is why fighter 2 passes over 7 and strikes 11. When
// the own lane is empty the next one with somebody in it is taken: 1 strikes 8 if neither 7 nor 10
// is there.
const Case whomAndHow[] = {
    {"the back of one's own lane comes before other lanes", {2, 7, 11}, [](Field&) {}, "2>11:700 2@4; 11 has 9300"},
    {"a lane",
     {1, 8, 9, 11},
     [](Field& f) { f.useSkill(SkillAttackRange::Horizontal, 2); },
     "1s5>8:1700,11:1700 1@0; 8 has 8300; 11 has 8300"},
    {"front column",
     {6, 7, 9, 10},
     [](Field& f) { f.useSkill(SkillAttackRange::FrontGroup, 3); },
     "6s5>7:1700,9:1700 6@0; 7 has 8300; 9 has 8300"},
    {"back column, where nobody stands",
     {1, 8, 9},
     [](Field& f) { f.useSkill(SkillAttackRange::RearGroup, 3); },
     "1s5>8:1700,9:1700 1@0; 8 has 8300; 9 has 8300"},
    {"all, lane by lane",
     {3, 7, 8, 9, 12},
     [](Field& f) { f.useSkill(SkillAttackRange::All, 6); },
     "3s5>9:1700,12:1700,8:1700,7:1700 3@0; 7 has 8300; 8 has 8300; 9 has 8300; 12 has 8300"},
    {"as many as the skill says", {1, 7}, [](Field& f) { f.useSkill(SkillAttackRange::Random, 0); }, "1s5>"},
    {"most life",
     {1, 7, 8, 9},
     [](Field& f) { f.useSkill(SkillAttackRange::MaxHP, 1), f.life[7] = 9000; },
     "1s5>8:1700 1@0; 7 has 9000; 8 has 8300"},
    {"an unknown range",
     {1, 7, 8},
     [](Field& f) { f.useSkill(SkillAttackRange::Value(99), 6); },
     "1s5>7:1700 1@0; 7 has 8300"},
    {"the sides take turns",
     {1, 3, 5, 7, 8},
     [](Field& f) { f.actions = 6, f[7].ZhiYe = f[8].ZhiYe = ZhiYe::NaiMa; },
     "1>7:700 1@4 | 7>7:700 7@4 | 3>8:700 3@4 | 8>8:700 8@4 | 5>8:700 5@4 | 1s5>7:1700 1@0; 7 has 8300; 8 has 9300"},

    {"a skill that no table has",
     {1, 7},
     [](Field& f) { f.useSkill(), f[1].Skill = nullptr; },
     "1>7:700 1@6; 7 has 9300"},
    {"dodged", {1, 7}, [](Field& f) { f[7].Dodge = 20'000; }, "1>7:0d 1@4"},
    {"critical", {1, 7}, [](Field& f) { f[1].Critical = 20'000; }, "1>7:1050c 1@4; 7 has 8950"},
    {"blocked, never critical",
     {1, 7},
     [](Field& f) { f[1].Critical = f[7].Block = 20'000, f[7].Attack = 2000; },
     "1>7:350b850 1@4; 1 has 9150; 7 has 9650"},
    {"who falls to a counter strikes on",
     {1, 7, 8},
     [](Field& f) {
         // With 500 points of life he can't survive the counter of 850 from 7, yet 8 is still
         // struck for the full 1700 before the fight is lost.
         f.useSkill(SkillAttackRange::All, 6), f.life[1] = 500;
         // A block halves the hit, 1700 to 850. The counter is half as well: 2000 less 300 is
         // 1700, of which 850 come back.
         f[7].Block = 20'000, f[7].Attack = 2000;
     },
     "1s5>7:850b850,8:1700 1@0; 1 has 0; 7 has 9150; 8 has 8300; lost"},

    {"a healer heals the most wounded",
     {1, 2, 3, 7},
     [](Field& f) {
         // Healing is the attack without any defence taken off: 500 and 1000 make 1500. Fighter 3
         // is chosen because he lacks more than 2 does.
         f[1].ZhiYe = ZhiYe::NaiMa, f.life = {{2, 9000}, {3, 500}};
     },
     "1>3:1000 1@4; 2 has 9000; 3 has 1500"},
    {"not more than is missing, nor less than nothing",
     {1, 2, 7},
     [](Field& f) {
         // Fighter 1 stands 500 above full life, so what he lacks is negative and he must get 0
         // rather than lose anything. Fighter 2 lacks 2500.
         f.useSkill(SkillAttackRange::All, 6), f.life = {{1, 10'500}, {2, 7500}};
         // A critical healing by the skill would be 2000 and a half more, so 3000, and is cut to
         // the 2500 that are missing.
         f[1].ZhiYe = ZhiYe::NaiMa, f[1].Critical = 20'000;
     },
     "1s5>1:0c,2:2500c 1@0; 1 has 10500"},

    {"a treasure", {1, 7, 8}, [](Field& f) { f.treasureOf(1); }, "1s6>7:1200,8:1200 1@4; 7 has 8800; 8 has 8800"},
    {"its target chosen, 15 hits",
     {1, 7, 8, 9},
     [](Field& f) { f.treasureOf(1), f.target = 8, f.hits = 15, f.treasure.number = 3; },
     "1s6>8:960,7:960,9:960 1@4; 7 has 9040; 8 has 9040; 9 has 9040"},
    {"its target is the only one",
     {1, 7, 8},
     [](Field& f) { f.treasureOf(1), f.target = 8, f.hits = 10, f.treasure.number = 0; },
     "1s6>8:720 1@4; 8 has 9280"},
    {"armour keeps off what many hits add",
     {1, 7},
     [](Field& f) { f.treasureOf(1), f.target = 7, f.hits = 30, f[7].Defense = 5000; },
     "1s6>7:18 1@4; 7 has 9982"},
    {"its target has died",
     {1, 7, 8},
     [](Field& f) { f.treasureOf(1), f.target = 8, f.hits = 15, f.life[8] = 0; },
     "1s6>7:1200 1@4; 7 has 8800; 8 has 0"},
    {"not for the angry", {1, 7}, [](Field& f) { f.treasureOf(1), f.useSkill(); }, "1s5>7:1700 1@0; 7 has 8300"},
    {"nor the stunned", {1, 7}, [](Field& f) { f.treasureOf(1), f.talent(1, BuffType::Dizzy, 0, 0, 1); }, "1> -1:2"},

    {"talents of a normal attack, also when it misses",
     {1, 7},
     [](Field& f) { f.threeTalents(), f[1].Hit = 0; },
     "1>7:0d +7:43 1@4"},
    {"talents of a skill",
     {1, 7},
     [](Field& f) { f.threeTalents(), f.useSkill(); },
     "1s5>7:1700 +7:15 +7:43 1@0; 7 has 8300"},
    {"talents of a skill that weakens",
     {1, 7},
     [](Field& f) { f.threeTalents(), f.useSkill(), f.skillGives(BuffType::GuXin, SkillBuffTarget::EachHit); },
     "1s5>7:1700 +7:41 +7:37 +7:15 +7:43 1@0; 7 has 8300"},
    {"a skill without buff",
     {1, 7},
     [](Field& f) { f.useSkill(), f.skillGives(BuffType::Value(0), SkillBuffTarget::EachHit); },
     "1s5>7:1700 1@0; 7 has 8300"},
    {"a buff for the most wounded friend",
     {1, 2, 7},
     [](Field& f) { f.useSkill(), f.skillGives(BuffType::WuDi, SkillBuffTarget::MostWounded), f.life[2] = 9000; },
     "1s5>7:1700 +2:3 1@0; 2 has 9000; 7 has 8300"},
    {"a buff for friends",
     {1, 2, 7},
     [](Field& f) { f.useSkill(), f.skillGives(BuffType::WuDi, SkillBuffTarget::Friends); },
     "1s5>7:1700 +1:3 +2:3 1@0; 7 has 8300"},
    {"a buff before the attack counts this turn",
     {1, 7},
     [](Field& f) {
         // Ten percent on 1700 make 1870 in the very action that brings the buff. Its single turn
         // is then over, hence "-1:9" beside "+1:9".
         f.useSkill(), f.skillGives(BuffType::QiangXi, SkillBuffTarget::Actor, 10, 1);
         f.skill.buffJieDian = BuffTouchStage::BeforeAttack;
     },
     "1s5>7:1870 +1:9 -1:9 1@0; 7 has 8130"},
    {"a buff that ends and comes again isn't removed",
     {1, 7},
     [](Field& f) {
         // A healer alone on his side, so the skill goes to himself and the WuDi stays with him.
         // It makes the strike of 7 count 0 in between.
         f.useSkill(), f.skillGives(BuffType::WuDi, SkillBuffTarget::Actor, 0, 1), f.actions = 3;
         // Gives four points of anger with each attack, so that the skill comes again in the third
         // action. There the old WuDi would end while a new one comes: the text has "+1:3" but no
         // "-1:3".
         f.talent(1, BuffType::NuQiUp, 4, 0, 1, TianFuTouchType::AllAttack), f[1].ZhiYe = ZhiYe::NaiMa;
     },
     "1s5>1:0 +1:7 +1:3 -1:7 1@4 | 7>1:0 7@4 | 1s5>1:0 +1:7 +1:3 -1:7 1@4"},

    {"the assistant comes for the last of the fallen",
     {1, 2, 3, 7},
     [](Field& f) {
         // Both 1 and 3 are down, and the assistant, a copy of 1, takes place 3. He enters at the
         // end of the action and so isn't struck in it. In the next case the only fighter falls
         // first: the assistant is still noted as entering, but the fight is already lost.
         f.callAssistant(), f.life = {{1, 0}, {3, 0}}, f.actions = 2;
     },
     "2>7:700 2@4 enters:3 | 7>2:700 7@4; 1 has 0; 2 has 9300; 7 has 9300"},
    {"the assistant comes too late",
     {1, 7},
     [](Field& f) { f.callAssistant(), f.life[1] = 500, f.actions = 2; },
     "1>7:700 1@4 | 7>1:700 7@4 enters:1; 7 has 9300; lost"},
    {"both sides fall",
     {1, 7},
     [](Field& f) {
         // The strike takes exactly the 700 that 7 has left, and his GuiYuan takes the last 100 of
         // 1. With nobody standing on either side the left side loses.
         f.talent(7, BuffType::GuiYuan, 10), f.life = {{1, 100}, {7, 700}};
     },
     "1>7:700 1~100 1@4; 1 has 0; 7 has 0; lost"},
    {"poison fells the last",
     {1, 7},
     [](Field& f) {
         // The skill leaves 300 of 2000. The poison takes half of the 1700 at the turn of 7, which
         // kills him before he can strike: his action has no hits.
         f.useSkill(), f.skillGives(BuffType::ZhongDu, SkillBuffTarget::EachHit, 50), f.life[7] = 2000, f.actions = 2;
     },
     "1s5>7:1700 +7:4 1@0 | 7> 7~850; 7 has 0; won"},
};

// Each row isolates one kind of buff, or a few that belong together. The number in the text is
// that of the buff, and a share of 10 percent turns 700 into 770 or 630 and 1700 into 1870 or
// 1530.
const Case buffs[] = {
    {"Burning",
     {1, 7},
     [](Field& f) {
         // A quarter of the 1700 is 425, taken on each of the next two turns of 7. In all he loses
         // 1700, 425, 700 and 425, which leaves 6750.
         f.useSkill(), f.skillGives(BuffType::Burning, SkillBuffTarget::EachHit, 25), f.actions = 4;
         // Without anger at the start both his strikes are normal ones. With the usual 2 he would
         // have 4 after the first and use the skill.
         f[7].StartCastValue = 0;
     },
     "1s5>7:1700 +7:1 1@0 | 7>1:700 7~425 7@2 | 1>7:700 1@2 | 7>1:700 -7:1 7~425 7@4; 1 has 8600; 7 has 6750"},
    {"Dizzy",
     {1, 7},
     [](Field& f) { f.talent(7, BuffType::Dizzy, 0, 0, 1), f.actions = 2; },
     "1>7:700 1@4 | 7> -7:2; 7 has 9300"},
    {"WuDi", {1, 7}, [](Field& f) { f.talent(7, BuffType::WuDi), f.threeTalents(); }, "1>7:0 +7:43 1@4"},
    {"JinMo", {1, 7}, [](Field& f) { f.talent(1, BuffType::JinMo), f.useSkill(); }, "1>7:700 1@6; 7 has 9300"},
    {"JinNu", {1, 7}, [](Field& f) { f.talent(1, BuffType::JinNu); }, "1>7:700 1@2; 7 has 9300"},
    {"NuQiUp", {1, 7}, [](Field& f) { f.talent(1, BuffType::NuQiUp, 2); }, "1s5>7:1700 1@0; 7 has 8300"},
    {"NuQiDown",
     {1, 7},
     [](Field& f) { f.useSkill(), f.skillGives(BuffType::NuQiDown, SkillBuffTarget::EachHit, 1); },
     "1s5>7:1700 +7:8 1@0 7@1; 7 has 8300"},
    {"QiangXi", {1, 7}, [](Field& f) { f.talent(1, BuffType::QiangXi, 10); }, "1>7:770 1@4; 7 has 9230"},
    {"JianRen", {1, 7}, [](Field& f) { f.talent(7, BuffType::JianRen, 10); }, "1>7:630 1@4; 7 has 9370"},
    {"JianRen doesn't save",
     {1, 7},
     [](Field& f) { f.talent(7, BuffType::JianRen, 50), f.life[7] = 700; },
     "1>7:700 1@4; 7 has 0; won"},
    {"YaZhi",
     {1, 7, 8},
     [](Field& f) { f.talent(1, BuffType::YaZhi, 10), f.useSkill(SkillAttackRange::All, 6), f.life[8] = 9999; },
     "1s5>7:1700,8:1870 1@0; 7 has 8300; 8 has 8129"},
    {"BuQu",
     {1, 7, 8},
     [](Field& f) {
         // Fighter 7 has more life than the attacker's 9000 and takes 1870. Fighter 8 has just as
         // much and takes the plain 1700, so equality doesn't count.
         f.talent(1, BuffType::BuQu, 10), f.useSkill(SkillAttackRange::All, 6), f.life = {{1, 9000}, {8, 9000}};
     },
     "1s5>7:1870,8:1700 1@0; 1 has 9000; 7 has 8130; 8 has 7300"},
    {"MieShi",
     {1, 7, 8},
     [](Field& f) {
         // The same comparison from the other side: 7, with more life than the attacker, takes
         // only 1530, while 8 with equal life takes 1700.
         f.talent(7, BuffType::MieShi, 10), f.talent(8, BuffType::MieShi, 10), f.useSkill(SkillAttackRange::All, 6);
         f.life = {{1, 9000}, {8, 9000}};
     },
     "1s5>7:1530,8:1700 1@0; 1 has 9000; 7 has 8470; 8 has 7300"},
    {"YiZhi",
     {1, 7, 8},
     [](Field& f) {
         // Both bear the buff, but only the one at 9000 is spared a tenth; the one at full life
         // takes 1700.
         f.talent(7, BuffType::YiZhi, 10), f.talent(8, BuffType::YiZhi, 10), f.useSkill(SkillAttackRange::All, 6);
         f.life[8] = 9000;
     },
     "1s5>7:1700,8:1530 1@0; 7 has 8300; 8 has 7470"},
    {"JinGu, DouShan, NuJin",
     {1, 7},
     [](Field& f) {
         // Even with a value of 50 none of the three changes a normal strike, which is why
         // threeTalents can use them as mere marks.
         f.talent(1, BuffType::JinGu, 50), f.talent(7, BuffType::DouShan, 50), f.talent(1, BuffType::NuJin, 50);
     },
     "1>7:700 1@4; 7 has 9300"},
    {"KangYun",
     {1, 7},
     [](Field& f) {
         // The state is warded off altogether: the text has neither "+7:2" nor "-7:2".
         f.talent(7, BuffType::KangYun, 1), f.useSkill(), f.skillGives(BuffType::Dizzy, SkillBuffTarget::EachHit);
     },
     "1s5>7:1700 1@0; 7 has 8300"},
    {"KangYun, of a state that came twice",
     {1, 7},
     [](Field& f) {
         f.talent(7, BuffType::KangYun, 1), f.useSkill(), f.skillGives(BuffType::Dizzy, SkillBuffTarget::EachHit);
         // A second Dizzy in the same action, from a talent beside the one from the skill. Neither
         // may show.
         f.talent(1, BuffType::Dizzy, 0, 0, 1, TianFuTouchType::AllAttack);
     },
     "1s5>7:1700 1@0; 7 has 8300"},
    {"ShiXue",
     {1, 7, 8},
     [](Field& f) {
         // The two values pin an edge: with 17 the strike grows by 289 to 1989, with 18 it stays
         // at 1700.
         f.talent(7, BuffType::ShiXue, 17), f.talent(8, BuffType::ShiXue, 18), f.useSkill(SkillAttackRange::All, 6);
     },
     "1s5>7:1989,8:1700 1@0; 7 has 8011; 8 has 8300"},
    {"XiXue",
     {1, 2, 7},
     [](Field& f) { f.talent(1, BuffType::XiXue, 10), f.useSkill(), f.life[2] = 9900; },
     "1s5>7:1700 2^170 1@0; 7 has 8300"},
    {"WuYi",
     {1, 2, 3, 7},
     [](Field& f) {
         // Each living friend gets a tenth of the 1700, the attacker too. Being at full life he is
         // noted with 170 but doesn't rise above 10,000, and the fallen 3 gets nothing.
         f.talent(1, BuffType::WuYi, 10), f.useSkill(), f.life = {{2, 9000}, {3, 0}};
     },
     "1s5>7:1700 1^170 2^170 1@0; 2 has 9170; 3 has 0; 7 has 8300"},
    {"ZiYu, and what a healer gives is no hit",
     {1, 7},
     [](Field& f) {
         // The healing of 2000 brings another tenth of itself through ZiYu: 5000, 2000 and 200
         // make 7200.
         f.talent(1, BuffType::ZiYu, 10), f.useSkill(), f.life[1] = 5000;
         // These strengthen or double strikes and must leave healing alone: no 2200, no 'c' and no
         // second hit.
         f.talent(1, BuffType::QiangXi, 10), f.talent(1, BuffType::BaoLie), f.talent(1, BuffType::Batter);
         // With a value of 100 it would set a struck enemy on fire for sure, so the missing "+1:1"
         // means something.
         f.talent(1, BuffType::YanYang, 100), f[1].ZhiYe = ZhiYe::NaiMa;
     },
     "1s5>1:2000 1^200 1@0; 1 has 7200"},
    {"QiangShi",
     {1, 7, 8},
     [](Field& f) {
         // Felling 7 raises the attacker from 5000 to 6000. The gain shows only in the life at the
         // end, not as a '^' in the action. Fighter 8 keeps the fight from being decided.
         f.talent(1, BuffType::QiangShi, 10), f.life = {{1, 5000}, {7, 1}};
     },
     "1>7:700 1@4; 1 has 6000; 7 has 0"},
    {"FengXian",
     {1, 7, 8},
     [](Field& f) {
         // One point of life makes 7 fall at the first strike, and his falling gives his friend
         // 500.
         f.talent(7, BuffType::FengXian, 50), f.life = {{7, 1}, {8, 5000}};
     },
     "1>7:700 8^500 1@4; 7 has 0; 8 has 5500"},
    {"KangYong", {1, 7}, [](Field& f) { f.talent(7, BuffType::KangYong, 10); }, "1>7:630 1@4; 7 has 9370"},
    {"KangXia", {1, 7}, [](Field& f) { f.talent(7, BuffType::KangXia, 10); }, "1>7:700 1@4; 7 has 9300"},
    {"KangShu",
     {1, 7},
     [](Field& f) { f.talent(7, BuffType::KangShu, 10), f[1].ZhiYe = ZhiYe::ShuShi; },
     "1>7:630 1@4; 7 has 9370"},
    {"KeYong",
     {1, 7},
     [](Field& f) { f.talent(1, BuffType::KeYong, 10), f[7].ZhiYe = ZhiYe::XiaShi; },
     "1>7:700 1@4; 7 has 9300"},
    {"KeXia",
     {1, 7},
     [](Field& f) { f.talent(1, BuffType::KeXia, 10), f[7].ZhiYe = ZhiYe::XiaShi; },
     "1>7:770 1@4; 7 has 9230"},
    {"KeShu",
     {1, 7},
     [](Field& f) { f.talent(1, BuffType::KeShu, 10), f[7].ZhiYe = ZhiYe::ShuShi; },
     "1>7:770 1@4; 7 has 9230"},
    {"LiYong, LiXia",
     {1, 2, 7},
     [](Field& f) {
         // The share is added to the attack before the defence comes off: 1100 less 300 is 800,
         // not 770. For fighter 2, of the other kind, it is 1200 less 300. The next case shows
         // that fractions are dropped: 995 becomes 1094 and the strike 794.
         f.talent(1, BuffType::LiYong, 10), f.talent(1, BuffType::LiXia, 20), f[2].ZhiYe = ZhiYe::XiaShi;
         // No anger at the start keeps both strikes of 1 normal ones. Fighter 7 heals himself by
         // 300, so 10,000 less 800, 900 and 800 ends at 7800.
         f[1].StartCastValue = 0, f[7].Attack = 300, f[7].ZhiYe = ZhiYe::NaiMa, f.actions = 4;
     },
     "1>7:800 1@2 | 7>7:300 7@4 | 2>7:900 2@4 | 1>7:800 1@4; 7 has 7800"},
    {"LiShu",
     {1, 7},
     [](Field& f) { f.talent(1, BuffType::LiShu, 10), f[1].ZhiYe = ZhiYe::ShuShi, f[1].Attack = 995; },
     "1>7:794 1@4; 7 has 9206"},
    {"GuYong, GuXia, GuShu",
     {1, 7, 8, 9},
     [](Field& f) {
         // Here the defence grows, by a share for each kind: 330, 360 and 390 instead of 300. The
         // skill's 2000 thus becomes 1670, 1640 and 1610.
         f.talent(7, BuffType::GuYong, 10), f.talent(7, BuffType::GuXia, 20), f.talent(7, BuffType::GuShu, 30);
         f[8].ZhiYe = ZhiYe::XiaShi, f[9].ZhiYe = ZhiYe::ShuShi;
         // The first strike still takes the full 700 from 7; the raised defence shows only in the
         // fifth action, after 7 has had his turn. With an anger of 2 the attacker has his skill
         // ready by then.
         f[1].StartCastValue = 2, f.skill.range = SkillAttackRange::All, f.skill.number = 6, f.actions = 5;
         // They always miss, so 1 loses only the 700 from 7.
         f[8].Attack = f[9].Attack = 300, f[8].Hit = f[9].Hit = 0;
     },
     "1>7:700 1@4 | 7>1:700 7@4 | 8>1:0d 8@4 | 9>1:0d 9@4 | 1s5>7:1670,8:1640,9:1610 1@0; 1 has 9300; 7 has 7630; "
     "8 has 8360; 9 has 8390"},
    {"Batter, also against WuDi",
     {1, 7, 8},
     [](Field& f) {
         // After the skill everybody is struck again, with a normal attack. WuDi stops the first
         // hit on 7 but not the second.
         f.talent(1, BuffType::Batter), f.talent(7, BuffType::WuDi), f.useSkill(SkillAttackRange::All, 6);
         // Both hits are blocked, 850 and 350, but only the first is answered: the second has
         // "b0", and the attacker loses 850 once.
         f[8].Block = 20'000, f[8].Attack = 2000;
     },
     "1s5>7:0,8:850b850,7:700,8:350b0 1@0; 1 has 9150; 7 has 9300; 8 has 8800"},
    {"ShouXiu",
     {1, 7},
     [](Field& f) { f.talent(1, BuffType::ShouXiu, 10), f.actions = 3, f[1].StartCastValue = 0, f[7].Hit = 0; },
     "1>7:770 1@2 | 7>1:0d 7@4 | 1>7:700 1@4; 7 has 8530"},
    {"TongGui: all miss a turn, also who struck him down",
     {1, 2, 7, 8},
     [](Field& f) { f.talent(7, BuffType::TongGui, 10, 100), f.life[7] = 1, f[1].StartCastValue = 0, f.actions = 4; },
     "1>7:700 +1:2 +2:2 1~100 2~100 1@2 | 8>2:700 8@4 | 2> -2:2 | 1> -1:2; 1 has 9900; 2 has 9200; 7 has 0"},
    {"JieShu",
     {1, 7},
     [](Field& f) {
         // JieShu clears the two states that were there from the start, 5 and 6.
         f.talent(7, BuffType::JinMo), f.talent(7, BuffType::JinNu), f.talent(7, BuffType::JieShu), f.useSkill();
         // The new Dizzy isn't even noted as coming.
         f.skillGives(BuffType::Dizzy, SkillBuffTarget::EachHit);
     },
     "1s5>7:1700 -7:5 -7:6 1@0; 7 has 8300"},
    {"ShenYou",
     {1, 7},
     [](Field& f) { f.useSkill(), f.skillGives(BuffType::ShenYou, SkillBuffTarget::Actor, 50), f.life[1] = 9000; },
     "1s5>7:1700 +1:40 1^500 1@2; 1 has 9500; 7 has 8300"},
    {"ShenYou doesn't wake the dead",
     {1, 7, 8},
     [](Field& f) { f.useSkill(), f.skillGives(BuffType::ShenYou, SkillBuffTarget::EachHit, 50), f.life[7] = 1; },
     "1s5>7:1700 +7:40 1@0; 7 has 0"},
    {"GuXin, of a state that was there before",
     {1, 7},
     [](Field& f) {
         // He bears JinMo already and is given it again: the old one goes and no new one comes.
         f.talent(7, BuffType::JinMo), f.talent(7, BuffType::GuXin), f.useSkill();
         f.skillGives(BuffType::JinMo, SkillBuffTarget::EachHit);
     },
     "1s5>7:1700 -7:5 1@0; 7 has 8300"},
    {"GuBen",
     {1, 7},
     [](Field& f) { f.talent(7, BuffType::GuBen, 10), f.talent(7, BuffType::Dizzy); },
     "1>7:630 -7:2 1@4; 7 has 9370"},
    {"HuNu saves, and keeps the anger",
     {1, 7},
     [](Field& f) {
         // The 1700 are halved to 850. NuQiDown is noted as "+7:8", but no "7@" follows: compare
         // the row for NuQiDown, where his anger falls to 1.
         f.talent(7, BuffType::HuNu, 50), f.useSkill(), f.skillGives(BuffType::NuQiDown, SkillBuffTarget::EachHit, 1);
         // The 850 would still be more than his 100, yet he ends with 850 instead of falling.
         f.life[7] = 100;
     },
     "1s5>7:850 +7:8 1@0; 7 has 850"},
    {"TuXi",
     {1, 7},
     [](Field& f) { f.useSkill(), f.skillGives(BuffType::TuXi, SkillBuffTarget::EachHit, 3), f.actions = 2; },
     "1s5>7:1700 +7:2 +7:45 1@0 7@0 | 7> -7:2; 7 has 8300"},
    {"BaoLie",
     {1, 7},
     [](Field& f) { f.talent(1, BuffType::BaoLie), f[1].Attack = 341, f[7].Defense = 0; },
     "1>7:511c 1@4; 7 has 9489"},
    {"BaoLie against WuDi",
     {1, 7},
     [](Field& f) { f.talent(1, BuffType::BaoLie), f.talent(7, BuffType::WuDi); },
     "1>7:0c 1@4"},
    {"FengXue",
     {1, 2, 7},
     [](Field& f) { f.talent(2, BuffType::FengXue), f[1].ZhiYe = ZhiYe::NaiMa, f.life[2] = 5000; },
     "1>2:0 1@4; 2 has 5000"},
    {"GuiYuan",
     {1, 2, 7, 8},
     [](Field& f) { f.talent(7, BuffType::GuiYuan, 10), f.life[7] = 1; },
     "1>7:700 1~100 1@4; 1 has 9900; 7 has 0"},
    {"YanRe",
     {1, 7, 8},
     [](Field& f) {
         // Only the burning one, 8, takes a tenth more. His Burning has a value of 0, so it adds
         // no damage of its own.
         f.talent(1, BuffType::YanRe, 10), f.talent(8, BuffType::Burning), f.useSkill(SkillAttackRange::All, 6);
     },
     "1s5>7:1700,8:1870 1@0; 7 has 8300; 8 has 8130"},
    {"YanFu", {1, 7}, [](Field& f) { f.talent(7, BuffType::YanFu, 100); }, "1>7:700 +1:1 1@4; 7 has 9300"},
    {"YanYang", {1, 7}, [](Field& f) { f.talent(1, BuffType::YanYang, 100); }, "1>7:700 +7:1 1@4; 7 has 9300"},
    {"YuanHu",
     {1, 2, 7},
     [](Field& f) { f.talent(1, BuffType::YuanHu, 10), f.life[2] = 9000; },
     "1>7:700 2^70 1@4; 2 has 9070; 7 has 9300"},
};

}  // namespace

TEST(Fight, GoesByTheRules) {
    const auto check = [](const Case& row) {
        // A new Field for each row: prepare changes the skill and the fighters, and nothing of
        // that may reach the next one.
        Field field(row.places);
        row.prepare(field);
        EXPECT_EQ(fightOn(field), row.expected) << row.what;
    };
    std::ranges::for_each(whomAndHow, check);
    std::ranges::for_each(buffs, check);
}

TEST(Fight, IsLostAfterTheLastRound) {
    for (const int limit : {30, 5}) {
        Field field({1, 7});
        // Nobody ever hits, so only the limit can end the fight.
        field[1].Hit = field[7].Hit = 0;
        engine::Random random(1);
        Fight fight(field.fighters, random, limit);
        EXPECT_EQ(fight.toEnd().battleResult, BattleResult::Lose);
        // Exactly as many rounds as the limit allows are recorded, and running out of them is a
        // defeat for the left side.
        ASSERT_EQ(fight.record().battleRoundAry.size(), static_cast<std::size_t>(limit));
        EXPECT_EQ(fight.record().battleRoundAry.back().size(), 2u) << "the last round is fought to its end";
    }
}

TEST(Fight, IsTheSameWithTheSameSeed) {
    Field field({1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12});
    field.useSkill(SkillAttackRange::Random, 3);
    field.skillGives(BuffType::Burning, SkillBuffTarget::EachHit, 25);
    // The upper bound stays at 200, so the damage now varies: less the defence it lies between 900
    // and 1700. The 1300 and 1520 at the end are such values.
    field.skill.xiShu = 120;
    field.skill.buffgailv = 50;
    field.treasure.gailv = 40;
    for (const auto& fighter : field.fighters) {
        // These values leave hits, critical hits and blocks to chance, unlike in the tables above.
        fighter->Hit = 9500;
        fighter->Critical = fighter->Block = 1500;
        field.treasureOf(fighter->Pos);
        // Gives the places the values 1 to 4 in turn, so that every one of them occurs on both
        // sides.
        fighter->ZhiYe = static_cast<std::uint8_t>(fighter->Pos % 4 + 1);
    }
    engine::Random random(7);
    // Kept by value, because the Fight itself is gone at the end of this statement.
    const BattleData record = Fight(field.fighters, random).toEnd();
    // The number of rounds and the last action stand for the whole course. Drawing one random
    // number more, fewer or in another order is likely to change them, even where the rules stay
    // the same.
    EXPECT_EQ(record.battleRoundAry.size(), 8u);
    EXPECT_EQ(describe(record.battleRoundAry.back().back()), "12s5>3:1300,5:1520 +5:1 12~177 12@0");
}
