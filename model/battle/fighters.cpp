/*
 * Turns table rows into fighters that a Fight can use: partners from their reckoned values,
 * monsters from the text of a wave. Skills and talents are handed over as pointers into the
 * tables, which must therefore outlive the fighters. Current life isn't set here; Fight::prepare()
 * fills it when the battle takes them in.
 */
#include "model/battle/fighters.h"

#include "engine/gameTable.h"
#include "engine/utils.h"
#include "model/tables/itemTables.h"
#include "model/tables/monsters.h"

namespace {

const engine::GameTable<&SkillRow::skillId> skills{"xml/skill.xml"};
const engine::GameTable<&TianFuRow::id> talents{"xml/tianfu.xml"};

bool isTreasure(const ItemTemplateRow& item) {
    return item.subType == EquipmentType::FaBao || item.subType == EquipmentType::JingShu;
}

Fight::Fighter monsterFighter(const MonsterRow& row, std::uint8_t pos) {
    const auto monster = std::make_shared<BattleMobilerData>();
    monster->MobileType = MobileType::Monster;
    monster->MobileItemID = row.itemID;
    monster->ZhiYe = row.zhiYe;
    monster->Pos = pos;
    monster->HP = row.HP;
    monster->Attack = row.Atk;
    monster->Defense = row.Def;
    monster->Hit = row.Mingzhong;
    monster->Dodge = row.Shanbi;
    monster->Critical = row.Baoji;
    monster->Block = row.Gedang;
    // Monsters may start with anger; with 4 or more, Battle() picks their skill in the first
    // action.
    monster->StartCastValue = row.nuqi;
    monster->Skill = skills.find(row.skill);
    return monster;
}

}  // namespace

Fight::Fighter partnerFighter(const BattlePartner& partner, std::uint8_t pos) {
    const PartnerTemplateRow& info = partner.partnerItemInfo;
    const auto fighter = std::make_shared<BattleMobilerData>();
    fighter->MobileType = MobileType::Player;
    fighter->MobileItemID = info.itemID;
    fighter->ZhiYe = info.zhiYe;
    fighter->Pos = pos;
    fighter->AtkSpeed = partner.AtkSpeed;
    fighter->xingJi = partner.xingJi;
    fighter->HP = partner.values.HP;
    fighter->Attack = partner.values.Attack;
    fighter->Defense = partner.values.Defense;
    fighter->Hit = partner.values.Hit;
    fighter->Dodge = partner.values.Dodge;
    fighter->Critical = partner.values.Critical;
    fighter->Block = partner.values.Block;
    fighter->Skill = skills.find(info.skillID);
    for (const std::uint16_t id : info.tianfu)
        if (const TianFuRow* talent = talents.find(id)) fighter->tianfu.push_back(talent);
    // Healers get none, as CheckFaBao() never lets them fire one.
    if (fighter->ZhiYe != ZhiYe::NaiMa)
        for (const ItemTemplateRow* item : partner.items)
            if (const SkillRow* skill = skills.find(item->skill); skill && isTreasure(*item))
                fighter->FaBaoSkills[item->itemID] = skill;
    return fighter;
}

// "<0,311><4,312>" gives monster 311 at place 7 and 312 at place 11, if the table has both. A slot
// named twice gives two fighters, of whom the battle keeps the later.
std::vector<Fight::Fighter> monsterFighters(std::string_view wave) {
    std::vector<Fight::Fighter> fighters;
    for (const std::string& entry : engine::split(wave, '>')) {
        const std::vector<std::string> fields = engine::split(entry, ',');
        double slot = 0, id = 0;
        // The number of fields is tested before they are read, and the range before the casts
        // below, which have no defined result for a number that doesn't fit.
        if (fields.size() != 2 || !fields[0].starts_with('<') || !engine::parseNumber(fields[0].substr(1), slot) ||
            !engine::parseNumber(fields[1], id) || slot < 0 || slot > 5 || id < 0 || id > 65535)
            continue;
        if (const MonsterRow* row = engine::lookUp(*monsters, static_cast<std::uint32_t>(id)))
            fighters.push_back(monsterFighter(*row, static_cast<std::uint8_t>(slot + 7)));
    }
    return fighters;
}
