// The buttons round the wheel, and who leads the ladder.
#include "client/common/actionManage.h"
#include "client/common/sceneManage.h"
#include "client/home/homeScene.h"
#include "client/home/playerPanel.h"
#include "client/ladder/fengshenbangData.h"
#include "client/menu/menuWindow.h"

void HomeScene::buildButtons() {
    connectPlayerPanel(layout(), [this](const WayIn::Told& wayIn) { visit(wayIn); });
    onTap("btnMenu", [this] { visit({.door = opens(menuWindow)}); });
    onTap("btnXiTianQuJing", [this] {
        // The hub and the campaign map are never there together.
        popScene();
        sceneManage.gotoScene(SceneID::InstanceSceneID, true);
    });
}

void HomeScene::showFSBChampion() {
    const auto& [image, name] = fengshenbangData.getChampion();
    const auto frame = image ? actionManage.createAvatarFrame(image) : nullptr;
    get<Node>("champion")->setVisible(frame != nullptr);
    get<Sprite>("imgFSBAvatar")->setFrame(frame);
    setText("labFSBPlayerName", name);
}
