/*
 * Plays partner growth through the client's windows and requests against the server's own account:
 * advancing, feeding, raising with soul points and gaining stars. A test prepares the account,
 * lets serve() pass things on, taps or sends a request, serves again and then compares both sides.
 * Records of the account that are changed by hand need sendPartners before a window can go by
 * them. Many tests ask whether the player is warned before he loses something, and that a refusal
 * costs him nothing.
 */
#include "client/bag/itemData.h"
#include "client/common/smallLoading.h"
#include "client/guide/guideSteps.h"
#include "client/lineup/formationData.h"
#include "client/partner/partnerDetailedWindow.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/partnerJinJieWindow.h"
#include "client/partner/partnerShengJiWindow.h"
#include "client/partner/shengXingWindow.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/director.h"
#include "engine/format.h"
#include "engine/progressTimer.h"
#include "engine/textLabel.h"
#include "server/bag.h"
#include "server/partner.h"
#include "tests/playing.h"
#include "tests/testItem.h"

using namespace PlayerPoint;

namespace {

constexpr std::uint16_t feeder = 393;

// The account is the server's side and playerInfo the client's. They agree only after serve(), so
// each helper that sends a request ends with it.
struct PartnerGrowth : Playing {
    void reach(int level) {
        while (playerInfo.getPlayerLv() < level) {
            // Gives just what one level asks for at most and then serves, because both the loop's
            // condition and getMaxExp read the client's copy.
            givePoint(account, PT_Exp, playerInfo.getMaxExp());
            serve();
        }
    }
    std::uint32_t recruit(std::uint16_t templateID, std::uint16_t level = 1) {
        OwnedPartner& partner = *addPartner(account, templateID);
        // Written into the account's record after addPartner is done. A test whose window depends
        // on this level calls sendPartners before serving.
        partner.level = level;
        return partner.partnerID;
    }
    void consume(std::uint32_t partnerID, const std::vector<std::uint32_t>& consumed) {
        // Goes past the window and its choice of partners, so a test can also ask for what the
        // window wouldn't offer.
        partnerInfoData.sendStrengthenPartner(partnerID, consumed, nullptr);
        serve();
    }
    void advance(std::uint32_t partnerID) {
        partnerInfoData.sendImmolateAdvance(partnerID, nullptr);
        serve();
    }
};

}  // namespace

TEST_F(PartnerGrowth, TwoQuickTapsPayForOneAdvance) {
    findPartner(account, hero)->level = 40;
    // Plenty of both, so that a second advance wouldn't fail merely for want of gold.
    give(account, {{GetGameItemType::Point, PT_DaoHun, 5000}, {GetGameItemType::Point, PT_GameToken, 500000}});
    sendPartners(account);
    serve();
    const std::uint32_t gold = playerInfo.getGold(), attack = playerInfo.getPartner(hero)->Attack;
    openOver(director.runningScene(), partnerJinJieWindow, hero);
    director.frame(1);
    tap(partnerJinJieWindow, "btn_Jinjie");
    // This tap comes before the first one has been answered, the third after the answer. Together
    // they may cost 20000 gold once and raise him by one step.
    tap(partnerJinJieWindow, "btn_Jinjie");
    serve();
    tap(partnerJinJieWindow, "btn_Jinjie");
    serve();
    EXPECT_EQ(playerInfo.getPartner(hero)->getJinJie(), 1);
    EXPECT_EQ(playerInfo.getPartner(hero)->level, 40);
    EXPECT_GT(playerInfo.getPartner(hero)->Attack, attack);
    EXPECT_EQ(playerInfo.getGold(), gold - 20000);
    EXPECT_EQ(playerInfo.getDaoHun(), 5000u);
}

