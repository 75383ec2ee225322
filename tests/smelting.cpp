/*
 * Sends pieces, treasures and partners through the furnace and checks what comes back, what stays
 * and what the windows offer. Client and server run in one process: a request goes out through
 * lianHuaLuData or a tapped button, and the server has to be served before its effect can be
 * checked. The Smelting fixture turns the gains handed to a callback into a short string and, with
 * each such answer, compares the bag the client shows with the one the server holds. State written
 * straight into the server's records reaches the client after a push and serve(). The last test
 * cuts the link instead and counts treasures and gains on the server.
 */
#include "client/bag/itemData.h"
#include "client/partner/leaving.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/partnerSelectWindowNew.h"
#include "client/smelting/lianHuaLuSelectWindow.h"
#include "client/smelting/lianHuaLuWindow.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/director.h"
#include "model/smeltingRules.h"
#include "server/bag.h"
#include "server/partner.h"
#include "tests/playing.h"
#include "tests/testItem.h"
#include "tests/wholeClient.h"

namespace {

constexpr std::uint16_t redGem = 406, blueGem = 414;

// A sword of template 65 at level 4 with no experience and two gems becomes "65x1+4/0*406*414 ".
// The level part is left out when level and experience are both 0, so three plain pieces of
// template 21 read "21x3 ". The trailing space separates the entries when they are strung
// together.
std::string describe(std::uint16_t templateID, int count, int level, std::uint32_t exp,
                     const std::vector<std::uint16_t>& gems) {
    std::string text = std::to_string(templateID) + "x" + std::to_string(count);
    if (level || exp) text += "+" + std::to_string(level) + "/" + std::to_string(exp);
    for (const std::uint16_t gem : gems) text += "*" + std::to_string(gem);
    return text + " ";
}

// The whole bag, by position, as each side has it.
std::string held(Account& account) {
    std::string text;
    for (int pos = 1; pos <= 255; ++pos)
        if (const BagItem* const row = itemAt(account, pos))
            text += std::to_string(pos) + ":" +
                    describe(row->item.templateID, row->item.count, row->item.strengthenLv, row->item.strengthenExp,
                             row->gems);
    return text;
}
// Has to build the same text as held(), because answer() compares the two. It follows the table's
// own order, so the positions must come out ascending, as they do in the loop there.
std::string shown() {
    std::string text;
    for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable)
        text += std::to_string(pos) + ":" +
                describe(item->ItemTemplateID, item->Count, item->StrengthenLv, item->StrengthenExp,
                         item->BaoShiTemplateIDAry);
    return text;
}

struct Smelting : Playing {
    // A new partner with a sword that has two gems.
    std::uint32_t armed(std::uint16_t templateID, std::uint16_t level) {
        const std::uint32_t partnerID = addPartnerUnseen(account, templateID, level);
        // The sword goes straight into the server's record, at level 4 with experience 0. The push
        // and serve() that follow let the client learn of the partner and his sword.
        findPartner(account, partnerID)->equipment.push_back({9000, TestItem::silverSword, 1, 4, 0, {redGem, blueGem}});
        pushPlayer(account);
        serve();
        return partnerID;
    }
    void add(std::uint16_t itemID, std::uint16_t level, std::uint32_t exp = 0) {
        // Asked before the piece is added, since afterwards that slot is taken and the call would
        // name another. Level and experience are written to the row found there, and the push
        // comes last so that it carries them.
        const int pos = firstEmptyPos(account);
        addItem(account, itemID, 1, false);
        itemAt(account, pos)->item.strengthenLv = level;
        itemAt(account, pos)->item.strengthenExp = exp;
        pushPlayer(account);
        serve();
    }
    // "3/104x2 5/22x15": type, id and number.
    std::string smelt(LianHuaKind::Value kind, std::vector<std::uint32_t> ids) {
        // The gains are expected during serve(), not within this call: answer() resets told_ after
        // the request has been sent.
        lianHuaLuData.sendLianHua({kind, std::move(ids)}, [this](const auto& gains) { tell(gains); });
        return answer();
    }
    std::string rebear(LianHuaKind::Value kind, std::uint32_t id) {
        lianHuaLuData.sendChongSheng({kind, {id}}, [this](const auto& gains) { tell(gains); });
        return answer();
    }

private:
    void tell(const std::vector<Reward>& gains) {
        // An empty list of gains leaves an empty string here, which can be told apart from the
        // "nothing" that stays when the callback isn't called.
        told_ = "";
        for (const auto& [type, id, number] : gains)
            told_ += (told_.empty() ? "" : " ") + std::to_string(type) + "/" + std::to_string(id) + "x" +
                     std::to_string(number);
    }
    // Serves the request just sent and returns its gains, or "nothing" if the callback didn't run.
    // The reset has to come before serve(), or an earlier answer could pass for this one. Through
    // the comparison, smelt() and rebear() also check that both sides agree on the bag.
    std::string answer() {
        told_ = "nothing";
        serve();
        EXPECT_EQ(shown(), held(account));
        return told_;
    }
    std::string told_;
};

