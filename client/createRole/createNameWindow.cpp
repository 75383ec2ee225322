/*
 * Offers a new player a name by chance, lets him replace it, and sends the one he confirms. Enter
 * and the check button both go through confirm, which sends nothing unless checkRoleName agrees.
 * The window stays open until answered hears from the server: a name already taken keeps it open
 * for another try, any other result closes it.
 */
#include "client/createRole/createNameWindow.h"

#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/createRole/createRoleData.h"
#include "client/createRole/roleName.h"
#include "client/guide/guideWindow.h"
#include "engine/editBox.h"
#include "engine/sprite.h"
#include "model/enumerations.h"

CreateNameWindow createNameWindow;

void CreateNameWindow::pushWindow() {
    if (!open("chuanjianjuesewin")) return;
    const auto scenery = make<Sprite>("login/background.png");
    scenery->setPosition(getSceneSize().width / 2, getSceneSize().height / 2);
    getWindow()->addChild(scenery, -1);
    auto* const field = get<EditBox>("txtName");
    const auto draw = [this, field] {
        // Kept so that the edit handler can tell a drawn name from a typed one: only a text still
        // equal to it is cleared, and a name of his own survives a second tap.
        now_->drawn = randomRoleName();
        field->setText(now_->drawn);
    };
    draw();
    // Whoever taps the drawn name writes one of his own in its place.
    field->onEdit([this, field](EditEvent event) {
        if (event == EditEvent::began && field->text() == now_->drawn) field->setText("");
    });
    onTap("btnRandom", draw);
    field->onEnter([this] { confirm(); });
    onTap("btnCheck", [this] { confirm(); });
}

void CreateNameWindow::confirm() const {
    const std::string& name = get<EditBox>("txtName")->text();
    if (!checkRoleName(name)) return;
    guideWindow.monitor(20);
    createRoleData.sendCreateRole(name, ZhiYe::XiaShi);
}

void CreateNameWindow::answered(std::uint8_t result) {
    if (result == 1) return alert.show("重名！！！");
    // The answer may come after the window has gone; then there is nothing to close and no sound
    // to play.
    if (!isOpen()) return;
    sceneManage.playSubMenuClose();
    close();
}
