/*
 * Drives the client's record of the player through its packet handlers and reads the outcome from
 * playerInfo. The fixture registers the handlers and sends a first record, so a test starts with
 * player 7 known. receive() encodes a packet and dispatches the bytes, which puts the decoding
 * under test as well. playerInfo outlives the single test, and a test that edits info has to send
 * it again before it counts.
 */
#include "client/player/playerInfo.h"

#include <gtest/gtest.h>

#include "client/bag/itemTemplateData.h"
#include "client/bonds/juXianTaiData.h"
#include "client/common/refreshWindowProtocol.h"
#include "client/net/netEventListeners.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfoData.h"
#include "model/packets/formation.h"
#include "model/packets/item.h"

namespace {

struct PlayerTest : testing::Test {
    PlayerTest() {
        netEventListeners.regHandlers();
        // info is declared further down but already filled here, because member initialisers run
        // before this body.
        receive(info);
    }
    template <class Packet>
    static void receive(const Packet& packet) {
        netEventListeners.dispatchNetPacket(Packet::packetID, encode(packet));
    }
    // Of that template; his id is his place in the list, from 1.
    static void owns(std::initializer_list<std::uint16_t> templates) {
        packet::PartnerList list;
        // The argument is built before push_back() changes the list, so size() + 1 is 1 for the
        // first partner. All begin at level 1, which leaves the template to decide the order until
        // a test raises a level.
        for (const std::uint16_t templateID : templates)
            list.partners.push_back({.partnerID = static_cast<std::uint32_t>(list.partners.size() + 1),
                                     .templateID = templateID,
                                     .level = 1});
        receive(list);
    }
    // Reduces a sorted list to its ids, so that a failed comparison prints plain numbers.
    static std::vector<std::int64_t> ids(const PlayerInfoModule::PartnerAry& partners) {
        std::vector<std::int64_t> found;
        for (const auto& partner : partners) found.push_back(partner->partnerID);
        return found;
    }
    packet::UserInfo info{.playerID = 7, .playerName = "阿宝", .gold = 100, .playerLv = 3};
};

using IDs = std::vector<std::int64_t>;

}  // namespace

// Written out by hand: widths and order are the protocol's.
TEST_F(PlayerTest, RecordReadsItsFieldsInOrder) {
    engine::PacketWriter fields;
    // The numbers count up from 201 and texts take none, so an expected value tells the field's
    // place: a field read too early or too late is off by its distance. There are 34 numbers, the
    // last being 234, and so even the one-byte fields hold theirs whole.
    int value = 200;
    const auto numbers = [&](std::initializer_list<int> widths) {
        for (const int width : widths)
            fields.number(static_cast<std::uint64_t>(++value), static_cast<std::size_t>(width));
    };
    numbers({8});
    fields.text("名字");
    numbers({4, 2, 2, 4, 1, 2, 2, 2, 4, 4, 1, 4, 2, 4, 4, 4, 1, 1, 2, 1, 4, 1});
    fields.text("1,2");
    numbers({4, 4});
    fields.text("昆仑");
    numbers({1, 2, 4, 4, 4, 4, 4, 4, 4});
    // This 201 is the packet's id and has nothing to do with the first value written above.
    netEventListeners.dispatchNetPacket(201, fields.bytes);

    EXPECT_EQ(playerInfo.getPlayerID(), 201u);
    EXPECT_EQ(playerInfo.getGold(), 202u);
    EXPECT_EQ(playerInfo.getCompleteEliteInstanceID(), 204);
    EXPECT_EQ(playerInfo.getYuanBao(), 205u);
    EXPECT_EQ(playerInfo.getPlayerLv(), 209);
    EXPECT_EQ(playerInfo.getTiLi(), 214u);
    EXPECT_EQ(playerInfo.getPower(), 216u);
    EXPECT_EQ(playerInfo.getGuildID(), 224u);
    EXPECT_EQ(playerInfo.getServerMark(), "昆仑");
    EXPECT_EQ(playerInfo.getNaiLi(), 227u);
    EXPECT_EQ(playerInfo.getXiLianShi(), 234u);
}

