#include "client/bag/whereFrom.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "client/bag/itemTemplateData.h"
#include "client/campaign/instanceData.h"
#include "client/furnace/baGuaLuData.h"
#include "client/menu/menuData.h"
#include "client/menu/wayIn.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/shops/shopData.h"
#include "client/tower/dengTianTaData.h"
#include "model/campaign.h"
#include "model/recruitRules.h"
#include "model/smeltingRules.h"
#include "model/tables/shopTables.h"
#include "model/tables/trialTables.h"

namespace {

constexpr std::size_t inOneLine = 3;
constexpr const char* farCampaign = "西天取经";  // somewhere in it

const GameList<RefreshShopRow> littleShop{"xml/refreshshop.xml"};

bool isSold(const Reward& thing) {
    return std::ranges::any_of(*littleShop, [&](const RefreshShopRow& goods) {
        return goods.Type == thing.type && goods.itemID == thing.itemID;
    });
}

// Whoever looks at a thing in a shop isn't told to wait for another one. The server names all shops' goods at the
// login.
bool isOffered(int coinType, const Reward& thing) {
    return std::ranges::any_of(shopData.getShopItemDataByType(coinType), [&](const ShopGoods* goods) {
        return goods->Type == thing.type && goods->itemID == thing.itemID;
    });
}

bool isWon(int instanceType, const Reward& thing) {
    return std::ranges::any_of(campaign->drops, [&](const auto& entry) {
        const DropInfo& drop = entry.second;
        return drop.instanceType == instanceType && drop.itemType == thing.type && drop.itemID == thing.itemID;
    });
}

const DTTAwardRow* floorWith(const Reward& thing) {
    const auto& floors = dengTianTaData.getDTTAwardDataSet();
    const auto floor = std::ranges::find_if(floors, [&](const DTTAwardRow& row) {
        const std::pair wanted(thing.type, thing.itemID);
        return wanted == std::pair(row.award1type, row.award1id) || wanted == std::pair(row.award2type, row.award2id) ||
               wanted == std::pair(row.award3type, row.award3id);
    });
    return floor == floors.end() ? nullptr : &*floor;
}

// Each chest takes a key of its own, and heroes' own weapons lie in one that only the tower's high floors give. Packs
// aren't looked for: they come as presents.
std::string chestWith(const std::vector<Reward>& pieces) {
    for (const auto& [itemID, item] : *itemTemplateData.itemTemplateInfoAry) {
        const bool chest = item.type == ItemType::ConsumableItem && item.subType == ConsumableItemType::Chest;
        const auto* const things = chest ? itemTemplateData.getChestItemAry(itemID) : nullptr;
        const bool holds = things && std::ranges::any_of(*things, [&](const Chest::Item& each) {
                               return std::ranges::any_of(pieces, [&](const Reward& piece) {
                                   return each.itemType == piece.type && each.itemID == piece.itemID;
                               });
                           });
        if (!holds) continue;
        const DTTAwardRow* const floor = floorWith({GetGameItemType::Item, item.itemID});
        return item.quality == PartnerQuality::gold && floor
                   ? fmt::format("登天塔{}层的{}", floor->layer, item.itemName)
                   : item.itemName;
    }
    return "";
}

bool isComposed(const Reward& thing) {
    const EmbedgemInfo* const gem =
        thing.type == GetGameItemType::Item ? baGuaLuData.getEmbedgemInfo(thing.itemID) : nullptr;
    return gem && gem->preGemTemplateID;
}

// The fire leaves it of treasures.
bool isSmelted(const Reward& thing) {
    return thing.type == GetGameItemType::Item &&
           (thing.itemID == copperForTreasures || thing.itemID == leafForScriptures);
}

bool isSnatched(const Reward& thing) {
    const ItemTemplate* const item = itemTemplateData.itemOf(thing);
    return item && item->type == ItemType::Shred && item->subType == ShredType::ShredType_BaoWu;
}

bool isGuest(const Reward& thing) {
    const PartnerItemInfo* const partner =
        thing.type == GetGameItemType::Partner ? partnerInfoData.getPartnerItemInfo(thing.itemID) : nullptr;
    return partner && visitsInn(*partner);
}

// Partners and what they wear may come in pieces. Who has the first one of a treasure can snatch the others.
std::vector<Reward> piecesOf(const Reward& thing) {
    std::vector<Reward> pieces{thing};
    if (thing.type == GetGameItemType::Partner) pieces.push_back({GetGameItemType::PartnerShred, thing.itemID, 1});
    if (thing.type == GetGameItemType::Item)
        for (const auto& [itemID, item] : *itemTemplateData.itemTemplateInfoAry)
            if (item.type == ItemType::Shred && item.subType != ShredType::ShredType_Partner &&
                item.hechengwu == thing.itemID)
                pieces.push_back({thing.type, item.itemID, 1});
    return pieces;
}

// The common stages that the player has won where it may drop.
std::vector<const Stage*> wonStagesWith(const Reward& piece) {
    auto stages = instanceData.getDropInstances(piece);
    std::erase_if(stages, [](const Stage* stage) {
        return stage->instanceType != InstanceType::common || stage->instanceID > playerInfo.getCompleteInstanceID();
    });
    return stages;
}

// As a sentence names it: "火焰山的岩浆溪".
std::string nameOf(const Stage& stage) {
    const std::string& land = stage.sceneName;  // and its part
    return fmt::format("{}的{}", land.substr(0, land.find("·")), stage.instanceName);
}

// Of hundreds of stages, each partner and each piece of equipment lies in a few: the one that pays most now.
std::string campaignWith(const std::vector<Reward>& pieces) {
    const ItemTemplate* const item = itemTemplateData.itemOf(pieces.front());
    if (!item || item->type == ItemType::Equipment)
        for (const Reward& piece : pieces)
            if (const auto stages = wonStagesWith(piece); !stages.empty())
                return nameOf(**std::ranges::max_element(
                    stages, {}, [](const Stage* stage) { return instanceData.paysNow(*stage); }));
    return farCampaign;
}

}  // namespace

