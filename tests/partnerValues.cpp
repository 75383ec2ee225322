/*
 * Works out one partner's values at two levels from a small template and four invented talents,
 * and checks which talents count. All numbers are set here, so the results can be followed by
 * hand.
 */
#include "model/partnerValues.h"

#include <gtest/gtest.h>

#include "model/enumerations.h"

TEST(PartnerValues, GrowWithLevelAndLastingTalents) {
    PartnerTemplateRow info;
    info.zhiYe = ZhiYe::XiaShi;
    info.HP = 1000;
    info.GrowHP = 50;
    info.Attack = 300;
    info.tianfu = {1, 2, 3};

    std::vector<TianFuRow> talents(4);
    for (std::uint16_t id = 1; id <= 4; ++id) {
        talents[id - 1u].id = id;
        talents[id - 1u].type = 1;
        talents[id - 1u].buffxishu = 10;
    }
    talents[0].buffxishutype = PlayerProperty::HP;
    talents[1].buffxishutype = PlayerProperty::Critical;
    talents[2].buffxishutype = PlayerProperty::Attack;
    talents[2].type = 2;                                // acts only in battle
    talents[3].buffxishutype = PlayerProperty::Attack;  // someone else's

    const PartnerValues first = partnerValues(info, 1, talents);
    const PartnerValues values = partnerValues(info, 11, talents);
    EXPECT_EQ(first.HP, 1100u);
    // Ten levels add 10 * 50 to the 1000, and the talent adds ten percent: 1500 * 1.1 = 1650. At
    // level 1 there is no growth yet, hence 1100.
    EXPECT_EQ(values.HP, 1650u);
    EXPECT_EQ(values.Attack, 300u);
    // For Critical the same 10 is added as it is, not as a percentage.
    EXPECT_EQ(values.Critical, partnerValues(info, 11, {}).Critical + 10);
    EXPECT_GT(combatPower(values), combatPower(first));
}
