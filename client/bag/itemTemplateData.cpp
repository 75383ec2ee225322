/*
 * Reads the item tables, links their rows to each other and answers lookups and questions about
 * composing. Shreds are attached to the treasures they make, and suits point at the items in the
 * template map instead of copying them. Whether something can be composed is found by walking
 * recipes down to their materials and comparing these with what the player holds. Each walk
 * carries a path of the items above it, which keeps circular recipes from recursing forever.
 */
#include "client/bag/itemTemplateData.h"

#include <algorithm>

#include "client/player/playerInfo.h"
#include "engine/lookUp.h"
#include "model/enumerations.h"

ItemTemplateDataModule itemTemplateData;

using engine::readTable;

namespace {

const GameTable<&ExpTemplate::level> levels{"xml/exptemplate.xml"};
const GameTable<&GemRemoveInfo::gemTemplateID> gems{"xml/gemremove.xml"};
// Rows with the same chestID gather in one chest, in the order they are read. The plus turns the
// lambda into a plain function pointer.
const FromTables<std::map<std::uint32_t, Chest>> chests{+[] {
    std::map<std::uint32_t, Chest> found;
    for (const auto& row : readTable<ChestRow>("xml/chest.xml")) {
        Chest& chest = found[row.chestID];
        chest.chestID = row.chestID;
        chest.itemAry.push_back({row.type, row.itemID, row.number});
    }
    return found;
}};

// Adds one for each of the three places where the partner wears this very item: 2 in the bag and
// one worn as a weapon make 3. A template of 0, or one the player has no partner of, leaves the
// bag's count alone.
int countOwned(std::uint16_t itemID, std::uint16_t partnerTemplateID) {
    int count = playerInfo.getBag().getPlayerItemNumByItemTemplateID(itemID);
    const auto partner = partnerTemplateID ? playerInfo.getPartnerByTemplate(partnerTemplateID) : nullptr;
    if (!partner) return count;
    for (const int place : {EquipmentType::Weapon, EquipmentType::Chest, EquipmentType::Necklace}) {
        const auto worn = partner->EquipmentBar.getPlayerItemByPos(place);
        if (worn && worn->ItemTemplateID == itemID) ++count;
    }
    return count;
}
}  // namespace

ItemTemplateDataModule::ItemTemplates ItemTemplateDataModule::readItemTemplates() {
    ItemTemplates items;
    for (auto& row : readTable<ItemTemplateRow>("xml/item.xml")) {
        // Copied before the row is moved from. If an id occurs twice, the later row replaces the
        // earlier one.
        const auto itemID = row.itemID;
        items[itemID] = {std::move(row), {}};
    }
    // Needs a pass of its own, since a shred may be read before its treasure. The stored pointers
    // stay good because a map's elements don't move when it grows or is itself moved; copying the
    // map would leave them pointing into the old one.
    for (const auto& [itemID, item] : items) {
        if (item.subType != ShredType::ShredType_BaoWu || !item.hechengwu) continue;
        ItemTemplate* const treasure = lookUp(items, item.hechengwu);
        if (treasure && treasure->type == ItemType::Equipment &&
            (treasure->subType == EquipmentType::FaBao || treasure->subType == EquipmentType::JingShu))
            treasure->faBaoLingJian.push_back(&item);
    }
    return items;
}

ItemTemplateDataModule::Suits ItemTemplateDataModule::readSuits() {
    Suits suits;
    // Walks the templates by rising id, so if two pieces of a suit share a subtype, the one with
    // the higher id stays. The suits point into the template map and depend on it staying in
    // place.
    for (const auto& [itemID, item] : *itemTemplateData.itemTemplateInfoAry)
        if (item.tzid && item.type == ItemType::Equipment) suits[item.tzid][item.subType] = &item;
    return suits;
}

std::map<std::uint32_t, SuitEffect> ItemTemplateDataModule::readSuitEffects() {
    std::map<std::uint32_t, SuitEffect> suits;
    for (const auto& row : readTable<SuitEffectRow>("xml/suiteffect.xml")) {
        SuitEffect& suit = suits[row.tzid];
        suit.tzid = row.tzid;
        // A suit is spread over several rows, one for each number of pieces; the first name that
        // isn't empty counts for all.
        if (suit.name.empty()) suit.name = row.name;
        auto& bonuses = suit.jianshuAry[row.jianshu];
        // Copies four pairs, the size of the bonus array, so the row's type and value arrays must
        // be at least that long.
        for (std::size_t i = 0; i < bonuses.size(); ++i) bonuses[i] = {row.proptype[i], row.propvalue[i]};
    }
    return suits;
}

