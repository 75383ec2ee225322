/*
 * Names the places where a thing can be got by searching the game's tables, with one test for each
 * kind of place. whereFrom widens the thing to itself and its pieces, runs the tests over them and
 * joins the first places that fit. tellSource and tellWhere put that text into a sentence, or do
 * without it when no place is found.
 */
#include "client/bag/whereFrom.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/bag/itemTemplateData.h"
#include "client/furnace/baGuaLuData.h"
#include "client/tower/dengTianTaData.h"
#include "model/campaign.h"
#include "model/tables/shopTables.h"
#include "model/tables/trialTables.h"

namespace {

constexpr std::size_t inOneLine = 3;

const GameList<RefreshShopRow> littleShop{"xml/refreshshop.xml"};

bool isSold(const Reward& thing) {
    return std::ranges::any_of(*littleShop, [&](const RefreshShopRow& goods) {
        // Type and id have to match together, since things of different types may bear the same
        // id.
        return goods.Type == thing.type && goods.itemID == thing.itemID;
    });
}

bool isWon(int instanceType, const Reward& thing) {
    return std::ranges::any_of(campaign->drops, [&](const auto& entry) {
        const DropInfo& drop = entry.second;
        return drop.instanceType == instanceType && drop.itemType == thing.type && drop.itemID == thing.itemID;
    });
}

bool towerGives(const Reward& thing) {
    return std::ranges::any_of(dengTianTaData.getDTTAwardDataSet(), [&](const DTTAwardRow& row) {
        // Compared as pairs, so that the type of one award can't be matched with the id of
        // another.
        const std::pair wanted(thing.type, thing.itemID);
        return wanted == std::pair(row.award1type, row.award1id) || wanted == std::pair(row.award2type, row.award2id) ||
               wanted == std::pair(row.award3type, row.award3id);
    });
}

// Packs aren't looked for: they come as presents.
bool liesInChest(const Reward& thing) {
    return std::ranges::any_of(*itemTemplateData.itemTemplateInfoAry, [&](const auto& entry) {
        const ItemTemplate& item = entry.second;
        const bool chest = item.type == ItemType::ConsumableItem && item.subType == ConsumableItemType::Chest;
        // Null for what isn't a chest, so other items drop out at the check below.
        const auto* const things = chest ? itemTemplateData.getChestItemAry(item.itemID) : nullptr;
        return things && std::ranges::any_of(*things, [&](const Chest::Item& each) {
                   return each.itemType == thing.type && each.itemID == thing.itemID;
               });
    });
}

bool isComposed(const Reward& thing) {
    const EmbedgemInfo* const gem =
        thing.type == GetGameItemType::Item ? baGuaLuData.getEmbedgemInfo(thing.itemID) : nullptr;
    // A gem whose preGemTemplateID is 0 isn't made from another one, so composing is no source of
    // it.
    return gem && gem->preGemTemplateID;
}

bool isSnatched(const Reward& thing) {
    const ItemTemplate* const item = itemTemplateData.itemOf(thing);
    return item && item->type == ItemType::Shred && item->subType == ShredType::ShredType_BaoWu;
}

// A treasure comes in pieces. Who has the first of them can snatch the others.
std::vector<Reward> piecesOf(const Reward& thing) {
    const ItemTemplate* const item = itemTemplateData.itemOf(thing);
    // The thing itself is in the list, so one without pieces needs no special case later.
    std::vector<Reward> pieces{thing};
    if (item)
        for (const auto* const shard : item->faBaoLingJian) pieces.push_back({thing.type, shard->itemID, 1});
    return pieces;
}

}  // namespace

std::string whereFrom(const Reward& thing) {
    if (thing.type == GetGameItemType::Point) return "";  // its description tells
    const std::vector<Reward> pieces = piecesOf(thing);
    // One piece is enough: if the shop sells just the second piece of a treasure, the shop is
    // named for the treasure.
    const auto any = [&](auto gives) { return std::ranges::any_of(pieces, gives); };
    const auto isWonIn = [&](int type) { return any([=](const Reward& piece) { return isWon(type, piece); }); };
    // The order decides what is dropped when more than inOneLine places fit: if 西天取经, 夺宝, 仙家小店 and
    // 宝箱 all do, 宝箱 is left out.
    const std::pair<const char*, bool> all[] = {
        {"西天取经", isWonIn(InstanceType::common)},
        {"精英副本", isWonIn(InstanceType::special)},
        {"夺宝", any(isSnatched)},
        {"活动副本", isWonIn(InstanceType::activity)},
        {"三族试炼", isWonIn(trialDrops)},
        {"仙家小店", any(isSold)},
        {"登天塔", any(towerGives)},
        {"宝箱", any(liesInChest)},
        {"宝石合成", any(isComposed)},
    };
    std::vector<const char*> places;
    for (const auto& [place, gives] : all)
        if (gives && places.size() < inOneLine) places.push_back(place);
    return fmt::format("{}", fmt::join(places, "、"));
}

std::string tellSource(const Reward& thing) {
    const std::string places = whereFrom(thing);
    return places.empty() ? "" : "来自 " + places;
}

std::string tellWhere(std::string_view missing, const Reward& thing) {
    const std::string places = whereFrom(thing);
    return places.empty() ? std::string(missing) : fmt::format("{}，{}里有", missing, places);
}
