#pragma once
#include "client/guild/guildDungeonData.h"
#include "client/lib/window.h"

// Two members form a team before one of the gates: who waits there, or the player's own team.
class XianMengFuBenTeamWin : public Window {
public:
    void pushWindow(int fuBenID = 0);  // where he looks for one; 0 if he has one

private:
    void showData() override;
    void showFuBen();
    void showWaitingTeams();
    void showMyTeam();
    void leave();
};
extern XianMengFuBenTeamWin xianMengFuBenTeamWin;
