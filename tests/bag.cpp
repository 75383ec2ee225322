#include "server/bag.h"

#include "client/bag/diaoluoWindow.h"
#include "client/bag/itemListWindow.h"
#include "client/bag/whereFrom.h"
#include "client/campaign/instanceData.h"
#include "client/common/gainsWindow.h"
#include "client/common/sceneManage.h"
#include "client/player/playerInfo.h"
#include "client/shops/shopData.h"
#include "engine/dataList.h"
#include "engine/director.h"
#include "engine/menu.h"
#include "engine/textLabel.h"
#include "model/enumerations.h"
#include "model/packets/campaign.h"
#include "model/packets/item.h"
#include "tests/playing.h"
#include "tests/wholeClient.h"

TEST(Bag, WhatIsMissingSaysWhereItComesFrom) {
    using namespace GetGameItemType;
    const struct {
        Reward thing;
        const char* places;
    } cases[] = {
        {{Item, 104}, "仙家小店、炼化炉"},             // refines treasures
        {{Item, 103}, "活动副本"},                     // feeds them
        {{Item, 82}, "精英副本、夺宝"},                // a scripture, in five pieces
        {{Item, 119}, "三族试炼"},                     // protects who meditates: its trials share the numbers of stages
        {{Item, 338}, "仙家小店"},                     // pieces of a helmet
        {{Item, 58}, "西天取经、精英副本、仙家小店"},  // a robe, in pieces only
        {{Item, 408}, "仙家小店、黄金宝箱、宝石合成"},  // a gem
        {{Item, 500}, "登天塔60层的神兵宝匣"},          // a hero's own weapon
        {{Item, 413}, "宝石合成"},                      // the best of its kind
        {{PartnerShred, 9}, "仙家小店"},
        {{PartnerShred, 105}, "西天取经、精英副本"},
        {{GetGameItemType::Partner, 9}, "仙家小店、仙馆"},        // in pieces, or himself
        {{GetGameItemType::Partner, 217}, "西天取经、精英副本"},  // in pieces only: everybody has him
        {{Item, 33}, ""},
        {{GetGameItemType::Point, PlayerPoint::PT_XiLianShi}, ""},
    };
    playerInfo.setPlayerLv(100);
    for (const auto& [thing, places] : cases) EXPECT_EQ(whereFrom(thing), places) << thing.itemID;

    playerInfo.setPlayerLv(18);
    EXPECT_EQ(whereFrom({Item, 408}), "仙家小店、黄金宝箱、宝石合成");
    EXPECT_EQ(whereFrom({Item, 119}), "27级开启的三族试炼");
    playerInfo.setPlayerLv(12);
    EXPECT_EQ(whereFrom({Item, 408}), "黄金宝箱") << "the other places open later";
    playerInfo.setPlayerLv(9);
    EXPECT_EQ(whereFrom({Item, 82}), "10级开启的夺宝") << "before the elite stages";

    const Reward peach{Item, 116};
    EXPECT_EQ(whereFrom(peach), "17级开启的仙家小店");
    const auto sells = [](std::uint8_t coinType, std::uint16_t itemID) {
        shopData.receiveShopItemList({{{.coinType = coinType, .Type = Item, .itemID = itemID}}});
    };
    sells(PlayerPoint::PT_YuanBao, 116);
    sells(PlayerPoint::PT_YuPai, 446);
    EXPECT_EQ(whereFrom(peach), "聚宝盆") << "what another shop sells takes nothing from this one";
    EXPECT_EQ(whereFrom({Item, 446}), "12级开启的玉牌商店");
}

using Shreds = Playing;

TEST_F(Shreds, ASearchLeadsToTheirOwnStagesFromTheFirst) {
    constexpr std::uint16_t shredsOfTheSword = 371, firstWithShreds = 127, firstWithTheSword = 187;
    playerInfo.setCompleteInstanceID(firstWithTheSword);
    openOver(director.runningScene(), diaoluoWindow, Reward{GetGameItemType::Item, shredsOfTheSword});
    EXPECT_EQ(diaoluoWindow.layout().get<TextLabel>("labInstance1")->text(),
              instanceData.getInstanceSubItemInfo(firstWithShreds)->instanceName);
}

TEST_F(Shreds, TheStageThatPaysMostIsNamed) {
    constexpr std::uint16_t bestPaidWithShreds = 175, firstWithTheSword = 187;
    const auto ledTo = [](std::uint16_t won) {
        playerInfo.setCompleteInstanceID(won);
        return whereFrom({GetGameItemType::Item, 99});
    };
    const auto nameOf = [](std::uint16_t stage) { return instanceData.getInstanceSubItemInfo(stage)->instanceName; };
    EXPECT_TRUE(ledTo(firstWithTheSword - 1).ends_with(nameOf(bestPaidWithShreds)));
    EXPECT_EQ(ledTo(firstWithTheSword), "通天河的老鼋渡");
    account.send(packet::InstanceStarList{{{firstWithTheSword, 1, 10, 0}}});  // fought ten times today
    serve();
    EXPECT_TRUE(ledTo(firstWithTheSword + 4).ends_with(nameOf(firstWithTheSword + 4)));
    account.send(packet::InstanceSettlement{firstWithTheSword + 4, 9});  // more stars than there are
    serve();
    EXPECT_TRUE(ledTo(firstWithTheSword + 4).ends_with(nameOf(firstWithTheSword)));
    const Reward dragonKing{GetGameItemType::Partner, 429};
    EXPECT_EQ(whereFrom(dragonKing), "白骨洞的东海龙王、仙馆");
    playerInfo.setCompleteInstanceID(101);
    EXPECT_EQ(whereFrom(dragonKing), "仙馆、西天取经") << "he is still far there";
}

TEST_F(Shreds, WhoCanFightTheEliteFoeThatDropsThemReadsHisName) {
    constexpr std::uint16_t shredsOfTheRobe = 356;
    playerInfo.setPlayerLv(40);
    playerInfo.setCompleteInstanceID(96);
    for (const auto& [beaten, source] :
         {std::pair{0, "来自 西天取经、精英副本"}, {1001, "来自 西天取经、精英副本的胡喜媚"}}) {
        playerInfo.setCompleteEliteInstanceID(static_cast<std::uint16_t>(beaten));
        openOver(director.runningScene(), diaoluoWindow, Reward{GetGameItemType::Item, shredsOfTheRobe});
        EXPECT_EQ(diaoluoWindow.layout().get<TextLabel>("labSource")->text(), source);
        diaoluoWindow.popWindow();
    }
}

// The link breaks before the request is served, or before it is answered.
class ChestOverABrokenLink : public WholeClient {};

TEST_F(ChestOverABrokenLink, TellsWhatLayInIt) {
    constexpr std::uint16_t pack = 390;
    start();
    comeIn("lanhe", "青山客");
    play("tap btnClose\nwait 0.5\ntap btnClose\nwait 0.5\nserver give 3 " + std::to_string(pack) +
         " 2 quietly\ntap btnMenu\nwait 2\ntap menu_1\nwait 0.5");
    const auto openOne = [&](const std::string& cut) {
        play("server cut " + std::to_string(packet::OpenChest::packetID) + cut + "\ntap 1/btnUse\nwait 0.5");
        if (playerInfo.getBag().getPlayerItemNumByItemTemplateID(pack) > 1) play("tap btnGouMai\nwait 3");
        pass(3);
    };
    openOne("");
    EXPECT_FALSE(mutilGetItemNotice.isOpen()) << "it is closed still";
    EXPECT_EQ(playerInfo.getBag().getPlayerItemNumByItemTemplateID(pack), 2);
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
