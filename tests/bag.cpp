/*
 * Follows things through the bag: where a missing one can be found, which stage a search opens on,
 * what becomes of a chest when the link breaks, and when a book stays unread. The tests with a
 * player change the state on the server's side, let the client catch up, and then work its real
 * windows. What counts in the end is the number of items left and what the player is shown.
 */
#include "server/bag.h"

#include "client/bag/diaoluoWindow.h"
#include "client/bag/itemListWindow.h"
#include "client/bag/whereFrom.h"
#include "client/campaign/instanceData.h"
#include "client/common/gainsWindow.h"
#include "client/common/sceneManage.h"
#include "client/player/playerInfo.h"
#include "engine/dataList.h"
#include "engine/director.h"
#include "engine/menu.h"
#include "engine/textLabel.h"
#include "model/enumerations.h"
#include "model/packets/item.h"
#include "tests/playing.h"
#include "tests/wholeClient.h"

TEST(Bag, WhatIsMissingSaysWhereItComesFrom) {
    using namespace GetGameItemType;
    // The whole text is compared, so the order of the places counts too: 408 has to name its three
    // exactly like this.
    const struct {
        Reward thing;
        const char* places;
    } cases[] = {
        {{Item, 104}, "仙家小店"},                  // refines treasures
        {{Item, 103}, "活动副本"},                  // feeds them
        {{Item, 82}, "精英副本、夺宝"},             // a scripture, in five pieces
        {{Item, 119}, "三族试炼"},                  // protects who meditates: its trials share the numbers of stages
        {{Item, 338}, "仙家小店"},                  // pieces of a helmet
        {{Item, 408}, "仙家小店、宝箱、宝石合成"},  // a gem
        {{Item, 413}, "宝石合成"},                  // the best of its kind
        {{PartnerShred, 9}, "仙家小店"},
        {{PartnerShred, 105}, "西天取经、精英副本"},
        {{Item, 33}, ""},
        {{GetGameItemType::Point, PlayerPoint::PT_XiLianShi}, ""},
    };
    for (const auto& [thing, places] : cases) EXPECT_EQ(whereFrom(thing), places) << thing.itemID;
}

using Shreds = Playing;

TEST_F(Shreds, ASearchLeadsToTheirOwnStagesFromTheFirst) {
    constexpr std::uint16_t shredsOfTheSword = 371, firstWithShreds = 127, firstWithTheSword = 187;
    // Progress stands at 187, where the constants put the sword itself, but the search for its
    // shred has to begin at 127.
    playerInfo.setCompleteInstanceID(firstWithTheSword);
    openOver(director.runningScene(), diaoluoWindow, Reward{GetGameItemType::Item, shredsOfTheSword});
    EXPECT_EQ(diaoluoWindow.layout().get<TextLabel>("labInstance1")->text(),
              instanceData.getInstanceSubItemInfo(firstWithShreds)->instanceName);
}

// The link breaks before the request is served, or before it is answered.
class ChestOverABrokenLink : public WholeClient {};

TEST_F(ChestOverABrokenLink, TellsWhatLayInIt) {
    constexpr std::uint16_t pack = 390;
    start();
    comeIn("lanhe", "青山客");
    play("tap btnClose\nwait 0.5\ntap btnClose\nwait 0.5\nserver give 3 " + std::to_string(pack) +
         " 2 quietly\ntap btnMenu\nwait 2\ntap menu_1\nwait 0.5");
    // Uses one pack while the link is cut at the OpenChest packet. If the client still counts more
    // than one afterwards, no answer has reached it, and btnGouMai is tapped before time goes on.
    const auto openOne = [&](const std::string& cut) {
        play("server cut " + std::to_string(packet::OpenChest::packetID) + cut + "\ntap 1/btnUse\nwait 0.5");
        if (playerInfo.getBag().getPlayerItemNumByItemTemplateID(pack) > 1) play("tap btnGouMai\nwait 3");
        pass(3);
    };
    openOne("");
    EXPECT_FALSE(mutilGetItemNotice.isOpen()) << "it is closed still";
    EXPECT_EQ(playerInfo.getBag().getPlayerItemNumByItemTemplateID(pack), 2);
    // This time the server has opened the pack before the cut: the count falls from 2 to 1, and
    // the gains have to be shown although the answer was lost.
    openOne(" served");
    EXPECT_EQ(playerInfo.getBag().getPlayerItemNumByItemTemplateID(pack), 1);
    EXPECT_TRUE(mutilGetItemNotice.isOpen());
}

struct Books : Playing {
    ~Books() override { refreshWindowProtocol.dispatchEvent({.name = RWPType::CloseWindows}); }
    static constexpr std::uint16_t book = 134;
    // How many are left of one.
    std::uint32_t readOne() {
        addItem(account, book, 1, false);
        serve();
        openOver(director.runningScene(), itemListWindow, ListItemType::XiaoHaoPin);
        serve();
        itemListWindow.layout().get<KXDataList>("listXiaoHP")->item(0)->get<MenuItem>("btnUse")->activate();
        serve();
        itemListWindow.popWindow();
        return countItem(account, book);
    }
};

TEST_F(Books, StayInTheBagWhenThePlayerHasNothingLeftToLearn) {
    sceneManage.gotoScene(SceneID::HomeSceneID);
    EXPECT_EQ(readOne(), 0u);
    givePoint(account, PlayerPoint::PT_Exp, 10'000'000, false);
    EXPECT_EQ(readOne(), 1u);
    EXPECT_EQ(toast(), "您已是最高等级，读了也长不了经验");
}