TEST_F(PartnerGrowth, WhomThePlayerWouldMissHeChoosesHimself) {
    // Trained and weaker have the same template and differ only in level, 5 against 3. Of such a
    // pair the automatic choice may take the weaker one, as the other remains.
    const std::uint32_t ox = recruit(415), horse = recruit(422), trained = recruit(436, 5),  // a bond ties ox and horse
        weaker = recruit(436, 3), tiger = recruit(513);  // whose bond waits for the dragon
    reach(5);
    sendPartners(account);
    serve();
    openOver(director.runningScene(), partnerShengJiWindow, hero);
    director.frame(1);
    tap(partnerShengJiWindow, "btn_AtuoAdd");
    const auto chosen = partnerInfoData.getSelectedConsumePartnerIdSet();
    EXPECT_EQ(std::ranges::count(chosen, weaker), 1) << "a stronger one of his kind stays";
    for (const std::uint32_t partnerID : {ox, horse, trained, tiger})
        EXPECT_EQ(std::ranges::count(chosen, partnerID), 0);
    director.frame(1);
    // Whoever may go is chosen already, so the second tap adds nobody and has to say why.
    tap(partnerShengJiWindow, "btn_AtuoAdd");
    EXPECT_EQ(toast(), GameString::partner_StillWanted) << "nobody else comes by himself";
    // The window's choice is emptied, but the copy in chosen is sent afterwards. The guide offers
    // its lesson while somebody can be spent, and gives 0 once only those are left whom the player
    // would miss.
    partnerInfoData.clearSelectedConsumePartnerSet();
    EXPECT_EQ(firstSubStep(MainStepType::HuoBanShengJi), 1);
    consume(hero, chosen);
    EXPECT_EQ(firstSubStep(MainStepType::HuoBanShengJi), 0) << "the lesson would end at a wall";
}

TEST_F(PartnerGrowth, NobodyLeavesForExpThatWouldBeLost) {
    reach(2);  // two of three complete his only level
    for (int each = 0; each < 3; ++each) recruit(feeder);
    sendPartners(account);
    serve();
    openOver(director.runningScene(), partnerShengJiWindow, hero);
    director.frame(1);
    tap(partnerShengJiWindow, "btn_AtuoAdd");
    director.frame(1);
    const std::vector<std::uint32_t> chosen = partnerInfoData.getSelectedConsumePartnerIdSet();
    // The third feeder stays, although there would be room for him among the five that may be
    // chosen.
    EXPECT_EQ(chosen.size(), 2u);
    // Exp and label are read before consuming, because the choice they describe is gone
    // afterwards.
    const std::uint32_t exp = partnerInfoData.getConsumePartnerExpAndNeedTongQian();
    const std::string growth = partnerShengJiWindow.layout().get<TextLabel>("labGrowth")->text();
    consume(hero, chosen);
    // He began with 10 exp. What he had and was promised, less what he has now, is what was lost,
    // and the label must have named just that amount beforehand.
    const std::uint32_t lost = exp + 10 - findPartner(account, hero)->totalExp;
    EXPECT_EQ(growth, lost ? format("升到2级，浪费%d经验", lost) : "可以升到2级");
}

