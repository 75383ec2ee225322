#pragma once
#include "engine/gameTable.h"
#include "model/tables/battleTables.h"

// What the battle screens look up. Nothing for an id without a row.
inline struct BattleSceneDataModule {
    const SkillRow* getSkillItemInfo(std::uint16_t skillID) const { return skillItemInfoAry.find(skillID); }
    const BuffRow* getBufItemInfo(std::uint8_t buffID) const { return bufItemInfoAry.find(buffID); }

    const engine::GameTable<&SkillRow::skillId> skillItemInfoAry{"xml/skill.xml"};
    const engine::GameTable<&BuffRow::bufId> bufItemInfoAry{"xml/buff.xml"};
} battleSceneData;
