#pragma once
#include <functional>

#include "model/battle/mobile.h"
#include "model/tables/battleTables.h"

class BattleMap;
class BattlePlayer;

// Whether a skill is an own partner's great one, which nobody else has.
bool isGreatSkill(const Mobile& caster, const SkillRow& skill);

// His anger breaks loose, he fills the screen, and the name of the skill strikes letter by letter. Then `ended` runs,
// and a night full of lines stays behind the fighters until hideCutIn().
void showCutIn(BattleMap& map, BattlePlayer& caster, const SkillRow& skill, std::function<void()> ended);
void hideCutIn(BattleMap& map);
