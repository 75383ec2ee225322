/*
 * Takes a new role name, typed or drawn at random, and asks the server for it. Button and enter
 * key both run confirm(), which checks the name first and then how it is paid: a rename card, or
 * yuanbao after a prompt. The answer comes back to answered() through whileOpen().
 */
#include "client/profile/changeNameWindow.h"

#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/createRole/roleName.h"
#include "client/lib/commonLib.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "client/text/gameString.h"
#include "engine/bitmapLabel.h"
#include "engine/editBox.h"
#include "model/roleRules.h"

ChangeNameWindow changeNameWindow;

static std::uint32_t cardsInBag() {
    return static_cast<std::uint32_t>(playerInfo.getBag().getPlayerItemNumByItemTemplateID(renameCard));
}

void ChangeNameWindow::pushWindow() {
    if (!open("changename")) return;
    get<EditBox>("txtName")->setPlaceholder(GameString::ChangeName_DefaultText);
    onTap("btnRandom", [this] { get<EditBox>("txtName")->setText(randomRoleName()); });
    get<EditBox>("txtName")->onEnter([this] { confirm(); });
    onTap("btnQueDing", [this] { confirm(); });
}

void ChangeNameWindow::showData() { setCCLabelBMFont(get<BitmapLabel>("labCards"), cardsInBag()); }

void ChangeNameWindow::confirm() {
    const std::string name = get<EditBox>("txtName")->text();
    if (!checkRoleName(name)) return;
    // Holds its own copy of the name, because the prompt may call this after confirm() has
    // returned.
    const auto send = [this, name] {
        playerInfoData.sendChangePlayerName(name, whileOpen([this](bool renamed) { answered(renamed); }));
    };
    // A card goes before yuanbao, and without a prompt.
    if (cardsInBag() > 0)
        send();
    else if (playerInfo.isPointEnough(PlayerPoint::PT_YuanBao, renamePrice, true))
        alert.ConsumePrompt(renamePrice, PlayerPoint::PT_YuanBao, GameString::ChangeName_CostYuanBao, send);
}

void ChangeNameWindow::answered(bool renamed) {
    alert.show(renamed ? GameString::ChangeName_ChengGong : GameString::ChangeName_ChongFu);
    // A name already taken leaves the window open, so the player can try another.
    if (renamed) popWindow();
}
