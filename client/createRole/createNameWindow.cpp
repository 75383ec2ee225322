#include "client/createRole/createNameWindow.h"

#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/createRole/createRoleData.h"
#include "client/createRole/roleName.h"
#include "client/guide/guideWindow.h"
#include "client/login/logOut.h"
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
    const auto draw = [field] { field->offer(randomRoleName()); };
    draw();
    onTap("btnRandom", draw);
    field->onEnter([this] { confirm(); });
    onTap("btnCheck", [this] { confirm(); });
    onTap("btnBack", loginOut);
}

void CreateNameWindow::confirm() const {
    const auto* const field = get<EditBox>("txtName");
    if (field->offerHasJustComeBack() || !checkRoleName(field->text())) return;
    guideWindow.monitor(20);
    createRoleData.sendCreateRole(field->text(), ZhiYe::XiaShi);
}

void CreateNameWindow::answered(std::uint8_t result) {
    if (result == 1) return alert.show("重名！！！");
    if (!isOpen()) return;
    sceneManage.playSubMenuClose();
    close();
}