std::string whereFrom(const Reward& thing, const std::string& elite) {
    if (thing.type == GetGameItemType::Point) return "";  // its description tells
    const std::vector<Reward> pieces = piecesOf(thing);
    const auto any = [&](auto gives) { return std::ranges::any_of(pieces, gives); };
    const auto isWonIn = [&](int type) { return any([=](const Reward& piece) { return isWon(type, piece); }); };
    const std::string campaignStage = campaignWith(pieces);
    const std::string chest = chestWith(pieces);
    // Of all the inn's guests hardly ever the wanted one comes: whatever else is within reach stands before it.
    const bool far = isGuest(thing) && campaignStage == farCampaign;
    const struct {
        const char* name;
        bool gives;
        int system = 0;  // that has to be open, if any
    } all[] = {
        {campaignStage.c_str(), !far && isWonIn(InstanceType::common)},
        {elite.c_str(), !far && isWonIn(InstanceType::special), SysytemID::JingYinFuBen},
        {"夺宝", any(isSnatched), SysytemID::DuoBao},
        {"活动副本", isWonIn(InstanceType::activity), SysytemID::ActivityInstance},
        {"三族试炼", isWonIn(trialDrops), SysytemID::ShiLian},
        {"聚宝盆", isOffered(PlayerPoint::PT_YuanBao, thing)},
        {"玉牌商店", isOffered(PlayerPoint::PT_YuPai, thing), SysytemID::Area},
        {"荣誉商店", isOffered(PlayerPoint::PT_RongYu, thing), SysytemID::FengShenBang},
        {"仙家小店", any(isSold), SysytemID::RefreshShop},
        {"炼化炉", isSmelted(thing), SysytemID::BaGuaLu},
        {"登天塔", any(floorWith), SysytemID::ShiLian},
        {chest.c_str(), !chest.empty()},
        {"宝石合成", any(isComposed), SysytemID::BaGuaLu},
        {"仙馆", isGuest(thing)},
        {farCampaign, far && isWonIn(InstanceType::common)},
    };
    std::vector<const char*> places;
    std::map<std::uint32_t, const char*> later;  // by the level that opens them
    for (const auto& [name, gives, system] : all) {
        if (!gives) continue;
        if (opensLater(system))
            later.emplace(menuData.getOpenSystemInfo(system)->openValue, name);
        else if (places.size() < inOneLine)
            places.push_back(name);
    }
    if (places.empty() && !later.empty())
        return fmt::format("{}级开启的{}", later.begin()->first, later.begin()->second);
    return fmt::format("{}", fmt::join(places, "、"));
}

std::string tellSource(const Reward& thing, const std::string& elite) {
    const std::string places = whereFrom(thing, elite);
    return places.empty() ? "" : "来自 " + places;
}

std::string tellWhere(std::string_view missing, const Reward& thing) {
    const std::string places = whereFrom(thing);
    return places.empty() ? std::string(missing) : fmt::format("{}，{}里有", missing, places);
}
