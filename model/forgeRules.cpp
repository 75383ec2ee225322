/*
 * Reckons what equipment costs and gains when it is strengthened, reforged or refined. The
 * functions change no shared state: they read tables, some indexed here by several columns at
 * once. For a treasure that eats another, materialExp gives the exp, feedingPrice the coins and
 * grownBy the levels reached. For reforging, findReforgeCaps yields the limits that
 * isReforgedToTheFull and decide measure against.
 */
#include "model/forgeRules.h"

#include <algorithm>
#include <functional>
#include <map>
#include <tuple>

#include "model/enumerations.h"
#include "model/itemRules.h"

namespace {

// Of two rows with the same type and level, the later one stays.
const engine::FromTables<std::map<std::pair<int, int>, XiLianShangXian>> reforgeCaps{+[] {
    std::map<std::pair<int, int>, XiLianShangXian> caps;
    for (const auto& row : engine::readTable<XiLianShangXian>("xml/xiliansx.xml")) caps[{row.zbtype, row.qhlv}] = row;
    return caps;
}};

const engine::FromTables<std::map<std::tuple<int, int, int>, BaoWuJingLianInfo>> refinements{+[] {
    std::map<std::tuple<int, int, int>, BaoWuJingLianInfo> levels;
    for (const auto& row : engine::readTable<BaoWuJingLianInfo>("xml/jinglian.xml"))
        levels[{row.bwtype, row.bwquality, row.jinglianlv}] = row;
    return levels;
}};

// Coins for the step to a level. The table of costs knows no scriptures: theirs stand beside their exp.
std::uint32_t stepCost(const ItemTemplateRow& piece, int level) {
    if (piece.subType != EquipmentType::JingShu) return strengthenCost(piece.subType, level, piece.quality);
    const StrengthExpInfo* const row = strengthExpInfoAry.find(static_cast<std::uint32_t>(level));
    // No row gives 0, which nextLevels takes as the end of the run.
    return row ? row->price : 0;
}

}  // namespace

std::uint32_t materialExp(const ItemTemplateRow& treasure, int strengthenLv, std::uint32_t strengthenExp) {
    // The treasure's own points come first; the exp of its quality counts only when they are 0.
    std::uint32_t exp = treasure.getPointCount;
    if (const auto* const row = exp ? nullptr : equipMaterialExpAry.find(treasure.quality)) exp = row->materialExp;
    if (const auto* const row = strengthExpInfoAry.find(static_cast<std::uint32_t>(strengthenLv))) exp += row->totalExp;
    return exp + strengthenExp;
}

std::uint32_t feedingPrice(const ItemTemplateRow& treasure, int level, std::uint32_t exp) {
    // At level 4 this is 2500. In 64 bits the product with pinji can't wrap before the smaller
    // price is chosen.
    const std::uint64_t inFurnace = std::uint64_t{500} * (static_cast<std::uint32_t>(level) + 1);
    return static_cast<std::uint32_t>(std::min(std::uint64_t{treasure.pinji} * exp, inFurnace));
}

int propertyOf(int attribute) {
    using namespace PlayerProperty;
    // The index isn't checked, so attribute must be from 0 to 7.
    constexpr int properties[] = {0, HP, Attack, Defence, Hit, Dodge, Critical, Block};
    return properties[attribute];
}

const XiLianShangXian* findReforgeCaps(const ItemTemplateRow& piece, int strengthenLv) {
    const bool serves = piece.type == ItemType::Equipment && piece.quality >= PartnerQuality::copper;
    return serves ? engine::lookUp(*reforgeCaps, std::pair<int, int>(piece.subType, strengthenLv)) : nullptr;
}

std::vector<packet::Reward> reforgeCost(int kind, int times) {
    std::vector<packet::Reward> costs;
    for (const auto& [id, row] : xiLianXiaoHaoAry.rows()) {
        if (row.xltype != kind || row.xltimes != times) continue;
        costs.push_back({row.itemtype1, row.itemid1, row.itemnum1});
        if (row.itemnum2) costs.push_back({row.itemtype2, row.itemid2, row.itemnum2});
    }
    return costs;
}

bool hasGained(const packet::Reforged& piece) {
    return piece.jinglianNum || piece.bReplaceAtt ||
           std::ranges::any_of(piece.attributes, [](const auto& attribute) { return attribute.kept > 0; });
}

bool isReforgedToTheFull(const packet::Reforged& piece, const XiLianShangXian& caps) {
    // A cap of 0 is met by whatever is kept.
    return std::ranges::equal(piece.attributes, caps.most, std::greater_equal{}, &packet::Reforged::Attribute::kept);
}

void decide(packet::Reforged& piece, bool replace, const XiLianShangXian* caps) {
    for (std::size_t i = 0; i < piece.attributes.size(); ++i) {
        auto& [kept, add] = piece.attributes[i];
        if (replace) {
            // A sum below 0 becomes 0. With a cap of 100, 120 kept and 10 added stay 120, while 30
            // lost leave 90. A cap of 0 clears the attribute; without caps the sum has no limit.
            const std::int64_t sum = std::max<std::int64_t>(std::int64_t{kept} + add, 0);
            // What a piece had gained at a higher level outlasts its rebirth.
            const std::int64_t most = !caps ? sum : caps->most[i] ? std::max(caps->most[i], kept) : 0;
            kept = static_cast<std::uint32_t>(std::min(sum, most));
        }
        // Cleared even when the result is left, so it can't be taken later.
        add = 0;
    }
    piece.bReplaceAtt = 0;
}

NextLevels nextLevels(const ItemTemplateRow& piece, int level, int wanted, int last, std::uint32_t coins) {
    NextLevels next;
    while (next.count < wanted && ++level <= last) {
        const std::uint32_t cost = stepCost(piece, level);
        // The price never exceeds the coins, so the subtraction can't wrap. With 100 coins and
        // steps of 40, two levels cost 80 and the third doesn't fit in 20.
        if (!cost || cost > coins - next.price) break;
        next.price += cost;
        ++next.count;
    }
    return next;
}

TreasureLevel grownBy(std::uint64_t exp, int level, int cap) {
    for (; level < cap; ++level) {
        // A row holds the exp for reaching its own level: the step from 3 reads row 4. At the cap,
        // exp may keep more than a step needs.
        const StrengthExpInfo* const next = strengthExpInfoAry.find(static_cast<std::uint32_t>(level) + 1);
        if (!next || exp < next->exp) break;
        exp -= next->exp;
    }
    return {level, exp};
}

const BaoWuJingLianInfo* findRefinement(const ItemTemplateRow& treasure, int level) {
    return level > 0
               ? engine::lookUp(*refinements, std::tuple<int, int, int>(treasure.subType, treasure.quality, level))
               : nullptr;
}
