#pragma once
#include <map>
#include <vector>

#include "model/battle/mobile.h"
#include "model/tables/battleTables.h"
#include "model/tables/partnerTables.h"

// A state that a fighter is in; buffCatalogue.cpp tells what each does.
struct BattleBuff {
    std::uint8_t BuffType = 0;
    int RemainRounds = 0;  // of its carrier's turns
    std::int64_t BufferModulus = 0, BufferModulus2 = 0;
    std::int64_t DotHurt = 0;       // taken each turn
    bool isTouchEffect = false;     // what happens only once has happened
    std::uint32_t arrival = 0;      // buffs are counted as they come
    bool followsShownBuff = false;  // the screen shows one of this kind since an earlier action
};

// A fighter with all that the rules need of him.
struct BattleMobilerData : Mobile {
    std::int64_t Attack = 0, Defense = 0;
    int Hit = 0, Dodge = 0, Critical = 0, Block = 0;       // in hundredths of a percent
    int StartCastValue = 2;                                // anger
    const SkillRow* Skill = nullptr;                       // what he does at four points of anger
    std::map<std::uint16_t, const SkillRow*> FaBaoSkills;  // of the treasures that he wears, by item
    std::vector<const TianFuRow*> tianfu;
    std::map<std::uint8_t, BattleBuff> BuffTable;  // at most one of each kind

    bool CheckHadBuff(std::uint8_t buffID) const { return BuffTable.contains(buffID); }
};