TEST_F(PlayerTest, ARepeatedRecordKeepsWhatHeOwns) {
    playerInfo.getBag().addItem(std::make_shared<PlayerItem>(1, 1, 1));
    info.gold = 250;
    receive(info);
    EXPECT_EQ(playerInfo.getGold(), 250u);
    EXPECT_EQ(playerInfo.getBag().Count(), 1);
    // Another id means another player, so the bag that survived the repeated record of player 7 is
    // emptied now.
    info.playerID = 8;
    receive(info);
    EXPECT_EQ(playerInfo.getBag().Count(), 0);
    // From here on a record with a foreign id is refused, where a moment ago it replaced the
    // player.
    playerInfo.setIsLogined();
    info.playerID = 9;
    receive(info);
    EXPECT_EQ(playerInfo.getPlayerID(), 8u) << "nobody else comes in the middle of the game";
}

TEST_F(PlayerTest, PacketsAfterALogOutFindNobody) {
    forgetPlayer();
    // These three arrive while no player is known. Had they been stored, the next player would
    // start with a strange item, 500 ingots and a partner.
    receive(packet::AddItemToBag{{.itemID = 1, .templateID = 1, .pos = 1}});
    receive(packet::PlayerPointValue{PlayerPoint::PT_YuanBao, 500});
    owns({1});
    EXPECT_EQ(playerInfo.getBag().Count(), 0);
    info.playerID = 8;
    receive(info);
    EXPECT_EQ(playerInfo.getYuanBao(), 0u);
    EXPECT_EQ(playerInfo.getBag().Count(), 0);
    EXPECT_TRUE(playerInfo.getSortPartnerAry().empty());
}

TEST_F(PlayerTest, PointsOfAnyKindAreStoredAndAnnounced) {
    std::vector<int> announced;
    refreshWindowProtocol.addEventListener(RWPType::PlayerPoint, [&](const RefreshEvent& event) {
        announced.push_back(event.type);
        return true;
    });
    // 70000 is beyond 65535, the most that two bytes hold, so the value must not pass through a
    // field of that width.
    receive(packet::PlayerPointValue{PlayerPoint::PT_YuPai, 70000});
    receive(packet::PlayerPointValue{200, 1});
    EXPECT_EQ(playerInfo.getYuPai(), 70000u) << "more than the record's field holds";
    EXPECT_TRUE(playerInfo.isPointEnough(PlayerPoint::PT_YuPai, 70000));
    EXPECT_FALSE(playerInfo.isPointEnough(PlayerPoint::PT_YuPai, 70001));
    EXPECT_EQ(announced, (std::vector<int>{PlayerPoint::PT_YuPai, 200}));
}

TEST_F(PlayerTest, ALevelTellsWhatTheNextOneNeeds) {
    receive(packet::PlayerUpgradeNotice{4});
    // The goal is taken from the row of the next level: at 4 it is row 5, and at 60000 there is no
    // such row, which gives 0.
    EXPECT_EQ(playerInfo.getMaxExp(), itemTemplateData.getExpTemplate(5)->exp);
    EXPECT_TRUE(playerInfoData.isLevelUp());
    receive(packet::PlayerUpgradeNotice{60000});
    EXPECT_EQ(playerInfo.getMaxExp(), 0u) << "after the last level comes none";
}

