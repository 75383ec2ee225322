#include <map>

#include "client/bag/itemTemplateData.h"
#include "client/guide/guideWindow.h"
#include "client/lineup/formationData.h"
#include "client/lineup/juXianTaiWindow.h"
#include "client/lineup/outfit.h"
#include "client/lineup/selectItemWindow.h"
#include "client/lineup/wear.h"
#include "client/partner/partnerDetailedWindow.h"
#include "client/partner/partnerInfoData.h"
#include "client/text/gameString.h"
#include "engine/bitmapLabel.h"
#include "engine/clock.h"
#include "engine/dataList.h"
#include "engine/director.h"
#include "engine/menu.h"
#include "engine/random.h"
#include "engine/textLabel.h"
#include "model/formationRules.h"
#include "server/bag.h"
#include "server/partner.h"
#include "server/player.h"
#include "tests/playing.h"

namespace {

using namespace EquipmentType;
constexpr std::uint16_t sword = 9, helmet = 12;

struct LineUpTest : Playing {
    void wears(std::uint32_t partnerID, std::uint16_t templateID, std::uint16_t level = 0) {
        const std::uint8_t kind = findItemTemplate(templateID)->subType;
        findPartner(account, partnerID)->equipment.push_back({1000 + partnerID * 10 + kind, templateID, kind, level});
    }
    void tellAll() {
        refreshPartners(account);
        pushPlayer(account);
        serve();
    }
    static std::uint16_t worn(std::uint32_t partnerID, int kind) {
        const auto item = playerInfo.getPartner(partnerID)->EquipmentBar.getPlayerItemByPos(kind);
        return item ? item->ItemTemplateID : 0;
    }
    void putOnTheBest() {
        openOver(director.runningScene(), juXianTaiWindow);
        director.frame(0);
        juXianTaiWindow.layout().get<MenuItem>("btnYiJianZhuangBei")->activate();
        serve();
    }
};

}  // namespace

TEST_F(LineUpTest, WhoeverComesInGetsWhatTheOneBeforeHimWore) {
    wears(hero, sword);
    wears(shrimp, helmet);
    tellAll();
    formationData.sendChangeFormation(0, 2, shrimp);
    for (const char* const when : {"at once", "with the answer", "as the server knows it"}) {
        EXPECT_EQ(formationData.getPartnerPos(shrimp), 2) << when;
        EXPECT_EQ(worn(shrimp, Weapon), sword) << when;
        EXPECT_EQ(worn(shrimp, TouKui), 0) << when;
        EXPECT_EQ(worn(hero, TouKui), helmet) << when;
        serve();
        if (std::string_view(when) != "at once") tellAll();
    }
}

TEST_F(LineUpTest, ARefusedPlacementIsTakenBack) {
    wears(hero, sword);
    const std::uint32_t twin = addPartner(account, 217)->partnerID;
    tellAll();
    formationData.sendChangeFormation(0, 2, twin);
    EXPECT_EQ(worn(twin, Weapon), sword);
    serve();
    EXPECT_EQ(formationData.getPartnerPos(hero), 2);
    EXPECT_EQ(worn(hero, Weapon), sword);
    EXPECT_EQ(worn(twin, Weapon), 0);
}

