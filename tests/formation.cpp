/*
 * Plays client and server together to check who stands where in the line-ups and what bonds,
 * affinity, bench and assistants do to a partner's values. A test either sends a request through
 * formationData or changes the server's account directly, then calls serve() and reads the
 * client's globals, which show the old state until then. Line-ups of trials are the exception:
 * they are changed and read without serve().
 */
#include "client/bonds/juXianTaiData.h"
#include "client/lineup/formationData.h"
#include "client/lineup/formationWindow.h"
#include "client/lineup/outfit.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/traits.h"
#include "client/player/partner.h"
#include "client/player/playerInfoData.h"
#include "engine/director.h"
#include "engine/layout.h"
#include "engine/storage.h"
#include "engine/textLabel.h"
#include "engine/touch.h"
#include "model/formationRules.h"
#include "server/bag.h"
#include "server/generals.h"
#include "server/lineup.h"
#include "server/partner.h"
#include "tests/playing.h"

namespace {

using Formation = FormationDataModule::Formation;

struct FormationTest : Playing {
    // Gives the experience the present level asks for, again and again. serve() belongs inside the
    // loop, since both the condition and the next amount are read from the client. It can only
    // climb: a level already reached changes nothing.
    void reach(int level) {
        while (playerInfo.getPlayerLv() < level) {
            givePoint(account, PlayerPoint::PT_Exp, playerInfo.getMaxExp());
            serve();
        }
    }
    // Place 0 means outside the line-up: from 0 brings a partner in, to 0 takes him out. The
    // line-up comes back whether the move was accepted or refused, so a refusal shows as an
    // unchanged map.
    Formation placed(int from, int to, std::uint32_t partnerID) {
        formationData.sendChangeFormation(from, to, partnerID);
        serve();
        return formationData.getFormationInfoAry();
    }
    // Returns the ID of this one partner, not of his template, as two partners may share a
    // template.
    std::uint32_t recruit(std::uint16_t templateID) {
        const std::uint32_t partnerID = addPartner(account, templateID)->partnerID;
        serve();
        return partnerID;
    }
};

}  // namespace

TEST_F(FormationTest, PartnersComeMoveAndLeave) {
    EXPECT_EQ(formationData.getFormationInfoAry(), (Formation{{1, 0}, {2, hero}}));
    const std::uint32_t alone = playerInfo.getPower();
    EXPECT_EQ(alone, playerInfo.getPartner(hero)->Pow);
    // True while place 1 stands empty with others at hand, false once both open places are filled.
    EXPECT_TRUE(formationData.getNewUpFormation());

    EXPECT_EQ(placed(0, 1, yaksha), (Formation{{1, yaksha}, {2, hero}}));
    EXPECT_EQ(playerInfo.getPower(), alone + playerInfo.getPartner(yaksha)->Pow);
    EXPECT_FALSE(formationData.getNewUpFormation());
    // Moving onto a taken place swaps the two, while coming from 0, as shrimp does next, sends the
    // one who stood there out.
    EXPECT_EQ(placed(1, 2, yaksha), (Formation{{1, hero}, {2, yaksha}}));
    EXPECT_EQ(placed(0, 2, shrimp), (Formation{{1, hero}, {2, shrimp}}));
    EXPECT_EQ(placed(2, 0, shrimp), (Formation{{1, hero}, {2, 0}}));
    EXPECT_EQ(playerInfo.getPower(), alone);
    EXPECT_EQ(playerInfo.getSortPartnerAry().front()->partnerID, hero);

    struct Refused {
        int from, to;
        std::uint32_t partnerID;
    };
    const std::uint32_t secondYaksha = recruit(436);
    placed(0, 2, yaksha);
    // In turn: place 3 isn't open yet, yaksha already stands in 2, another of his kind does too,
    // nobody has the ID 99, and it is yaksha, not monk, who stands in 2.
    for (const Refused& move : {Refused{0, 3, monk}, {0, 1, yaksha}, {0, 1, secondYaksha}, {0, 1, 99}, {2, 1, monk}})
        EXPECT_EQ(placed(move.from, move.to, move.partnerID), (Formation{{1, hero}, {2, yaksha}}))
            << move.from << " " << move.to << " " << move.partnerID;
    placed(2, 0, yaksha);
    EXPECT_EQ(placed(1, 0, hero), (Formation{{1, hero}, {2, 0}})) << "somebody has to fight";
}

TEST_F(FormationTest, ACallMeanwhileLeavesAPartnerWhereHeStood) {
    openOver(director.runningScene(), formationWindow);
    serve();
    const Node& place = *formationWindow.layout().get("layerPos2");
    const Rect box = place.screenBox();
    const Point middle{box.x + box.width / 2, box.y + box.height / 2};
    touch.began(middle);
    // The touch has to begin inside hero's place to lift him. While he is dragged his place looks
    // empty, and a cancelled touch has to bring him back without a drop.
    touch.moved(middle + Point{30, 0});
    EXPECT_FALSE(place.get("taken")->visible());
    touch.cancelled();
    serve();
    EXPECT_TRUE(place.get("taken")->visible());
}

