/*
 * Plays the real client against a real server within one process. Requests leave through the
 * client's own data objects, serve() lets both sides work them off, and the outcome is read from
 * playerInfo. account is the server's side of the same player, so a test can also give, take or
 * edit there directly, but the client learns of it only through a later serve(). When a test ends,
 * both sides are compared, so a change that the server makes without telling the client fails even
 * if the test itself never looks at it. Time is moved by hand through engine::clock.
 */
#include <algorithm>

#include "client/arena/areaData.h"
#include "client/bag/itemData.h"
#include "client/bag/itemTemplateData.h"
#include "client/battle/levelUpWindow.h"
#include "client/boss/worldBossData.h"
#include "client/common/timesCDConfigData.h"
#include "client/lineup/formationData.h"
#include "client/menu/menuData.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfoData.h"
#include "client/text/gameString.h"
#include "engine/clock.h"
#include "engine/director.h"
#include "engine/random.h"
#include "engine/textLabel.h"
#include "model/itemRules.h"
#include "model/packets/awards.h"
#include "model/packets/garden.h"
#include "model/packets/login.h"
#include "model/roleRules.h"
#include "server/bag.h"
#include "server/lineup.h"
#include "server/partner.h"
#include "server/times.h"
#include "tests/playing.h"
#include "tests/testItem.h"

using namespace PlayerPoint;

namespace {

constexpr std::uint16_t betterSword = 5, bun = 117, coins = 126, book = 132, key = 135, chest = 138, pack = 145,
                        shred = 338;
constexpr std::uint8_t itemType = GetGameItemType::Item;

// posOf() and count() read the client's bag, so after give() or take() they show the old state
// until serve() has run.
struct PlayerServer : Playing {
    // After every test the client has to know exactly what the server knows.
    void TearDown() override {
        // Lets the last requests of a test arrive first, or a client that is merely behind would
        // look like one that is wrong.
        serve();
        const GameContainer& bag = playerInfo.getBag();
        // Walks over the positions rather than the items, so that an item the client should have
        // lost is found as well: a missing one counts as 0 on either side.
        for (int pos = 1; pos <= BagSlotCount; ++pos) {
            const auto item = bag.getPlayerItemByPos(pos);
            const BagItem* const row = itemAt(account, pos);
            EXPECT_EQ(item ? item->ItemID : 0, row ? row->item.itemID : 0) << "position " << pos;
            EXPECT_EQ(item ? item->Count : 0, row ? row->item.count : 0) << "position " << pos;
        }
        // The loop below follows the server's rows and would not notice a partner whom only the
        // client still has, so the sizes are compared as well.
        EXPECT_EQ(playerInfo.getSortPartnerAry().size(), partnersOf(account).size());
        for (const OwnedPartner& row : partnersOf(account)) {
            const auto partner = playerInfo.getPartner(row.partnerID);
            ASSERT_TRUE(partner);
            EXPECT_EQ(partner->Attack, row.Attack);
            EXPECT_EQ(partner->HP, row.HP);
            EXPECT_EQ(partner->Critical, row.Critical);
            EXPECT_EQ(partner->Pow, row.power);
            EXPECT_EQ(partner->level, row.level);
            EXPECT_EQ(partner->EquipmentBar.Count(), static_cast<int>(row.equipment.size()));
        }
        for (const int point : {PT_GameToken, PT_YuanBao, PT_Exp, PT_TiLi, PT_NaiLi})
            EXPECT_EQ(playerInfo.getPlayerPointByPointType(point), pointOf(account, point)) << "point " << point;
        EXPECT_EQ(playerInfo.getPower(), powerOf(account));
        EXPECT_EQ(playerInfo.getPlayerLv(), account.of<Player>().info.playerLv);
    }
    // Gives 0 when the client has no such item.
    static std::uint8_t posOf(std::uint16_t templateID) {
        const auto item = playerInfo.getBag().getPlayerItemByTemplateID(templateID);
        return item ? static_cast<std::uint8_t>(item->Pos) : 0;
    }
    static int count(std::uint16_t templateID) {
        return playerInfo.getBag().getPlayerItemNumByItemTemplateID(templateID);
    }
    // Gives knives until no position is empty. Stacks that were there before keep their room, so a
    // bun can still be added to a full bag.
    void fillBag() {
        while (firstEmptyPos(account)) give(account, {itemType, TestItem::knife});
        serve();
    }
};

}  // namespace

