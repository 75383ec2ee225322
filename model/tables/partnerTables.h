#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/columnName.h"

// Rows of the partner tables in resource/xml, for client and server.

// partnertype.xml: a kind of partner. Its templates are his advance steps.
struct PartnerTypeRow {
    std::uint16_t itemID = 0;  // the `fuid` of its templates
    std::string name;
    std::uint8_t type = 0;                  // PartnerType, the race
    std::vector<std::uint16_t> xianyuanid;  // the bonds that he belongs to

    static constexpr engine::ColumnName columnNames[] = {{"itemID", "id"}};
};

// partnertemplate.xml: one advance step of a kind.
struct PartnerTemplateRow {
    std::uint16_t itemID = 0;
    std::uint16_t fuid = 0;
    std::uint8_t quality = 0;  // PartnerQuality
    std::uint8_t zhiYe = 0;    // ZhiYe, the class
    std::uint16_t zizhi = 0;   // aptitude
    std::string name;
    std::uint32_t HP = 0, Attack = 0, Defense = 0;              // at level 1
    std::uint32_t GrowHP = 0, GrowAttack = 0, GrowDefense = 0;  // for each further level
    std::uint16_t skillID = 0;
    std::uint16_t image = 0;
    std::uint8_t jinjie = 0;            // advance step, 0 to 7
    std::vector<std::uint16_t> tianfu;  // talents that are open at this step

    static constexpr engine::ColumnName columnNames[] = {
        {"itemID", "id"},   {"zhiYe", "class"},      {"Attack", "atk"},        {"Defense", "def"},
        {"GrowHP", "hp_v"}, {"GrowAttack", "atk_v"}, {"GrowDefense", "def_v"}, {"skillID", "skill"}};
};

// monster.xml
struct MonsterRow {
    std::uint16_t itemID = 0;
    std::string name;
    std::uint8_t zhiYe = 0;
    std::uint32_t HP = 0, Atk = 0, Def = 0;
    std::uint16_t Mingzhong = 0, Shanbi = 0, Baoji = 0, Gedang = 0;  // in hundredths of a percent
    std::uint8_t nuqi = 0;                                           // anger at the start
    std::uint16_t skill = 0;
    std::uint8_t isBoss = 0;
    std::uint16_t image = 0;

    static constexpr engine::ColumnName columnNames[] = {{"itemID", "id"}, {"zhiYe", "class"}, {"isBoss", "is_boss"}};
};

// kaexp.xml: what a partner of each quality needs to leave a level.
struct PartnerKaExpRow {
    std::uint16_t level = 0;
    std::uint32_t whiteexp = 0, greenexp = 0, blueexp = 0, purpleexp = 0, yellowexp = 0;
};

// advance.xml: what the advance to the step `cishu` takes.
struct AdvanceRow {
    std::uint8_t cishu = 0;
    std::uint8_t quality = 0;
    std::array<std::uint8_t, 3> type{};  // GetGameItemType
    std::array<std::uint16_t, 3> itemid{};
    std::array<std::uint32_t, 3> number{};
    std::uint8_t is_myself = 0;  // 1: also a second partner of his own kind
    std::uint16_t level = 0;
};

// fairymagic.xml: an affinity level of the generals of one class and quality.
struct FairyMagicRow {
    std::uint16_t id = 0;
    std::uint8_t zhiYe = 0;
    std::uint8_t quality = 0;
    std::uint16_t level = 0;
    std::uint32_t exp = 0;       // from the level below
    std::uint32_t totalexp = 0;  // from the start
    std::uint32_t add_attack = 0, add_def = 0, add_life = 0;
    std::uint32_t add_mingzhong = 0, add_shanbi = 0, add_gedang = 0, add_baoji = 0;
    std::uint8_t baoji = 0;  // chance in percent that a gift counts double

    static constexpr engine::ColumnName columnNames[] = {{"zhiYe", "class"}};
};

// tianfu.xml: a talent. Type 1 is a lasting gain in a property, type 2 acts in battle.
struct TianFuRow {
    std::uint16_t id = 0;
    std::uint8_t type = 0;
    std::string name;
    std::uint8_t buffid = 0;         // BuffType
    std::uint8_t buffgailv = 0;      // a draw from 1 to 100 must lie below
    std::uint8_t buffxishutype = 0;  // type 1: PlayerProperty
    std::uint32_t buffxishu = 0, buffxishu2 = 0;
    std::uint8_t huihe = 0;    // turns, 0 for the whole battle
    std::uint8_t atktime = 0;  // TianFuTouchType
    std::string des;
};

// xianyuan.xml: a bond between kinds of partners.
struct XianYuanRow {
    std::uint16_t xianyuanID = 0;
    std::string name;
    std::vector<std::uint16_t> PartnerTemplateTable;          // the kinds
    std::uint8_t propType = 0, propType2 = 0, propType3 = 0;  // PlayerProperty
    std::uint16_t propValue = 0, propValue2 = 0, propValue3 = 0;
    std::string des;
    std::uint32_t money = 0;  // reward in ingots

    static constexpr engine::ColumnName columnNames[] = {
        {"PartnerTemplateTable", "fuid"}, {"propType", "propType1"}, {"propValue", "propValue1"}};
};

// shengxing.xml: star exp of a star count.
struct ShengXingRow {
    std::uint8_t xingji = 0;
    std::uint32_t exp = 0;
};