TEST_F(FormationTest, ALevelOpensPlaces) {
    // The map runs through the levels in ascending order, which reach() needs because it can't go
    // back down.
    for (const auto& [level, open] : std::map<int, int>{{3, 2}, {4, 3}, {7, 4}, {12, 5}, {16, 6}}) {
        reach(level);
        EXPECT_EQ(formationData.getOpenFormationNum(), open);
        EXPECT_EQ(formationData.getFormationInfoAry().size(), static_cast<std::size_t>(open)) << level;
    }
}

TEST_F(FormationTest, WhoGoesLeavesHisPlaceEmpty) {
    reach(25);
    placed(0, 1, yaksha);
    formationData.sendChageSmallPartner(0, 1, shrimp);
    formationData.sendSetXianYuan(0, monk);
    serve();
    EXPECT_EQ(formationData.getSmallPartnerPos(shrimp), 1);
    EXPECT_TRUE(formationData.partnerIsYuanZhu(monk));
    for (const std::uint32_t partnerID : {yaksha, shrimp, monk}) {
        EXPECT_FALSE(partnerInfoData.partnerCanDelete(partnerID));
        // Only the client removes them here, so it has to clear line-up, bench and assistant by
        // itself. The server follows further down and is checked on its own.
        playerInfo.removePartner(partnerID);  // the server's word about the place is still on its way
    }
    EXPECT_EQ(formationData.getFormationInfoAry()[1], 0);
    EXPECT_EQ(formationData.getSmallPartnerAry()[1], 0);
    EXPECT_EQ(playerInfo.getXianYuanPartnerID(), 0u);

    for (const std::uint32_t partnerID : {yaksha, shrimp, monk}) {
        removePartner(account, partnerID);
        EXPECT_FALSE(isDeployed(account, partnerID));
    }
    const std::uint32_t heir = recruit(436);
    // The heir takes over hero's place 2 in one step, so the line-up isn't left without a fighter.
    // He may stand there because the first yaksha is gone by now.
    leavePlace(account, hero, heir);
    serve();
    EXPECT_EQ(formationData.getPartnerPos(heir), 2);
}

TEST_F(FormationTest, TwoOfFourMakeABondActiveAndItPays) {
    constexpr std::uint16_t easternSea = 25;
    const auto heartOf = [](std::uint32_t partnerID) {
        return bondsOf(*playerInfo.getPartner(partnerID)).front().works;
    };
    // Neither shrimp nor yaksha has been placed, so having both is enough for the bond. Without
    // yaksha it stops working and shrimp loses the life it gave.
    EXPECT_TRUE(heartOf(shrimp));
    EXPECT_TRUE(juXianTaiData.rewardWaits(easternSea));
    const std::uint32_t life = playerInfo.getPartner(shrimp)->HP;
    removePartner(account, yaksha);
    serve();
    EXPECT_FALSE(heartOf(shrimp));
    EXPECT_LT(playerInfo.getPartner(shrimp)->HP, life);
}

TEST_F(FormationTest, BondsAndAffinityMakeStronger) {
    constexpr std::uint16_t rabbit = 576, lamplight = 1;  // a bond of hero and rabbit: 8 percent more life
    const std::uint32_t life = playerInfo.getPartner(hero)->HP;
    const std::uint32_t rabbitID = recruit(rabbit);
    EXPECT_EQ(juXianTaiData.getXianYuanStatus(lamplight), XianYuanStatus::Actived);
    // Multiplies before dividing, because 108 / 100 alone would be 1 in whole numbers. A life of
    // 130 gives 14040 / 100, so 140, with the fraction cut off.
    EXPECT_EQ(playerInfo.getPartner(hero)->HP, life * 108 / 100);
    removePartner(account, rabbitID);
    serve();
    EXPECT_EQ(juXianTaiData.getXianYuanStatus(lamplight), XianYuanStatus::UnActived);
    EXPECT_EQ(playerInfo.getPartner(hero)->HP, life);

    const PartnerItemInfo& info = *playerInfo.getPartner(hero)->partnerItemInfo;
    constexpr std::uint8_t level = 5;  // this one makes him block
    const int block = playerInfo.getPartner(hero)->Block;
    // Written straight into the server's data, so refreshPartners() has to work out the values
    // anew before serve() brings them over.
    account.of<Generals>().affinity[info.fuid].level = level;
    refreshPartners(account);
    serve();
    // The client is told the same level separately, as the bonus expected below is asked for
    // without naming one.
    partnerInfoData.setMingJiangList({info.fuid, level, 0});
    EXPECT_EQ(playerInfo.getPartner(hero)->HP, life + partnerInfoData.getHaoGanJiaChengAry(info)->hp);
    EXPECT_EQ(playerInfo.getPartner(hero)->Block,
              block + static_cast<int>(partnerInfoData.getInfoByPartnerFidAndLv(info.fuid, level)->add_gedang));
}