TEST_F(LineUpTest, OneTapPutsOnWhatIsBetter) {
    struct Case {
        const char* what;
        std::uint16_t worn, wornLevel, found, foundLevel;
        bool better;
    };
    constexpr Case cases[] = {{"a higher grade", 5, 0, sword, 0, true},
                              {"just the same", 10, 5, 10, 5, false},
                              {"stronger", 11, 5, 11, 6, true},
                              {"for an empty slot", 0, 0, helmet, 0, true},
                              {"a lower grade, but grown", 39, 0, 37, 60, true},
                              {"a material", 0, 0, 78, 0, false}};
    std::vector<std::uint32_t> found;
    for (const Case& each : cases) {
        if (each.worn) wears(hero, each.worn, each.wornLevel);
        const int pos = firstEmptyPos(account);
        addItem(account, each.found, 1, false);
        itemAt(account, pos)->item.strengthenLv = each.foundLevel;
        found.push_back(itemAt(account, pos)->item.itemID);
    }
    tellAll();
    putOnTheBest();
    for (std::size_t index = 0; index < std::size(cases); ++index)
        EXPECT_EQ(playerInfo.getPartner(hero)->EquipmentBar.getPlayerItemByID(found[index]) != nullptr,
                  cases[index].better)
            << cases[index].what;
    juXianTaiWindow.layout().get<MenuItem>("btnYiJianZhuangBei")->activate();
    EXPECT_EQ(toast(), "不要点击太快");
}

TEST_F(LineUpTest, AStrongerPieceInPlaceOfAnotherFloatsUpAsAGain) {
    playerInfo.setIsLogined();
    wears(hero, sword, 5);
    const int pos = firstEmptyPos(account);
    addItem(account, sword, 1, false);
    itemAt(account, pos)->item.strengthenLv = 20;
    tellAll();
    openOver(director.runningScene(), juXianTaiWindow);
    director.frame(0);
    wear(*playerInfo.getPartner(hero), *playerInfo.getBag().getPlayerItemByPos(pos));
    serve();
    const Node* const floats = juXianTaiWindow.layout().get("nodePlayerAvatar")->find("digital");
    ASSERT_TRUE(floats);
    EXPECT_EQ(dynamic_cast<const BitmapLabel&>(*floats).text().front(), '+');
}

TEST_F(LineUpTest, OneTapPrefersWhatHasGrownStrongerThanTheBetterPiece) {
    constexpr std::uint16_t weapon = 5, plainHelmet = 4, pearl = 39, seal = 73, plainScripture = 43, scripture = 82;
    wears(hero, weapon, 60);
    wears(hero, pearl, 20);
    wears(hero, plainScripture, 60);
    const int pos = firstEmptyPos(account);
    addItem(account, plainHelmet, 1, false);  // taken off before
    itemAt(account, pos)->item.strengthenLv = 60;
    for (const std::uint16_t better : {sword, helmet, seal, scripture}) addItem(account, better, 1, false);
    tellAll();
    putOnTheBest();
    EXPECT_EQ(worn(hero, Weapon), weapon);
    EXPECT_EQ(worn(hero, TouKui), plainHelmet);
    EXPECT_EQ(worn(hero, FaBao), seal) << "it adds a greater share";
    EXPECT_EQ(worn(hero, JingShu), plainScripture);
}

TEST_F(LineUpTest, OneTapCountsTheGemsAndWhatAPieceGivesThePartnerItWasMadeFor) {
    constexpr std::uint16_t axe = 500, rabbitsPestle = 506, rope = 38, pearl = 39, bloodstone = 409;
    wears(hero, sword, 60);
    wears(hero, rope, 5);
    findPartner(account, hero)->equipment.back().gems.push_back(bloodstone);
    for (const std::uint16_t found : {axe, rabbitsPestle, pearl}) addItem(account, found, 1, false);
    tellAll();
    putOnTheBest();
    EXPECT_EQ(worn(hero, Weapon), axe);
    EXPECT_EQ(worn(hero, FaBao), rope);
}

TEST_F(LineUpTest, OneTapLeavesAFighterWhatWasMadeForHer) {
    constexpr std::uint16_t rabbitsPestle = 506;
    const std::uint32_t rabbit = addPartner(account, 576)->partnerID;
    for (const std::uint16_t found : {sword, rabbitsPestle}) addItem(account, found, 1, false);
    tellAll();
    formationData.sendChangeFormation(0, 1, rabbit);
    serve();
    ASSERT_EQ(formationData.getPartnerPos(rabbit), 1);
    openOver(director.runningScene(), juXianTaiWindow);
    director.frame(0);
    juXianTaiWindow.layout().get("imgBg2")->get<MenuItem>("frame")->activate();
    director.frame(0);
    juXianTaiWindow.layout().get<MenuItem>("btnYiJianZhuangBei")->activate();
    serve();
    EXPECT_EQ(worn(hero, Weapon), sword);
}