// The whole client, since a link that breaks has to come back.
class BrokenFurnaceLink : public WholeClient {};

}  // namespace

// The two rules are independent: a copper weapon of level 3 may be smelted but not reborn, a
// copper treasure of level 2 the other way round. The item itself counts too, for 454 is refused
// although 9 with the same kind and quality may be smelted.
TEST(SmeltingRules, TellWhatTheFurnaceTakes) {
    using namespace PartnerQuality;
    using namespace EquipmentType;
    const struct {
        std::uint16_t itemID;
        int kind, quality, level;
        bool smelts, rebears;
    } cases[] = {
        {9, Weapon, wood, 3, false, false},    {9, Weapon, iron, 0, true, false},
        {9, Weapon, copper, 3, true, false},   {9, Weapon, silver, 3, true, true},
        {9, FaBao, copper, 2, false, true},    {9, FaBao, silver, 0, true, false},
        {454, FaBao, silver, 2, false, false}, {112, JingShu, copper, 2, false, false},
    };
    for (const auto& [itemID, kind, quality, level, smelts, rebears] : cases) {
        ItemTemplateRow item;
        item.itemID = itemID;
        item.type = ItemType::Equipment;
        item.subType = static_cast<std::uint8_t>(kind);
        item.quality = static_cast<std::uint8_t>(quality);
        // The level isn't put into the template, so the cases vary it for mayBeReborn() alone,
        // which takes it as an argument.
        EXPECT_EQ(maySmelt(item), smelts) << kind << " of quality " << quality;
        EXPECT_EQ(mayBeReborn(item, level), rebears) << kind << " of quality " << quality;
    }
}

TEST_F(Smelting, WhatWasSpentOnAPieceComesBackWithItsGems) {
    add(TestItem::silverSword, 3);
    const int pos = playerInfo.getBag().getPlayerItemByTemplateID(TestItem::silverSword)->Pos;
    // The gem is set on the server after add() has pushed, so the client hasn't been told of it.
    // That it is returned all the same shows that the server reckons from its own row.
    itemAt(account, pos)->gems = {redGem};
    const std::uint32_t coins = strengthenCostAll(*findItemTemplate(TestItem::silverSword), 3);
    const std::uint32_t sword = playerInfo.getBag().getPlayerItemByTemplateID(TestItem::silverSword)->ItemID;
    EXPECT_EQ(smelt(LianHuaKind::zhuangBei, {sword}), "5/22x8 5/1x" + std::to_string(coins) + " 3/406x1");
    // The sword has to leave its slot before the gem is put away. In the other order the gem would
    // land in a different slot and this one would be empty.
    EXPECT_EQ(playerInfo.getBag().getPlayerItemByPos(pos)->ItemTemplateID, redGem) << "where the sword lay";
}

TEST_F(Smelting, ATreasureGivesBackWhatItHasEaten) {
    constexpr std::uint16_t fan = 69;
    add(fan, 33, 400);
    const std::uint32_t itemID = playerInfo.getBag().getPlayerItemByTemplateID(fan)->ItemID;
    EXPECT_EQ(rebear(LianHuaKind::baoWu, itemID), "3/454x11 3/103x3") << "56500 in all";
    // Rebirth keeps the item under its old ID and sets it back to level 0, whereas smelting
    // removes the piece.
    EXPECT_EQ(playerInfo.getBag().getPlayerItemByID(itemID)->StrengthenLv, 0);
    // With level and experience spent there is no gain to report, so the callback isn't run and
    // the word set by answer() remains.
    EXPECT_EQ(rebear(LianHuaKind::baoWu, itemID), "nothing") << "there is nothing left to give";
}

TEST_F(Smelting, APartnersSwordStaysWithItsGems) {
    const std::uint32_t partnerID = armed(177, 1);
    // Just the kind of gain is compared, type 5 and id 16; the amount after the x is left open.
    EXPECT_EQ(smelt(LianHuaKind::huoBan, {partnerID}).substr(0, 5), "5/16x");
    EXPECT_FALSE(playerInfo.getPartner(partnerID));
    // Unlike the sword smelted by itself above, the one he wore goes back to the bag whole, with
    // its level 4 and both gems still in it. The position before the colon is left out of the
    // search, since it doesn't matter here.
    EXPECT_NE(shown().find("65x1+4/0*406*414"), std::string::npos) << shown();
}