TEST_F(PartnerGrowth, WhatAConsumedPartnerWoreLiesInTheBag) {
    reach(5);
    // The knife is looked up anew each time, since its place in the bag may differ from one call
    // to the next.
    const auto wear = [this](std::uint32_t partnerID) {
        const auto item = playerInfo.getBag().getPlayerItemByTemplateID(TestItem::knife);
        itemData.sendEquiped(static_cast<std::uint8_t>(item->Pos), partnerID, EquipmentType::Weapon);
        serve();
    };
    wear(shrimp);
    // Counted while the shrimp wears his knife, so its return shows as one more.
    const int swords = playerInfo.getBag().getPlayerItemNumByItemTemplateID(TestItem::knife);
    const std::uint32_t gold = playerInfo.getGold();
    consume(hero, {shrimp});
    EXPECT_FALSE(playerInfo.getPartner(shrimp));
    EXPECT_EQ(playerInfo.getBag().getPlayerItemNumByItemTemplateID(TestItem::knife), swords + 1);
    EXPECT_EQ(playerInfo.getPartner(hero)->level, 2);
    // The shrimp gives 200 exp. 140 of them complete level 1 and 60 remain towards level 3; the
    // price is one gold for each exp.
    EXPECT_EQ(playerInfo.getPartner(hero)->currExp, 200u - 140);
    EXPECT_EQ(playerInfo.getGold(), gold - 200);

    wear(monk);
    while (firstEmptyPos(account)) give(account, {GetGameItemType::Item, TestItem::knife});
    // The bag is full now, and the monk's knife would have no place. The whole request is refused:
    // he stays, no gold is taken, and the loading sign is gone.
    consume(hero, {monk});
    EXPECT_TRUE(playerInfo.getPartner(monk));
    EXPECT_EQ(toast(), format(GameString::errorTip_bagNoEnough, 1));
    EXPECT_FALSE(smallLoading.isLoading());
    EXPECT_EQ(playerInfo.getGold(), gold - 200);
}

TEST_F(PartnerGrowth, OnlyThoseWhoMayBeConsumedAre) {
    reach(5);
    // Puts the yaksha into the formation, which is what keeps him from being consumed below.
    formationData.sendChangeFormation(0, 1, yaksha);
    const std::uint32_t precious = recruit(9), fed = recruit(feeder);
    // In turn: nobody, the hero himself, one who fights, a precious one, an ID that nobody has,
    // and a permitted one together with a precious one. The last shows that one wrong name refuses
    // the whole list.
    const std::vector<std::vector<std::uint32_t>> refused{{}, {hero}, {yaksha}, {precious}, {99}, {shrimp, precious}};
    for (const auto& consumed : refused) consume(hero, consumed);
    // The other way round: a feeder can be eaten but can't be fed.
    consume(fed, {shrimp});
    // Two were recruited here and four were there before, so nobody has left.
    EXPECT_EQ(partnersOf(account).size(), 6u);
    EXPECT_EQ(findPartner(account, hero)->totalExp, 10u);
    consume(hero, {shrimp, shrimp});
    EXPECT_EQ(findPartner(account, hero)->totalExp, 10u + 200) << "he gives his exp once";
}

TEST_F(PartnerGrowth, FiveLevelsAreAsManyAsThereCanBe) {
    reach(3);
    give(account, {GetGameItemType::Point, PT_DaoHun, 5000});
    serve();
    const std::uint32_t soul = playerInfo.getDaoHun(), gold = playerInfo.getGold();
    const auto raise = [this] {
        // Five levels are asked for, but he can't pass the player's level 3. The first request
        // pays 140 and 280 for two levels, in soul points and in gold alike. The second finds
        // nothing to raise and takes nothing.
        partnerInfoData.sendStrengthenPartnerSoul(hero, 5, nullptr);
        serve();
    };
    raise();
    raise();
    EXPECT_EQ(playerInfo.getPartner(hero)->level, 3);
    EXPECT_EQ(playerInfo.getDaoHun(), soul - 140 - 280);
    EXPECT_EQ(playerInfo.getGold(), gold - 140 - 280);

    // At the player's level exp only fills the bar: of 9000 he keeps the 450 that level 3 needs.
    // He therefore rises as soon as the player reaches 4, and starts there with an empty bar.
    givePartnerExp(account, *findPartner(account, hero), 9000);
    EXPECT_EQ(findPartner(account, hero)->totalExp, 10u + 140 + 280 + 450) << "more than fills the bar is lost";
    reach(4);
    EXPECT_EQ(playerInfo.getPartner(hero)->level, 4) << "he has waited for the player";
    EXPECT_EQ(playerInfo.getPartner(hero)->currExp, 0u);
}