TEST_F(LineUpTest, OneTapGivesAHealerNoTreasureThatAFighterLacks) {
    constexpr std::uint16_t mirror = 37;
    const std::uint32_t healer = addPartner(account, 576)->partnerID, assistant = addPartner(account, 129)->partnerID;
    addItem(account, mirror, 1, false);
    tellAll();
    formationData.sendChangeFormation(0, 1, healer);
    serve();
    putOnTheBest();
    EXPECT_EQ(worn(healer, FaBao), 0);
    EXPECT_FALSE(hasMoreToWear(*playerInfo.getPartner(healer)));
    EXPECT_TRUE(hasMoreToWear(*playerInfo.getPartner(hero)));
    wears(hero, mirror);
    tellAll();
    playerInfo.setXianYuanPartnerID(assistant);  // who seldom fights
    engine::clock::advance(4);
    juXianTaiWindow.layout().get<MenuItem>("btnYiJianZhuangBei")->activate();
    serve();
    EXPECT_EQ(worn(healer, FaBao), mirror);
}

TEST_F(LineUpTest, OneTapPutsOnASuitWhosePiecesAreStrongTogether) {
    for (const std::uint16_t plain : {17, 18, 19, 20}) wears(hero, plain, 10);
    for (const std::uint16_t ofSuit : {21, 22, 23, 24}) addItem(account, ofSuit, 1, false);
    tellAll();
    putOnTheBest();
    for (std::uint8_t kind = Weapon; kind <= TouKui; ++kind) EXPECT_EQ(worn(hero, kind), 20 + kind);
}

TEST_F(LineUpTest, OneTapMakesNobodyWeakerAndASecondOneChangesNothing) {
    chance.seed(1);
    account.of<Player>().info.playerLv = 60;
    std::map<int, std::vector<std::uint16_t>> pieces;  // by kind
    for (const auto& [itemID, item] : *itemTemplateData.itemTemplateInfoAry)
        if (item.type == ItemType::Equipment) pieces[item.subType].push_back(item.itemID);
    const auto level = [] { return static_cast<std::uint16_t>(chance.between(0, 1) * chance.between(1, 60)); };
    for (int turn = 0; turn < 30; ++turn) {
        findPartner(account, hero)->equipment.clear();
        int pos = 0;
        const auto suit = itemTemplateData.suitEquipInfoAry->at(static_cast<std::uint16_t>(1 + turn / 2));
        for (const auto& [kind, all] : pieces) {
            wears(hero, suit.contains(kind) ? suit.at(kind)->itemID : chance.pick(all), level());
            for (int spare = 0; spare < 4; ++spare) {
                if (itemAt(account, ++pos)) takeAt(account, pos, 1);
                addItem(account, chance.pick(all), 1, false);
                itemAt(account, pos)->item.strengthenLv = level();
            }
        }
        tellAll();
        std::uint32_t power = playerInfo.getPartner(hero)->Pow;
        for (const bool again : {false, true}) {
            engine::clock::advance(5);
            putOnTheBest();
            juXianTaiWindow.popWindow();
            const std::uint32_t now = playerInfo.getPartner(hero)->Pow;
            EXPECT_TRUE(again ? now == power : now >= power) << power << " became " << now;
            power = now;
        }
    }
}

TEST_F(LineUpTest, OfOneGradeTheStrongestPieceIsOfferedFirst) {
    for (const std::uint16_t level : {0, 20, 0}) {
        const int pos = firstEmptyPos(account);
        addItem(account, sword, 1, false);
        itemAt(account, pos)->item.strengthenLv = level;
    }
    tellAll();
    openOver(director.runningScene(), selectItemWindow, SelectItemWindow::Equipment, Weapon,
             playerInfo.getPartner(hero));
    director.frame(0);
    const auto* const first = selectItemWindow.layout().get<KXDataList>("list")->item(0);
    EXPECT_EQ(first->get<TextLabel>("digitalLv")->text(), "+20");
}

