// The item tables of the game itself: what they name has to exist, or a screen stays empty and a chest gives nothing.
#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>
#include <set>
#include <tuple>

#include "client/bag/itemTemplateData.h"
#include "client/bag/listItemType.h"
#include "engine/lookUp.h"
#include "model/campaign.h"
#include "model/enumerations.h"
#include "model/packets/shop.h"
#include "model/shopRules.h"
#include "model/tables/festivalTables.h"
#include "model/tables/systemTables.h"
#include "model/tables/timesTables.h"
#include "model/towerRules.h"

using engine::readTable;

namespace {

struct Skill {
    std::uint32_t skillid = 0;
};
// Serves two tables, partnertemplate.xml and partnertype.xml, as both are keyed by a column named
// id.
struct PartnerKind {
    std::uint32_t id = 0;
};

// Collects one column of a table, picked by a pointer to the member. A set drops repeated values
// and answers quickly whether a key exists.
template <class Row>
std::set<std::uint32_t> keys(const char* table, std::uint32_t Row::*key) {
    std::set<std::uint32_t> found;
    for (const Row& row : readTable<Row>(table)) found.insert(row.*key);
    return found;
}

struct ItemTables : testing::Test {
    // Read anew for each test, as the fixture is built for each.
    const std::set<std::uint32_t> partners = keys("xml/partnertemplate.xml", &PartnerKind::id);
};

}  // namespace

TEST_F(ItemTables, ItemsNameOnlyWhatExists) {
    const auto skills = keys("xml/skill.xml", &Skill::skillid);
    std::set<std::uint32_t> pictures;
    // Lines of the form "icon 12 ..." give picture 12; other lines are passed over. If the file
    // can't be opened, the set stays empty and the items fail, so a lost list can't go unnoticed.
    std::ifstream list("resource/art/itemIcons.txt");
    for (std::string line; std::getline(list, line);)
        if (line.starts_with("icon ")) pictures.insert(static_cast<std::uint32_t>(std::stoul(line.substr(5))));

    const auto& items = *itemTemplateData.itemTemplateInfoAry;
    // Has to stop the test: with an empty table the loop below would check nothing and pass, and
    // rbegin would have no element to point to.
    ASSERT_GE(items.size(), 500u);
    // Keys of a map are unique and sorted, so with ids that start at 1 the last one equals the
    // count. With 500 items and a last id of 501, one number is left out.
    EXPECT_EQ(items.rbegin()->first, items.size()) << "the ids have a gap";
    for (const auto& [id, item] : items) {
        // Puts the item's id and name into each failure reported from this pass of the loop.
        SCOPED_TRACE(std::to_string(id) + " " + item.itemName);
        EXPECT_TRUE(pictures.contains(item.image)) << "nobody draws picture " << item.image;
        EXPECT_TRUE(item.quality >= 1 && item.quality <= 5);
        EXPECT_FALSE(item.des.empty());
        // 0 means that the item has no skill.
        EXPECT_TRUE(!item.skill || skills.contains(item.skill));
        // A set that an item names needs both its effect and exactly four pieces; 0 means that the
        // item belongs to none.
        if (item.tzid) {
            EXPECT_TRUE(itemTemplateData.suiteffectInfoAry->contains(item.tzid));
            EXPECT_EQ(itemTemplateData.suitEquipInfoAry->at(item.tzid).size(), 4u);
        }
        // Compared as two truths, so it fails both for a gem without gem data and for gem data on
        // something that is no gem.
        EXPECT_EQ(itemTemplateData.getGemInfoByTemplateID(id) != nullptr, item.type == ItemType::EmbedGem);
        // The meaning of hechengwu depends on the type. On a partner's shred it is a partner, on
        // other shreds a piece of equipment, and on anything else the key that goes with it, where
        // 0 means none. The partner's case has to come first, because the next branch takes all
        // remaining shreds.
        if (item.type == ItemType::Shred && item.subType == ShredType::ShredType_Partner) {
            EXPECT_TRUE(partners.contains(item.hechengwu));
        } else if (item.type == ItemType::Shred) {
            const auto* const whole = itemTemplateData.getItemTemplate(item.hechengwu);
            EXPECT_TRUE(whole && whole->type == ItemType::Equipment);
        } else if (item.hechengwu) {
            const auto* const key = itemTemplateData.getItemTemplate(item.hechengwu);
            EXPECT_TRUE(key && key->type == ItemType::ConsumableItem && key->subType == ConsumableItemType::Key);
        }
        // Again checked both ways: a pack or chest without contents fails, and so do contents
        // listed for an item that can't be opened.
        const bool opens = item.type == ItemType::ConsumableItem &&
                           (item.subType == ConsumableItemType::Pack || item.subType == ConsumableItemType::Chest);
        EXPECT_EQ(itemTemplateData.getChest(id) != nullptr, opens) << "chest.xml";
    }
    // The treasure screen always offers these four.
    for (const int id : {37, 38, 41, 42}) EXPECT_FALSE(itemTemplateData.getItemTemplate(id)->faBaoLingJian.empty());
}