TEST_F(FormationTest, TheBenchHelpsThoseWhoFight) {
    reach(25);
    const auto attack = [](std::uint32_t partnerID) { return playerInfo.getPartner(partnerID)->Attack; };
    // Taken before anyone sits on the bench, so these are the plain values that each later sum
    // starts from and that must return at the end.
    const std::uint32_t heros = attack(hero), shrimps = attack(shrimp);
    formationData.sendChageSmallPartner(0, 1, monk);
    serve();
    EXPECT_EQ(attack(hero), heros + lentFromBench(attack(monk)));
    EXPECT_EQ(attack(shrimp), shrimps) << "he rests";
    placed(0, 1, shrimp);
    EXPECT_EQ(attack(shrimp), shrimps + lentFromBench(attack(monk)));

    // The level is set behind the server's back, so monk needs a refresh. What he lends has to
    // follow his new attack, not the one he had when he sat down.
    findPartner(account, monk)->level = 25;
    refreshPartner(account, *findPartner(account, monk));
    serve();
    EXPECT_EQ(attack(hero), heros + lentFromBench(attack(monk))) << "he has grown";
    // Needs no serve() of its own: the one inside placed() handles both requests.
    formationData.sendChageSmallPartner(1, 0, monk);
    placed(1, 0, shrimp);
    EXPECT_EQ(attack(hero), heros);
    EXPECT_EQ(attack(shrimp), shrimps);
}

TEST_F(FormationTest, TheAssistantsPlainSwordIsWantedToo) {
    constexpr std::uint16_t plain = 9, better = 65;
    reach(25);
    // Hero wears the better sword, so the plain one in the bag is no gain for him. It becomes one
    // when monk, who has none, turns assistant: his equipment counts in the comparison as well.
    findPartner(account, hero)->equipment = {{9000, better, 1}};
    addItem(account, plain, 1, false);
    pushPlayer(account);
    serve();
    const auto sword = playerInfo.getBag().getPlayerItemByTemplateID(plain);
    EXPECT_FALSE(isBetterThanWorn(*sword));
    formationData.sendSetXianYuan(0, monk);
    serve();
    EXPECT_TRUE(isBetterThanWorn(*sword));
}

TEST_F(FormationTest, ABondLendsAnAssistantWhileItLasts) {
    constexpr std::uint16_t rabbit = 576, lamplight = 1;
    reach(25);
    // With a bond given instead of 0, only a partner who belongs to it is accepted. Monk was taken
    // with 0 in other tests but is refused here.
    formationData.sendSetXianYuan(lamplight, monk);
    serve();
    EXPECT_EQ(playerInfo.getXianYuanPartnerID(), 0u) << "he doesn't belong to it";
    const std::uint32_t rabbitID = recruit(rabbit);
    formationData.sendSetXianYuan(lamplight, rabbitID);
    serve();
    EXPECT_TRUE(formationData.partnerIsYuanZhu(rabbitID));
    EXPECT_EQ(playerInfo.getXianYuanItem(), juXianTaiData.getXianYuanItem(lamplight));
    // The bond needs hero and rabbit together. Without hero it ends, and rabbit stops being the
    // assistant although the player still has him.
    removePartner(account, hero);
    serve();
    EXPECT_EQ(playerInfo.getXianYuanPartnerID(), 0u);
    EXPECT_FALSE(isDeployed(account, rabbitID));
}

TEST_F(FormationTest, ATrialIsFoughtByThoseOfTheMainLineUpUntilThePlayerChangesIt) {
    placed(0, 1, yaksha);
    formationData.chooseShiLian(ShiLianType::Xian);  // no humans
    // The trial copies the main line-up place by place, leaving empty those who aren't admitted,
    // here hero. It has all six places at any level.
    EXPECT_EQ(formationData.getCurrShiLianPartnerFormationAry(),
              (Formation{{1, yaksha}, {2, 0}, {3, 0}, {4, 0}, {5, 0}, {6, 0}}));
    formationData.chooseShiLian(ShiLianType::Yao);
    EXPECT_EQ(formationData.getCurrShiLianPartnerFormationAry(),
              (Formation{{1, yaksha}, {2, hero}, {3, 0}, {4, 0}, {5, 0}, {6, 0}}));
    // Enters the trial and leaves it again without a move. The type that is set decides where
    // sendChangeFormation() goes: Yao to the trial's line-up, 0 to the main one.
    const auto look = [] {
        formationData.setCurrShiLianType(ShiLianType::Yao);
        formationData.setCurrShiLianType(0);
    };
    look();
    placed(1, 0, yaksha);
    EXPECT_EQ(formationData.getCurrShiLianPartnerFormationAry()[1], 0) << "looking changes nothing";
    formationData.setCurrShiLianType(ShiLianType::Yao);
    // This first change of the player's own cuts the trial loose from the main line-up. Yaksha
    // taking the main place 1 afterwards no longer replaces shrimp here.
    formationData.sendChangeFormation(0, 1, shrimp);
    formationData.setCurrShiLianType(0);
    look();
    placed(0, 1, yaksha);
    EXPECT_EQ(formationData.getCurrShiLianPartnerFormationAry()[1], shrimp);
}