TEST_F(PlayerServer, ANewPlayerHasWhatTheFirstStagesTake) {
    EXPECT_EQ(playerInfo.getPlayerName(), "阿宝");
    EXPECT_GE(playerInfo.getSortPartnerAry().size(), 3u);
    EXPECT_GT(playerInfo.getBag().Count(), 0);
    EXPECT_GT(playerInfo.getTiLi(), 0u);
    // A new player is at level 1, so his goal is the row of level 2.
    EXPECT_EQ(playerInfo.getMaxExp(), itemTemplateData.getExpTemplate(2)->exp);
}

TEST_F(PlayerServer, WhoComesBackAtOnceIsNotTakenForASecondClient) {
    // There is no serve() between the new connection and the Reconnect, so the server may still
    // hold the old session when the player asks to return. He has to end up with a session all the
    // same.
    clientNet.ConnectServer("127.0.0.1", server.port());
    clientNet.send(packet::Reconnect{playerInfo.getPlayerID()});
    while (clientNet.poll()) {
    }
    serve();
    EXPECT_NE(account.session, 0u);
}

TEST_F(PlayerServer, WhatIsUsedGivesItsPoints) {
    const std::uint32_t tiLi = playerInfo.getTiLi(), gold = playerInfo.getGold();
    const int buns = count(bun);
    // All four positions are looked up before the server has answered anything. Two buns give 20
    // stamina; the request for 200 exceeds the stack and is refused whole instead of using up the
    // rest, and a knife can't be used at all.
    itemData.sendUseItem(posOf(bun), 2);
    itemData.sendUseItem(posOf(bun), 200);
    itemData.sendUseItem(posOf(coins));
    itemData.sendUseItem(posOf(TestItem::knife));
    serve();
    EXPECT_EQ(playerInfo.getTiLi(), tiLi + 20);
    EXPECT_EQ(playerInfo.getGold(), gold + 5000);
    EXPECT_EQ(count(bun), buns - 2);
    EXPECT_EQ(count(TestItem::knife), 1);
}

TEST_F(PlayerServer, ExpBringsLevels) {
    static int levelUps = 0;
    // The hook is static and lives on after the test, so what it counts in must not be a local
    // that ends with it.
    static const AtLevelUp counts{[](Account&) { ++levelUps; }};
    const std::uint32_t toThree = itemTemplateData.getExpTemplate(2)->exp + itemTemplateData.getExpTemplate(3)->exp;
    // One point short of level 3, which leaves him at level 2. Of the next 6 points one completes
    // the level and 5 remain, so the hook has run twice in all.
    give(account, {GetGameItemType::Point, PT_Exp, toThree - 1});
    give(account, {GetGameItemType::Point, PT_Exp, 6});
    serve();
    EXPECT_EQ(playerInfo.getPlayerLv(), 3);
    EXPECT_EQ(playerInfo.getExp(), 5u);
    EXPECT_EQ(playerInfo.getMaxExp(), itemTemplateData.getExpTemplate(4)->exp);
    EXPECT_TRUE(playerInfoData.isLevelUp());
    EXPECT_EQ(levelUps, 2);

    OwnedPartner& hero = partnersOf(account).front();
    const std::uint32_t attack = hero.Attack;
    // A million points would carry the partner far higher, but his level stops at the player's,
    // which is 3.
    givePartnerExp(account, hero, 1000000);
    EXPECT_EQ(hero.level, 3) << "not above the player";
    EXPECT_GT(hero.Attack, attack);
}