TEST_F(ItemTables, OtherTablesNameOnlyWhatExists) {
    const auto exists = [](std::uint32_t item) { return itemTemplateData.getItemTemplate(item) != nullptr; };
    for (const auto& [id, recipe] : *itemTemplateData.equipmentCompositeAry) {
        EXPECT_TRUE(exists(id)) << "recipe for item " << id;
        // A count of 0 would make the material free, so its existence alone isn't enough.
        for (const auto& material : recipe.materials())
            EXPECT_TRUE(exists(material.itemID) && material.count > 0) << "recipe for item " << id;
    }
    const auto kinds = keys("xml/partnertype.xml", &PartnerKind::id);
    for (const auto& addition : *itemTemplateData.specialEquipmentAddition)
        EXPECT_TRUE(exists(addition.itemID) && kinds.contains(addition.partnerTypeID)) << addition.name;
    for (const auto& line : readTable<ChestRow>("xml/chest.xml")) {
        // The type decides what itemID means: an item, a kind of point no higher than
        // PT_XiLianShi, or else a partner.
        const bool known = line.type == GetGameItemType::Item    ? exists(line.itemID)
                           : line.type == GetGameItemType::Point ? line.itemID <= PlayerPoint::PT_XiLianShi
                                                                 : partners.contains(line.itemID);
        EXPECT_TRUE(exists(line.chestID) && known && line.number > 0) << "chest " << line.chestID;
    }
    // Looks for each level by itself, so that a gap in the middle is found as well as a short
    // table.
    for (int level = 1; level <= 121; ++level) EXPECT_TRUE(itemTemplateData.getExpTemplate(level)) << level;
}

TEST_F(ItemTables, NothingIsGivenThatNoScreenLists) {
    // Tells whether the player can find on some screen what he was given. Points and partners pass
    // at once, since they don't lie in a tab. Gems and treasure parts pass even where tabOf knows
    // no tab for them. The id has to have a template, because it is read directly.
    const auto isListed = [](std::uint8_t type, std::uint32_t id) {
        if (type != GetGameItemType::Item) return true;
        const ItemTemplate& item = *itemTemplateData.getItemTemplate(id);
        const bool treasurePart = item.type == ItemType::Shred && item.subType == ShredType::ShredType_BaoWu;
        return item.type == ItemType::EmbedGem || treasurePart || tabOf(item) != ListItemType::None;
    };
    for (const auto& line : readTable<ChestRow>("xml/chest.xml"))
        EXPECT_TRUE(isListed(line.type, line.itemID)) << "chest " << line.chestID << ", item " << line.itemID;
    for (const auto& goods : readTable<packet::ShopItemList::Goods>("server/shopGoods.xml"))
        EXPECT_TRUE(isListed(goods.Type, goods.itemID)) << "goods " << goods.id;
    // One row holds several awards, which awardsOf takes apart.
    for (const auto& row : readTable<DTTAwardRow>("xml/dttaward.xml"))
        for (const auto& award : awardsOf(row))
            EXPECT_TRUE(isListed(award.type, award.itemID)) << "tower, layer " << row.layer;
}

