/*
 * Lets a player pick a profession and a name and sends both to the server. build wires the buttons
 * and picks a first profession by chance; choose keeps the state and the marks in step, and
 * confirm reads the profession from that state and the name from the field.
 */
#include "client/createRole/createRoleScene.h"

#include "client/common/sceneManage.h"
#include "client/createRole/createRoleData.h"
#include "client/createRole/roleName.h"
#include "engine/editBox.h"
#include "engine/random.h"
#include "engine/script.h"
#include "model/enumerations.h"

CreateRoleScene createRoleScene;

static const SampleWindow sample("createRole", [] { sceneManage.gotoScene(SceneID::CreateRoleSceneID); });

void CreateRoleScene::build() {
    readLayout("createCharacter", *layer(1));
    // The layout's button names end in the profession's number, so the ZhiYe values from YongShi
    // to ShuShi must stay consecutive and match the layout.
    for (int profession = ZhiYe::YongShi; profession <= ZhiYe::ShuShi; ++profession)
        onTap("btnRole" + std::to_string(profession), [this, profession] { choose(profession); });
    // Makes a choice before the player does, so the 0 that State starts with is never sent. It
    // needs the layout, whose marks it sets.
    choose(static_cast<int>(chance.between(ZhiYe::YongShi, ZhiYe::ShuShi)));

    const auto draw = [this] { get<EditBox>("txtName")->setText(randomRoleName()); };
    draw();
    onTap("btnRandom", draw);
    onTap("btnCreate", [this] { confirm(); });
    onTap("btnBack", [this] {
        popScene();
        sceneManage.gotoScene(SceneID::LoginSceneID);
    });
}

void CreateRoleScene::choose(int profession) {
    now_->profession = profession;
    // Goes through all the marks, so the one chosen before is hidden without being remembered.
    for (int each = ZhiYe::YongShi; each <= ZhiYe::ShuShi; ++each)
        get<Node>("imgChosen" + std::to_string(each))->setVisible(each == profession);
}

void CreateRoleScene::confirm() const {
    const std::string& name = get<EditBox>("txtName")->text();
    if (name.empty()) return sceneManage.showLabErrorTip("角色名不能为空！！！");
    createRoleData.sendCreateRole(name, static_cast<std::uint8_t>(now_->profession));
}
