#pragma once
#include <map>
#include <vector>

#include "client/client.h"
#include "engine/gameTable.h"
#include "model/packets/reward.h"
#include "model/tables/itemTables.h"

// An item as the tables describe it. Owned items point at it.
struct ItemTemplate : ItemTemplateRow {
    std::vector<const ItemTemplate*> faBaoLingJian;  // the shreds that a treasure is made of, by id
};

struct Chest {
    std::uint16_t chestID = 0;
    struct Item {
        std::uint8_t itemType = 0;  // GetGameItemType
        std::uint16_t itemID = 0;
        std::uint32_t number = 0;
    };
    std::vector<Item> itemAry;
};

struct SuitEffect {
    std::uint16_t tzid = 0;
    std::string name;
    struct Bonus {
        std::uint8_t proptype = 0;  // 0 for none
        std::int32_t propvalue = 0;
    };
    std::map<int, std::array<Bonus, 4>> jianshuAry;  // by the number of pieces worn
};

// The item tables. Whatever is looked up and not found is nullptr.
struct ItemTemplateDataModule {
    const ItemTemplate* getItemTemplate(std::uint32_t itemID) const;
    const ItemTemplate* itemOf(const packet::Reward& reward) const;  // which may be no item
    const EquipmentCompositeInfo* getEquipmentCompositeInfo(std::uint32_t equipmentID) const;
    const ExpTemplate* getExpTemplate(int level) const;
    const Chest* getChest(std::uint32_t chestID) const;
    const std::vector<Chest::Item>* getChestItemAry(std::uint32_t chestID) const;
    const GemRemoveInfo* getGemInfoByTemplateID(std::uint32_t gemID) const;
    // The kinds of partners that gain something by wearing it.
    std::vector<std::uint16_t> getParnterIDTableByItemID(std::uint32_t itemID) const;

    // Whether every material is held in full or can itself be composed. Neither the price nor how many would have to be
    // composed is looked at. With a partner template, the weapon, clothes and necklace of the player's partner of that
    // template count as held.
    bool checkEquipmentCanComposite(std::uint16_t itemID, std::uint16_t partnerTemplateID = 0) const;
    // Whether the player is short of the item and something in the tree of its recipe can be composed now.
    bool checkTreeHadComposite(std::uint16_t itemID, std::uint16_t partnerTemplateID = 0, int needed = 1) const;

    using ItemTemplates = std::map<std::uint32_t, ItemTemplate>;
    using Suits = std::map<std::uint32_t, std::map<int, const ItemTemplate*>>;  // suit, then EquipmentType
    const FromTables<ItemTemplates> itemTemplateInfoAry{readItemTemplates};
    const FromTables<Suits> suitEquipInfoAry{readSuits};
    const FromTables<std::map<std::uint32_t, SuitEffect>> suiteffectInfoAry{readSuitEffects};
    const GameList<SpecialEquipmentAddition> specialEquipmentAddition{"xml/specialequipmentaddition.xml"};
    GameTable<&EquipmentCompositeInfo::equipment> equipmentCompositeAry{"xml/equipmentcomposite.xml"};

private:
    static ItemTemplates readItemTemplates();
    static Suits readSuits();
    static std::map<std::uint32_t, SuitEffect> readSuitEffects();

    using Path = std::vector<std::uint16_t>;  // items whose recipes are being looked at
    bool canComposite(std::uint16_t itemID, std::uint16_t partnerTemplateID, Path& above) const;
    bool treeHadComposite(std::uint16_t itemID, std::uint16_t partnerTemplateID, int needed, Path& above) const;
};
extern ItemTemplateDataModule itemTemplateData;
