/*
 * Converts a fight between BattleData, which the program works on, and BattleInfo, which travels
 * as a packet. battleInfoOf packs and battleDataOf unpacks; both copy the fighters first and then
 * walk the rounds action by action. There and back is not the same again: the packet describes
 * whoever held a place at the start but gives the last HP of whoever held it at the end, and
 * battleDataOf leaves replaced unset.
 */
#include "model/packets/battle.h"

#include <algorithm>
#include <limits>

#include "model/enumerations.h"

namespace packet {

BattleInfo battleInfoOf(const BattleData& battle) {
    BattleInfo info{battle.battleResult, battle.leftBattlePower, battle.rightBattlePower, {}, {}};
    for (const auto& last : battle.mobilesInfoAry) {
        if (!last) continue;
        // Clamped before the cast to the unsigned field: a CurHP of -5 would wrap to 4294967291,
        // and goes out as 0 instead.
        const auto lastHP = std::clamp<std::int64_t>(last->CurHP, 0, std::numeric_limits<std::uint32_t>::max());
        const Mobile& first = battle.replaced && battle.replaced->Pos == last->Pos ? *battle.replaced : *last;
        info.mobilesInfoAry.push_back({first.MobileType, first.MobileItemID, first.Pos, first.HP, first.AtkSpeed,
                                       first.xingJi, first.CurAnger, static_cast<std::uint32_t>(lastHP)});
    }
    for (const auto& round : battle.battleRoundAry) {
        auto& actions = info.battleRoundAry.emplace_back();
        for (const BattleRound& action : round) {
            actions.push_back({action, {}, action.angerChangeAry});
            for (const auto& helper : action.helpPartnerAry)
                actions.back().helpPartnerAry.push_back(
                    {helper->MobileItemID, helper->Pos, helper->HP, helper->AtkSpeed, helper->CurAnger});
        }
    }
    return info;
}

BattleData battleDataOf(const BattleInfo& info) {
    BattleData battle{info.battleResult, info.leftBattlePower, info.rightBattlePower, {}, {}};
    for (const BattleInfo::Fighter& fighter : info.mobilesInfoAry) {
        // The place comes from the packet and serves as an index, so one outside the array is
        // skipped, and so is 0. If two fighters name the same place, the later one stays.
        if (fighter.Pos < 1 || fighter.Pos >= battle.mobilesInfoAry.size()) continue;
        const std::uint8_t type = fighter.MobileType == MobileType::Player ? MobileType::Player : MobileType::Monster;
        battle.mobilesInfoAry[fighter.Pos] =
            std::make_shared<Mobile>(Mobile{type, fighter.MobileItemID, 0, fighter.HP, fighter.AtkSpeed, fighter.xingJi,
                                            fighter.Pos, fighter.HP, fighter.CurAnger, fighter.LastHP});
    }
    for (const auto& actions : info.battleRoundAry) {
        auto& round = battle.battleRoundAry.emplace_back();
        for (const BattleInfo::Action& action : actions) {
            round.push_back({action.action, {}, action.angerChangeAry, {}, {}});
            for (const BattleInfo::HelpPartner& helper : action.helpPartnerAry) {
                if (helper.Pos < 1 || helper.Pos >= battle.mobilesInfoAry.size()) continue;
                // A helper's record has no last HP. It is taken from the fighter on his place, so
                // the fighters must be filled in before the rounds.
                const auto& before = battle.mobilesInfoAry[helper.Pos];
                round.back().helpPartnerAry.push_back(std::make_shared<Mobile>(
                    Mobile{MobileType::Player, helper.MobileItemID, 0, helper.HP, helper.AtkSpeed, 0, helper.Pos,
                           helper.HP, helper.CurAnger, before ? before->LastHP : 0}));
            }
        }
    }
    return battle;
}

}  // namespace packet