TEST_F(ItemTables, NothingIsSoldForNothing) {
    for (const auto& [itemID, item] : *itemTemplateData.itemTemplateInfoAry) {
        const auto tab = tabOf(item);
        // Consumables under XiaoHaoPin and items without a tab are exempt; whatever else a tab
        // shows needs a price above 0.
        const bool isSold = tab != ListItemType::None && tab != ListItemType::XiaoHaoPin;
        EXPECT_TRUE(!isSold || item.price > 0) << item.itemName;
    }
}

// What stands crossed out on a bag is no more than its contents cost in the shop.
TEST_F(ItemTables, AGiftBagIsCheaperThanWhatLiesInIt) {
    const auto goods = readTable<packet::ShopItemList::Goods>("server/shopGoods.xml");
    // Values one line of a chest in ingots, at the cheapest offer in the shop. If 10 pieces cost
    // 50, a line of 4 is worth 50 * 4 / 10 = 20. Game tokens are valued at the fixed rate instead,
    // so 5000 of them are worth 5.
    const auto worth = [&](const ChestRow& line) {
        constexpr double coinsForAnIngot = 1000;  // sold as strings of coins
        if (line.type == GetGameItemType::Point && line.itemID == PlayerPoint::PT_GameToken)
            return line.number / coinsForAnIngot;
        // 0 means that no offer has been found yet. Something never sold for ingots keeps it and
        // adds nothing to the contents, which makes the check stricter rather than looser.
        double least = 0;
        for (const auto& each : goods) {
            if (each.coinType != PlayerPoint::PT_YuanBao || each.Type != line.type || each.itemID != line.itemID)
                continue;
            // The cast comes before the division, or 50 * 1 / 100 would be cut down to 0.
            const double price = static_cast<double>(each.price) * line.number / each.count;
            if (!least || price < least) least = price;
        }
        return least;
    };
    for (const auto& bag : readTable<VipGiftBag>("xml/vipgiftbag.xml")) {
        if (!bag.price) continue;
        double contents = 0;
        for (const auto& line : readTable<ChestRow>("xml/chest.xml"))
            if (line.chestID == bag.itemId) contents += worth(line);
        // The two checks form a chain: price < sourcePrice <= contents. A bag for 80 with 100
        // crossed out passes if its contents cost 100 and fails if they cost 99.
        EXPECT_LT(bag.price, bag.sourcePrice) << "VIP " << int{bag.vipLevel};
        EXPECT_LE(bag.sourcePrice, contents) << "VIP " << int{bag.vipLevel};
    }
}

// Whoever could buy as much as he likes would never have to rest.
TEST_F(ItemTables, NoShopSellsStaminaWithoutALimit) {
    for (const auto& goods : readTable<packet::ShopItemList::Goods>("server/shopGoods.xml")) {
        if (goods.Type != GetGameItemType::Item) continue;
        const ItemTemplate& item = *itemTemplateData.getItemTemplate(goods.itemID);
        const bool isMeal = item.type == ItemType::ConsumableItem && item.subType == ConsumableItemType::TiLiCard;
        // A xianGouCount of 0 means that there is no limit, which is allowed for everything but
        // these meals.
        EXPECT_TRUE(!isMeal || goods.xianGouCount) << item.itemName;
    }
}

// Nobody who takes the large pack pays more than for its pieces one by one.
TEST_F(ItemTables, PacksAreNeverDearerThanSinglePieces) {
    const auto all = readTable<packet::ShopItemList::Goods>("server/shopGoods.xml");
    for (const auto& pack : all)
        for (const auto& single : all) {
            const bool alike = std::tie(pack.coinType, pack.Type, pack.itemID) ==
                               std::tie(single.coinType, single.Type, single.itemID);
            // Only a limited pack is held against an unlimited offer of the same thing in the same
            // currency.
            if (!alike || !pack.xianGouCount || single.xianGouCount) continue;
            // The price climbs with each purchase, so the last one allowed is compared. From 10,
            // rising by 2, with a limit of 5, that is 10 + 2 * 4 = 18.
            const std::uint32_t last = pack.price + pack.priceCoeff * (pack.xianGouCount - 1u);
            // Multiplied crosswise to compare prices per piece without a division that rounds. A
            // pack of 5 for 18 against single pieces at 4 gives 18 * 1 <= 4 * 5.
            EXPECT_LE(last * single.count, single.price * pack.count) << "goods " << pack.id;
        }
}

