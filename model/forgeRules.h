#pragma once
#include <cstdint>
#include <vector>

#include "engine/gameTable.h"
#include "model/packets/forge.h"
#include "model/packets/reward.h"
#include "model/tables/forgeTables.h"
#include "model/tables/itemTables.h"

// What client and server reckon alike about equipment that grows.

inline const engine::GameTable<&StrengthExpInfo::lv> strengthExpInfoAry{"xml/strengthenexp.xml"};
inline const engine::GameTable<&EquipMaterialExp::equipQuality> equipMaterialExpAry{"xml/equipqualityexp.xml"};
inline const engine::GameTable<&EmbedgemLvInfo::lv> embedgemLvAry{"xml/embedgem.xml"};
inline const engine::GameTable<&EmbedgemInfo::gemTemplateID> embedgemInfoAry{"xml/embedgemlv.xml"};
inline const engine::GameTable<&XiLianXiaoHao::id> xiLianXiaoHaoAry{"xml/xilianxh.xml"};

// What a treasure gives to the one that eats it: its own worth, and all that it has eaten itself.
std::uint32_t materialExp(const ItemTemplateRow& treasure, int strengthenLv, std::uint32_t strengthenExp);

// The PlayerProperty that an attribute of equipment adds to (XiLianAddProType).
int propertyOf(int attribute);

// --- Reforging; nullptr for what can't be
const XiLianShangXian* findReforgeCaps(const ItemTemplateRow& piece, int strengthenLv);
// Nothing for a kind that there isn't.
std::vector<packet::Reward> reforgeCost(int kind, int times);
// Whether reforging or refining has made it better, or a result waits.
bool hasGained(const packet::Reforged& piece);
bool isReforgedToTheFull(const packet::Reforged& piece, const XiLianShangXian& caps);
// The player takes what waits, as far as the piece can hold it, or leaves it.
void decide(packet::Reforged& piece, bool replace, const XiLianShangXian* caps);

// --- Strengthening
// How far the player's level lets equipment grow. The furnace takes in nothing that has reached his level itself.
constexpr int highestStrengthening(int playerLv) { return 2 * playerLv; }

// --- For coins
inline constexpr int severalLevels = 10;  // at once
struct NextLevels {
    int count = 0;
    std::uint32_t price = 0;
};
// As many levels as are wanted, up to the last one allowed, and as the coins pay.
NextLevels nextLevels(const ItemTemplateRow& piece, int level, int wanted, int last, std::uint32_t coins = ~0u);
// For a treasure that eats another, which gives it that exp. Forge and furnace each have a way to reckon it, and
// nothing tells where the player stands: the lower price holds in both. Several cost no more at once than one by one.
std::uint32_t feedingPrice(const ItemTemplateRow& treasure, int level, std::uint32_t exp);

struct TreasureLevel {
    int level = 0;
    std::uint64_t exp = 0;  // towards the next one
};
// How far a treasure gets with so much exp. What is more waits until the player's level lets it grow on.
TreasureLevel grownBy(std::uint64_t exp, int level, int cap);

// --- Refining
constexpr int lastRefinement = 10;
constexpr int refiningLevel = 34;  // of the player
// nullptr for none: also at level 0, where nothing is gained yet.
const BaoWuJingLianInfo* findRefinement(const ItemTemplateRow& treasure, int level);
