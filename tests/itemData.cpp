/*
 * Feeds encoded packets to the registered handlers and checks what they make of the player's bag
 * and a partner's equipment bar. The fixture sends the player, then his partner, then the bag
 * list, so that each test starts from the same two containers, which are reached through the
 * global playerInfo. Tests compare both as short text, and a listener gathers the announced bag
 * positions in their order.
 */
#include "client/bag/itemData.h"

#include <gtest/gtest.h>

#include "client/common/refreshWindowProtocol.h"
#include "client/net/netEventListeners.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"

namespace {

// A player with partner 5, who wears item 50 in slot 1. The bag holds swords at 3 and 12, the latter a stack.
struct ItemDataTest : testing::Test {
    ItemDataTest() {
        netEventListeners.regHandlers();
        receive(packet::UserInfo{.playerID = 7});
        packet::PartnerList partners;
        partners.partners.push_back({.partnerID = 5, .templateID = 1});
        partners.partners[0].equipment.push_back({.itemID = 50, .templateID = 9, .pos = 1});
        // Slot 1 is taken already, so this second item is the one that has to be dropped.
        partners.partners[0].equipment.push_back({.itemID = 51, .templateID = 9, .pos = 1});
        receive(partners);
        packet::PlayerBagItemList items;
        items.items.push_back({{30, 1, 3, 1, 2, 40}, 300, {411, 412}});
        items.items.push_back({{31, 5, 12, 4}});
        receive(items);
        // Registered after the opening packets, so announced holds only what the test itself sets
        // off.
        refreshWindowProtocol.addEventListener(RWPType::PlayerItem, [this](const RefreshEvent& event) {
            announced.push_back(event.bagPos);
            return true;
        });
    }
    template <class Packet>
    static void receive(const Packet& packet) {
        // Encoding first means that each test also covers the packet's own format and the lookup
        // of its handler.
        netEventListeners.dispatchNetPacket(Packet::packetID, encode(packet));
    }
    // "3:30 12:31x4": what lies where.
    static std::string show(const GameContainer& place) {
        std::string text;
        for (const auto& [pos, item] : place.PlayerItemTable) {
            // The table's key and the item's own Pos have to agree. A move that changes only one
            // of them fails here, in whichever test prints the container.
            EXPECT_EQ(item->Pos, pos);
            text += (text.empty() ? "" : " ") + std::to_string(pos) + ":" + std::to_string(item->ItemID) +
                    (item->Count > 1 ? "x" + std::to_string(item->Count) : "");
        }
        return text;
    }
    static std::string bag() { return show(playerInfo.getBag()); }
    static std::string bar() { return show(playerInfo.getPartner(5)->EquipmentBar); }
    std::vector<int> announced;
};

}  // namespace

TEST_F(ItemDataTest, TheListReplacesTheBag) {
    EXPECT_EQ(bag(), "3:30 12:31x4");
    EXPECT_EQ(bar(), "1:50") << "the second item of a slot is dropped";
    const auto sword = playerInfo.getBag().getPlayerItemByPos(3);
    EXPECT_EQ(sword->BaoShiTemplateIDAry, (std::vector<std::uint16_t>{411, 412}));
    receive(packet::PlayerBagItemList{});
    EXPECT_EQ(bag(), "");
}

TEST_F(ItemDataTest, SingleChangesAreAnnouncedByPosition) {
    receive(packet::AddItemToBag{{60, 1, 1}});
    // The last number names the wearer: 5 puts the item on the bar, while the unknown partner 99
    // in the next packet leaves no trace anywhere.
    receive(packet::AddItemToBag{{61, 1, 2}, 0, 5});
    receive(packet::AddItemToBag{{62, 1, 2}, 0, 99});
    receive(packet::UpdateItemCount{12, 7});
    receive(packet::RemoveItem{0, 3});
    EXPECT_EQ(bag(), "1:60 12:31x7");
    EXPECT_EQ(bar(), "1:50 2:61");
    // Position 12 is taken, so the two items swap and the stack comes to lie at 1. Position 4 is
    // empty, so the next packet simply moves it on.
    receive(packet::MoveItem{1, 12});
    receive(packet::MoveItem{1, 4});
    EXPECT_EQ(bag(), "4:31x7 12:60");
    // Each swap or move announces both its ends, source first. The item that went to the partner
    // announces no bag position.
    EXPECT_EQ(announced, (std::vector<int>{1, 12, 3, 1, 12, 1, 4}));
}