TEST_F(PartnerGrowth, NobodyFeedsATrainedHelperWithoutReadingWhatTheAltarGives) {
    reach(4);
    give(account, {{GetGameItemType::Point, PT_DaoHun, 5000}, {GetGameItemType::Point, PT_GameToken, 5000}});
    serve();
    // Three levels for the shrimp raise what he gives from 200 exp to 230, ten for each level.
    // That is far less than the soul points the altar would return for him.
    partnerInfoData.sendStrengthenPartnerSoul(shrimp, 3, nullptr);
    serve();
    openOver(director.runningScene(), partnerShengJiWindow, hero);
    director.frame(1);
    partnerInfoData.setSelectedConsumePartnerSet(shrimp);
    tap(partnerShengJiWindow, "btn_ShengJi");
    // The first tap only asks. The text has to name the bond that breaks, the exp to be gained and
    // what the altar would give instead.
    EXPECT_EQ(toast(), "仙缘“东海水府”会拆散。\n这样只得230点经验，13级开启的祭坛能换702点道魂。确定升级？");
}

TEST_F(PartnerGrowth, TheLeastOfHisKindIsGivenUpForAnAdvance) {
    std::uint16_t copper = 0;  // the step before the first one that takes a second partner
    // Several templates may fit; the last one found is used, and the first step of its kind is
    // looked up through the fuid.
    for (const auto& [templateID, info] : *partnerInfoData.partnerItemInfoAry)
        if (info.quality == PartnerQuality::copper && info.jinjie == 2) copper = templateID;
    const std::uint16_t first =
        partnerInfoData.getPartnerTemplateByTypeID(partnerInfoData.getPartnerItemInfo(copper)->fuid)[0]->itemID;
    give(account, {{GetGameItemType::Point, PT_DaoHun, 5000}, {GetGameItemType::Point, PT_GameToken, 500000}});
    const std::uint32_t partner = recruit(copper, 26), deployed = recruit(first);
    serve();
    formationData.sendChangeFormation(0, 1, deployed);
    serve();
    // The only twin stands in the formation and doesn't count as usable, so the advance is refused
    // and the step stays at 2.
    EXPECT_EQ(playerInfo.getJinJieCanUserPartner(*playerInfo.getPartner(partner)), 0);
    advance(partner);
    EXPECT_EQ(playerInfo.getPartner(partner)->getJinJie(), 2);

    // Three free twins: one of a higher level, one of level 2 with a weapon and one of level 2
    // with nothing. Only the last may go, which shows that equipment counts as well as level.
    const std::uint32_t better = recruit(first, 5), armed = recruit(first, 2), least = recruit(first, 2);
    findPartner(account, armed)->equipment.push_back({1000, TestItem::knife, EquipmentType::Weapon});
    advance(partner);
    EXPECT_EQ(playerInfo.getPartner(partner)->getJinJie(), 3);
    EXPECT_TRUE(playerInfo.getPartner(better));
    EXPECT_TRUE(playerInfo.getPartner(armed));
    EXPECT_TRUE(playerInfo.getPartner(deployed));
    EXPECT_FALSE(playerInfo.getPartner(least));

    // Only the fielded twin and the two worth keeping are left now. The window has to speak up
    // instead of taking one of them quietly.
    findPartner(account, partner)->level = 38;
    sendPartners(account);
    serve();
    openOver(director.runningScene(), partnerJinJieWindow, partner);
    director.frame(1);
    tap(partnerJinJieWindow, "btn_Jinjie");
    EXPECT_EQ(toast(), format(GameString::partner_TrainedTwin, 2));
}

