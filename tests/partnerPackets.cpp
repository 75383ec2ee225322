/*
 * Feeds server packets to the client's handlers and looks at what playerInfo and partnerInfoData
 * hold afterwards. Most packets are encoded from their structs and dispatched under their ID, so
 * they pass through bytes as they would from the network; one is written field by field to pin the
 * layout. No server runs here. The tests cover new, changed and removed partners, affinity, shreds
 * and the choice of partners to consume, with unknown IDs among them.
 */
#include <gtest/gtest.h>

#include "client/common/refreshWindowProtocol.h"
#include "client/net/netEventListeners.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"

namespace {

struct PartnerPackets : testing::Test {
    // The handlers have to be registered before the first packet is dispatched. Each test then
    // begins with the user info of player 7 and expects to find no partners.
    PartnerPackets() {
        netEventListeners.regHandlers();
        receive(packet::UserInfo{.playerID = 7});
    }
    template <class Packet>
    static void receive(const Packet& packet) {
        // The packet is turned into bytes here and read back by the handler, so a field that
        // doesn't survive encoding shows up in the tests too.
        netEventListeners.dispatchNetPacket(Packet::packetID, encode(packet));
    }
};

}  // namespace

// Written out by hand: widths and order are the protocol's.
TEST_F(PartnerPackets, AnOwnedPartnerReadsItsFieldsInOrder) {
    engine::PacketWriter fields;
    // Appends one value with the given width in bytes. The values are nearly all different, so a
    // swapped pair or a wrong width ends up in a field where it is noticed.
    const auto number = [&](int value, std::size_t width) { fields.number(static_cast<std::uint64_t>(value), width); };
    // The number of partners that follow, one.
    number(1, 1);
    number(5, 4), number(8, 2), number(30, 4), number(12, 2), number(31, 4);  // id, template, exp, level
    number(32, 4), number(33, 4), number(34, 4);                              // life, attack, defence
    // Six values of two bytes each; the third is read as Critical and the sixth as BeCure.
    number(35, 2), number(36, 2), number(37, 2), number(38, 2), number(39, 2), number(40, 2);
    number(41, 4), number(42, 1), number(43, 4), number(4, 1), number(45, 4);  // power, strengthening, stars
    // One piece of equipment follows: ID 50, template 9, place 1, strengthened to 6, then 52 and a
    // list with the single gem 411.
    number(1, 1);
    number(50, 4), number(9, 2), number(1, 1), number(6, 2), number(52, 4), number(1, 1), number(411, 2);
    netEventListeners.dispatchNetPacket(303, fields.bytes);

    const auto partner = playerInfo.getPartner(5);
    ASSERT_TRUE(partner);
    EXPECT_EQ(partner->MobileItemID, 8);
    EXPECT_EQ(partner->level, 12);
    EXPECT_EQ(partner->totalExp, 31u);
    EXPECT_EQ(partner->Defense, 34u);
    EXPECT_EQ(partner->Critical, 37);
    EXPECT_EQ(partner->BeCure, 40);
    EXPECT_EQ(partner->Pow, 41u);
    EXPECT_EQ(partner->xingJi, 4);
    EXPECT_EQ(partner->xingJiExp, 45u);
    const auto sword = partner->EquipmentBar.getPlayerItemByPos(1);
    ASSERT_TRUE(sword);
    EXPECT_EQ(sword->StrengthenLv, 6);
    // The item knows its wearer through a weak pointer, so it doesn't keep him alive by itself.
    EXPECT_EQ(sword->Partner.lock(), partner);
    EXPECT_EQ(sword->BaoShiTemplateIDAry, std::vector<std::uint16_t>{411});
}

TEST_F(PartnerPackets, ANewPartnerIsFreshAndMakesHisKindAGeneral) {
    // Neither the partner ID 0 nor an unknown template may leave a partner behind.
    receive(packet::NewPartner{.templateID = 1, .partnerID = 0});
    receive(packet::NewPartner{.templateID = 60000, .partnerID = 6});
    EXPECT_TRUE(playerInfo.getSortPartnerAry().empty());
    receive(packet::NewPartner{.templateID = 1, .partnerID = 5, .power = 800});
    EXPECT_EQ(playerInfo.getPartner(5)->Pow, 800u);
    EXPECT_EQ(playerInfo.getPartner(5)->level, 1);
    // Gives the kind affinity level 3 after its first partner has come. The second partner must
    // not set it back to a fresh general.
    partnerInfoData.setMingJiangList({1, 3, 20});
    receive(packet::NewPartner{.templateID = 1, .partnerID = 6});
    EXPECT_EQ(partnerInfoData.getMingJiangListAry().at(1).haoGanLevel, 3) << "affinity belongs to the kind";
}

