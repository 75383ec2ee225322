// What scripted runs open of the windows after a fight.
#include "client/battle/instanceChouQianWindow.h"
#include "client/battle/instanceSettlementWindow.h"
#include "client/battle/levelUpWindow.h"
#include "client/battle/loseHelpWindow.h"
#include "client/common/sceneManage.h"
#include "client/menu/menuData.h"
#include "client/player/playerInfo.h"
#include "engine/script.h"

namespace {
// The functions below use these two lists without capturing them, which works because they stand
// at namespace scope.
const std::vector<std::uint16_t> heroes{13, 27, 29, 7, 1, 15};
const std::vector<Reward> gains{{GetGameItemType::Item, 2, 1},
                                {GetGameItemType::PartnerShred, 41, 3},
                                {GetGameItemType::Item, 445, 2},
                                {GetGameItemType::Point, PlayerPoint::PT_YuanBao, 20},
                                {GetGameItemType::Partner, 17, 1}};

const SampleWindow stage("instanceSettlementWindow", [] {
    // The fields below are set on top of what settlementOf gives for this source and level, so
    // they have to come after it.
    Settlement settlement = settlementOf(BattleSource::Instance, playerInfo.getPlayerLv());
    settlement.heroes = heroes;
    settlement.copper = 4800;
    settlement.daohun = 25;
    settlement.possibleStars = 3;
    settlement.stars = 3;
    // A function and not a list: each call hands out a copy of gains.
    settlement.rewards = [] { return gains; };
    openOver(sceneManage.getCurrScene(), instanceSettlementWindow, settlement);
});

const SampleWindow lots("instanceChouQianWindow", [] {
    // The lot drawn is one of those on show: index 2 is the third gain, two of item 445.
    openOver(sceneManage.getCurrScene(), instanceChouQianWindow, LotDraw{gains, [] { return gains[2]; }});
});
// The third function sets this apart from the draw above: it supplies a default Raid. The lot is
// gains[3], 20 of PT_YuanBao.
const SampleWindow lotsOfRaid("lotsAfterRaid", [] {
    openOver(sceneManage.getCurrScene(), instanceChouQianWindow,
             LotDraw{gains, [] { return gains[3]; }, [] { return LotDraw::Raid{}; }});
});

// This defeat has a stage and no opponent; lostDuel has an opponent and no stage.
const SampleWindow lostStage("loseHelpWindow", [] {
    openOver(sceneManage.getCurrScene(), loseHelpWindow,
             Defeat{.heroes = heroes, .stage = Defeat::Stage{.name = "火焰山·芭蕉洞", .difficulty = 2}});
});
const SampleWindow lostDuel("loseToPlayer", [] {
    openOver(sceneManage.getCurrScene(), loseHelpWindow,
             Defeat{.heroes = {2, 9, 12},
                    .opponent = "云中仙子",
                    .leftPower = 128560,
                    .rightPower = 139874,
                    .consolation = duelGains(playerInfo.getPlayerLv(), false)});
});

const SampleWindow levelUp("levelUpWindow", [] {
    // The new system and the end function are set before openOver, so they are in place when the
    // window opens.
    menuData.newOpenSystems() = {SysytemID::Area};
    levelUpWindow.setEndFun(goOnAfterLevelUp);
    openOver(sceneManage.getCurrScene(), levelUpWindow);
});
}  // namespace
