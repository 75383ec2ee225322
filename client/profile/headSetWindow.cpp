/*
 * Shows the player's name, level, guild and head, and opens four further windows over itself.
 * pushWindow() ties the buttons to those windows, while showData() reads everything afresh from
 * the player's, guild's and partners' data.
 */
#include "client/profile/headSetWindow.h"

#include "client/guild/xianMengData.h"
#include "client/lib/commonLib.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/portrait.h"
#include "client/player/playerInfo.h"
#include "client/profile/changeNameWindow.h"
#include "client/profile/headChangeWindow.h"
#include "client/profile/liBaoWindow.h"
#include "client/settings/sheZhiWindow.h"
#include "engine/bitmapLabel.h"

HeadSetWindow headSetWindow;

void HeadSetWindow::pushWindow() {
    if (!open("headsetwin")) return;
    const auto leadsTo = [this](const char* button, auto& window) {
        // The window is captured by reference, so only objects that outlive the button may be
        // passed; those below are globals.
        onTap(button, [this, &window] { openOver(getWindow(), window); });
    };
    leadsTo("btnChangeHead", headChangeWindow);
    leadsTo("btnChangeName", changeNameWindow);
    leadsTo("btnDuiHuan", liBaoWindow);
    leadsTo("btnSet", sheZhiWindow);
}

void HeadSetWindow::showData() {
    const auto level = static_cast<std::uint32_t>(playerInfo.getPlayerLv());
    setText("labCurrUserName", playerInfo.getPlayerName());
    setCCLabelBMFont(get<BitmapLabel>("labPlayerLv"), level);
    setCCLabelBMFont(get<BitmapLabel>("labPartnerLv"), level);  // no partner rises above the player
    const MyGuildInfo* const guild = xianMengData.getMyGuildInfo();
    // Without a guild the pointer is null: the whole node is hidden and its name is never read.
    get<Node>("nodeXianMeng")->setVisible(guild);
    if (guild) setText("labXianMeng", guild->guildName);
    // The player's head is the number of a partner; if it has no entry, the portrait is left
    // untouched.
    if (const auto* const hero = partnerInfoData.getPartnerItemInfo(playerInfo.getPlayerHeadImg()))
        showPortrait(layout(), "card", "imgPartner", *hero);
}