TEST_F(LineUpTest, ThePickerBeginsWithWhatWouldBeGivenUp) {
    wears(hero, sword, 23);
    addItem(account, sword, 1, false);
    tellAll();
    openOver(director.runningScene(), selectItemWindow, SelectItemWindow::Equipment, Weapon,
             playerInfo.getPartner(hero));
    director.frame(0);
    const auto* const list = selectItemWindow.layout().get<KXDataList>("list");
    EXPECT_EQ(list->item(0)->get<TextLabel>("digitalLv")->text(), "+23");
    EXPECT_FALSE(list->item(0)->get("node_equip")->visible());
    EXPECT_TRUE(list->item(1)->get("node_equip")->visible());
}

TEST_F(LineUpTest, WhoHasRisenIsOfferedBeforeWeakerOnes) {
    const auto& steps = partnerInfoData.getPartnerTemplateByTypeID(23);
    addPartner(account, steps[0]->itemID);
    OwnedPartner& rising = *addPartner(account, steps[0]->itemID);
    serve();
    rising.templateID = steps[1]->itemID;
    account.send(packet::PartnerAdvanced{rising.partnerID, rising.templateID});
    serve();
    openOver(director.runningScene(), selectItemWindow, SelectItemWindow::Partner);
    director.frame(0);
    const auto* const first = selectItemWindow.layout().get<KXDataList>("list")->item(0);
    EXPECT_EQ(first->get<TextLabel>("labZiZhi")->text(), "资质 " + std::to_string(steps[1]->zizhi));
}

TEST_F(LineUpTest, OneTapTellsWhoWearsWhatWasMadeForHim) {
    constexpr std::uint16_t heroesAxe = 500;
    for (const auto& [pos, item] : std::map(bagItems(account))) pickUp(account, pos);
    sendBag(account);
    wears(shrimp, heroesAxe);
    account.of<Player>().info.playerLv = 8;  // has room for a third
    tellAll();
    formationData.sendChangeFormation(0, 3, shrimp);
    serve();
    putOnTheBest();
    EXPECT_EQ(toast(), "专属的宣花神斧穿在虾兵身上，卸下才能换来");
}

TEST_F(LineUpTest, OneTapTellsOfHisOwnPieceThatIsStillPlain) {
    constexpr std::uint16_t heroesAxe = 500, swordOfItsGrade = 473;
    for (const auto& [pos, item] : std::map(bagItems(account))) pickUp(account, pos);
    addItem(account, heroesAxe, 1, false);
    sendBag(account);
    wears(hero, swordOfItsGrade, 33);
    wears(shrimp, heroesAxe, 33);  // who fights, but there is a second one
    account.of<Player>().info.playerLv = 8;
    tellAll();
    formationData.sendChangeFormation(0, 3, shrimp);
    serve();
    putOnTheBest();
    EXPECT_EQ(toast(), "背包里有更好的：先换上，旧的炼化或喂给它，强化不会白费");
}

TEST_F(LineUpTest, OneTapCallsNothingBetterThatTearsASuitApart) {
    constexpr std::uint16_t sword = 87, robe = 88, jade = 89, higherGrade = 95;
    for (const auto& [pos, item] : std::map(bagItems(account))) pickUp(account, pos);
    addItem(account, higherGrade, 1, false);
    sendBag(account);
    for (const std::uint16_t piece : {sword, robe, jade}) wears(hero, piece, 33);
    tellAll();
    putOnTheBest();
    EXPECT_EQ(toast(), GameString::JuXianTai_NoYiJianZhuangB);
}

