/*
 * Takes the player from a task to the place where it is done.
 */
#include "client/quests/leadTo.h"

#include "client/campaign/instanceData.h"
#include "client/campaign/instanceScene.h"
#include "client/common/sceneManage.h"

void leadTo(const Door& door) { go(door, {.parent = sceneManage.getCurrScene()}); }

void leadHomeTo(const Door& door) {
    if (!instanceScene.getScene()) return leadTo(door);
    instanceScene.popScene();
    // leadTo() takes whatever scene is current when it runs, so the door, copied here, waits for
    // home.
    sceneManage.gotoScene(SceneID::HomeSceneID, true, [door] { leadTo(door); });
}

void leadToStage(int stageID) {
    const Stage* const stage = instanceData.getInstanceSubItemInfo(stageID);
    stage ? gotoStage(*stage) : gotoMap();
}