TEST_F(PlayerServer, SeveralLevelsAreToldTogetherWithAllThatTheyOpen) {
    // The level is set on the server without any exp, so the hooks of the first levels don't run;
    // pushPlayer() then tells the client.
    account.of<Player>().info.playerLv = 12;
    pushPlayer(account);
    serve();
    // Forgets what earlier levels opened, so that the window lists only what the next three bring.
    menuData.newOpenSystems().clear();
    const std::uint32_t ingots = playerInfo.getYuanBao();
    // Each gift is exactly what its level needs, so he climbs from 12 to 15 with nothing left
    // over. There is no serve() in between, and the window must show one step from 12 to 15, not
    // the last one from 14.
    for (const std::uint32_t level : {13u, 14u, 15u})
        give(account, {GetGameItemType::Point, PT_Exp, itemTemplateData.getExpTemplate(level)->exp});
    serve();
    openOver(director.runningScene(), levelUpWindow);
    for (const auto& [label, text] : {std::pair{"hLabelLv1", std::string("12")},
                                      {"hLabelLv2", "15"},
                                      {"hLabelYQS1", std::to_string(ingots)},
                                      {"hLabelSystem1", "祭坛"},
                                      {"hLabelSystem2", "精英副本"}})
        EXPECT_EQ(levelUpWindow.layout().get<TextLabel>(label)->text(), text);
}

TEST_F(PlayerServer, SellingPaysForWholeStacks) {
    const std::uint32_t gold = playerInfo.getGold();
    const std::uint32_t worth = findItemTemplate(TestItem::knife)->price + findItemTemplate(bun)->price * 5;
    // The knife's position is named twice and 199 brings nothing, yet the sale goes through: the
    // knife is paid once and the five buns as a whole stack.
    itemData.sendSellItem({posOf(TestItem::knife), posOf(bun), posOf(TestItem::knife), 199});
    serve();
    EXPECT_EQ(playerInfo.getGold(), gold + worth);
    EXPECT_EQ(count(bun), 0);
}

TEST_F(PlayerServer, ASoldPieceGivesBackItsGemsAndWhatStrengtheningCost) {
    constexpr std::uint16_t gem = 406;
    const std::uint32_t gold = playerInfo.getGold();
    // Edits the server's row in place, which the client can't know of until sendBag().
    BagItem& strong = *itemAt(account, posOf(TestItem::knife));
    strong.item.strengthenLv = 3;
    strong.gems.push_back(gem);
    sendBag(account);
    // With no position empty, the gem can only go where the sold knife was. The bag is now full of
    // plain knives too, and the price shows that posOf() still names the strengthened one.
    fillBag();
    const ItemTemplateRow& info = *findItemTemplate(TestItem::knife);
    const std::uint32_t worth = info.price + strengthenCostAll(info, 3);
    // Makes sure that strengthening adds something at all, or the check of the gold would prove
    // nothing.
    EXPECT_GT(worth, info.price);
    itemData.sendSellItem({posOf(TestItem::knife)});
    serve();
    EXPECT_EQ(playerInfo.getGold(), gold + worth);
    EXPECT_EQ(count(gem), 1);
}

TEST_F(PlayerServer, ABagBeyondItsPositionsIsSoldOutOfPieceByPiece) {
    fillBag();
    // giveWon() finds a place for the three swords although no position is empty. Selling at their
    // position pays for one and leaves two, and the last line shows that the bag still counts as
    // full for give().
    giveWon(account, {{itemType, betterSword, 3}});
    serve();
    const std::uint32_t gold = playerInfo.getGold();
    itemData.sendSellItem({posOf(betterSword)});
    serve();
    EXPECT_EQ(count(betterSword), 2);
    EXPECT_EQ(playerInfo.getGold(), gold + findItemTemplate(betterSword)->price);
    EXPECT_FALSE(give(account, {{itemType, TestItem::knife}}));
}

TEST_F(PlayerServer, ALimitedBargainGetsDearerAndRunsOut) {
    // 5 each; 30, and 5 more each time, five a day
    constexpr std::uint16_t coins = 6, fruits = 2, tooHard = 4, recruitingOrder = 5;
    // The item that the bargain of coins brings. The numbers above are those of bargains, and the
    // local coins hides the file's constant, which is this same 126.
    constexpr std::uint16_t stringOfCoins = 126;
    const std::uint32_t yuanBao = playerInfo.getYuanBao();
    const int strings = count(stringOfCoins);
    // Three strings cost 15. Two fruits cost 30 + 35 and the next one 40; three more would make
    // six in a day, so that request is refused whole. With tooHard refused too, 120 ingots are
    // gone.
    itemData.sendBuyItem(coins, 3);
    itemData.sendBuyItem(fruits, 2);
    itemData.sendBuyItem(fruits, 1);
    itemData.sendBuyItem(fruits, 3);
    itemData.sendBuyItem(tooHard, 1);
    serve();
    EXPECT_EQ(playerInfo.getYuanBao(), yuanBao - 3 * 5 - (30 + 35) - 40);
    EXPECT_EQ(count(stringOfCoins), strings + 3);
    // The next day the count starts again, so the fruit is back at its first price of 30.
    engine::clock::advance(86400);
    itemData.sendBuyItem(fruits, 1);
    serve();
    EXPECT_EQ(playerInfo.getYuanBao(), yuanBao - 3 * 5 - (30 + 35) - 40 - 30) << "a new day";
    // Without a free position the order can't be delivered, so it must not be paid for either.
    fillBag();
    itemData.sendBuyItem(recruitingOrder, 1);
    serve();
    EXPECT_EQ(playerInfo.getYuanBao(), yuanBao - 3 * 5 - (30 + 35) - 40 - 30) << "no room";
}