TEST_F(ItemDataTest, WhatIsPutOnChangesPlacesWithWhatWasWorn) {
    // The cases build on each other: the second puts on item 50, which the first has just brought
    // back to position 3.
    const struct {
        packet::Equiped answer;
        const char *bag, *bar;
    } cases[] = {
        {{.bagPos = 3, .returned = 1, .partnerID = 5, .slot = 1, .itemID = 30}, "3:50 12:31x4", "1:30"},
        {{.bagPos = 3, .returned = 0, .partnerID = 5, .slot = 2, .itemID = 50}, "12:31x4", "1:30 2:50"},
        // Taken off a stack, which stays; what was worn is gone.
        {{.bagPos = 12, .returned = 0, .partnerID = 5, .slot = 1, .itemID = 99}, "12:31x4", "1:99 2:50"},
    };
    for (const auto& [answer, bagAfter, barAfter] : cases) {
        receive(answer);
        EXPECT_EQ(bag(), bagAfter);
        EXPECT_EQ(bar(), barAfter);
    }
    // Held across the packet, to show that this very object loses its wearer when it goes back to
    // the bag.
    const auto worn = playerInfo.getPartner(5)->EquipmentBar.getPlayerItemByPos(2);
    EXPECT_EQ(worn->Partner.lock(), playerInfo.getPartner(5));
    receive(packet::UnEquiped{.bagPos = 8, .returned = 1, .partnerID = 5, .slot = 2});
    EXPECT_EQ(bag(), "8:50 12:31x4");
    EXPECT_FALSE(worn->Partner.lock());
}

TEST_F(ItemDataTest, AnswersThatNameNothingChangeNothing) {
    // Each packet points at something that isn't there: an empty bag position, an unknown partner
    // or an empty slot.
    receive(packet::Equiped{.bagPos = 9, .returned = 1, .partnerID = 5, .slot = 1, .itemID = 30});
    receive(packet::Equiped{.bagPos = 3, .returned = 1, .partnerID = 99, .slot = 1, .itemID = 30});
    receive(packet::UnEquiped{.bagPos = 8, .returned = 1, .partnerID = 5, .slot = 6});
    receive(packet::MoveEquipment{5, 4, 1});
    receive(packet::ItemStrengthened{0, 99, 1, 1});
    receive(packet::ItemStrengthened{99, 1, 1, 1});
    receive(packet::UpdateItemCount{9, 7});
    receive(packet::RemoveItem{0, 9});
    EXPECT_EQ(bag(), "3:30 12:31x4");
    EXPECT_EQ(bar(), "1:50");
}

TEST_F(ItemDataTest, StrengtheningReachesBagAndBar) {
    // Partner 0 stands for the bag, so this reaches position 3 there; the next packet names
    // partner 5 and his slot 1.
    receive(packet::ItemStrengthened{0, 3, 8, 900});
    receive(packet::FaBaoStrengthened{5, 1, 9, 901});
    EXPECT_EQ(playerInfo.getBag().getPlayerItemByPos(3)->StrengthenLv, 8);
    EXPECT_EQ(playerInfo.getPartner(5)->EquipmentBar.getPlayerItemByPos(1)->StrengthenExp, 901u);

    EXPECT_GT(itemData.getStrengthConsumptionCost(1, 2, 5), itemData.getStrengthConsumptionCost(1, 2, 1));
    // Qualities 0 and 6 lie just outside the range of 1 to 5 and have to cost 0.
    for (const int quality : {0, 6}) EXPECT_EQ(itemData.getStrengthConsumptionCost(1, 2, quality), 0u);
    EXPECT_EQ(itemData.getStrengthConsumptionCost(9, 2, 1), 0u);
}