TEST_F(PartnerPackets, PropertyChangesAreToldIfTheyShow) {
    receive(packet::NewPartner{.templateID = 1, .partnerID = 5});
    playerInfo.getPartner(5)->Attack = 100;
    std::string told;
    // Both kinds of event write into one string, so their number and order are checked together
    // with their values.
    const auto note = [&](const RefreshEvent& event) {
        told += std::to_string(event.partnerID) + ":" + std::to_string(event.propValue) + " ";
        return true;
    };
    refreshWindowProtocol.addEventListener(RWPType::PartnerInfo, note);
    refreshWindowProtocol.addEventListener(RWPType::PropInfo, note);
    receive(packet::UpdatePartnerProperty{5, PlayerProperty::Attack, 70, 1});
    // The last field, 0, asks for silence: the value is stored, but no change is told.
    receive(packet::UpdatePartnerProperty{5, PlayerProperty::Attack, 80, 0});
    receive(packet::UpdatePartnerProperty{5, PlayerProperty::Hit, 80, 1});
    receive(packet::UpdatePartnerProperty{99, PlayerProperty::Attack, 70, 1});
    // The first packet gives two notes, 5:0 and the change 70 - 100 = -30. The silent one and the
    // one for Hit give a plain 5:0 each, and the unknown partner 99 gives none.
    EXPECT_EQ(told, "5:0 5:-30 5:0 5:0 ");
    EXPECT_EQ(playerInfo.getPartner(5)->Attack, 80u);
}

TEST_F(PartnerPackets, GeneralsExchangeTheirAffinity) {
    receive(packet::MingJiangList{{{1, 5, 50}, {2, 2, 20}}, {3}});
    receive(packet::HaoGanHuHuan{1, 2});
    // General 99 isn't there, so this exchange must leave general 1 as the first one made him.
    receive(packet::HaoGanHuHuan{1, 99});
    const auto& generals = partnerInfoData.getMingJiangListAry();
    ASSERT_EQ(generals.size(), 3u);
    EXPECT_EQ(generals.at(1).haoGanLevel, 2);
    EXPECT_EQ(generals.at(2).haoGanExp, 50u);
    // Level and exp change places, but each entry keeps the fuid it is filed under.
    EXPECT_EQ(generals.at(2).fuid, 2u);
}

TEST_F(PartnerPackets, ShredsThatAreUsedUpAreGone) {
    receive(packet::PartnerShreds{{{1, 12}, {9, 3}}});
    // The packet carries the new amount, not a difference: 0 removes the entry altogether, and 4
    // replaces the 3 of partner 9.
    receive(packet::UpdatePartnerShred{1, 0});
    receive(packet::UpdatePartnerShred{9, 4});
    EXPECT_EQ(playerInfo.getPartnerShred(), (std::map<std::uint16_t, int>{{9, 4}}));
    EXPECT_EQ(playerInfo.getPartnerShredCountById(1), 0);
}

TEST_F(PartnerPackets, FiveDifferentPartnersMayBeChosen) {
    for (std::uint32_t id = 1; id <= 6; ++id) {
        receive(packet::NewPartner{.templateID = id == 1 ? std::uint16_t{393} : std::uint16_t{1}, .partnerID = id});
        partnerInfoData.setSelectedConsumePartnerSet(id);
        // Choosing somebody again neither adds him twice nor takes him out.
        partnerInfoData.setSelectedConsumePartnerSet(id);
    }
    // Five is the most, so the sixth was turned away without pushing anybody out.
    EXPECT_EQ(partnerInfoData.getSelectedConsumePartnerIdSet(), (std::vector<std::uint32_t>{1, 2, 3, 4, 5}));
    EXPECT_EQ(partnerInfoData.getConsumePartnerExpAndNeedTongQian(), 1000u + 4 * 10);
    // A partner who leaves the player also leaves the choice, and his place can go to the sixth.
    receive(packet::RemovePartner{2});
    partnerInfoData.setSelectedConsumePartnerSet(6);
    EXPECT_EQ(partnerInfoData.getSelectedConsumePartnerIdSet(), (std::vector<std::uint32_t>{1, 3, 4, 5, 6}));
    receive(packet::PartnerStrengthened{6, 2, 30});
    EXPECT_EQ(playerInfo.getPartner(6)->strengthenLevel, 2);
    // The answer to a strengthening empties the choice, as those chosen were used up by it.
    EXPECT_TRUE(partnerInfoData.getSelectedConsumePartnerSet().empty());
}
