#include "client/lineup/formationData.h"
#include "client/lineup/juXianTaiWindow.h"
#include "client/lineup/outfit.h"
#include "client/lineup/selectItemWindow.h"
#include "client/lineup/wear.h"
#include "client/partner/partnerInfoData.h"
#include "engine/bitmapLabel.h"
#include "engine/dataList.h"
#include "engine/director.h"
#include "engine/menu.h"
#include "engine/textLabel.h"
#include "model/formationRules.h"
#include "server/bag.h"
#include "server/partner.h"
#include "server/player.h"
#include "tests/playing.h"
#include "tests/testItem.h"

namespace {

using namespace EquipmentType;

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
    wears(hero, TestItem::sword);
    wears(shrimp, TestItem::helmet);
    tellAll();
    formationData.sendChangeFormation(0, 2, shrimp);
    for (const char* const when : {"at once", "with the answer", "as the server knows it"}) {
        EXPECT_EQ(formationData.getPartnerPos(shrimp), 2) << when;
        EXPECT_EQ(worn(shrimp, Weapon), TestItem::sword) << when;
        EXPECT_EQ(worn(shrimp, TouKui), 0) << when;
        EXPECT_EQ(worn(hero, TouKui), TestItem::helmet) << when;
        serve();
        if (std::string_view(when) != "at once") tellAll();
    }
}

TEST_F(LineUpTest, ARefusedPlacementIsTakenBack) {
    wears(hero, TestItem::sword);
    const std::uint32_t twin = addPartner(account, 217)->partnerID;
    tellAll();
    formationData.sendChangeFormation(0, 2, twin);
    EXPECT_EQ(worn(twin, Weapon), TestItem::sword);
    serve();
    EXPECT_EQ(formationData.getPartnerPos(hero), 2);
    EXPECT_EQ(worn(hero, Weapon), TestItem::sword);
    EXPECT_EQ(worn(twin, Weapon), 0);

    // The server knows of no third place yet, and names none.
    formationData.receiveFormationList({{{1, 0}, {2, hero}, {3, 0}}});
    formationData.sendChangeFormation(0, 3, shrimp);
    serve();
    EXPECT_FALSE(formationData.partnerIsFormation(shrimp));
}

TEST_F(LineUpTest, OneTapPutsOnWhatIsBetter) {
    struct Case {
        const char* what;
        std::uint16_t worn, wornLevel, found, foundLevel;
        bool better;
    };
    constexpr Case cases[] = {{"a higher grade", 5, 0, TestItem::sword, 0, true},
                              {"just the same", 10, 5, 10, 5, false},
                              {"stronger", 11, 5, 11, 6, true},
                              {"for an empty slot", 0, 0, TestItem::helmet, 0, true},
                              {"a lower grade, but grown", 39, 0, 37, 60, false},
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
    wears(hero, TestItem::sword, 5);
    const int pos = firstEmptyPos(account);
    addItem(account, TestItem::sword, 1, false);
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

TEST_F(LineUpTest, OneTapKeepsWhatHasGrownStrongerThanTheBetterPiece) {
    constexpr std::uint16_t weapon = 5, pearl = 39, seal = 73, plainScripture = 43, scripture = 82;
    wears(hero, weapon, 60);
    wears(hero, pearl, 20);
    wears(hero, plainScripture, 60);
    for (const std::uint16_t better : {TestItem::sword, seal, scripture}) addItem(account, better, 1, false);
    tellAll();
    putOnTheBest();
    EXPECT_EQ(worn(hero, Weapon), weapon);
    EXPECT_EQ(worn(hero, FaBao), seal) << "it adds a greater share";
    EXPECT_EQ(worn(hero, JingShu), plainScripture);
}

TEST_F(LineUpTest, WhoIsFreeIsOfferedByAptitude) {
    constexpr std::uint16_t uncle = 1;
    account.of<Player>().info.playerLv = benchLevels[0];
    addPartner(account, uncle);
    findPartner(account, yaksha)->level = 60;
    tellAll();
    formationData.sendChageSmallPartner(0, 1, shrimp);
    formationData.sendSetXianYuan(0, monk);
    serve();
    openOver(director.runningScene(), selectItemWindow, SelectItemWindow::Partner);
    director.frame(0);
    const auto* const list = selectItemWindow.layout().get<KXDataList>("list");
    ASSERT_EQ(list->count(), 2u);
    EXPECT_EQ(list->item(0)->get<TextLabel>("labName")->text(), partnerInfoData.getPartnerItemInfo(uncle)->name);
    EXPECT_EQ(list->item(1)->get<TextLabel>("labLv")->text(), "Lv.60");
}
