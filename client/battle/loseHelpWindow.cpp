/*
 * Shows a defeat, either of a stage or against another player, and offers four ways to grow
 * stronger. Each button passes its system to visit(), which opens the matching window over this
 * one, so the player returns here. showData() then brings the power and the locked state up to
 * date.
 */
#include "client/battle/loseHelpWindow.h"

#include <fmt/format.h>

#include "client/battle/battleScene.h"
#include "client/battle/heroes.h"
#include "client/common/alert.h"
#include "client/common/countUp.h"
#include "client/common/sceneManage.h"
#include "client/generals/mingJiangWindow.h"
#include "client/lineup/formationData.h"
#include "client/lineup/formationWindow.h"
#include "client/menu/menuData.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "engine/sprite.h"

LoseHelpWindow loseHelpWindow;

// In the order of the buttons: "btnHelp1" takes index 0, "btnHelp4" index 3.
constexpr int waysOn[] = {SysytemID::JuXianTai, SysytemID::HeCheng, SysytemID::BuZhen, SysytemID::MingJiang};

void LoseHelpWindow::pushWindow(const Defeat& defeat) {
    if (!open("losehelpwin", Mask::closing)) return;
    sceneManage.playSkillEffect("defeat");
    onTap("btnComplete", [this] { close(); });
    for (int way = 1; way <= 4; ++way) onTap(fmt::format("btnHelp{}", way), [this, way] { visit(waysOn[way - 1]); });

    showHeroes(*get("heroes"), defeat.heroes);
    get("pveGroup")->setVisible(defeat.stage.has_value());
    get("pvpGroup")->setVisible(!defeat.stage);
    if (defeat.stage)
        showStage(*defeat.stage);
    else
        showOpponent(defeat);
}

// Whoever comes back from one of the ways is stronger.
void LoseHelpWindow::showData() {
    setText("digital_playerZhanLi", fmt::to_string(playerInfo.getPower()));
    // Grey marks a system that isn't open yet; its button still works, and visit() explains why it
    // leads nowhere.
    get<Sprite>("imgMingJiang")->setGrey(opensLater(SysytemID::MingJiang));
}

void LoseHelpWindow::showStage(const Defeat::Stage& stage) {
    setText("labInstanceName", stage.name);
    // One flag of three shows; a difficulty outside 1 to 3 shows none.
    for (int difficulty = 1; difficulty <= 3; ++difficulty)
        get(fmt::format("imgInstanceFlag{}", difficulty))->setVisible(difficulty == stage.difficulty);
}

void LoseHelpWindow::showOpponent(const Defeat& defeat) {
    setText("labLeftPlayerName", playerInfo.getPlayerName());
    setText("labLeftZhanLi", fmt::format("战力:{}", defeat.leftPower));
    setText("labRightPlayerName", defeat.opponent);
    setText("labRightZhanLi", fmt::format("战力:{}", defeat.rightPower));

    get("consolation")->setVisible(defeat.consolation.has_value());
    // Without a consolation the numbers count to the zeros of an empty DuelGains, inside a group
    // that is hidden.
    const DuelGains gains = defeat.consolation.value_or(DuelGains{});
    constexpr float seconds = 0.7f;
    countUp(*get<Digital>("digital_exp"), gains.exp, seconds);
    countUp(*get<Digital>("digital_tongQiang"), gains.coins, seconds);
    countUp(*get<Digital>("digital_huoli"), gains.energy, seconds);
}

void LoseHelpWindow::visit(int system) {
    // The line-up is handled before the general way in, because it depends on the fight just lost:
    // after a trial, the line-up of the chosen race is opened instead of the main one.
    if (system == SysytemID::BuZhen) {  // who fights: he changes places
        // A trial has a line-up of its own: the main one wouldn't help.
        if (battleScene.getBattleSource() == BattleSource::ShiLian)
            return formationWindow.openForTrial(getWindow(), formationData.getChosenRace());
        return openOver(getWindow(), formationWindow);
    }
    // The lock is checked here for this one system, and the message names the value at which it
    // opens. The others go straight to their door.
    if (system == SysytemID::MingJiang && opensLater(system))
        return alert.show(
            fillIn(GameString::mingJiangWindow_BeiBaoTiaoZhuang, {menuData.getOpenSystemInfo(system)->openValue}));
    go(WayIn::to(system).door, {.parent = getWindow()});
}