TEST_F(Smelting, ABagThatHoldsTooMuchIsNoHindranceForPoints) {
    const std::uint32_t partnerID = addPartner(account, 177, false)->partnerID;
    // As many swords as the bag has slots are added to what is already there, so it ends up beyond
    // its limit. Points need no slot, which is why smelting a partner must still work, and selling
    // must too, so that the player can get out of this state.
    addItem(account, TestItem::silverSword, BagSlotCount, false, true);
    serve();
    const std::uint32_t souls = pointOf(account, PlayerPoint::PT_LingHun), coins = playerInfo.getGold();
    smelt(LianHuaKind::huoBan, {partnerID});
    EXPECT_GT(pointOf(account, PlayerPoint::PT_LingHun), souls);
    itemData.sendSellItem({100});
    serve();
    EXPECT_FALSE(itemAt(account, 100));
    EXPECT_GT(playerInfo.getGold(), coins);
}

TEST_F(Smelting, WhoIsRebornKeepsWhatHeWears) {
    // Templates 57 to 60 are successive steps of one partner, so going from 60 back to 57 undoes
    // three advances.
    const std::uint16_t thirdStep = 60, firstStep = 57;
    const std::uint32_t partnerID = armed(thirdStep, 20);
    const std::uint32_t ingots = pointOf(account, PlayerPoint::PT_YuanBao);
    EXPECT_EQ(rebear(LianHuaKind::huoBan, partnerID), "5/11x540") << "for three advances";
    // Rebirth has a price of its own, 80 of this point, besides what it gives back.
    EXPECT_EQ(pointOf(account, PlayerPoint::PT_YuanBao), ingots - 80);
    const auto client = playerInfo.getPartner(partnerID);
    const OwnedPartner& reborn = *findPartner(account, partnerID);
    EXPECT_EQ(client->MobileItemID, firstStep);
    EXPECT_EQ(reborn.templateID, firstStep);
    EXPECT_EQ(client->level, 1);
    EXPECT_EQ(client->EquipmentBar.getPlayerItemByPos(1)->ItemTemplateID, TestItem::silverSword);
    // The client's figures must match the server's after the drop from level 20 to 1, with the
    // sword still counted on both sides.
    EXPECT_EQ(std::tuple(client->HP, client->Attack, client->Defense, client->Pow),
              std::tuple(reborn.HP, reborn.Attack, reborn.Defense, reborn.power));
}

TEST_F(Smelting, WhomThePlayerWouldMissHeChoosesHimself) {
    constexpr std::uint16_t rabbit = 576, golden = 105, plain = 177;       // a bond ties the rabbit to the hero
    const std::uint16_t twin = playerInfo.getPartner(hero)->MobileItemID;  // the hero advances with him
    // The plain one is added twice so that one of the pair can be offered and the other kept. The
    // golden one, the rabbit and the hero's twin each have a different reason to be passed over.
    for (const std::uint16_t templateID : {plain, golden, rabbit, plain, twin}) addPartner(account, templateID, false);
    serve();
    openOver(director.runningScene(), lianHuaLuWindow);
    pass();
    tap(lianHuaLuWindow, "btnAddItem1");
    pass();
    tap(lianHuaLuWindow, "btnLianHua");
    serve();
    const auto left = [](std::uint16_t templateID) {
        return std::ranges::count(playerInfo.getSortPartnerAry(), templateID, &Partner::MobileItemID);
    };
    EXPECT_EQ(left(plain), 1) << "nobody loses the only one of a kind";
    EXPECT_EQ(left(golden), 1);
    EXPECT_EQ(left(twin), 2);
    // Finds the rabbit by template each time, which also requires that the button has left him
    // with the player. Losing him breaks a bond as long as he is the only rabbit; with a second
    // one the text is empty.
    const auto lost = [] { return nameLosses({playerInfo.getPartnerByTemplate(rabbit)->partnerID}); };
    EXPECT_EQ(lost(), "仙缘“莲灯月影”会拆散。\n");
    addPartner(account, rabbit, false);
    serve();
    EXPECT_EQ(lost(), "") << "there is another one";
}

TEST_F(Smelting, ATrainedPartnerIsRebornOnlyAfterAQuestion) {
    constexpr std::uint16_t advancedOnce = 178;
    const std::uint32_t trained = addPartner(account, advancedOnce, false)->partnerID;
    // Level and experience are changed directly in the server's record, so sendPartners() has to
    // follow before the client can reckon with them.
    findPartner(account, trained)->level = 5;
    findPartner(account, trained)->totalExp += 100;
    sendPartners(account);
    serve();
    openOver(director.runningScene(), lianHuaLuWindow);
    pass();
    tap(lianHuaLuWindow, "btnTabType2");
    pass();
    tap(lianHuaLuWindow, "btnAddRuKou6");
    pass();
    tap(lianHuaLuSelectWindow, "btnSelect");
    pass();
    tap(lianHuaLuSelectWindow, "btnQueDing");
    pass();
    tap(lianHuaLuWindow, "btnChongSheng");
    serve();
    // The tap on btnChongSheng has merely opened the question. Had the request gone out already,
    // serve() would have set the level to 1.
    EXPECT_EQ(playerInfo.getPartner(trained)->level, 5);
    // The question names the losses with their numbers: the 100 points of experience added above
    // come back as 80, and the 20000 coins of the one advance aren't returned.
    EXPECT_EQ(toast(), std::string("进阶花掉的20000铜钱不会还。\n经验化作80点道魂，再用来修炼要花同样多的铜钱。\n") +
                           GameString::lianHuaLuWindow_ZiSeHuoBan);
    director.runningScene()->get<MenuItem>("btnqueding")->activate();
    serve();
    EXPECT_EQ(playerInfo.getPartner(trained)->level, 1);
}