const ItemTemplate* ItemTemplateDataModule::getItemTemplate(std::uint32_t itemID) const {
    return lookUp(*itemTemplateInfoAry, itemID);
}
const ItemTemplate* ItemTemplateDataModule::itemOf(const packet::Reward& reward) const {
    // The type is checked first, so that the id of another sort of reward isn't taken for an
    // item's.
    return reward.type == GetGameItemType::Item ? getItemTemplate(reward.itemID) : nullptr;
}
const EquipmentCompositeInfo* ItemTemplateDataModule::getEquipmentCompositeInfo(std::uint32_t equipmentID) const {
    return equipmentCompositeAry.find(equipmentID);
}
const ExpTemplate* ItemTemplateDataModule::getExpTemplate(int level) const {
    return levels.find(static_cast<std::uint32_t>(level));
}
const Chest* ItemTemplateDataModule::getChest(std::uint32_t chestID) const { return lookUp(*chests, chestID); }
const std::vector<Chest::Item>* ItemTemplateDataModule::getChestItemAry(std::uint32_t chestID) const {
    const Chest* const chest = getChest(chestID);
    return chest ? &chest->itemAry : nullptr;
}
const GemRemoveInfo* ItemTemplateDataModule::getGemInfoByTemplateID(std::uint32_t gemID) const {
    return gems.find(gemID);
}

std::vector<std::uint16_t> ItemTemplateDataModule::getParnterIDTableByItemID(std::uint32_t itemID) const {
    std::vector<std::uint16_t> kinds;
    for (const auto& addition : *specialEquipmentAddition)
        if (addition.itemID == itemID) kinds.push_back(addition.partnerTypeID);
    return kinds;
}

bool ItemTemplateDataModule::checkEquipmentCanComposite(std::uint16_t itemID, std::uint16_t partnerTemplateID) const {
    // Each question starts with an empty path; the recursion below fills and empties it.
    Path above;
    return canComposite(itemID, partnerTemplateID, above);
}

bool ItemTemplateDataModule::checkTreeHadComposite(std::uint16_t itemID, std::uint16_t partnerTemplateID,
                                                   int needed) const {
    Path above;
    return treeHadComposite(itemID, partnerTemplateID, needed, above);
}

// A recipe that needs itself, at any depth, can't be fulfilled that way.
bool ItemTemplateDataModule::canComposite(std::uint16_t itemID, std::uint16_t partnerTemplateID, Path& above) const {
    const auto* const recipe = getEquipmentCompositeInfo(itemID);
    if (!recipe || std::find(above.begin(), above.end(), itemID) != above.end()) return false;
    above.push_back(itemID);
    const auto materials = recipe->materials(true);
    // A recipe without materials passes, as all_of is true for an empty list. A material that
    // falls short passes if it can be composed at all: with 1 of 3 held, one workable recipe is
    // enough.
    const bool can = std::all_of(materials.begin(), materials.end(), [&](const auto& material) {
        return countOwned(material.itemID, partnerTemplateID) >= material.count ||
               canComposite(material.itemID, partnerTemplateID, above);
    });
    // Undoes the push, so the path holds only ancestors. Otherwise a material that two branches
    // share would look like a circle.
    above.pop_back();
    return can;
}

bool ItemTemplateDataModule::treeHadComposite(std::uint16_t itemID, std::uint16_t partnerTemplateID, int needed,
                                              Path& above) const {
    // Enough of an item ends the search here, without a look at its materials.
    if (countOwned(itemID, partnerTemplateID) >= needed) return false;
    // Starts a path of its own; the one passed in guards only this function's recursion.
    if (checkEquipmentCanComposite(itemID, partnerTemplateID)) return true;
    const auto* const recipe = getEquipmentCompositeInfo(itemID);
    if (!recipe || std::find(above.begin(), above.end(), itemID) != above.end()) return false;
    above.push_back(itemID);
    const auto materials = recipe->materials(true);
    // One branch is enough. Say A needs 2 B and 1 D, D has no recipe and none is held, and B needs
    // 3 C. With 1 B and 3 C, A can't be composed, but B is short and can be, so the answer for A
    // is true.
    const bool had = std::any_of(materials.begin(), materials.end(), [&](const auto& material) {
        return treeHadComposite(material.itemID, partnerTemplateID, material.count, above);
    });
    above.pop_back();
    return had;
}