TEST_F(LineUpTest, BenchAndAssistantsSeatAreOfferedWhoHelpsMostNow) {
    addPartner(account, 1);  // golden, but untrained
    findPartner(account, shrimp)->level = 60;
    refreshPartners(account);
    tellAll();
    for (const auto seat : {SelectItemWindow::Partner, SelectItemWindow::Assistant}) {
        openOver(director.runningScene(), selectItemWindow, SelectItemWindow::SelectItemType{seat});
        director.frame(0);
        const auto* const first = selectItemWindow.layout().get<KXDataList>("list")->item(0);
        EXPECT_EQ(first->get<TextLabel>("labLv")->text(), "Lv.60");
        selectItemWindow.popWindow();
    }
}

TEST_F(LineUpTest, WhoSitsOnTheBenchMayComeIntoTheFight) {
    account.of<Player>().info.playerLv = benchLevels[0];
    tellAll();
    formationData.sendChageSmallPartner(0, 1, shrimp);
    serve();
    ASSERT_EQ(formationData.getSmallPartnerPos(shrimp), 1);
    ASSERT_TRUE(formationData.checkCanFormation(*playerInfo.getPartner(shrimp)));
    formationData.sendChangeFormation(0, 2, shrimp);
    serve();
    EXPECT_EQ(formationData.getPartnerPos(shrimp), 2);
    EXPECT_LT(formationData.getSmallPartnerPos(shrimp), 1);
}

TEST_F(LineUpTest, WhoSitsOnTheBenchMayLeaveItForNobody) {
    account.of<Player>().info.playerLv = benchLevels[0];
    tellAll();
    formationData.sendChageSmallPartner(0, 1, shrimp);
    serve();
    openOver(director.runningScene(), juXianTaiWindow);
    pass();
    const auto tap = [this](Node* node, const char* button) {
        node->get<MenuItem>(button)->activate();
        pass();
    };
    tap(juXianTaiWindow.layout().get("imgBg8"), "frame");
    tap(juXianTaiWindow.layout().get("labBench")->parent()->get("imgGrid1"), "frame");
    tap(&partnerDetailedWindow.layout(), "btnChange");
    tap(selectItemWindow.layout().get<KXDataList>("list")->item(0), "btnLeave");
    serve();
    EXPECT_FALSE(formationData.isDeployed(shrimp));
}

TEST_F(LineUpTest, TheAssistantChangesPlacesWithWhomHeReplaces) {
    account.of<Player>().info.playerLv = assistantLevel;
    wears(hero, sword);
    tellAll();
    formationData.sendSetXianYuan(0, shrimp);
    serve();
    formationData.sendChangeFormation(0, 2, shrimp);
    for (const char* const when : {"at once", "with the answer", "as the server knows it"}) {
        EXPECT_EQ(formationData.getPartnerPos(shrimp), 2) << when;
        EXPECT_FALSE(formationData.partnerIsFormation(hero)) << when;
        EXPECT_EQ(playerInfo.getXianYuanPartnerID(), hero) << when;
        EXPECT_EQ(worn(shrimp, Weapon), sword) << when;
        serve();
        if (std::string_view(when) != "at once") tellAll();
    }
    formationData.sendChangeFormation(0, 1, hero);
    serve();
    EXPECT_EQ(formationData.getPartnerPos(hero), 1);
    EXPECT_EQ(playerInfo.getXianYuanPartnerID(), 0u) << "nobody stood there";
}

TEST_F(LineUpTest, TheAssistantIsNotOfferedBeforeBetterFighters) {
    constexpr std::uint16_t uncle = 1;
    account.of<Player>().info.playerLv = assistantLevel;
    addPartner(account, uncle);
    tellAll();
    formationData.sendSetXianYuan(0, shrimp);
    serve();
    openOver(director.runningScene(), selectItemWindow, SelectItemWindow::Fighter);
    director.frame(0);
    const auto* const first = selectItemWindow.layout().get<KXDataList>("list")->item(0);
    EXPECT_EQ(first->get<TextLabel>("labName")->text(), partnerInfoData.getPartnerItemInfo(uncle)->name);
}