TEST_F(PlayerServer, AChestTakesItsKeyAndAPackGivesAll) {
    const std::uint32_t gold = playerInfo.getGold();
    const int buns = count(bun);
    itemData.sendOpenChest(posOf(pack));
    serve();
    EXPECT_EQ(playerInfo.getGold(), gold + 10000);
    EXPECT_EQ(count(bun), buns + 5);

    itemData.sendOpenChest(posOf(chest));
    serve();
    // The sum is 0 only if both are gone, so the chest can't have opened without using up its key.
    EXPECT_EQ(count(chest) + count(key), 0);
    // A second chest without a key stays closed and in the bag, and the player is told why.
    give(account, {itemType, chest});
    serve();
    itemData.sendOpenChest(posOf(chest));
    serve();
    EXPECT_EQ(count(chest), 1);
    EXPECT_EQ(toast(), GameString::itemData_openChest4);
}

// Template numbers again, except that rabbit is a partner: the axe is the weapon the hero lacks,
// the pestle the one the rabbit lacks.
constexpr std::uint16_t casket = 520, goldenKey = 137, herosAxe = 500, rabbitsPestle = 506, rabbit = 576;

TEST_F(PlayerServer, APieceThatWasMadeForSomebodyLooksForHim) {
    formationData.sendChangeFormation(0, 1, addPartner(account, rabbit)->partnerID);
    give(account, {{itemType, casket, 3}, {itemType, goldenKey, 3}});
    serve();
    // Both are in the line-up without their own weapons, so the two caskets have to hold exactly
    // these, one for each.
    itemData.sendOpenChest(posOf(casket), 2);
    serve();
    EXPECT_EQ(count(herosAxe), 1);
    EXPECT_EQ(count(rabbitsPestle), 1);
    // The content of the third casket is left to chance, so only its being used up with its key is
    // checked.
    itemData.sendOpenChest(posOf(casket));  // nobody misses one now
    serve();
    EXPECT_EQ(count(casket) + count(goldenKey), 0);
}

TEST_F(PlayerServer, NoPieceComesTwiceBeforeAllAreThere) {
    constexpr int pieces = 40;
    give(account, {{itemType, casket, pieces}, {itemType, goldenKey, pieces}});
    serve();
    // Opened in two halves, so what came with the first request has to be taken into account by
    // the second.
    itemData.sendOpenChest(posOf(casket), pieces / 2);
    serve();
    itemData.sendOpenChest(posOf(casket), pieces / 2);
    serve();
    for (int piece = 459; piece <= 507; ++piece) {
        // 459 to 478 and 488 to 507 are 20 pieces each, 40 together, which is the number of
        // caskets: if one came twice, another would be missing.
        const int expected = piece <= 478 || piece >= 488;  // those between are other things
        EXPECT_EQ(count(static_cast<std::uint16_t>(piece)), expected) << piece;
    }
}

TEST_F(PlayerServer, NobodyLooksForAPieceThatAnotherWears) {
    formationData.sendChangeFormation(0, 1, addPartner(account, rabbit)->partnerID);
    give(account, {{itemType, casket, 2}, {itemType, goldenKey, 2}, {itemType, rabbitsPestle, 1}});
    serve();
    // The hero puts on the rabbit's pestle. It leaves the bag, so the search has to look at what
    // partners wear too, or it would bring a second pestle.
    itemData.sendEquiped(posOf(rabbitsPestle), hero, EquipmentType::Weapon);
    serve();
    // Only the first casket is bound to hold the axe. The fixed seed settles what the second one
    // draws, so that it isn't the pestle by accident.
    engine::chance.seed(1);  // the second casket holds anything
    itemData.sendOpenChest(posOf(casket), 2);
    serve();
    EXPECT_EQ(count(herosAxe), 1);
    EXPECT_EQ(count(rabbitsPestle), 0);
}