TEST_F(PartnerGrowth, NobodySpoilsAFightersNamesakeUnawares) {
    give(account, {{GetGameItemType::Point, PT_DaoHun, 5000}, {GetGameItemType::Point, PT_GameToken, 500000}});
    // 217 is of the hero's own kind, so the hero could use him later, but only as long as he
    // hasn't advanced himself.
    const std::uint32_t twin = recruit(217);
    serve();
    openOver(director.runningScene(), partnerJinJieWindow, twin);
    director.frame(1);
    tap(partnerJinJieWindow, "btn_Jinjie");
    EXPECT_EQ(toast(), "沉香进阶还用得上同名伙伴。这位自己进阶后就帮不上了，确定进阶？");
    // Confirming carries out the advance that the tap had held back.
    director.runningScene()->get<MenuItem>("btnqueding")->activate();
    serve();
    EXPECT_EQ(playerInfo.getPartner(twin)->getJinJie(), 1);
    partnerJinJieWindow.popWindow();

    // Puts the hero at step 3, where his next advance takes a namesake. The only one he has went
    // up a step above and no longer serves, and the toast tells how to make him usable again.
    findPartner(account, hero)->templateID = findPartnerStep(findPartnerTemplate(217)->fuid, 3)->itemID;
    findPartner(account, hero)->level = 42;
    sendPartners(account);
    serve();
    openOver(director.runningScene(), partnerJinJieWindow, hero);
    director.frame(1);
    tap(partnerJinJieWindow, "btn_Jinjie");
    EXPECT_EQ(toast(), "同名伙伴自己进过阶，去炼化炉重生后才能用");
}

TEST_F(PartnerGrowth, TheBarOfHisStarsRuns) {
    openOver(director.runningScene(), shengXingWindow, hero);
    director.frame(0);
    const auto* const bar = shengXingWindow.layout().get<ProgressTimer>("progress_expBar");
    // Hands the client an answer directly, without a server, and lets 0.05 seconds pass, so the
    // bar is caught on its way.
    const auto answer = [&](std::uint8_t stars, std::uint32_t exp) {
        partnerInfoData.receiveShengXingPartner({hero, stars, exp});
        dataChanged();
        director.frame(0.05f);
    };
    answer(1, 400);
    EXPECT_GT(bar->percentage(), 0);
    EXPECT_LT(bar->percentage(), 50);
    director.frame(0.2f);
    // 400 exp are half of what the second star asks for, so the bar comes to rest at 50.
    EXPECT_EQ(bar->percentage(), 50);
    answer(2, 0);
    // A new star with 0 exp must not make the bar run backwards from 50. It first goes on to the
    // full mark and only then drops to 0.
    EXPECT_GT(bar->percentage(), 50) << "it runs full before it begins anew";
    director.frame(0.2f);
    EXPECT_EQ(bar->percentage(), 0);
    EXPECT_TRUE(partnerChange.isOpen());
}

TEST_F(PartnerGrowth, DetailsTellWhichStepOpensATalent) {
    constexpr std::uint16_t thirdStep = 220;
    openOver(director.runningScene(), partnerDetailedWindow, thirdStep);
    const auto* const list = partnerDetailedWindow.layout().get<KXDataList>("partnertip_scrollview");
    std::string locked;
    for (std::size_t row = 0; row < list->count(); ++row) {
        const std::string& text = list->item(row)->get<TextLabel>("labXianYuanDes")->text();
        // Only rows that begin with a bracket are locked, and only the bracket is kept. At step 3
        // the talents of steps 4, 5 and 6 must appear, in this order and once each.
        if (text.starts_with("(")) locked += text.substr(0, text.find(")") + 1);
    }
    EXPECT_EQ(locked, "(进阶4可解锁)(进阶5可解锁)(进阶6可解锁)");
}

TEST_F(PartnerGrowth, WhoseHeroCantRiseIsToldWhy) {
    openOver(director.runningScene(), partnerDetailedWindow, playerInfo.getPartner(shrimp), true);
    director.frame(1);
    tap(partnerDetailedWindow, "btnJinjie");
    // He can't advance, so the button has to give a reason and leave the details open, not lead to
    // a window where nothing can be done.
    EXPECT_NE(toast(), "");
    EXPECT_TRUE(partnerDetailedWindow.isOpen());
}