TEST_F(Smelting, OneTapKeepsAsManyPiecesAsFightersLack) {
    constexpr std::uint16_t halberd = 21;
    addItem(account, halberd, 3, false);
    serve();
    openOver(director.runningScene(), lianHuaLuWindow);
    pass();
    tap(lianHuaLuWindow, "btnAddItem2");
    pass();
    tap(lianHuaLuWindow, "btnLianHua");
    serve();
    // Of three halberds two are smelted and one is kept for the hero.
    EXPECT_EQ(countItem(account, halberd), 1u) << "the hero has no weapon yet";
}

TEST_F(Smelting, ALongListBeginsAtWhatThePlayerHasTapped) {
    const std::uint16_t plain = playerInfo.getPartner(shrimp)->MobileItemID;
    addItem(account, TestItem::silverSword, 30, false);
    for (int each = 0; each < 30; ++each) addPartner(account, plain, false);
    serve();
    // True if the centre of the list's last entry lies within the visible part. The list must have
    // at least one entry.
    const auto showsLast = [](const Screen& screen, const char* name) {
        const auto& list = *screen.layout().get<KXDataList>(name);
        const Node& last = *list.item(list.count() - 1);
        return list.covers(last.toScreenSpace({last.size().width / 2, last.size().height / 2}));
    };
    const std::uint32_t piece = lianHuaLuData.getLianHuaCostData(LianHuaKind::zhuangBei).back().id();
    const std::int64_t partnerID = playerInfo.getConsumePartnerAry(hero).back()->partnerID;
    // The piece is among the chosen ones in both rounds, so being chosen doesn't scroll the list;
    // the last argument does, and 0 means that nothing was tapped. Both windows are closed again
    // so that the next round opens them afresh.
    for (const bool tapped : {false, true}) {
        openOver(director.runningScene(), lianHuaLuSelectWindow, LianHuaChoice{LianHuaKind::zhuangBei, {piece}}, false,
                 tapped ? piece : 0);
        EXPECT_EQ(showsLast(lianHuaLuSelectWindow, "scrollLianHuaSelect"), tapped);
        lianHuaLuSelectWindow.popWindow();
        openOver(director.runningScene(), partnerSelectWindowNew, hero, tapped ? partnerID : 0);
        EXPECT_EQ(showsLast(partnerSelectWindowNew, "scroll1"), tapped);
        partnerSelectWindowNew.popWindow();
    }
}

TEST_F(BrokenFurnaceLink, FivePiecesGoOnceAndTheirGainsComeOnce) {
    start();
    comeIn("lanhe", "青山客");
    Account& account = *server.findPlayer(playerInfo.getPlayerID());
    constexpr std::uint16_t treasure = 69;
    ASSERT_TRUE(maySmelt(*findItemTemplate(treasure)));
    addItem(account, treasure, 5, false);
    play("wait 1");
    // Treasures, and what comes of them; client and server have to agree.
    const auto smeltAll = [&](const std::string& cut) {
        // The cut is ordered before the request is sent, so that it meets this very request.
        play(cut);
        LianHuaChoice all{LianHuaKind::baoWu, {}};
        for (const auto& material : lianHuaLuData.getLianHuaCostData(LianHuaKind::baoWu))
            all.ids.push_back(material.id());
        lianHuaLuData.sendLianHua(all, nullptr);
        play("wait 3");
        EXPECT_EQ(shown(), held(account)) << cut;
        return std::pair(countItem(account, treasure), countItem(account, copperForTreasures));
    };
    // A lost request isn't carried out later: all five treasures are still there and can be listed
    // again for the second round. There the server has done the work before the link breaks, so
    // five treasures have become five copper pieces, and the client must learn of it without the
    // answer.
    EXPECT_EQ(smeltAll("server cut 2302"), std::pair(5u, 0u)) << "the request was lost";
    EXPECT_EQ(smeltAll("server cut 2302 served"), std::pair(0u, 5u)) << "the answer was";
}
