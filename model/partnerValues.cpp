/*
 * Builds a partner's own values in three steps, growth by level, ratings by profession, then
 * talents, and condenses such values into a single power number. Talents come last because their
 * percentages must work on the grown values.
 */
#include "model/partnerValues.h"

#include <algorithm>

#include "model/enumerations.h"

namespace {

// Talents of another type are passed over here.
constexpr std::uint8_t lastingGain = 1;

void add(PartnerValues& values, std::uint8_t property, std::uint32_t gain) {
    // Gains on the same property compound: 1000 with 10 percent twice becomes 1100, then 1210.
    // Ratings below take the gain as plain points instead.
    const auto percent = [&](std::uint32_t& value) { value += value * gain / 100; };
    const auto rating = [&](std::uint16_t& value) { value = static_cast<std::uint16_t>(value + gain); };
    switch (property) {
        case PlayerProperty::HP:
            return percent(values.HP);
        case PlayerProperty::Attack:
            return percent(values.Attack);
        case PlayerProperty::Defence:
            return percent(values.Defense);
        case PlayerProperty::Hit:
            return rating(values.Hit);
        case PlayerProperty::Dodge:
            return rating(values.Dodge);
        case PlayerProperty::Critical:
            return rating(values.Critical);
        case PlayerProperty::Block:
            return rating(values.Block);
    }
}

}  // namespace

PartnerValues partnerValues(const PartnerTemplateRow& info, int level, const std::vector<TianFuRow>& talentTable) {
    // Level 1 has the bare template values. Lower levels count as 1, which keeps the unsigned
    // result from wrapping.
    const auto levels = static_cast<std::uint32_t>(std::max(level, 1) - 1);
    PartnerValues values{info.HP + info.GrowHP * levels, info.Attack + info.GrowAttack * levels,
                         info.Defense + info.GrowDefense * levels};
    // Other professions keep the defaults.
    switch (info.zhiYe) {
        case ZhiYe::YongShi:
            values.Block = 500;
            break;
        case ZhiYe::XiaShi:
            values.Dodge = 300, values.Critical = 800;
            break;
        case ZhiYe::ShuShi:
            values.Critical = 500;
            break;
        case ZhiYe::NaiMa:
            values.Critical = 300;
            break;
    }
    for (const TianFuRow& talent : talentTable)
        if (talent.type == lastingGain && std::ranges::find(info.tianfu, talent.id) != info.tianfu.end())
            add(values, talent.buffxishutype, talent.buffxishu);
    return values;
}

std::uint32_t combatPower(const PartnerValues& values) {
    // A Hit of 9500 is the neutral point. Less lowers the power, but the factor below can't fall
    // under 10500.
    const int ratings = (values.Hit - 9500) + values.Dodge + values.Critical + values.Block;
    const std::uint64_t base = values.HP / 4 + values.Attack + values.Defense;
    // With HP 4000, Attack 300, Defense 200 and Block 500, base is 1500 and the result 1500 *
    // 20500 / 20000 = 1537, rounded down.
    return static_cast<std::uint32_t>(base * static_cast<std::uint64_t>(20000 + ratings) / 20000);
}
