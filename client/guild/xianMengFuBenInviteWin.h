#pragma once
#include "client/lib/window.h"

// Whom the leader of a team may invite into the dungeon, or who has invited the player.
enum class InvitePage { candidates, invitations };
class XianMengFuBenInviteWin : public Window {
public:
    void pushWindow(InvitePage page);

private:
    void showData() override;

    PerOpening<InvitePage> page_{*this};
};
extern XianMengFuBenInviteWin xianMengFuBenInviteWin;
