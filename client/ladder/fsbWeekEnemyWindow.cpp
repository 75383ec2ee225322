/*
 * Lists those who beat the player this week and lets him challenge them from their rows. Opening
 * asks the server for the list, and showData builds the rows from what fengshenbangData holds. A
 * tap goes to takeRevenge, which looks the enemy up anew before it starts the duel.
 */
#include "client/ladder/fsbWeekEnemyWindow.h"

#include "client/battle/duel.h"
#include "client/common/alert.h"
#include "client/ladder/fengshenbangData.h"
#include "client/ladder/looks.h"
#include "client/lib/askFor.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/digital.h"
#include "engine/lookUp.h"

FSBWeekEnemyWindow fsbWeekEnemyWindow;

void FSBWeekEnemyWindow::pushWindow() {
    if (!open("newFSBWeekEnemyWin")) return;
    onTap("btnClose2", [this] { popWindow(); });
    askFor(layout(), [] { fengshenbangData.sendReceiveFSBWeekEnemyInfo(); });
}

void FSBWeekEnemyWindow::showData() {
    get<KXDataList>("scroll_WeekEnemy")
        ->showRows(fengshenbangData.getWeekEnemyInfo(), [this](Layout& row, const WeekEnemy& enemy) {
            // The first head stands for the whole player. An empty list gives 0, since front() may
            // not be called on it.
            const std::uint16_t head = enemy.headImgTab.empty() ? std::uint16_t{0} : enemy.headImgTab.front();
            showAvatar(row, head);
            showTeam(row.get("team"), enemy.headImgTab, head);
            row.setText("labName", enemy.name);
            row.get<Digital>("labLv")->SetNumber(enemy.leve);
            row.get<Digital>("labPower")->SetNumber(enemy.power);
            // The row keeps the id and not the enemy, whose entry may be replaced while the row
            // still stands.
            onTap(row.get<MenuItem>("btn_fuChou"), [this, playerID = enemy.PlayerID] { takeRevenge(playerID); });
        });
}

void FSBWeekEnemyWindow::takeRevenge(std::uint64_t playerID) {
    const WeekEnemy* const enemy = lookUp(fengshenbangData.getWeekEnemyInfo(), playerID, &WeekEnemy::PlayerID);
    if (!enemy) return;
    // The name is used before the request goes out, and the wait begins before any answer can
    // come.
    awaitDuel(BattleSource::FSB, enemy->name, nullptr);
    // The callback is for an enemy who can no longer be challenged: it says so and asks for a new
    // list, if the window is still open.
    fengshenbangData.sendFSB_Challenge(playerID, whileOpen([] {
                                           alert.show(GameString::FSB_EnemyGone);
                                           fengshenbangData.sendReceiveFSBWeekEnemyInfo();
                                       }));
}
