/*
 * Picks and orders what furnace and forge offer, and looks up rows of their tables. The module has
 * no state: each list is built at the call from the player's bag or partners, so it shows them as
 * they are then and has to be fetched again after a change. Lists from the bag take two steps, as
 * fromBag filters the items and sorted puts them in order by a rank. The entries are shared
 * pointers to the player's own items, not copies.
 */
#include "client/furnace/baGuaLuData.h"

#include <algorithm>
#include <array>
#include <tuple>

#include "client/bag/itemTemplateData.h"
#include "client/player/playerInfo.h"
#include "model/enumerations.h"
#include "model/quests.h"

BaGuaLuDataModule baGuaLuData;

namespace {

using Item = std::shared_ptr<PlayerItem>;

bool isEquipment(const PlayerItem& item) { return item.ItemTemplateInfo.type == ItemType::Equipment; }
bool isWhetstone(const PlayerItem& item) { return item.ItemTemplateInfo.subType == ConsumableItemType::JingShi; }

// Of the bag's own positions: what a full bag holds beyond them waits.
template <class Wanted>
std::vector<Item> fromBag(Wanted wanted) {
    std::vector<Item> items;
    for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable)
        if (pos <= GameContainer::Capacity && wanted(*item)) items.push_back(item);
    return items;
}

// Whatever comes first has the smaller rank.
template <class Rank>
std::vector<Item> sorted(std::vector<Item> items, Rank rank) {
    // Stable, so items of equal rank stay in the order of the bag's table.
    std::ranges::stable_sort(items, {}, [rank](const Item& item) { return rank(*item); });
    return items;
}

auto byWorth(const PlayerItem& item) {
    // Compared from left to right, and the minus puts high values first: quality 4 at +3 comes
    // before quality 4 at +1, and both before quality 3 at any level. Experience is widened to a
    // signed type, so that the minus is a true one.
    return std::tuple(-item.ItemTemplateInfo.quality, -item.StrengthenLv, -std::int64_t{item.StrengthenExp});
}

auto asMaterial(const PlayerItem& item) {
    const ItemTemplate& info = item.ItemTemplateInfo;
    using Rank = std::array<std::int64_t, 5>;
    // The first number sets the group: 0 for whetstones, 1 for equipment, 2 for the rest. The
    // fixed size lets all three compare, as entries left out are 0. A whetstone of quality 3 gives
    // {0, -3, id, 0, 0}; equipment of subtype 1, quality 4, at +2 gives {1, 1, -4, -2, minus its
    // experience}.
    if (isWhetstone(item)) return Rank{0, -info.quality, item.ItemID};
    if (!isEquipment(item)) return Rank{2, item.ItemTemplateID};
    return Rank{1, info.subType, -info.quality, -item.StrengthenLv, -std::int64_t{item.StrengthenExp}};
}

// Gems that a quest has paid for it aren't called into equipment before.
bool questAsksToCompose() {
    // There may be no such quest. Once its count is reached, say 3 of 3, gems may be called into
    // equipment again.
    const MainTask* const quest = getMainTask(playerInfo.getCurTaskID());
    return quest && quest->condition == TaskConditionType::TCT_HeChengBaoShi &&
           playerInfo.getCurTaskValue() < quest->number;
}

}  // namespace

const StrengthExpInfo* BaGuaLuDataModule::getStrengthEquipExp(int level) const {
    return strengthExpInfoAry.find(static_cast<std::uint32_t>(level));
}
const EquipMaterialExp* BaGuaLuDataModule::getEquipMaterialExp(int quality) const {
    return equipMaterialExpAry.find(static_cast<std::uint32_t>(quality));
}
const EmbedgemLvInfo* BaGuaLuDataModule::getEmbedgemLvInfo(int gemLv) const {
    return embedgemLvAry.find(static_cast<std::uint32_t>(gemLv));
}
const EmbedgemInfo* BaGuaLuDataModule::getEmbedgemInfo(std::uint16_t gemTemplateID) const {
    return embedgemInfoAry.find(gemTemplateID);
}
std::vector<const EmbedgemInfo*> BaGuaLuDataModule::getEmbedgemInfoByLv(int gemLv) const {
    std::vector<const EmbedgemInfo*> gems;
    // Rows are keyed by template, not by level, so this goes through the whole table.
    for (const auto& [templateID, gem] : embedgemInfoAry.rows())
        if (gem.gemLv == gemLv) gems.push_back(&gem);
    return gems;
}

std::vector<std::shared_ptr<Partner>> BaGuaLuDataModule::getEquipPartnerAry() const {
    std::vector<std::shared_ptr<Partner>> partners;
    for (const auto& partner : playerInfo.getSortPartnerAry())
        if (partner->EquipmentBar.Count() > 0) partners.push_back(partner);
    return partners;
}

BaGuaLuDataModule::Items BaGuaLuDataModule::getBagBaoShiEquipAry() const {
    return sorted(
        fromBag([](const PlayerItem& item) { return isEquipment(item) && !item.BaoShiTemplateIDAry.empty(); }),
        byWorth);
}

BaGuaLuDataModule::Items BaGuaLuDataModule::getBaoShiAry() const {
    // Among gems of one quality the higher id comes first: of 7 and 9, it is 9.
    return sorted(
        fromBag([](const PlayerItem& item) { return item.ItemTemplateInfo.type == ItemType::EmbedGem; }),
        [](const PlayerItem& gem) { return std::tuple(gem.ItemTemplateInfo.quality, -std::int64_t{gem.ItemID}); });
}

bool BaGuaLuDataModule::takes(const PlayerItem& piece, const PlayerItem& gem) const {
    // The piece keeps only template ids, so the kind of each gem in it is looked up. An id without
    // a template blocks nothing, and a piece without gems takes any.
    return std::ranges::none_of(piece.BaoShiTemplateIDAry, [&](std::uint16_t gemID) {
        const ItemTemplate* const other = itemTemplateData.getItemTemplate(gemID);
        return other && other->subType == gem.ItemTemplateInfo.subType;
    });
}

bool BaGuaLuDataModule::anyGemFits() const {
    // Fetched once, as each call filters and sorts the bag anew. With no gems the answer is false.
    const Items gems = getBaoShiAry();
    const auto lacksOne = [&](const auto& worn) {
        return std::ranges::any_of(gems, [&](const Item& gem) { return takes(*worn.second, *gem); });
    };
    // The quest is asked first, which spares the search through all that is worn.
    return !questAsksToCompose() && std::ranges::any_of(getEquipPartnerAry(), [&](const auto& partner) {
        return std::ranges::any_of(partner->EquipmentBar.PlayerItemTable, lacksOne);
    });
}

BaGuaLuDataModule::Items BaGuaLuDataModule::getBagEquipTypeAry(int subType) const {
    // With one subtype let in, the order among equipment comes down to quality, level and
    // experience.
    return sorted(fromBag([=](const PlayerItem& item) {
                      return isWhetstone(item) || (isEquipment(item) && item.ItemTemplateInfo.subType == subType);
                  }),
                  asMaterial);
}

BaGuaLuDataModule::Items BaGuaLuDataModule::getBaGuaLuBagData() const {
    return sorted(fromBag([](const PlayerItem&) { return true; }), asMaterial);
}