TEST_F(PlayerServer, WhatDoesNotFitIsNotGiven) {
    fillBag();
    // One gift without a place is enough for the whole list to be refused, even though ingots need
    // no room.
    EXPECT_FALSE(give(account, {{itemType, betterSword, 1}, {GetGameItemType::Point, PT_YuanBao, 10}}));
    EXPECT_TRUE(give(account, {itemType, bun, 10})) << "the stack has room";
    itemData.sendOpenChest(posOf(pack));
    EXPECT_FALSE(give(account, {GetGameItemType::Partner, 1, 100}));
    // Five buns from the start and the ten just given make 15, so this empties the stack and the
    // next take() of a single bun fails.
    EXPECT_TRUE(take(account, {itemType, bun, 15}));
    EXPECT_FALSE(take(account, {itemType, bun, 1}));
    EXPECT_FALSE(take(account, PT_YuanBao, pointOf(account, PT_YuanBao) + 1));
}

TEST_F(PlayerServer, EquipmentMakesItsWearerStronger) {
    const auto hero = playerInfo.getSortPartnerAry().front();
    const auto heroID = static_cast<std::uint32_t>(hero->partnerID);
    const std::uint32_t attack = hero->Attack, power = playerInfo.getPower();
    const std::uint8_t pos = posOf(TestItem::knife);
    itemData.sendEquiped(pos, heroID, EquipmentType::Chest);
    serve();
    EXPECT_EQ(hero->EquipmentBar.Count(), 0) << "a sword is no armour";
    itemData.sendEquiped(pos, heroID, EquipmentType::Weapon);
    serve();
    // The attack read at the start is the base for the checks below: 12 more with the knife, 13
    // more with the better sword. The old weapon's share has to go, or it would be 25.
    EXPECT_EQ(hero->Attack, attack + 12);
    EXPECT_GT(playerInfo.getPower(), power);

    give(account, {itemType, betterSword});
    serve();
    // Puts on several pieces with one request. Position 150 brings no armour, and that must not
    // keep the sword from being put on.
    itemData.sendYiJianZhuangBei(heroID, {{posOf(betterSword), EquipmentType::Weapon}, {150, EquipmentType::Chest}});
    serve();
    EXPECT_EQ(hero->Attack, attack + 13);
    EXPECT_EQ(count(TestItem::knife), 1) << "what he wore is back in the bag";

    fillBag();
    itemData.sendUnEquiped(heroID, EquipmentType::Weapon, 0);
    serve();
    EXPECT_EQ(hero->EquipmentBar.Count(), 1) << "no room to take it off";
    // Removing the buns frees a single position. The next request names the knife's instead, which
    // is taken, and the sword must come off all the same.
    itemData.sendRemoveItem(posOf(bun));
    itemData.sendUnEquiped(heroID, EquipmentType::Weapon, posOf(TestItem::knife));
    serve();
    EXPECT_EQ(hero->Attack, attack);
}

TEST_F(PlayerServer, ShredsBecomeWhatTheyAreOf) {
    const ItemTemplateRow& row = *findItemTemplate(shred);
    // getPointCount is the number of shreds for one whole piece. With one fewer nothing is made;
    // with exactly that many the piece comes and no shred remains.
    give(account, {itemType, shred, row.getPointCount - 1});
    serve();
    itemData.sendItemShredComposite(posOf(shred));
    serve();
    EXPECT_EQ(count(row.hechengwu), 0);
    give(account, {itemType, shred, 1});
    serve();
    itemData.sendItemShredComposite(posOf(shred));
    serve();
    EXPECT_EQ(count(row.hechengwu), 1);
    EXPECT_EQ(count(shred), 0);
}