TEST_F(PlayerTest, TheLineUpComesFirstThenTheAssistantThenTheMostApt) {
    // The ids 1 to 4 get the templates 1, 2, 8 and 1, so partners 1 and 4 are equals until the
    // level is raised.
    owns({1, 2, 8, 1});  // one kind; the template's number grows with its aptitude
    playerInfo.getPartner(4)->level = 9;
    // A row is a place and the partner on it, with 0 for nobody: place 1 is empty and partner 1
    // stands on place 2. He leads the list, the assistant 4 follows, and then template 8 comes
    // before template 2.
    receive(packet::FormationList{{{1, 0}, {2, 1}}});
    playerInfo.setXianYuanPartnerID(4);
    EXPECT_EQ(ids(playerInfo.getSortPartnerAry()), (IDs{1, 4, 3, 2}));
    playerInfo.setXianYuanPartnerID(0);
    // Place 2 is cleared, so nobody is in the line-up and aptitude decides alone: 8, then 2, then
    // the two of template 1, where level 9 goes before level 1.
    receive(packet::FormationChanged{{2, 0}, {0, 1}});
    EXPECT_EQ(ids(playerInfo.getSortPartnerAry()), (IDs{3, 2, 4, 1}));
    // The level is written straight into the partner, past the packet handlers, so the new order
    // has to be asked for.
    playerInfo.getPartner(4)->level = playerInfo.getPartner(1)->level;
    playerInfo.refreshSortPartnerAry();
    EXPECT_EQ(ids(playerInfo.getSortPartnerAry()), (IDs{3, 2, 1, 4})) << "equals stand as they came";
}

TEST_F(PlayerTest, NamesakesStandTogetherAmongOthersAsApt) {
    owns({185, 225, 185, 225});
    playerInfo.refreshSortPartnerAry();
    // Ids 2 and 4 share template 225, ids 1 and 3 share 185. Sorting by aptitude alone would leave
    // them mixed as 1, 2, 3, 4.
    EXPECT_EQ(ids(playerInfo.getSortPartnerAry()), (IDs{2, 4, 1, 3}));
}

TEST_F(PlayerTest, OnlyCheapIdlePartnersMayBeConsumed) {
    const std::uint16_t feeder = 393, precious = 1;
    std::uint16_t cheap = 0;
    // Takes the last template of the lowest quality used here that isn't the feeder, so the test
    // doesn't depend on a fixed row of the table.
    for (const auto& [templateID, row] : *partnerInfoData.partnerItemInfoAry)
        if (row.quality == PartnerQuality::wood && templateID != feeder) cheap = templateID;
    // Of the six ids, 2 is too precious, 4 is in the line-up, 5 is a small partner and 6 is the
    // one passed to getConsumePartnerAry(). That leaves 1 and 3.
    owns({feeder, precious, cheap, cheap, cheap, cheap});
    receive(packet::FormationList{{{1, 4}}});
    receive(packet::SmallPartnerList{{{1, 5}}});
    EXPECT_EQ(ids(playerInfo.getConsumePartnerAry(6)), (IDs{1, 3}));
}

TEST_F(PlayerTest, ABondThatIsNamedAgainGivesItsAssistantBack) {
    owns({1});
    playerInfo.setXianYuanItem(juXianTaiData.getXianYuanItem(2));
    playerInfo.setXianYuanPartnerID(1);
    // Bond 2, the one with the assistant, isn't named in this list, so he stays where he is.
    receive(packet::PlayerXianYuanList{{{1, XianYuanStatus::Actived}, {9999, XianYuanStatus::Actived}}});
    EXPECT_EQ(playerInfo.getXianYuanPartnerID(), 1u);
    // Now bond 2 is named, which frees partner 1 and clears the chosen bond. Bond 1 is withdrawn
    // by the same list, and so 2 is the only one left among the active.
    receive(packet::PlayerXianYuanList{{{1, XianYuanStatus::UnActived}, {2, XianYuanStatus::CanSetAssist}}});
    EXPECT_EQ(playerInfo.getXianYuanPartnerID(), 0u);
    EXPECT_FALSE(playerInfo.getXianYuanItem());
    EXPECT_EQ(playerInfo.getActivedXianYuanAry().size(), 1u);
    EXPECT_TRUE(playerInfo.getActivedXianYuanAry().contains(2));
}

TEST_F(PlayerTest, ServerTimeRunsAheadAsFarAsTheServerSaid) {
    const std::uint32_t device = playerInfo.getNowForServerTime();
    // The setter takes the server's time itself, not the difference. The tolerance of 2 allows for
    // seconds that pass between the calls.
    playerInfo.setServerTimeMistake(device + 3600);
    EXPECT_NEAR(playerInfo.getNowForServerTime(), device + 3600, 2);
    forgetPlayer();
    EXPECT_NEAR(playerInfo.getNowForServerTime(), device, 2);
}