TEST_F(FormationTest, TrialsHaveLineUpsOfTheirOwn) {
    const std::uint32_t secondYaksha = recruit(436);
    formationData.setCurrShiLianType(ShiLianType::Yao);
    formationData.sendChangeFormation(0, 3, secondYaksha);
    // Yaksha replaces hero in 2 and also drives his double out of 3. The main line-up would refuse
    // such a move instead.
    formationData.sendChangeFormation(0, 2, yaksha);
    EXPECT_FALSE(formationData.partnerIsFormation(secondYaksha)) << "two of a kind never fight together";
    formationData.sendChangeFormation(0, 5, shrimp);
    formationData.sendChangeFormation(2, 5, yaksha);
    EXPECT_EQ(formationData.getPartnerPos(yaksha), 5);
    EXPECT_EQ(formationData.getPartnerPos(shrimp), 2);
    EXPECT_FALSE(formationData.partnerIsFormation(hero));
    EXPECT_EQ(formationData.getCurrShiLianPartnerAry().size(), 5u);
    // Shrimp already stands in 2, so he is moved to 1 and leaves 2 empty, though the request says
    // he comes from outside.
    formationData.sendChangeFormation(0, 1, shrimp);
    reach(4);  // the list that comes now isn't for the trial
    const Formation trial{{1, shrimp}, {2, 0}, {3, 0}, {4, 0}, {5, yaksha}, {6, 0}};
    EXPECT_EQ(formationData.getCurrShiLianPartnerFormationAry(), trial) << "nobody fights twice";
    formationData.setCurrShiLianType(0);
    EXPECT_EQ(formationData.getFormationInfoAry(), (Formation{{1, 0}, {2, hero}, {3, 0}}));

    account.playerName = "云中客";  // his line-ups go with him
    playerInfoData.receiveUpdateNickName({account.playerName});
    const packet::UserInfo info = account.of<Player>().info;
    forgetPlayer();
    playerInfo.receivePlayerInfo(info);
    formationData.chooseShiLian(ShiLianType::Yao);
    // The player's info alone doesn't fill the place, that takes pushPlayer(). Choosing the trial
    // in between must not overwrite the line-up that was kept.
    EXPECT_EQ(formationData.getCurrShiLianPartnerFormationAry()[1], 0);
    pushPlayer(account);
    serve();
    EXPECT_EQ(formationData.getCurrShiLianPartnerFormationAry(), trial);
    formationData.chooseShiLian(ShiLianType::Xian);
    // Yaksha may fight in this trial too, but his place 5 belongs to the line-up of the other one.
    EXPECT_EQ(formationData.getCurrShiLianPartnerFormationAry()[5], 0);

    forgetPlayer();
    // Only the name differs, the partners are the same. Line-ups are kept by name, so this one
    // starts from the main line-up, where place 1 is empty.
    account.playerName = "下一位";
    pushPlayer(account);
    serve();
    formationData.chooseShiLian(ShiLianType::Yao);
    EXPECT_EQ(formationData.getCurrShiLianPartnerFormationAry()[1], 0) << "it is another player's";
}

// Where nobody of a bond is there yet, all are named, and what they would gain comes last.
TEST_F(FormationTest, WhatBondsAndTalentsGiveFitsTheirRows) {
    const auto row = Layout::read("partnertipwinitem");
    auto* const text = row->get<TextLabel>("labXianYuanDes");
    // Lifts the limit on lines, so that lines() tells how many the text really needs and a text
    // that is too long can't pass by being cut.
    text->setMaxLines(0);
    for (const auto& [templateID, info] : *partnerInfoData.partnerItemInfoAry) {
        // A partner with nothing but a template, whom the player doesn't have, so his bonds show
        // their longest text.
        Partner guest;
        ASSERT_TRUE(guest.setPartnerItemID(templateID));
        for (const Trait& trait : traitsOf(guest)) {
            showTrait(*row, trait);
            EXPECT_LE(text->lines(), 3) << info.name << ", " << trait.name;
        }
    }
}
