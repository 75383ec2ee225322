#include "client/quests/leadTo.h"

#include "client/campaign/instanceData.h"
#include "client/campaign/instanceScene.h"
#include "client/common/sceneManage.h"

void leadTo(const Door& door) { go(door, {.parent = sceneManage.getCurrScene()}); }

void leadHomeTo(const Door& door) {
    if (!instanceScene.getScene()) return leadTo(door);
    instanceScene.popScene();
    sceneManage.gotoScene(SceneID::HomeSceneID, true, [door] { leadTo(door); });
}

void leadToMap(const std::function<void()>& shown) {
    if (instanceScene.getScene()) {
        if (shown) shown();
        return;
    }
    if (SceneModule* const hub = SceneModule::find(SceneID::HomeSceneID)) hub->popScene();
    sceneManage.gotoScene(SceneID::InstanceSceneID, true, shown);
}

void leadToStage(int stageID) {
    const Stage* const stage = instanceData.getInstanceSubItemInfo(stageID);
    stage ? gotoStage(*stage) : leadToMap();
}