TEST_F(PlayerServer, StaminaCostsMoreEachTimeAndIsCountedByDay) {
    const std::uint32_t yuanBao = playerInfo.getYuanBao(), tiLi = playerInfo.getTiLi();
    // Three purchases a day at 20, 30 and 40 ingots, 60 stamina each. The fourth and fifth are
    // refused and cost nothing.
    for (int i = 0; i < 5; ++i) playerInfoData.sendBuyTiLi();
    serve();
    EXPECT_EQ(playerInfo.getYuanBao(), yuanBao - 20 - 30 - 40);
    EXPECT_EQ(playerInfo.getTiLi(), tiLi + 3 * 60);
    EXPECT_EQ(timesCDConfigData.getRemainTimes(TimesCDType::TCDT_BuyTiLi), 0);
    engine::clock::advance(86400);
    // Asks the server directly, as the client hasn't been served since the clock moved.
    EXPECT_EQ(timesLeft(account, TimesCDType::TCDT_BuyTiLi), 3);
}

TEST_F(PlayerServer, WeeksAwayFillStaminaAndEnergyOnce) {
    for (const int point : {PT_TiLi, PT_NaiLi}) take(account, point, pointOf(account, point));
    pushPlayer(account);
    engine::clock::advance(30 * 86400);
    // This push credits the 30 days, which is why both values are above 20 right after it.
    pushPlayer(account);
    for (const int point : {PT_TiLi, PT_NaiLi}) {
        EXPECT_GT(pointOf(account, point), 20u);
        take(account, point, pointOf(account, point));
    }
    // No time has passed since the weeks were credited, so neither the heartbeat nor the emptied
    // values may bring them a second time.
    clientNet.send(packet::Heartbeat{});
    serve();
    EXPECT_EQ(pointOf(account, PT_TiLi), 0u);
    EXPECT_EQ(pointOf(account, PT_NaiLi), 0u);
}

TEST_F(PlayerServer, MidnightRenewsWhatIsCountedByDay) {
    using namespace TimesCDType;
    // Five minutes before midnight; the 301 seconds below lead to one second past it.
    engine::clock::simulate(engine::clock::fromLocalDate({2026, 3, 2, 23, 55, 0}));
    for (const int key : {TCDT_LoginAward, TCDT_FirstRecharge, TCDT_BaiTanXiang}) {
        sendTimes(account);
        EXPECT_TRUE(useTimes(account, key));
    }
    addTimes(account, TCDT_YueKa, 29);
    engine::clock::advance(301);
    serve();
    const auto left = [](int key) { return timesCDConfigData.getRemainTimes(key); };
    // Four kinds of counting side by side: the login award is free again but remembers its one
    // use, the first recharge stays used up, the 29 of TCDT_YueKa aren't touched by the date, and
    // TCDT_BaiTanXiang is back at 5.
    EXPECT_EQ(left(TCDT_LoginAward), 1);
    EXPECT_EQ(timesCDConfigData.getUseTimes(TCDT_LoginAward), 1) << "the first day of many";
    EXPECT_EQ(left(TCDT_FirstRecharge), 0);
    EXPECT_EQ(left(TCDT_YueKa), 29);
    EXPECT_EQ(left(TCDT_BaiTanXiang), 5);
    // The new day renews the number of uses, not the wait between them. 301 seconds are short of
    // the 600; with 300 more it is 601, and the use is allowed.
    EXPECT_FALSE(useTimes(account, TCDT_BaiTanXiang)) << "ten minutes aren't over";
    engine::clock::advance(300);
    EXPECT_TRUE(useTimes(account, TCDT_BaiTanXiang));
}