// Who asks for a rabbit in the hero's place reads what she will be there.
TEST_F(LineUpTest, WhoIsOfferedShowsWhatHeWillHaveInTheOtherOnesClothes) {
    account.of<Player>().info.playerLv = 40;
    const std::uint32_t rabbit = addPartner(account, 576)->partnerID;  // they have a bond
    findPartner(account, rabbit)->level = 30;
    wears(hero, sword, 20);
    wears(rabbit, helmet, 10);
    tellAll();
    formationData.sendChageSmallPartner(0, 1, monk);
    serve();
    const auto expectTruth = [this](const char* when, std::uint32_t replaced, std::uint32_t newcomer) {
        const PartnerValues told =
            valuesInPlaceOf(playerInfo.getPartner(replaced).get(), *playerInfo.getPartner(newcomer));
        formationData.sendChangeFormation(0, 2, newcomer);
        serve();
        const auto partner = playerInfo.getPartner(newcomer);
        EXPECT_EQ(told.Attack, partner->Attack) << when;
        EXPECT_EQ(told.Defense, partner->Defense) << when;
        EXPECT_EQ(told.HP, partner->HP) << when;
    };
    expectTruth("she was free", hero, rabbit);
    formationData.sendSetXianYuan(0, hero);
    serve();
    expectTruth("he assisted", rabbit, hero);
    expectTruth("she assisted", hero, rabbit);
    formationData.sendChageSmallPartner(0, 2, shrimp);
    serve();
    expectTruth("he sat on the bench", rabbit, shrimp);
}

TEST_F(LineUpTest, TheLessonOfTreasuresTurnsToSomebodyWhoUsesThem) {
    const std::uint32_t healer = addPartner(account, 576)->partnerID;
    tellAll();
    formationData.sendChangeFormation(0, 1, healer);
    serve();
    guideWindow.initStep(MainStepType::DuoBao);
    for (int step = 1; step < 9; ++step) guideWindow.goNextStep();
    openOver(director.runningScene(), juXianTaiWindow);
    for (int frame = 0; frame < 2; ++frame) director.frame(0);
    EXPECT_TRUE(juXianTaiWindow.layout().get("imgSelected2")->visible());
    guideWindow.setIsGuide(false);
}

TEST_F(LineUpTest, TheLessonOfWeaponsTurnsToSomebodyWhoWearsOne) {
    account.of<Player>().info.playerLv = 8;
    for (const auto& [pos, item] : std::map(bagItems(account))) pickUp(account, pos);
    sendBag(account);
    wears(hero, sword);
    tellAll();
    formationData.sendChangeFormation(0, 1, shrimp);  // before him, with empty hands
    serve();
    guideWindow.initStep(MainStepType::ZhuangBeiQiangHua);
    for (int step = 1; step < 3; ++step) guideWindow.goNextStep();
    openOver(director.runningScene(), juXianTaiWindow);
    for (int frame = 0; frame < 2; ++frame) director.frame(0);
    EXPECT_FALSE(juXianTaiWindow.layout().get("imgKind1")->visible()) << "the place of his weapon is empty";
    EXPECT_TRUE(guideWindow.isAt(MainStepType::ZhuangBeiQiangHua, 4)) << "he wears the best already";
    guideWindow.setIsGuide(false);
}

TEST_F(LineUpTest, TheLessonOfWeaponsArmsTheStrongest) {
    give(account, {GetGameItemType::Item, sword, 1});
    tellAll();
    formationData.sendChangeFormation(0, 1, shrimp);
    serve();
    guideWindow.initStep(MainStepType::ZhuangBeiQiangHua);
    for (int step = 1; step < 3; ++step) guideWindow.goNextStep();
    putOnTheBest();
    EXPECT_NE(worn(hero, Weapon), 0);
    EXPECT_EQ(worn(shrimp, Weapon), 0);
    guideWindow.setIsGuide(false);
}
