#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/columnName.h"

// Rows of the battle tables in resource/xml, for client and server.

// skill.xml: what a fighter does with four points of anger, or what his treasure does.
struct SkillRow {
    std::uint16_t skillId = 0;
    std::string name;
    std::string des;

    std::uint8_t range = 0;               // SkillAttackRange
    std::uint8_t number = 0;              // of targets, where the range reaches more
    std::uint16_t xiShu = 0, xiShu2 = 0;  // the hit or heal in percent of the attack is drawn between them
    std::uint8_t buffID = 0;              // BuffType, 0 for none
    std::uint8_t buffgailv = 0;           // its chance in percent
    std::uint8_t buffTarget = 0;          // who gets it: SkillBuffTarget
    std::uint8_t buffNumber = 0;          // how many friends get it
    std::uint8_t buffJieDian = 0;         // friends get it BeforeAttack or AfterAttack (BuffTouchStage)
    std::uint8_t buffHuiHe = 0;           // how many of its carrier's turns it lasts
    std::uint16_t buffXishuValue = 0, buffXishuValue2 = 0;
    std::uint8_t gailv = 0;  // chance in percent that a treasure fires

    // How it looks and sounds.
    std::string image;         // effect layout in skill/
    std::uint8_t kongzhi = 0;  // 0 on each target, 1 one effect over the whole field, 2 on the first target
    bool isShake = false;      // the battlefield
    std::string music;
    std::string yinxiao;                // the voice at the cut-in
    std::vector<std::string> yujiazai;  // pictures in skillnew/ to load before the fight

    static constexpr engine::ColumnName columnNames[] = {
        {"name", "skillname"}, {"range", "atkrange"}, {"buffXishuValue", "buffxishuvalue1"}, {"isShake", "is_shake"}};
};

namespace SkillBuffTarget {
enum Value : std::uint8_t { EachHit = 1, Actor = 2, MostWounded = 3, Friends = 4 };
}

// buff.xml: how a buff looks. What it does stands in model/battle.
struct BuffRow {
    std::uint8_t bufId = 0;  // BuffType
    std::string name;
    std::string image;     // effect layout in buff/; empty if nothing shows
    bool isChixu = false;  // the effect stays until the buff ends

    static constexpr engine::ColumnName columnNames[] = {
        {"bufId", "buffid"}, {"name", "buffname"}, {"isChixu", "is_chixu"}};
};

// fanpai.xml: what lots can hold that are drawn after a fight.
struct FanPaiInfo {
    std::uint16_t id = 0;
    std::uint8_t itemType = 0;  // GetGameItemType
    std::uint16_t itemID = 0;
    std::uint32_t number = 0;
};