TEST_F(PlayerServer, AClockThatWasAheadKeepsNobodyWaiting) {
    const std::int64_t noon = engine::clock::fromLocalDate({2026, 3, 2, 12});
    // Everything up to skipTo(noon) happens a year ahead, so the times stored by then lie far in
    // the future once the clock is set back.
    engine::clock::simulate(noon + 365 * 86400);
    Other& newcomer = comeIn("清风");
    // Touches what keeps times of its own: the list of servers, the world boss, the check-in and
    // the heartbeat. It runs once with the wrong clock and again after each jump.
    const auto lookAround = [&] {
        newcomer.link.send(packet::RequestServers{.userID = "qingfeng", .platformName = "lanhe"});
        worldBossData.sendWBInfo();
        clientNet.send(packet::CheckIn{});
        clientNet.send(packet::Heartbeat{});
        serve();
    };
    areaData.sendBattlePlayerList();
    clientNet.send(packet::SetZuoChanPartner{1, hero});
    clientNet.send(packet::ZuoChan{});
    lookAround();
    // Growth is settled on the wrong clock and the stamina emptied, so that whatever is there
    // later has grown after the correction.
    growTiLi(account);
    take(account, PT_TiLi, pointOf(account, PT_TiLi));
    EXPECT_TRUE(useTimes(account, TimesCDType::TCDT_BaiTanXiang));
    EXPECT_TRUE(useTimes(account, TimesCDType::TCDT_ArenaChallenge));
    serve();

    // Jumps back a year. A wait that is measured against the stored times would now last that
    // year.
    engine::clock::skipTo(noon);
    serve();
    lookAround();
    EXPECT_LE(newcomer.last<packet::Servers>().accepted->servers.front().startTime, noon) << "nobody is locked out";
    EXPECT_LE(worldBossData.getWBInfo()->startTime, noon + 86400);
    engine::clock::advance(31);
    EXPECT_TRUE(timesCDConfigData.canUse(TimesCDType::TCDT_ArenaChallenge)) << "the client has been told";
    EXPECT_TRUE(useTimes(account, TimesCDType::TCDT_ArenaChallenge));
    engine::clock::advance(3600);
    growTiLi(account);
    // About an hour on the corrected clock brings 10 points: growth neither stands still until the
    // old date comes round nor pays for the jump.
    EXPECT_EQ(pointOf(account, PT_TiLi), 10u);
    EXPECT_TRUE(useTimes(account, TimesCDType::TCDT_BaiTanXiang));
    serve();
    // Collects what is still owed from before, so that a rank seen after the next jump can only
    // come from a new payment.
    areaData.sendReceiveAreaAward();
    serve();
    EXPECT_EQ(playerInfo.getAreaRankForAward(), 0u);
    // Ten in the evening, two days later.
    engine::clock::skipTo(noon + 2 * 86400 + 10 * 3600);
    lookAround();
    EXPECT_NE(playerInfo.getAreaRankForAward(), 0u) << "ranks are paid again";
    EXPECT_GT(findPartner(account, hero)->currExp, 0u) << "he has meditated";
}

TEST_F(PlayerServer, ANewNameTakesACardOrIngots) {
    const std::uint32_t yuanBao = playerInfo.getYuanBao();
    give(account, {itemType, renameCard});
    // His own name costs nothing. Of the two real changes one takes the card and the other 100
    // ingots. The comma makes serve() part of the loop's body, so one name is settled before the
    // next is asked for.
    for (const char* name : {"阿宝", "阿福", "阿贵"}) playerInfoData.sendChangePlayerName(name), serve();
    EXPECT_EQ(playerInfo.getPlayerName(), "阿贵");
    EXPECT_EQ(playerInfo.getYuanBao(), yuanBao - 100);
    EXPECT_EQ(count(renameCard), 0);
    take(account, PT_YuanBao, pointOf(account, PT_YuanBao));
    playerInfoData.sendChangePlayerName("阿财");
    serve();
    EXPECT_EQ(playerInfo.getPlayerName(), "阿贵") << "he can't pay";
    bool renamed = false;
    // He has no ingots left, so the answer can only be yes if the name is compared before the
    // price is asked.
    playerInfoData.sendChangePlayerName("阿贵", [&](bool answer) { renamed = answer; });
    serve();
    EXPECT_TRUE(renamed) << "he has the name already, and may not have heard of it";
}

TEST_F(PlayerServer, APartnerComesAndGoes) {
    give(account, {GetGameItemType::Partner, 9});
    serve();
    const auto partner = playerInfo.getPartnerByTemplate(9);
    ASSERT_TRUE(partner);
    EXPECT_GT(partner->Critical, 0) << "his class shows at once";
    // The server knows him by his own id, not by template 9, which several partners may share.
    removePartner(account, static_cast<std::uint32_t>(partner->partnerID));
    serve();
    playerInfoData.sendPlayerHeadID(57);
    serve();
    EXPECT_EQ(playerInfo.getHeadImageID(), 0) << "not a partner of his";
}