TEST_F(ItemTables, DiscountsAreCheaperThanTheShop) {
    const auto shop = readTable<packet::ShopItemList::Goods>("server/shopGoods.xml");
    for (const auto& thing : readTable<LimitDiscount>("xml/limitdiscounts.xml"))
        for (const auto& goods : shop) {
            if (goods.coinType != PlayerPoint::PT_YuanBao || goods.Type != GetGameItemType::Item) continue;
            if (goods.itemID != thing.itemID) continue;
            // Has to hold against each ingot offer of the item, and an equal price is no discount.
            EXPECT_LT(thing.yuanBao, goods.price) << "item " << thing.itemID;
        }
}

// Flags are used before ingots.
TEST_F(ItemTables, NoFlagCostsMoreThanTheResetThatItSaves) {
    for (const auto& goods : readTable<packet::ShopItemList::Goods>("server/shopGoods.xml")) {
        if (goods.Type != GetGameItemType::Item || goods.itemID != resetFlag) continue;
        // Takes the last flag the limit allows, with all the others bought before it, and sets it
        // against the first reset.
        EXPECT_LT(priceOf(goods, goods.xianGouCount - 1u, 1), resetPrice(0));
    }
}

// The plus beside stamina and energy asks no more for a point than the last meal or drink of that kind in the shop.
TEST_F(ItemTables, TheNextStaminaIsNoDearerThanTheShops) {
    // Each entry holds the counter of the purchase, the points that one purchase brings and the
    // kind of meal or drink to compare with.
    constexpr std::tuple<int, std::uint32_t, int> offers[] = {
        {TimesCDType::TCDT_BuyTiLi, boughtStamina, ConsumableItemType::TiLiCard},
        {TimesCDType::TCDT_BuyNaiLi, boughtEnergy, ConsumableItemType::HuoLiCard}};
    const auto rules = readTable<TimesRule>("xml/timescdconfig.xml");
    for (const auto& [counter, points, kind] : offers) {
        const auto rule = std::ranges::find(rules, counter, &TimesRule::timesCDkey);
        // Stays 0 if the shop has nothing of this kind, and then any maxCost above 0 fails.
        double dearest = 0;
        for (const auto& goods : readTable<packet::ShopItemList::Goods>("server/shopGoods.xml")) {
            if (goods.coinType != PlayerPoint::PT_YuanBao || goods.Type != GetGameItemType::Item) continue;
            const ItemTemplate& item = *itemTemplateData.getItemTemplate(goods.itemID);
            if (item.type != ItemType::ConsumableItem || item.subType != kind) continue;
            const double last = goods.price + goods.priceCoeff * (goods.xianGouCount - 1.0);
            // Price per point of the last purchase allowed. At 10, rising by 5, with a limit of 3,
            // the last costs 20; if it gives 40 points, that is 0.5 for each.
            dearest = std::max(dearest, last / item.getPointCount);
        }
        // Even the highest price that the rule can reach is counted, divided by the points of one
        // purchase.
        EXPECT_LE(double(rule->maxCost) / points, dearest) << counter;
    }
}

TEST(TimesTables, HaveARuleForEveryCounter) {
    std::set<int> rules;
    for (const auto& rule : readTable<TimesRule>("xml/timescdconfig.xml")) rules.insert(rule.timesCDkey);
    // Walks the numbers rather than the names, so each value between the first and the last
    // counter needs a rule.
    for (int key = TimesCDType::TCDT_Instance; key <= TimesCDType::TCDT_ZhongQiuDuiHuan; ++key)
        EXPECT_TRUE(rules.contains(key)) << key;
    // Extra times for a counter without a rule would have nothing to be added to.
    for (const auto& extra : readTable<VipExtraTimes>("xml/vipextratimes.xml"))
        EXPECT_TRUE(rules.contains(extra.timesCDkey)) << extra.timesCDkey;
}
